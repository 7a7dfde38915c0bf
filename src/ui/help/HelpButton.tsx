import { CircleQuestionMark, X } from 'lucide';
import { use, useEffectEvent, useLayoutEffect } from 'react';
import { IconButton } from '../IconButton';
import { AppIcon } from '../icons/AppIcon';
import { HeaderLineContext } from '../pages/headerLine';
import { frenchSpaces } from '../texts/frenchSpaces';
import css from './HelpButton.module.css';
import type { HelpBubbles } from './HelpBubbles';

/** The help button of a header. Until it is closed for good, a bubble in the line below the header points to it. */
export function HelpButton({ bubbles, onTap }: { bubbles: HelpBubbles; onTap: () => unknown }) {
  const showLine = use(HeaderLineContext);
  const help = () => {
    bubbles.close();
    return onTap();
  };
  const show = useEffectEvent((shown: boolean) =>
    showLine?.(shown ? <HelpBubble onHelp={() => void help()} onClose={() => bubbles.close()} /> : null),
  );
  // Before the page is seen: what lies below the header does not move then.
  useLayoutEffect(() => (showLine ? bubbles.attend((shown) => show(shown)) : undefined), [showLine, bubbles]);
  return <IconButton icon={CircleQuestionMark} label="Aide" onTap={help} />;
}

const HelpBubble = ({ onHelp, onClose }: { onHelp: () => void; onClose: () => void }) => (
  <div className={css.line}>
    <div className={css.bubble} data-testid="bulle_aide">
      <button type="button" className={css.main} onClick={onHelp}>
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
        onClick={onClose}
      >
        <AppIcon icon={X} size={18} />
      </button>
    </div>
  </div>
);
