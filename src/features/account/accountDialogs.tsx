/*
 * Asks the teacher before this phone is signed out, opened or joined with another, and tells how
 * it went. The sign-out question adapts to two facts: whether other phones are known to have the
 * account, and whether a link code is already waiting. Signing out and connecting then run the
 * account service's call behind a progress dialog and report on the calling screen, provided it is
 * still open after each wait. Joining only asks; its caller makes the call that unites the
 * accounts.
 */
import { lateFailureText } from '../../core/failureMessages';
import { counted } from '../../core/numbers';
import type { App } from '../../app';
import { AnswerButton } from '../../ui/AnswerButton';
import { Dialog } from '../../ui/Dialog';
import { confirm } from '../../ui/ConfirmDialog';
import { runWithProgress } from '../../ui/ProgressDialog';
import type { useRoute } from '../../ui/navigator';
import { classDisplayName, classHub, pupilCountOf } from '../schools';
import { account, type AccountState, type SignOutOutcome } from './account';
import { beforeSellingText } from './staysOnPhone';

type Screen = ReturnType<typeof useRoute>;

/**
 * Asks, sends what waits, and signs this phone out. True when it was; the screen then reads the account again. The code
 * that opens the next phone is offered first (`createCode`): nobody knows whether the account's other phones still exist.
 * Without it a code is shown already, and waits to be typed.
 */
export async function confirmSignOut(app: App, screen: Screen, createCode?: () => unknown): Promise<boolean> {
  const { navigator } = app;
  const isShown = () => navigator.isOpen(screen.id);
  // Reads `isAlone`, which is declared further down. That works because nothing calls this
  // function before the declaration has run; calling it earlier would throw.
  const textOf = (outcome: SignOutOutcome) =>
    outcome.state === 'deconnecte' && isAlone
      ? 'Cet appareil est déconnecté. « Connecter cet appareil » rouvre votre compte ici.'
      : outcomeText(outcome);
  const late = (outcome: SignOutOutcome) => navigator.showTimedMessage(textOf(outcome));
  const release = (force: boolean) =>
    runWithProgress(navigator, () => app.service(account).releaseSession({ force }), { late });

  // Comes from the flag kept in this phone's preferences, without a request, so it also works
  // offline and is only as fresh as the last answer about the account's devices. Reading it once
  // keeps the question and the closing message in agreement.
  const isAlone = !app.service(account).hasOtherPhones();
  const answer = await navigator.show<true | 'code'>(<SignOutDialog alone={isAlone} codeWaits={!createCode} />);
  if (!answer || !isShown()) return false;
  // Choosing the code leaves the phone signed in, hence false. The result of `createCode` is not
  // awaited; the caller's function takes over from here.
  if (answer === 'code') {
    createCode?.();
    return false;
  }
  // Without `force`, changes left unsent make releaseSession return before it asks the backend to
  // release the session, so declining the next question leaves the phone signed in.
  let outcome = await release(false);
  if (outcome?.state === 'modificationsEnAttente') {
    const anyway =
      isShown() &&
      (await confirm(navigator, {
        title: 'Modifications non envoyées',
        text: staysBehindText(outcome.left),
        yes: 'Déconnecter quand même',
        danger: true,
      }));
    if (!anyway || !isShown()) return false;
    // Sends once more and then signs out whatever is left, so this run cannot answer
    // `modificationsEnAttente` again.
    outcome = await release(true);
  }
  if (!outcome || !isShown()) return false;
  screen.showTimedMessage(textOf(outcome));
  return outcome.state !== 'refus';
}

/**
 * A waiting code takes precedence over `alone`: with both true, the title is the plain sign-out
 * one, the text says that the code is still unused, and no second code is offered. Without a
 * waiting code, `alone` picks the warning that the account is on this phone only and makes
 * creating a code the filled button.
 */
