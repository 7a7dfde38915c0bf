/*
 * Shows options as chips with an optional icon, leaving selection, keyboard and roles to
 * ChoiceGroup. It adds the class names and the content of a chip.
 */
import { AppIcon } from '../icons/AppIcon';
import { frenchSpaces } from '../texts/frenchSpaces';
import { ChoiceGroup, type Option } from './ChoiceGroup';
import css from './ChoiceChips.module.css';
import chips from './ThemedChip.module.css';

export interface ChoiceChipsProps<T> {
  options: readonly Option<T>[];
  value: T | undefined;
  onChange: (value: T) => void;
  label: string;
  compact?: boolean;
  /** One line that scrolls sideways, instead of several lines. */
  scrolls?: boolean;
  disabled?: boolean;
}

/**
 * `compact` and `scrolls` are taken out here since they merely choose styles. The comma in `<T,>`
 * keeps TSX from reading the type parameter as a tag.
 */
export const ChoiceChips = <T,>({ compact, scrolls, ...given }: ChoiceChipsProps<T>) => (
  <ChoiceGroup
    {...given}
    className={scrolls ? css.line : css.wrap}
    optionClassName={compact ? chips.compact : chips.chip}
  >
    {(option) => (
      <>
        {option.icon && <AppIcon icon={option.icon} size={18} />}
        {frenchSpaces(option.label)}
      </>
    )}
  </ChoiceGroup>
);
