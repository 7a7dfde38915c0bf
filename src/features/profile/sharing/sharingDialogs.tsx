/*
 * Asks the teacher for the decisions that profile sharing depends on: whether to share, whether to
 * withdraw, and which text to keep in a conflict. The first two answers go to
 * `recordSharingDecision`, which stores them, updates the status and requests a sync. Conflicts
 * are read from the sharing service and handed to `ConflictChooser`. Putting a question off
 * records nothing, so it stays open.
 */
import type { App } from '../../../app';
import { AnswerButton } from '../../../ui/AnswerButton';
import { confirm } from '../../../ui/ConfirmDialog';
import { Dialog } from '../../../ui/Dialog';
import { ConflictChooser } from './ConflictChooser';
import { profileSharing } from './profileSharing';
import css from './sharingDialogs.module.css';
import type { Decision } from './sharingMemory';

/**
 * "Plus tard" carries no answer, so no decision is stored and the proposal can come up again. A
 * refusal is stored with the current version of the conditions, and `shouldProposeSharing` then
 * stays false until that version is raised.
 */
export async function showSharingProposal(app: App): Promise<void> {
  const decision = await app.navigator.show<Decision>(<Proposal />);
  if (decision) await app.service(profileSharing).recordSharingDecision(decision);
}

/**
 * Only the decision changes: the profile on the phone stays as it is, and nothing is deleted from
 * the account. The withdrawal counts on this phone at once, even without network; it is marked as
 * transmitted only after the account has received it.
 */
export async function withdrawSharingConsent(app: App): Promise<void> {
  const agreed = await confirm(app.navigator, {
    title: 'Retirer votre accord ?',
    text: 'Votre profil ne sera plus transmis au service client. Les informations déjà transmises ne sont pas effacées automatiquement : pour les faire supprimer, contactez le service client.',
    yes: 'Retirer',
    danger: true,
  });
  if (agreed) await app.service(profileSharing).recordSharingDecision('RETIRE');
}

export async function showConflictsDialog(app: App): Promise<void> {
  // A snapshot taken on opening. If a later sync brings another text from the account,
  // `recordConflictChoice` ignores a choice based on the old one. The list is also empty while
  // sharing is not accepted, and then no dialog opens.
  const conflicts = app.service(profileSharing).pendingConflicts;
  if (conflicts.length === 0) return;
  await app.navigator.show(
    <Dialog title="Quelles informations garder ?" actions={<AnswerButton label="Plus tard" />}>
      <ConflictChooser conflicts={conflicts} />
    </Dialog>,
  );
}

/**
 * Not dismissible, so that the teacher leaves through one of the three buttons. `conditions` is
 * declared further down, which works because it is read only on rendering, once the module has
 * been evaluated. Its subjects serve as keys and must stay distinct.
 */
const Proposal = () => (
  <Dialog
    title="Partage de votre profil professionnel"
    dismissible={false}
    actions={
      <>
        <AnswerButton label="Plus tard" />
        <AnswerButton label="Je refuse" answer="REFUSE" />
        <AnswerButton label="J'accepte" answer="ACCEPTE" look="filled" />
      </>
    }
  >
    <div className={css.conditions}>
      {conditions.map(([subject, text]) => (
        <p key={subject}>
          <strong>{subject}.</strong> {text}
        </p>
      ))}
    </div>
  </Dialog>
);

/** A change of what they say is a new version of the conditions, see `profileSharing`. */
const conditions: readonly (readonly [string, string])[] = [
  [
    'Ce que nous recevons',
    "Votre nom et vos prénoms, votre école, la classe tenue, l'année scolaire, votre contact, l'IEPP, la DRENAET, le secteur pédagogique, et les noms du directeur, du conseiller pédagogique et de l'inspecteur. Votre photo et les données de vos élèves ne sont pas partagées.",
  ],
  [
    'Comment cela est envoyé',
    "Par une connexion chiffrée (HTTPS), au serveur de l'application. Sans connexion, vos informations restent sur ce téléphone et partent à la prochaine connexion.",
  ],
  [
    'À quoi cela sert',
    'Au service client, pour savoir à qui il répond, vous aider plus vite et corriger une information inexacte ; et à vous, pour retrouver votre profil sur un autre téléphone de votre compte.',
  ],
  [
    'Qui peut le voir',
    "Seulement le service client, dans un espace d'administration protégé. Votre contact y est masqué et chaque consultation est enregistrée.",
  ],
  [
    'Les corrections',
    "Ce que vous modifiez dans « Mon profil » est envoyé automatiquement. Une correction du service client s'affiche sur ce téléphone. Si vous avez modifié la même information, ou s'il s'agit de votre nom ou de votre école, les deux valeurs vous sont montrées et vous choisissez.",
  ],
  [
    'Ce qui est vérifié',
    "Ce que vous saisissez est enregistré comme déclaré par vous. Une information n'est considérée comme vérifiée qu'après une vérification faite par le service client.",
  ],
  [
    'Retirer votre accord',
    "Vous pouvez le retirer à tout moment dans « Mon profil » : plus rien n'est envoyé ensuite. Pour faire corriger ou supprimer ce qui a déjà été reçu, contactez le service client.",
  ],
  [
    'Si vous refusez',
    'Rien ne change : votre profil reste sur ce téléphone. Vous pourrez accepter plus tard, dans « Mon profil ».',
  ],
];
