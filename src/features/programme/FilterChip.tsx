import { X } from 'lucide';
import css from './FilterChip.module.css';
import { AppIcon } from '../../ui/icons/AppIcon';

/** What the list is narrowed to; a tap takes it away. */
export const FilterChip = ({ label, onRemove }: { label: string; onRemove: () => void }) => (
  <button
    type="button"
    className={css.chip}
    aria-label={`Retirer le filtre ${label}`}
    onClick={onRemove}
    data-testid="filtre_discipline_actif"
  >
    {label}
    <AppIcon icon={X} size={18} />
  </button>
);
