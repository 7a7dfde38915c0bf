import { useMemo } from 'react';
import { useApp, type App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { mondayOf } from '../../core/days';
import type { Level } from '../../core/levels';
import { useNotifier } from '../../ui/navigator';
import {
  classDays,
  classWeekToPlan,
  schoolCalendar,
  useCalendarOfYear,
  useClassDays,
  useSchoolYear,
} from '../calendar';
import { useReference } from '../programme';
import { ClassTimetable, gridOfDay } from './classTimetable';
import type { Timetable } from './timetable';
import { timetables } from './timetables';

export interface LevelTimetable {
  /** The teacher's own version, or the official one. */
  readonly timetable: Timetable;
  readonly isOwn: boolean;
}
export interface LevelTimetables {
  /** One for each part of the year, as they are after the last change; nothing while they are read. */
  readonly grids?: readonly LevelTimetable[];
  /** Why they can't be read. */
  readonly failure?: string;
  readonly retry: () => void;
}

export function useTimetables(level: Level | undefined): LevelTimetables {
  const service = useApp().service(timetables);
  useNotifier(service.changes);
  const official = useReference(level, (of) => service.loadOfficialTimetables(of));
  return {
    grids: (level ? official.value : [])?.map((grid) => {
      const own = service.own(grid);
      return { timetable: own ?? grid, isOwn: own !== undefined };
    }),
    failure: official.failure,
    retry: official.retry,
  };
}

/**
 * The week that is taught or, once it is over, the next one; of the timetables that a level has for parts of the year, the
 * one of that week.
 */
export function useWeekInForce(grids: readonly LevelTimetable[] | undefined): {
  readonly monday: Day;
  readonly timetable: Timetable | undefined;
} {
  const { clock } = useApp().platform;
  const year = useSchoolYear(clock.today());
  const monday = mondayOf((year && classWeekToPlan(year, clock.now())?.firstClassDay) ?? clock.today());
  const timetables = (grids ?? []).map(({ timetable }) => timetable);
  return { monday, timetable: gridOfDay(timetables, year, monday) };
}

/** What a class does on which day; nothing where its level has no timetable. The same until one of its sources changes. */
export function useClassTimetable(schoolClass: ActiveClass): ClassTimetable | 'loading' | 'unread' | undefined {
  const { level, schoolYear } = schoolClass;
  const app = useApp();
  const service = app.service(timetables);
  const changes = useNotifier(service.changes);
  const { value, failure } = useReference(level, (of) => service.loadOfficialTimetables(of));
  const days = useClassDays(schoolClass);
  const year = useCalendarOfYear(schoolYear);
  const grids = useMemo(() => changes >= 0 && value && withOwn(app, value), [app, value, changes]);
  const timetable = useMemo(() => grids && new ClassTimetable(grids, days, year), [grids, days, year]);
  if (!level || value?.length === 0) return undefined;
  return timetable || (failure ? 'unread' : 'loading');
}

/** The same, for what is made once. */
export async function readClassTimetable(
  app: App,
  schoolClass: Pick<ActiveClass, 'classId' | 'level' | 'schoolYear'>,
): Promise<ClassTimetable> {
  const { level, schoolYear } = schoolClass;
  const official = level ? await app.service(timetables).loadOfficialTimetables(level) : [];
  const days = await app.service(classDays).read(schoolClass);
  return new ClassTimetable(withOwn(app, official), days, app.service(schoolCalendar).ofYear(schoolYear));
}

/** The teacher's own versions of the official timetables. */
const withOwn = (app: App, official: readonly Timetable[]): readonly Timetable[] =>
  official.map((grid) => app.service(timetables).own(grid) ?? grid);
