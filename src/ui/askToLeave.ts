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
