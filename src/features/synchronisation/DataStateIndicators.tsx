/*
 * Turns the provenance of the figures and the sync status into chips, by way of dataStates. All
 * chips share one tap handler, which opens a sheet explaining every state at once. If the sheet
 * closes with true, the synchronisation screen opens.
 */
import { ChevronDown } from 'lucide';
import { useApp } from '../../app';
import { routes } from '../../routes';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useTap, type Tap } from '../../ui/useTap';
import css from './DataStateIndicators.module.css';
import { dataStates, type DataState, type ResultProvenance } from './dataState';
import { useSyncStatus } from './useSyncStatus';

/** Above figures: where they come from and what still waits; a tap explains it. No space taken where all is fresh. */
export function DataStateIndicators({ from }: { from: ResultProvenance }) {
  const { navigator } = useApp();
  const status = useSyncStatus();
  const states = dataStates(from, status);
  if (states.length === 0) return null;
  const explain = async () => {
    // Loaded at the tap, so the sheet's code is not needed to draw the chips.
    const { DataStateSheet } = await import('./DataStateSheet');
    // The status may still be unknown here; that counts as nothing blocked.
    const blocked = (status?.blockedCount ?? 0) > 0;
    if (await navigator.show<boolean>(<DataStateSheet states={states} blocked={blocked} />))
      void navigator.open(routes.synchronisation);
  };
  return (
    <div className={css.states}>
      {states.map((state) => (
        <DataStateChip key={state.key} state={state} onTap={explain} />
      ))}
    </div>
  );
}

/**
 * A component of its own because useTap is a hook: the number of chips can then vary without
 * changing the hook order of the parent.
 */
const DataStateChip = ({ state: { key, icon, label, highlighted }, onTap }: { state: DataState; onTap: Tap }) => (
  <button
    type="button"
    className={css.chip}
    aria-label={`${label}. Toucher pour le détail.`}
    data-highlighted={highlighted}
    data-testid={`indicateur_${key}`}
    onClick={useTap(onTap)}
  >
    <AppIcon icon={icon} size={16} />
    {label}
    <AppIcon icon={ChevronDown} size={16} />
  </button>
);
