import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import { counted } from '../../core/numbers';
import { selectBlockedOperations, type BlockedOperation } from '../../data/mainStore/queue';
import { modulesToCheck, unsentModuleRecords } from '../../data/moduleRecords/allModules';
import type { RecordModule } from '../../data/moduleRecords/modules';
import type { SyncStatus } from '../../data/sync/status';
import { useNotifier } from '../../ui/navigator';
import { sheetList } from '../sheetCopies';
import { waitingSheets } from '../sheets';

interface WaitingChanges {
  readonly blocked: readonly BlockedOperation[];
  /** A line for each module that has records to send, and for the sheets. */
  readonly ofModules: readonly string[];
  /** Lesson sheets whose corrections have not left yet. */
  readonly sheets: ReturnType<typeof waitingSheets>;
  /** The modules that have something for the teacher to settle. */
  readonly toCheck: readonly RecordModule[];
  readonly problem?: string;
}
type Read = Omit<WaitingChanges, 'sheets'>;
const none = { blocked: [], ofModules: [], toCheck: [] };

/** What waits for the teacher, read again with each status: one follows every change of the queue. */
export function useWaitingChanges(status: SyncStatus | undefined): WaitingChanges {
  const app = useApp();
  const [state, setState] = useState<Read>(none);
  useEffect(() => {
    let current = true;
    const read = async (): Promise<Read> => {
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
  useNotifier(app.service(sheetList).state); // tells it when corrections have left
  const sheets = waitingSheets(app);
  const line =
    sheets.length > 0 ? [`${counted(sheets.length, 'fiche corrigée', 'fiches corrigées')} en attente d'envoi.`] : [];
  return { ...state, ofModules: [...state.ofModules, ...line], sheets };
}

const closedRecordsText =
  "Les saisies de maternelle et de remédiation n'ont pas pu être ouvertes : certaines ne sont peut-être pas encore sur le serveur. Fermez puis rouvrez l'application ; si cela continue, écrivez au service client (« Réglages », « Nous contacter »).";
const closedText =
  "Les données enregistrées sur ce téléphone n'ont pas pu être ouvertes. Réessayez ; si cela continue, fermez puis rouvrez l'application. Vos données ne sont pas perdues.";
