/*
 * Turns the provenance of results and the current synchronisation status into notices. Both go
 * through dataStates, and each state it returns is drawn with the same look and content, as a
 * plain note or as a button.
 */
import { useApp } from '../../../app';
import { routes } from '../../../routes';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { dataStates, useSyncStatus, type ResultProvenance } from '../../synchronisation';
import css from './ProvenanceBanner.module.css';

/** Above results, in whole sentences: where they come from, whether they still hold, and what waits to be sent. */
export function ProvenanceBanner({ from }: { from: ResultProvenance }) {
  const { navigator } = useApp();
  const states = dataStates(from, useSyncStatus());
  return states.map(({ key, icon, highlighted, explanation }) => {
    const look = { className: css.notice, 'data-highlighted': highlighted };
    const content = (
      <>
        <AppIcon icon={icon} size={16} />
        {explanation}
      </>
    );
    // The synchronisation state alone is a button, because it leads to the screen of that name.
    return key === 'synchronisation' ? (
      <button key={key} type="button" {...look} onClick={() => void navigator.open(routes.synchronisation)}>
        {content}
      </button>
    ) : (
      <p key={key} {...look} role="note">
        {content}
      </p>
    );
  });
}
