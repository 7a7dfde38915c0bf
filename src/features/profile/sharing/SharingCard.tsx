/*
 * Tells the teacher whether the profile is shared with the customer service and offers the one
 * action that fits. The status of `profileSharing` drives both the sentence and the button, and a
 * change of it renders the card anew. The dialogs are loaded separately and act on the service,
 * whose next status comes back here.
 */
import { useEffect } from 'react';
import { useApp } from '../../../app';
import { formatDateWithTime } from '../../../core/days';
import { isUserReadableText } from '../../../core/failureMessages';
import { useNotifier } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { profileSharing, type ProfileSharingStatus } from './profileSharing';
import css from './SharingCard.module.css';

/** Fetched behind the first screen: a new phone waits for it. */
const dialogs = () => import('./sharingDialogs');

/** Where the profile's data are, and what the teacher can do about it. */
export function SharingCard() {
  const app = useApp();
  const status = useNotifier(app.service(profileSharing).status);
  const { state } = status;
  // Loads the dialogs ahead of the first tap. A failure is ignored at this point because a tap
  // asks for them again.
  useEffect(() => void dialogs().catch(() => {}), []);
  return (
    <section className={css.card} data-testid="carte-partage-profil">
      <h2 className={css.title}>Partage avec le service client</h2>
      <p className={css.text} role="status">
        {frenchSpaces(sharingText(status))}
      </p>
      {state === 'nonDemande' || state === 'refuse' || state === 'retire' ? (
        <TextButton label="Lire et décider" onTap={async () => (await dialogs()).showSharingProposal(app)} />
      ) : state === 'conflit' ? (
        <TextButton look="filled" label="Choisir" onTap={async () => (await dialogs()).showConflictsDialog(app)} />
      ) : (
        <TextButton label="Retirer mon accord" onTap={async () => (await dialogs()).withdrawSharingConsent(app)} />
      )}
    </section>
  );
}

/**
 * One sentence per state. There is no default branch, so under strict checking a new state without
 * its text is a type error.
 */
function sharingText({ state, lastSync, message, conflictCount: count }: ProfileSharingStatus): string {
  const when = lastSync && formatDateWithTime(lastSync);
  // A message not meant for people is left out. Otherwise its closing dots and spaces go, because
  // the sentence adds its own: `Nom trop long. ` gives `refusée par le serveur : Nom trop long.
  // Nouvel essai automatique.` The lookbehind lets a match begin only at the start of a run of
  // dots and spaces, which avoids retrying inside it.
  const reason = message && isUserReadableText(message) ? ` : ${message.replace(/(?<![.\s])[.\s]+$/, '')}` : '';
  switch (state) {
    case 'nonDemande':
      return 'Votre profil reste uniquement sur ce téléphone.';
    case 'refuse':
      return 'Partage refusé : votre profil reste uniquement sur ce téléphone.';
    case 'retire':
      return "Votre profil n'est plus transmis. Pour faire supprimer ce qui l'a été, écrivez au service client (« Réglages », « Nous contacter »).";
    case 'enAttente':
      // Without an earlier exchange there is no date to give, so the text promises the first
      // transmission instead.
      return when
        ? `Modification en attente de connexion (dernière transmission le ${when}).`
        : 'En attente de connexion : votre profil sera transmis dès que possible.';
    case 'synchronise':
      return `Profil transmis le ${when}.`;
    case 'conflit':
      return `Votre compte a ${count === 1 ? 'une autre information' : `${count} autres informations`} que ce téléphone : choisissez la valeur à garder.`;
    case 'erreur':
      return `Transmission refusée par le serveur${reason}. Nouvel essai automatique.`;
  }
}
