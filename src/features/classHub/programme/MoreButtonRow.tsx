import { ChevronIcon } from '../../../ui/icons/ChevronIcon';
import css from './MoreButtonRow.module.css';

export const MoreButtonRow = ({ label, onTap }: { label: string; onTap: () => void }) => (
  <button type="button" className={css.row} onClick={onTap}>
    <span className={css.label}>{label}</span>
    <ChevronIcon />
  </button>
);
