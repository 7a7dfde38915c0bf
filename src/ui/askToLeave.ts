import { confirm, type Question } from './ConfirmDialog';
import type { Navigator } from './navigation/Navigator';

/** What is kept of unsaved work. */
interface Begun {
  forget(): void;
}

/** For `useLeaveGuard`: what was changed on a screen would be lost. `begun` is then not there at the next opening. */
export const askToLeave = (navigator: Navigator, begun?: Begun): Promise<boolean> =>
  askToGiveUp(navigator, begun, {
    title: 'Quitter sans enregistrer ?',
    text: 'Vos changements seront perdus.',
    yes: 'Quitter',
    no: 'Rester',
  });

/** For texts that only a document keeps: they are not in one yet. */
export const askToDropTexts = (navigator: Navigator, begun?: Begun): Promise<boolean> =>
  askToGiveUp(navigator, begun, {
    title: 'Abandonner vos textes ?',
    text: "Ce que vous avez écrit n'est pas encore dans un document.",
    yes: 'Abandonner',
    no: 'Continuer',
  });

async function askToGiveUp(navigator: Navigator, begun: Begun | undefined, question: Question): Promise<boolean> {
  const givesUp = await confirm(navigator, { ...question, danger: true });
  if (givesUp) begun?.forget();
  return givesUp;
}
