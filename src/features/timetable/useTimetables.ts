import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import type { Level } from '../../core/levels';
import { useNotifier } from '../../ui/navigator';
import { referenceDocuments } from '../programme';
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
interface Read {
  readonly of: Level;
  readonly official?: readonly Timetable[];
  readonly failure?: string;
}

export function useTimetables(level: Level | undefined): LevelTimetables {
  const app = useApp();
  const service = app.service(timetables);
  const revision = useNotifier(app.service(referenceDocuments).revision);
  useNotifier(service.changes);
  const [attempt, setAttempt] = useState(0);
  const [last, setLast] = useState<Read>();
  useEffect(() => {
    if (!level) return;
    let current = true;
    const show = (read: Read) => {
      if (current) setLast(read);
    };
    service.official(level).then(
      (official) => show({ of: level, official }),
      (failure) => show({ of: level, failure: networkErrorMessage(failure) }),
    );
    return () => void (current = false);
  }, [service, level, revision, attempt]);

  const read = last?.of === level ? last : undefined;
  return {
    grids: (level ? read?.official : [])?.map((official) => {
      const own = service.own(official);
      return { timetable: own ?? official, isOwn: own !== undefined };
    }),
    failure: read?.failure,
    retry: () => {
      setLast(undefined);
      setAttempt((count) => count + 1);
    },
  };
}

/** The one timetable of a level. `several`: it has one for each part of the year, and nothing tells which is in force. */
export function useOnlyTimetable(level: Level | undefined): Timetable | 'loading' | 'several' | undefined {
  const { grids, failure } = useTimetables(level);
  if (!grids) return failure ? undefined : 'loading';
  return grids.length > 1 ? 'several' : grids[0]?.timetable;
}
