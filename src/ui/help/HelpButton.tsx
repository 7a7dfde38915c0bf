import { CircleQuestionMark, X } from 'lucide';
import { useEffect, useState } from 'react';
import { IconButton } from '../IconButton';
import { AppIcon } from '../icons/AppIcon';
import { frenchSpaces } from '../texts/frenchSpaces';
import css from './HelpButton.module.css';
import type { HelpBubbles } from './HelpBubbles';

/** The help button of a header, with the bubble that points to it until it is closed. */
export function HelpButton({ bubbles, onTap }: { bubbles: HelpBubbles; onTap: () => unknown }) {
  const [shown, setShown] = useState(false);
  useEffect(() => bubbles.attend(setShown), [bubbles]);
  const help = () => {
    bubbles.close();
    return onTap();
  };
  return (
    <span className={css.help}>
      <IconButton icon={CircleQuestionMark} label="Aide" onTap={help} />
      {shown && (
        <span className={css.bubble} data-testid="bulle_aide">
          <button type="button" className={css.main} onClick={help}>
            <span>
              <strong>{frenchSpaces("Besoin d'aide ?")} </strong>Touchez{' '}
              <span className={css.icon}>
                <AppIcon icon={CircleQuestionMark} size={16} />
              </span>
            </span>
          </button>
          <button
            type="button"
            className={css.close}
            aria-label="Ne plus afficher"
            title="Ne plus afficher"
            data-testid="fermer_bulle_aide"
            onClick={() => bubbles.close()}
          >
            <AppIcon icon={X} size={18} />
          </button>
        </span>
      )}
    </span>
  );
}
