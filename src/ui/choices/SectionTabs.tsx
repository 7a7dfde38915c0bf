import { BadgeCheck } from 'lucide-react';
import { AppIcon } from '../icons/AppIcon';
import { ChoiceGroup, type Option } from './ChoiceGroup';
import css from './SectionTabs.module.css';

export interface SectionTabsProps<T> {
  options: readonly Option<T>[];
  value: T;
  onChange: (value: T) => void;
  label: string;
}

/** The compact strip of sections of a module's home. */
export const SectionTabs = <T,>(given: SectionTabsProps<T>) => (
  <ChoiceGroup {...given} role="tab" className={css.strip} optionClassName={css.item}>
    {(option, selected) => {
      const icon = selected ? BadgeCheck : option.icon;
      return (
        <>
          {icon && <AppIcon icon={icon} size={13} colour="#d99a38" />}
          {option.label}
        </>
      );
    }}
  </ChoiceGroup>
);
