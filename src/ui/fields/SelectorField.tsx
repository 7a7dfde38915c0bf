import { CalendarDays, ChevronDown } from 'lucide';
import { AppIcon, type Icon } from '../icons/AppIcon';
import css from './SelectorField.module.css';

export interface SelectorFieldProps {
  value: string;
  onTap: () => unknown;
  icon?: Icon;
  /** What a screen reader says before the value. */
  label?: string;
  testId?: string;
}

/** Looks like a field and opens a chooser of the screen's own, such as a calendar. */
export const SelectorField = ({ value, onTap, icon = CalendarDays, label, testId }: SelectorFieldProps) => (
  <button
    type="button"
    className={css.field}
    aria-label={label && `${label} : ${value || 'à choisir'}`}
    onClick={onTap}
    data-testid={testId}
  >
    <AppIcon icon={icon} size={22} />
    <span className={css.value}>{value}</span>
    <AppIcon icon={ChevronDown} size={22} />
  </button>
);
