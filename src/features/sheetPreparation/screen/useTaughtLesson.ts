import { useEffect } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { useNotifier } from '../../../ui/navigator';
import { sheetList } from '../../sheetCopies';
import { useClassTimetable, type ClassLesson } from '../../timetable';
import type { SheetFormState } from '../form/SheetGeneratorForm';
import { taughtLesson } from '../taughtLesson';

/** The lesson of the timetable that the sheet is for, as soon as timetable and sheets are known. */
export function useTaughtLesson(
  schoolClass: ActiveClass,
  state: SheetFormState,
  from: ClassLesson | undefined,
): ClassLesson | undefined {
  const app = useApp();
  const timetable = useClassTimetable(schoolClass);
  const list = app.service(sheetList);
  const { sheets = [] } = useNotifier(list.state);
  useEffect(() => void list.refresh(), [list]);
  if (typeof timetable !== 'object') return from;
  return taughtLesson(state, { schoolClass, timetable, sheets, now: app.platform.clock.now() }, from);
}
