/*
 * Reads the blocked changes out of the phone's store for a screen, and gives a message in their
 * place when the store can't be read.
 */
import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { networkErrorMessage } from '../../core/failureMessages';
import { readBlockedOperations, type BlockedOperation } from '../../data/mainStore/queue';
import type { SyncStatus } from '../../data/sync/status';

interface Blocked {
  readonly blocked: readonly BlockedOperation[];
  /**
   * Set only when reading failed; blocked is then empty, which doesn't mean that nothing waits.
   */
  readonly problem?: string;
}

/** The changes that wait for the teacher, read again with each status: one follows every change of the queue. */
export function useBlockedOperations(status: SyncStatus | undefined): Blocked {
  const { api } = useApp();
  const [state, setState] = useState<Blocked>({ blocked: [] });
  useEffect(() => {
    // Turned off when status changes or the screen closes, so a slow earlier read can't overwrite
    // a newer list.
    let current = true;
    const read = async (): Promise<Blocked> => {
      const store = await api.getMainStore();
      return store ? { blocked: await readBlockedOperations(store) } : { blocked: [], problem: closedText };
    };
    // Catching before then lets a failure reach the state like any other result.
    void read()
      .catch((failure: unknown) => ({ blocked: [], problem: networkErrorMessage(failure) }))
      .then((next) => current && setState(next));
    return () => void (current = false);
  }, [api, status]);
  return state;
}

const closedText =
  "Les données enregistrées sur ce téléphone n'ont pas pu être ouvertes. Réessayez ; si cela continue, fermez puis rouvrez l'application. Vos données ne sont pas perdues.";
