import { useApp } from '../../app';
import type { Level } from '../../core/levels';
import { useNotifier } from '../../ui/navigator';
import { useReference } from '../programme';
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

/** The one timetable of a level. `several`: it has one for each part of the year, and nothing tells which is in force. */
export function useOnlyTimetable(level: Level | undefined): Timetable | 'loading' | 'several' | undefined {
  const { grids, failure } = useTimetables(level);
  if (!grids) return failure ? undefined : 'loading';
  return grids.length > 1 ? 'several' : grids[0]?.timetable;
}
