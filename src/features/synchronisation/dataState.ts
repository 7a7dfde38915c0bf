/*
 * Decides which notices belong to the figures on screen, in a fixed order: their origin, then
 * results to recompute, then unsent changes. Each notice carries a short label for a chip and a
 * longer explanation. The origin comes from the loading, the last notice from the sync status, and
 * neither depends on the other. hasUnsent is shared, so that other displays use the same notion of
 * unsent.
 */
import { CloudOff, RefreshCw, RotateCw, Smartphone, Split } from 'lucide';
import { formatDateWithTime } from '../../core/days';
import { counted } from '../../core/numbers';
import type { LoadResult } from '../../data/client/apiClient';
import { syncStatusSummary, type SyncStatus } from '../../data/sync/status';
import type { Icon } from '../../ui/icons/AppIcon';
import { offlineCopyText } from '../../ui/states/OfflineNotice';

/** Where what is shown comes from, as its loading told. */
export type ResultProvenance = Omit<LoadResult<unknown>, 'value'>;

export interface DataState {
  /**
   * Serves as React key and as part of the chip's test id, so it must be unique within one list.
   */
  readonly key: string;
  readonly icon: Icon;
  readonly label: string;
  /** Something waits for the teacher, or the figures will change. */
  readonly highlighted?: boolean;
  readonly explanation: string;
}

/** What the teacher should know of the figures in front of them; nothing where they are fresh and all is sent. */
export function dataStates(from: ResultProvenance, status: SyncStatus | undefined): DataState[] {
  const states: DataState[] = [];
  // One origin at most, the most telling first: figures computed on the phone from a local copy
  // are announced as computed, without a second notice for being offline.
  if (from.lacksMarks)
    states.push({
      key: 'notes_absentes',
      icon: CloudOff,
      label: 'Notes non chargées',
      highlighted: true,
      explanation:
        'Les notes de cette classe ne sont pas encore sur ce téléphone : seules celles que vous y avez saisies sont affichées. Les autres seront chargées dès que la connexion le permettra.',
    });
  else if (from.computedOnPhone)
    states.push({
      key: 'calcul_local',
      icon: Smartphone,
      label: 'Calculé sur ce téléphone',
      explanation: from.computedWithPendingChanges
        ? 'Calculé sur ce téléphone — modifications en attente de synchronisation.'
        : 'Calculé sur ce téléphone à partir des données enregistrées.',
    });
  else if (from.fromLocalCopy)
    states.push({
      key: 'hors_ligne',
      icon: CloudOff,
      label: 'Hors ligne',
      explanation: offlineCopyText(from.localCopyDate),
    });
  // Outside the chain above, since outdated results can go with any origin.
  if (from.resultsToRecompute)
    states.push({
      key: 'notes_a_actualiser',
      icon: RotateCw,
      label: 'Notes à actualiser',
      highlighted: true,
      explanation: staleResultsText(from.localCopyDate),
    });
  // An unknown status adds nothing. The explanation is the general summary, while icon, label and
  // highlight depend on the state.
  if (status && hasUnsent(status))
    states.push({ key: 'synchronisation', ...unsentState(status), explanation: syncStatusSummary(status) });
  return states;
}

/**
 * Orphans count by themselves: with 0 pending and 1 orphan this is still true.
 */
export const hasUnsent = ({ pendingCount, orphanCount }: SyncStatus): boolean => pendingCount > 0 || orphanCount > 0;

/**
 * Blocked changes come before the state, as they wait for the teacher: 4 pending with 1 blocked
 * reads 1 conflit à résoudre, even when suspended. A sending under way or merely due is not
 * highlighted.
 */
function unsentState({ state, pendingCount, blockedCount }: SyncStatus): Omit<DataState, 'key' | 'explanation'> {
  if (blockedCount > 0)
    return {
      icon: Split,
      label: `${counted(blockedCount, 'conflit')} à résoudre`,
      highlighted: true,
    };
  if (state === 'impossible' || state === 'suspendue')
    return { icon: RefreshCw, label: 'Synchronisation en attente', highlighted: true };
  if (state === 'enCours') return { icon: RefreshCw, label: 'Synchronisation…' };
  return { icon: RefreshCw, label: `${counted(pendingCount, 'modification')} à envoyer` };
}

/**
 * Without a date the bracket is left out and the sentence still ends with its full stop.
 */
const staleResultsText = (calculatedAt: Date | undefined): string =>
  `Résultats à recalculer : des notes ont changé depuis le dernier calcul. Les notes affichées sont à jour ; moyennes et rangs seront recalculés après la synchronisation${
    calculatedAt ? ` (dernier calcul du serveur le ${formatDateWithTime(calculatedAt)})` : ''
  }.`;
