import { useApp } from '../../app';
import type { Level } from '../../core/levels';
import { useNotifier } from '../../ui/navigator';
import { classWeekToPlan, useSchoolYear } from '../calendar';
import { useReference } from '../programme';
import { timetableOfWeek, type Timetable } from './timetable';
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

/** The one of the present class week, where a level has one for each part of the year; in the holidays, of the next. */
export function useTimetableInForce(grids: readonly LevelTimetable[] | undefined): Timetable | undefined {
  const today = useApp().platform.clock.today();
  const year = useSchoolYear(today);
  const timetables = (grids ?? []).map(({ timetable }) => timetable);
  return timetableOfWeek(timetables, year && classWeekToPlan(year, today)?.number) ?? timetables[0];
}

/** What a class of this level does this week. */
export function useLevelTimetable(level: Level | undefined): Timetable | 'loading' | 'unread' | undefined {
  const { grids, failure } = useTimetables(level);
  const inForce = useTimetableInForce(grids);
  if (!grids) return failure ? 'unread' : 'loading';
  return inForce;
}
