/*
 * Lays options out as a grid of tiles on top of ChoiceGroup, which handles selection. The column
 * limits go to the stylesheet as custom properties.
 */
import { Check } from 'lucide';
import { AppIcon } from '../icons/AppIcon';
import { ChoiceGroup, type Option } from './ChoiceGroup';
import css from './ChoiceTiles.module.css';

export interface ChoiceTilesProps<T> {
  options: readonly Option<T>[];
  value: T | undefined;
  onChange: (value: T) => void;
  label: string;
  /** At most so many side by side; fewer where a tile would be narrower than `narrowest`, which grows with the text. */
  columns?: number;
  /**
   * In pixels at a root size of 16: 160 becomes 10rem, so it grows with larger text.
   */
  narrowest?: number;
}

/**
 * A tile with an icon may show a description and gets no check mark; one without an icon shows the
 * check when selected, and its description is not drawn.
 */
export const ChoiceTiles = <T,>({ columns = 2, narrowest = 0, ...given }: ChoiceTilesProps<T>) => (
  <ChoiceGroup
    {...given}
    className={css.grid}
    style={{ '--columns': columns, '--narrowest': `${narrowest / 16}rem` }}
    optionClassName={css.tile}
  >
    {(option, selected) => (
      <>
        {option.icon ? (
          <span className={css.pictured}>
            <AppIcon icon={option.icon} size={22} />
            {option.label}
            {option.description && <small className={css.description}>{option.description}</small>}
          </span>
        ) : (
          option.label
        )}
        {selected && !option.icon && <AppIcon icon={Check} size={18} />}
      </>
    )}
  </ChoiceGroup>
);
