import { useEffect } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { preparedSchoolYear, schoolYearOf } from '../../../core/schoolYears';
import { useNotifier } from '../../../ui/navigator';
import { sheetList } from '../../sheetCopies';
import { useClassTimetable } from '../../timetable';
import type { KnownSheets } from '../lessonSheets';

/** The timetable of the class and the sheets that its lessons have; nothing before the timetable is known. */
export function useKnownSheets(schoolClass: ActiveClass): KnownSheets | undefined {
  const app = useApp();
  const { clock } = app.platform;
  // Last year's class has no lessons any more: what is prepared in it from August on is for the new one.
  const [, schoolYear] = [schoolYearOf(schoolClass.schoolYear), preparedSchoolYear(clock.today())].toSorted();
  const timetable = useClassTimetable({ ...schoolClass, schoolYear: schoolYear! });
  const list = app.service(sheetList);
  const { sheets = [] } = useNotifier(list.state);
  useEffect(() => void list.refresh(), [list]);
  return typeof timetable === 'object' ? { schoolClass, timetable, sheets, now: clock.now() } : undefined;
}
