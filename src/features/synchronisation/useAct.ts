import { useState } from 'react';
import { useApp } from '../../app';

/**
 * Does what a button of the screen stands for; nothing while another one is at work. What came of it is sent behind: the
 * next decision doesn't wait for the network.
 */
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
    } finally {
      setBusy(false);
    }
    void sync.requestSync();
  };
}
