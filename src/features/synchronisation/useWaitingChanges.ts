import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import { selectBlockedOperations, type BlockedOperation } from '../../data/mainStore/queue';
import { modulesToCheck, unsentModuleRecords } from '../../data/moduleRecords/allModules';
import type { RecordModule } from '../../data/moduleRecords/modules';
import type { SyncStatus } from '../../data/sync/status';

interface WaitingChanges {
  readonly blocked: readonly BlockedOperation[];
  /** A line for each module that has records to send. */
  readonly ofModules: readonly string[];
  /** The modules that have something for the teacher to settle. */
  readonly toCheck: readonly RecordModule[];
  readonly problem?: string;
}
const none = { blocked: [], ofModules: [], toCheck: [] };

/** What waits for the teacher, read again with each status: one follows every change of the queue. */
export function useWaitingChanges(status: SyncStatus | undefined): WaitingChanges {
  const app = useApp();
  const [state, setState] = useState<WaitingChanges>(none);
  useEffect(() => {
    let current = true;
    const read = async (): Promise<WaitingChanges> => {
      const store = await app.api.getMainStore();
      if (!store) return { ...none, problem: closedText };
      const blocked = await selectBlockedOperations(store);
      try {
        return { blocked, ofModules: await unsentModuleRecords(app), toCheck: await modulesToCheck(app) };
      } catch {
        return { ...none, blocked, problem: closedRecordsText }; // what can be settled must not wait for it
      }
    };
    void read()
      .catch((failure: unknown) => ({ ...none, problem: networkErrorMessage(failure) }))
      .then((next) => current && setState(next));
    return () => void (current = false);
  }, [app, status]);
  return state;
}

const closedRecordsText =
  "Les saisies de maternelle et de remédiation n'ont pas pu être ouvertes : certaines ne sont peut-être pas encore sur le serveur. Fermez puis rouvrez l'application ; si cela continue, écrivez au service client (« Réglages », « Nous contacter »).";
const closedText =
  "Les données enregistrées sur ce téléphone n'ont pas pu être ouvertes. Réessayez ; si cela continue, fermez puis rouvrez l'application. Vos données ne sont pas perdues.";
