import css from './ThemedChip.module.css';

export interface ThemedChipProps {
  label: string;
  selected: boolean;
  onSelect: () => void;
  /** For rows of many short chips. */
  compact?: boolean;
  disabled?: boolean;
  testId?: string;
}

/** One chip that is on or off, such as a filter; of several where one is chosen, use `ChoiceChips`. */
export const ThemedChip = ({ label, selected, onSelect, compact, disabled, testId }: ThemedChipProps) => (
  <button
    type="button"
    className={compact ? css.compact : css.chip}
    aria-pressed={selected}
    data-selected={selected || undefined}
    disabled={disabled}
    data-testid={testId}
    onClick={onSelect}
  >
    {label}
  </button>
);
