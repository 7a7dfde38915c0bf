import { GraduationCap, Lock } from 'lucide';
import { activeClassLabel, type ActiveClass } from '../../core/activeClass';
import { AppIcon } from '../icons/AppIcon';
import { useTap, type Tap } from '../useTap';
import css from './ActiveClassChip.module.css';

export interface ActiveClassChipProps {
  active: ActiveClass | undefined;
  /** In place of the label while no class is active; as it stands with `showTextAsIs`. */
  text?: string;
  showTextAsIs?: boolean;
  /** Opens the dialog of the active class. */
  onTap: Tap;
}

export const ActiveClassChip = ({ active, text = '', showTextAsIs, onTap }: ActiveClassChipProps) => (
  <button
    type="button"
    className={css.chip}
    title="Changer de classe active"
    data-testid="puce_classe_active"
    onClick={useTap(onTap)}
  >
    <AppIcon icon={GraduationCap} size={17} />
    <span className={css.text}>
      {showTextAsIs ? text : `Classe active : ${active ? activeClassLabel(active) : text}`}
    </span>
    <AppIcon icon={Lock} size={14} colour="var(--text-muted)" />
  </button>
);
