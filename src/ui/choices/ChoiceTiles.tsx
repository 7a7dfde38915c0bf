import { Check } from 'lucide-react';
import { AppIcon } from '../icons/AppIcon';
import { ChoiceGroup, type Option } from './ChoiceGroup';
import css from './ChoiceTiles.module.css';

export interface ChoiceTilesProps<T> {
  options: readonly Option<T>[];
  value: T | undefined;
  onChange: (value: T) => void;
  label: string;
  columns?: number;
}

export const ChoiceTiles = <T,>({ columns = 2, ...given }: ChoiceTilesProps<T>) => (
  <ChoiceGroup {...given} className={css.grid} style={{ '--columns': columns }} optionClassName={css.tile}>
    {(option, selected) => (
      <>
        {option.label}
        {selected && <AppIcon icon={Check} size={18} />}
      </>
    )}
  </ChoiceGroup>
);
