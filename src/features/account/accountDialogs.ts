/*
 * Asks the teacher before this phone is signed out, opened or joined with another, and tells how
 * it went. Signing out and connecting take the same path: a question, then the account service's
 * call behind a progress dialog, then a timed message on the calling screen. After each wait they
 * check that this screen is still open, and give up with false when it is not. Joining is
 * different: it only asks, and leaves the call that unites the accounts to its caller.
 */
import { lateFailureText } from '../../core/failureMessages';
import { counted } from '../../core/numbers';
import type { App } from '../../app';
import { confirm } from '../../ui/ConfirmDialog';
import { runWithProgress } from '../../ui/ProgressDialog';
import type { useRoute } from '../../ui/navigator';
import { classDisplayName, classHub, pupilCountOf } from '../schools';
import { account, type AccountState, type SignOutOutcome } from './account';

type Screen = ReturnType<typeof useRoute>;

/** Asks, sends what waits, and signs this phone out. True when it was; the screen then reads the account again. */
export async function confirmSignOut(app: App, screen: Screen): Promise<boolean> {
  const { navigator } = app;
  const isShown = () => navigator.isOpen(screen.id);
  // An outcome handed over through `late` goes to the navigator's message, not the screen's,
  // because the screen may be closed by then.
  const late = (outcome: SignOutOutcome) => navigator.showTimedMessage(outcomeText(outcome));
  const release = (force: boolean) =>
    runWithProgress(navigator, () => app.service(account).releaseSession({ force }), { late });

  const agreed = await confirm(navigator, {
    title: 'Déconnecter cet appareil ?',
    text: "Vos modifications vont d'abord être envoyées au serveur. Vous pourrez ensuite choisir « Connecter » sur votre autre appareil.",
    yes: 'Déconnecter',
  });
  if (!agreed || !isShown()) return false;
  // Without `force`, releaseSession stops before it asks the backend to release anything if
  // changes are left, so a teacher who declines below is still signed in.
  let outcome = await release(false);
  if (outcome?.state === 'modificationsEnAttente') {
    const anyway =
      isShown() &&
      (await confirm(navigator, {
        title: 'Modifications non envoyées',
        text: staysBehindText(outcome.left),
        yes: 'Déconnecter quand même',
      }));
    if (!anyway || !isShown()) return false;
    // The forced run sends once more before signing out, so what can leave by now still does; what
    // remains no longer holds it back.
    outcome = await release(true);
  }
  if (!outcome || !isShown()) return false;
  screen.showTimedMessage(outcomeText(outcome));
  // Pending changes cannot be the outcome here, since the forced run does not answer with them;
  // false therefore means a refusal.
  return outcome.state !== 'refus';
}

function outcomeText(outcome: SignOutOutcome): string {
  if (outcome.state === 'refus') return outcome.message || 'Déconnexion impossible pour le moment.';
  if (outcome.state === 'deconnecte')
    return 'Cet appareil est déconnecté. Choisissez « Connecter » sur votre autre appareil.';
  // Needed for late outcomes: on the direct path, pending changes lead to the second question
  // instead of this text.
  return "Cet appareil n'est pas déconnecté : des modifications attendent encore leur envoi.";
}

const staysBehindText = (left: readonly string[]): string =>
  `Pas encore envoyé (connexion absente ou modification à vérifier dans « Synchronisation ») : ${left.join(' ; ')}. Cela reste enregistré sur cet appareil et partira quand vous vous reconnecterez ici, mais votre autre appareil ne le verra pas d'ici là.`;

/** Two accounts become one for good: whoever already has classes here is told which ones the other phone will have too. */
export async function confirmJoining(app: App): Promise<boolean> {
  const { entries } = await app.service(classHub).classes();
  if (entries.length === 0) return true;
  const named = entries
    .slice(0, 3)
    .map((entry) => `« ${classDisplayName(entry)} » et ses ${counted(pupilCountOf(entry), 'élève')}`);
  // With five classes, three are named and `more` is 2, which adds one counted item; with three or
  // fewer it is 0 and nothing is added.
  const more = entries.length - named.length;
  const classes = [...named, ...(more > 0 ? [counted(more, 'autre classe')] : [])].join(', ');
  return confirm(app.navigator, {
    title: 'Réunir les classes des deux téléphones ?',
    text: `L'autre téléphone aura aussi les classes de celui-ci (${classes}), et celui-ci les siennes. Faites-le seulement si les deux téléphones sont à vous.`,
    yes: 'Réunir',
  });
}

/** Opens the account on this phone; asks first unless the teacher had signed out here. */
export async function connectThisDevice(app: App, screen: Screen, state: AccountState): Promise<boolean> {
  const { navigator } = app;
  const isShown = () => navigator.isOpen(screen.id);
  const agreed =
    state.deconnecteIci ||
    (await confirm(navigator, {
      title: 'Connecter cet appareil ?',
      ...(state.ailleurs && {
        text: "Votre compte est ouvert sur votre autre appareil : ses modifications non envoyées y resteront jusqu'à ce qu'il se reconnecte.",
      }),
      yes: 'Connecter',
    }));
  if (!agreed || !isShown()) return false;
  const opened = 'Votre compte est ouvert sur cet appareil.';
  // takeSessionHere answers undefined on success. Wrapping it in an object keeps success apart
  // from having no answer at all, which ends in false below.
  const answer = await runWithProgress(
    navigator,
    async () => ({ refusal: await app.service(account).takeSessionHere() }),
    { late: ({ refusal }) => navigator.showTimedMessage(refusal ? lateFailureText(refusal) : opened) },
  );
  if (!answer || !isShown()) return false;
  screen.showTimedMessage(answer.refusal ?? opened);
  return answer.refusal === undefined;
}
