/*
 * Shows a sheet of numbered steps and tells the caller whether the whole help is wanted.
 * `showHelpPanel` hands the panel to the navigator and waits for its end; the button at the bottom
 * ends it with true. Comparing with true turns an end without an answer into false, so the caller
 * gets a plain boolean.
 */
import { CircleQuestionMark, Info } from 'lucide';
import { BigButton } from '../BigButton';
import { AccentIconTile } from '../icons/AccentIconTile';
import { AppIcon } from '../icons/AppIcon';
import { useRoute, type Navigator } from '../navigator';
import { Sheet } from '../Sheet';
import { frenchSpaces } from '../texts/frenchSpaces';
import css from './HelpPanel.module.css';

export interface HelpPanelContent {
  title: string;
  /**
   * Each text is also the key of its item, so the steps of one panel must differ. Their numbers
   * come from the position, starting at 1.
   */
  steps: readonly string[];
  /**
   * Nothing is drawn for it when it is absent or empty.
   */
  note?: string;
}

/** How a screen is used, in numbered steps; ends with true where the teacher wants to read the whole help. */
export const showHelpPanel = async (navigator: Navigator, content: HelpPanelContent): Promise<boolean> =>
  (await navigator.show<boolean>(<HelpPanel {...content} />)) === true;

function HelpPanel({ title, steps, note }: HelpPanelContent) {
  // What is given to `close` is what the awaited `show` resolves with.
  const { close } = useRoute();
  return (
    <Sheet label={title}>
      <div className={css.panel} data-testid="panneau_aide">
        <header className={css.header}>
          <AccentIconTile icon={CircleQuestionMark} size={40} />
          <h2 className="heading">{title}</h2>
        </header>
        <ol className={css.steps}>
          {steps.map((step, index) => (
            <li key={step} className={css.step}>
              <span className={css.number}>{index + 1}</span>
              <p className="emphasis">{frenchSpaces(step)}</p>
            </li>
          ))}
        </ol>
        {note && (
          <p className={css.note}>
            <AppIcon icon={Info} size={18} colour="var(--accent)" />
            {frenchSpaces(note)}
          </p>
        )}
        <BigButton secondary icon={CircleQuestionMark} label="Voir toute l'aide" onTap={() => close(true)} />
      </div>
    </Sheet>
  );
}
