import { useEffect } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { preparedSchoolYear, schoolYearOf } from '../../../core/schoolYears';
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
  const { clock } = app.platform;
  // Last year's class has no lessons any more: what is prepared in it from August on is for the new one.
  const [, schoolYear] = [schoolYearOf(schoolClass.schoolYear), preparedSchoolYear(clock.today())].toSorted();
  const timetable = useClassTimetable({ ...schoolClass, schoolYear: schoolYear! });
  const list = app.service(sheetList);
  const { sheets = [] } = useNotifier(list.state);
  useEffect(() => void list.refresh(), [list]);
  if (typeof timetable !== 'object') return from;
  return taughtLesson(state, { schoolClass, timetable, sheets, now: clock.now() }, from);
}
