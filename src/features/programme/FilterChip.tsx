import { X } from 'lucide-react';
import css from './FilterChip.module.css';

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
    <X size={18} aria-hidden />
  </button>
);
