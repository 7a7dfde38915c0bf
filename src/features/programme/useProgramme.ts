import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import type { Level } from '../../core/levels';
import { useNotifier } from '../../ui/navigator';
import { programmeOfLevel, type LevelProgramme } from './programme';
import { referenceDocuments } from './referenceDocuments';

export interface ShownProgramme {
  /** Nothing while it is read, and for a level without one. */
  readonly programme?: LevelProgramme | undefined;
  readonly loading: boolean;
  /** Why it can't be read. */
  readonly failure?: string;
  readonly retry: () => void;
}
interface Read {
  readonly of: Level;
  readonly programme?: LevelProgramme | undefined;
  readonly failure?: string;
}

/** The programme of a level, as soon as a newer one has come too. */
export function useProgramme(level: Level | undefined): ShownProgramme {
  const app = useApp();
  const revision = useNotifier(app.service(referenceDocuments).revision);
  const [attempt, setAttempt] = useState(0);
  const [last, setLast] = useState<Read>();
  useEffect(() => {
    if (!level) return;
    let current = true;
    const show = (read: Read) => {
      if (current) setLast(read);
    };
    programmeOfLevel(app, level).then(
      (programme) => show({ of: level, programme }),
      (failure) => show({ of: level, failure: networkErrorMessage(failure) }),
    );
    return () => void (current = false);
  }, [app, level, revision, attempt]);

  const read = last?.of === level ? last : undefined;
  return {
    ...read,
    loading: level !== undefined && !read,
    retry: () => {
      setLast(undefined);
      setAttempt((count) => count + 1);
    },
  };
}
