/*
 * Draws a button that names the class of the screen, between a cap and a lock; a tap goes through
 * `useTap` to the handler it was given.
 */
import { GraduationCap, Lock } from 'lucide';
import { AppIcon } from '../icons/AppIcon';
import { useTap, type Tap } from '../useTap';
import css from './ActiveClassChip.module.css';

export interface ActiveClassChipProps {
  /** Of the class that the screen works for. */
  label: string;
  /**
   * Changes the wording alone: with the label « CM1 » true gives « Classe active : CM1 », false «
   * Classe : CM1 ».
   */
  isActive: boolean;
  /** Opens the dialog of the active class. */
  onTap: Tap;
}

export const ActiveClassChip = ({ label, isActive, onTap }: ActiveClassChipProps) => (
  <button
    type="button"
    className={css.chip}
    title="Changer de classe active"
    data-testid="puce_classe_active"
    onClick={useTap(onTap)}
  >
    <AppIcon icon={GraduationCap} size={17} />
    <span className={css.text}>{`${isActive ? 'Classe active' : 'Classe'} : ${label}`}</span>
    <AppIcon icon={Lock} size={14} colour="var(--text-muted)" />
  </button>
);
