import { useEffect, useReducer, useState } from 'react';
import { useApp } from '../../../app';
import type { Day } from '../../../core/clock';
import { useReturnHome } from '../homeSections';

/** Whether the call of a class was taken on a day; nothing while it is read, or where the register can't be. */
export function useCallTaken(classId: string, day: Day): boolean | undefined {
  const app = useApp();
  const [read, setRead] = useState<{ of: string; taken?: boolean | undefined }>();
  const [returns, readAgain] = useReducer((count: number) => count + 1, 0);
  useReturnHome(readAgain);
  const of = `${classId} ${day}`;
  useEffect(() => {
    let current = true;
    void import('../../register')
      .then(({ isCallTaken }) => isCallTaken(app, classId, day))
      .catch(() => undefined)
      .then((taken) => current && setRead({ of, taken }));
    return () => void (current = false);
  }, [app, classId, day, of, returns]);
  return read?.of === of ? read.taken : undefined;
}
