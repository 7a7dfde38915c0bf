import { useState } from 'react';
import { useApp } from '../../app';

/** Does what a button of the screen stands for, then sends what came of it; nothing while another one is at work. */
export type Act = ((action: () => Promise<unknown>) => Promise<void>) | undefined;

export function useAct(): Act {
  const { sync } = useApp();
  const [busy, setBusy] = useState(false);
  if (busy) return undefined;
  return async (action) => {
    setBusy(true);
    try {
      await action();
      await sync.publishStatus();
      await sync.requestSync();
    } finally {
      setBusy(false);
    }
  };
}
