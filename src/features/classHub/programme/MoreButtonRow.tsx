/*
 * Renders one full-width button, a label followed by a chevron, whose click handler is the
 * caller's tap passed through useTap.
 */
import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import { useTap, type Tap } from '../../../ui/useTap';
import css from './MoreButtonRow.module.css';

export const MoreButtonRow = ({ label, onTap }: { label: string; onTap: Tap }) => (
  <button type="button" className={css.row} onClick={useTap(onTap)}>
    <span className={css.label}>{label}</span>
    <ChevronIcon />
  </button>
);
