/*
 * Runs the exchange of a class's records and keeps its state for the page: whether a run is going
 * on, and the sentence on how the last one ended. Automatic runs and the teacher's own share one
 * function and differ only in `retry`.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useApp } from '../../../app';
import { moduleSyncSentence, remediationRecords } from '../../../data/moduleRecords/moduleRecords';
import { remediation } from '../../../data/moduleRecords/modules';
import { joinClassConfigs } from '../records/classConfiguration';
import { useNotifier } from '../../../ui/navigator';
import type { ModuleClass } from '../module/moduleContext';

export interface ModuleSync {
  readonly syncing: boolean;
  /** How the last run ended. */
  readonly message?: string;
  readonly synchronise: () => Promise<void>;
}

/** Sends and fetches the records of the class as the module opens, once the account is back on this phone, and whenever the teacher asks for it. */
export function useModuleSync(context: ModuleClass): ModuleSync {
  const app = useApp();
  const [state, setState] = useState<Omit<ModuleSync, 'synchronise'>>({ syncing: false });
  // A ref changes at once, whereas state would still read false for a second call before the next
  // render.
  const running = useRef(false);
  const exchange = async (retry: boolean) => {
    if (running.current) return;
    running.current = true;
    // The previous message stays while a new run goes on.
    setState((before) => ({ ...before, syncing: true }));
    const message = await app
      .service(remediationRecords)
      .synchronise([context.place], { retry })
      .then(async (result) => {
        // Joined before the sentence is made, so a failure here is also reported as a failed run.
        await joinClassConfigs(context);
        return moduleSyncSentence(remediation, result);
      })
      .catch((failure: unknown) => {
        console.warn(failure);
        return moduleSyncSentence(remediation, { available: true, problems: 0, pending: 0, error: '' });
      });
    running.current = false;
    setState({ syncing: false, message });
  };
  // Lets the effect call the latest `exchange` without depending on it, as that function is new at
  // each render.
  const begin = useEffectEvent(() => exchange(false));
  const elsewhere = useNotifier(app.session.sessionElsewhere);
  useEffect(() => void begin(), [context, elsewhere]);
  return { ...state, synchronise: () => exchange(true) };
}
