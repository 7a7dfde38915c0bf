import { confirm } from './ConfirmDialog';
import type { Navigator } from './navigation/Navigator';

/** For `useLeaveGuard`: what was changed on a screen would be lost. */
export const askToLeave = (navigator: Navigator): Promise<boolean> =>
  confirm(navigator, {
    title: 'Quitter sans enregistrer ?',
    text: 'Vos changements seront perdus.',
    yes: 'Quitter',
    no: 'Rester',
  });

/** For texts that only a document keeps: they are not in one yet. */
export const askToDropTexts = (navigator: Navigator): Promise<boolean> =>
  confirm(navigator, {
    title: 'Abandonner vos textes ?',
    text: "Ce que vous avez écrit n'est pas encore dans un document.",
    yes: 'Abandonner',
    no: 'Continuer',
  });
