/*
 * Lists options as rows with a mark, an optional icon, a label and a description, with ChoiceGroup
 * handling the choice.
 */
import { AppIcon } from '../icons/AppIcon';
import { frenchSpaces } from '../texts/frenchSpaces';
import { ChoiceGroup, type Option } from './ChoiceGroup';
import css from './RadioRows.module.css';

export interface RadioRowsProps<T> {
  options: readonly Option<T>[];
  value: T | undefined;
  onChange: (value: T) => void;
  label: string;
  disabled?: boolean;
}

/**
 * The mark is the same empty span in every row. What tells the selected row apart is the
 * `data-selected` that ChoiceGroup sets on the button around it.
 */
export const RadioRows = <T,>(given: RadioRowsProps<T>) => (
  <ChoiceGroup {...given} optionClassName={css.row}>
    {(option) => (
      <>
        <span className={css.mark} />
        {option.icon && <AppIcon icon={option.icon} size={22} colour="var(--accent)" />}
        <span className={css.texts}>
          <span className="emphasis">{option.label}</span>
          {option.description && <span className="body-text">{frenchSpaces(option.description)}</span>}
        </span>
      </>
    )}
  </ChoiceGroup>
);
