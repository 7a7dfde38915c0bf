import { AppIcon } from '../../../ui/icons/AppIcon';
import { dataStates, useSyncStatus, type ResultProvenance } from '../../synchronisation';
import css from './ProvenanceBanner.module.css';

/** Above results, in whole sentences: where they come from, whether they still hold, and what waits to be sent. */
export function ProvenanceBanner({ from }: { from: ResultProvenance }) {
  const states = dataStates(from, useSyncStatus());
  return states.map(({ key, icon, highlighted, explanation }) => (
    <p key={key} className={css.notice} data-highlighted={highlighted} role="note">
      <AppIcon icon={icon} size={16} />
      {explanation}
    </p>
  ));
}
