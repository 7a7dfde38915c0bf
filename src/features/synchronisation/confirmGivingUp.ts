import type { App } from '../../app';
import { confirm } from '../../ui/ConfirmDialog';

/** Before a record that the backend did not take is given up. `onlyHere`: nobody else has a version of it. */
export const confirmGivingUp = ({ navigator }: Pick<App, 'navigator'>, onlyHere: boolean) =>
  confirm(navigator, {
    title: 'Abandonner cette saisie ?',
    text: onlyHere
      ? "Le serveur n'en a pas de version : elle sera retirée de ce téléphone."
      : 'La version du serveur sera reprise.',
    yes: 'Abandonner',
    danger: true,
  });
