/*
 * Tells in one line, with an icon, whether the sheet was sent, and offers another try when that
 * could not be found out.
 */
import { CloudCheck, CloudOff } from 'lucide';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { dateTimeLabel } from '../../direction';
import css from './personnelSheet.module.css';
import type { SheetSending } from './useSheetSending';

interface SendingStatusProps {
  /** Nothing while it is being asked for. */
  state: { last: SheetSending | undefined } | undefined;
  unknown: boolean;
  onAskAgain: () => Promise<void>;
}

/** Whether the direction has the sheet. */
export function SendingStatus({ state, unknown, onAskAgain }: SendingStatusProps) {
  // Empty both while the answer is awaited and when nothing was sent: the icon is then the same,
  // and only the words tell the two apart.
  const sent = state?.last;
  return (
    <>
      <p className={css.status} data-sent={sent && true} data-testid="fiche_etat_envoi">
        <AppIcon icon={sent ? CloudCheck : CloudOff} size={18} colour="currentColor" />
        {frenchSpaces(statusText(state, unknown))}
      </p>
      {unknown && (
        <div className={css.retry}>
          <TextButton label="Réessayer" onTap={onAskAgain} />
        </div>
      )}
    </>
  );
}

/**
 * The order matters. After a failed question `state` may be missing as well, so testing it first
 * would announce a check that is no longer running.
 */
function statusText(state: SendingStatusProps['state'], unknown: boolean): string {
  if (unknown) return 'Impossible de vérifier si votre fiche a été envoyée.';
  if (!state) return "Vérification de l'envoi…";
  if (!state.last) return 'Pas encore envoyée.';
  const { envoye_le, etablissement } = state.last;
  // Without a school name the sentence simply ends after the date.
  return `Envoyée le ${dateTimeLabel(envoye_le)}${etablissement ? ` à ${etablissement}` : ''}.`;
}
