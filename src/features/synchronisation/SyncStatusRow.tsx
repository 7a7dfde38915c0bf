/*
 * Draws a single tappable line about unsent changes, or a short confirmation once a sending has
 * left nothing behind. The confirmation needs more than the status: useAllSaved also asks for
 * module records and corrected sheets still waiting. Until that check succeeds, a status without
 * unsent changes shows nothing. Icon and look are then chosen by appearance.
 */
import { CloudCheck, CloudOff, Smartphone, Split } from 'lucide';
import { useEffect, useState } from 'react';
import { useApp } from '../../app';
import { unsentModuleRecords } from '../../data/moduleRecords/allModules';
import { syncStatusSummary, type SyncStatus } from '../../data/sync/status';
import { routes } from '../../routes';
import { AppIcon, type Icon } from '../../ui/icons/AppIcon';
import { ChevronIcon } from '../../ui/icons/ChevronIcon';
import { waitingSheets } from '../sheets';
import { hasUnsent } from './dataState';
import css from './SyncStatusRow.module.css';
import { useSyncStatus } from './useSyncStatus';

/** One line that tells how the teacher's changes stand and leads to « Synchronisation »; nothing where all was sent. */
export function SyncStatusRow() {
  const { navigator } = useApp();
  const status = useSyncStatus();
  // Called before the early return so that the hook order stays the same on each render.
  const isSaved = useAllSaved(status);
  if (!status || !(hasUnsent(status) || isSaved)) return null;
  const { look, icon } = appearance(status);
  return (
    <button
      type="button"
      className={css.row}
      data-look={look}
      onClick={() => void navigator.open(routes.synchronisation)}
      data-testid="etat_synchronisation"
    >
      <AppIcon icon={icon} size={18} />
      <span className={css.text}>{syncStatusSummary(status)}</span>
      <ChevronIcon size={20} colour="currentColor" />
    </button>
  );
}

/** Right after a sending: the records of the modules and corrected sheets leave apart, a moment later. */
function useAllSaved(status: SyncStatus | undefined): boolean {
  const app = useApp();
  // Holds the status that was checked, not a yes or no: as soon as another status object arrives,
  // the confirmation lapses by itself.
  const [saved, setSaved] = useState<SyncStatus>();
  useEffect(() => {
    if (!status?.justSent) return undefined;
    // The cleanup clears this when the status changes or the row goes away, so a late answer about
    // an older status is dropped.
    let current = true;
    const look = async () => {
      const unsent = [...(await unsentModuleRecords(app)), ...waitingSheets(app)];
      // One waiting record or sheet is enough to withhold the confirmation.
      if (unsent.length === 0 && current) setSaved(status);
    };
    look().catch(console.warn); // « Synchronisation » tells what can't be opened
    return () => void (current = false);
  }, [app, status]);
  // Without the first test, undefined would equal the initial undefined and count as saved.
  return status !== undefined && saved === status;
}

/**
 * The order decides: with 4 pending, 1 of them blocked and the state suspendue, the blocked change
 * wins and the split icon shows. The cloud icon is left for a stalled sending without blocked
 * changes.
 */
function appearance(status: SyncStatus): { look: 'sent' | 'attention' | 'waiting'; icon: Icon } {
  if (!hasUnsent(status)) return { look: 'sent', icon: CloudCheck };
  if (status.blockedCount > 0) return { look: 'attention', icon: Split };
  if (status.state === 'impossible' || status.state === 'suspendue') return { look: 'attention', icon: CloudOff };
  return { look: 'waiting', icon: Smartphone };
}
