/*
 * A button that folds or unfolds one home section by toggling its name in `homeChoices`. It keeps
 * no state of its own and does not watch the choices: the parent does, and passes the result down.
 */
import { ChevronDown, ChevronUp } from 'lucide';
import { useApp } from '../../app';
import { AppIcon } from '../../ui/icons/AppIcon';
import css from './SectionFoldChevron.module.css';
import { homeChoices } from './homeChoices';

interface FoldButtonProps {
  /** As it is stored once folded. */
  section: string;
  /**
   * Must say whether `hiddenSections` holds `section`, since arrow, label and `aria-expanded` are
   * all drawn from it while a tap toggles the stored set.
   */
  folded: boolean;
  /** What it folds: « le thème de l'année ». */
  what: string;
}
export function SectionFoldChevron({ section, folded, what }: FoldButtonProps) {
  const choices = useApp().service(homeChoices);
  return (
    <button
      type="button"
      className={css.button}
      aria-label={`${folded ? 'Déplier' : 'Replier'} ${what}`}
      aria-expanded={!folded}
      onClick={() => void choices.toggleHiddenHomeSection(section)}
      data-testid={`chevron_${section}`}
    >
      <AppIcon icon={folded ? ChevronDown : ChevronUp} size={20} />
    </button>
  );
}