function SignOutDialog({ alone, codeWaits }: { alone: boolean; codeWaits: boolean }) {
  const elsewhere =
    "Vos modifications vont d'abord être envoyées au serveur. Vous pourrez ensuite choisir « Connecter » sur votre autre téléphone. Si vous ne l'avez plus, créez d'abord un code ici pour le suivant.";
  const onlyHere =
    "Votre compte n'est que sur ce téléphone. Pour retrouver vos classes et vos notes sur un autre, créez d'abord un code ici : après la vente ou une réinitialisation, ce n'est plus possible.";
  const unused =
    "Le code n'a pas encore servi : tapez-le d'abord sur l'autre téléphone. Il n'est valable que quelques minutes.";
  return (
    <Dialog
      title={alone && !codeWaits ? 'Changez-vous de téléphone ?' : 'Déconnecter cet appareil ?'}
      text={`${codeWaits ? unused : alone ? onlyHere : elsewhere} ${beforeSellingText}`}
      actions={
        <>
          <AnswerButton label="Annuler" />
          <AnswerButton label={alone || codeWaits ? 'Déconnecter quand même' : 'Déconnecter'} answer />
          {!codeWaits && <AnswerButton label="Créer un code" answer="code" look={alone ? 'filled' : 'outlined'} />}
        </>
      }
    />
  );
}

function outcomeText(outcome: SignOutOutcome): string {
  if (outcome.state === 'refus') return outcome.message || 'Déconnexion impossible pour le moment.';
  if (outcome.state === 'deconnecte')
    return 'Cet appareil est déconnecté. Choisissez « Connecter » sur votre autre appareil.';
  // Reached through a late outcome; on the direct path, pending changes bring up the second
  // question instead.
  return "Cet appareil n'est pas déconnecté : des modifications attendent encore leur envoi.";
}

const staysBehindText = (left: readonly string[]): string =>
  `Pas encore envoyé (connexion absente ou modification à vérifier dans « Synchronisation ») : ${left.join(' ; ')}. Cela reste enregistré sur cet appareil et partira quand vous vous reconnecterez ici, mais votre autre appareil ne le verra pas d'ici là.`;

/**
 * Two accounts become one for good: whoever has classes here is told which ones the other phone will have too; `sharedWith`:
 * another teacher whose phone has the account already.
 */
export async function confirmJoining(app: App, sharedWith?: string): Promise<boolean> {
  const { entries } = await app.service(classHub).classes();
  const named = entries
    .slice(0, 3)
    .map((entry) => `« ${classDisplayName(entry)} » et ses ${counted(pupilCountOf(entry), 'élève')}`);
  // Five classes give three names and `more` = 2, counted as one last item; with three or fewer,
  // `more` is 0 and the list ends with the names.
  const more = entries.length - named.length;
  const classes = [...named, ...(more > 0 ? [counted(more, 'autre classe')] : [])].join(', ');
  const shared =
    entries.length > 0
      ? `L'autre téléphone aura aussi les classes de celui-ci (${classes}), et celui-ci les siennes.`
      : "Ce téléphone aura toutes les classes de l'autre, avec leurs notes, et chacun verra ce que l'autre y change.";
  // The question is asked even when this phone has no class, because its teacher will then see the
  // other phone's classes. Classes here add the danger look, as they become visible over there.
  return confirm(app.navigator, {
    title: 'Les deux téléphones sont-ils à vous ?',
    text: `${shared}${sharedWith ? ` ${sharedWith}, qui partage déjà ce compte, aura aussi les deux.` : ''} On ne peut plus les séparer ensuite.`,
    yes: 'Oui, réunir',
    danger: entries.length > 0,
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
  // A successful takeSessionHere gives undefined, so its answer is wrapped: `{ refusal: undefined
  // }` means opened, whereas a missing answer means that there is nothing to report here.
  const answer = await runWithProgress(
    navigator,
    async () => ({ refusal: await app.service(account).takeSessionHere() }),
    { late: ({ refusal }) => navigator.showTimedMessage(refusal ? lateFailureText(refusal) : opened) },
  );
  if (!answer || !isShown()) return false;
  screen.showTimedMessage(answer.refusal ?? opened);
  return answer.refusal === undefined;
}
