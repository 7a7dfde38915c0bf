import { useEffect, useReducer, useState } from 'react';
import { useApp, type App } from '../../../app';
import type { Day } from '../../../core/clock';
import { useReturnHome } from '../homeSections';

/** Whether the call of a class was taken on a day; nothing while it is read, or where the register can't be. */
export function useCallTaken(classId: string, day: Day): boolean | undefined {
  const app = useApp();
  const [read, setRead] = useState<{ of: string; taken?: boolean }>();
  const [returns, readAgain] = useReducer((count: number) => count + 1, 0);
  useReturnHome(readAgain);
  const wanted = `${classId} ${day}`;
  useEffect(() => {
    let current = true;
    isCallTaken(app, classId, day).then(
      (taken) => current && setRead({ of: wanted, taken }),
      () => current && setRead({ of: wanted }),
    );
    return () => void (current = false);
  }, [app, classId, day, wanted, returns]);
  return read?.of === wanted ? read.taken : undefined;
}

async function isCallTaken({ identity, platform }: App, classId: string, day: Day): Promise<boolean | undefined> {
  const { daysWithCall, loadRegister } = await import('../../register');
  const loaded = await loadRegister(platform.preferences, classId, await identity.getDeviceId());
  if (loaded.state === 'illisible') return undefined;
  return loaded.state === 'valide' && daysWithCall(loaded.register).has(day);
}
