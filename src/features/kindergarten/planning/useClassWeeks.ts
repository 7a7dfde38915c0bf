import { useMemo } from 'react';
import { preparedSchoolYear } from '../../../core/schoolYears';
import { useNotifier } from '../../../ui/navigator';
import { schoolCalendar, type SchoolCalendar } from '../../calendar';
import { activeClassOf } from '../../schools';
import { useClassTimetable, type ClassTimetable } from '../../timetable';
import type { TabProps } from '../home/tabs';

interface ClassWeeks {
  /** That of the class, or of its section where there is none; nothing until it is read. */
  readonly timetable: ClassTimetable | undefined;
  /** Also where there is none. */
  readonly isRead: boolean;
  readonly schoolYear: string;
  readonly calendar: SchoolCalendar;
}

/** When the class that is chosen has its lessons. */
export function useClassWeeks({ home, state: { current, section } }: Pick<TabProps, 'home' | 'state'>): ClassWeeks {
  const schoolYear = current?.schoolYear ?? preparedSchoolYear(home.today);
  const noClass = { schoolId: '', classId: '', name: section, schoolName: '', schoolYear, level: section };
  const timetable = useClassTimetable(current ? activeClassOf(current) : noClass);
  const years = home.app.service(schoolCalendar);
  const changes = useNotifier(years.calendarChanges);
  const calendar = useMemo(() => (changes >= 0 ? years.current() : {}), [years, changes]);
  const isRead = timetable !== 'loading';
  return { timetable: typeof timetable === 'object' ? timetable : undefined, isRead, schoolYear, calendar };
}
