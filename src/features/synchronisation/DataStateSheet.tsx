/*
 * Lists the explanation of each data state and offers one button towards the synchronisation. The
 * sheet does not navigate: it closes with true and leaves the next step to whoever showed it. The
 * blocked flag changes only the button's label, not the answer.
 */
import { RefreshCw } from 'lucide';
import { BigButton } from '../../ui/BigButton';
import { AppIcon } from '../../ui/icons/AppIcon';
import { useRoute } from '../../ui/navigator';
import { Sheet } from '../../ui/Sheet';
import type { DataState } from './dataState';
import css from './DataStateSheet.module.css';

/** Answers true where the teacher wants to see the synchronisation. */
export function DataStateSheet({ states, blocked }: { states: readonly DataState[]; blocked: boolean }) {
  // Comes from the route this sheet is shown in, so the component must be rendered through the
  // navigator.
  const { close } = useRoute();
  return (
    <Sheet title="État des données">
      <ul className={css.states}>
        {states.map(({ key, icon, explanation }) => (
          <li key={key} className={css.state}>
            <AppIcon icon={icon} size={20} colour="var(--accent)" />
            <p>{explanation}</p>
          </li>
        ))}
      </ul>
      <BigButton
        secondary
        icon={RefreshCw}
        label={blocked ? 'Résoudre les conflits' : 'Voir la synchronisation'}
        onTap={() => close(true)}
        testId="ouvrir_synchronisation"
      />
    </Sheet>
  );
}
