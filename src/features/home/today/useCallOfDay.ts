import { useEffect, useReducer, useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { Day } from '../../../core/clock';
import type { CallOfDay } from '../../register';
import { useReturnHome } from '../homeSections';

/** Where the call of a class stands on a day; nothing while it is read, or where the register can't be. */
export function useCallOfDay({ classId, schoolYear }: ActiveClass, day: Day): CallOfDay | undefined {
  const app = useApp();
  const [read, setRead] = useState<{ of: string; call?: CallOfDay | undefined }>();
  const [returns, readAgain] = useReducer((count: number) => count + 1, 0);
  useReturnHome(readAgain);
  const of = `${classId} ${schoolYear} ${day}`;
  useEffect(() => {
    let current = true;
    void import('../../register')
      .then(({ callOfDay }) => callOfDay(app, { classId, schoolYear }, day))
      .catch(() => undefined)
      .then((call) => current && setRead({ of, call }));
    return () => void (current = false);
  }, [app, classId, schoolYear, day, of, returns]);
  return read?.of === of ? read.call : undefined;
}
