/*
 * Draws a strip of tabs with ChoiceGroup in its `tab` role. The wrapper's ref comes from
 * `useChosenInSight`, which is given the current value.
 */
import { BadgeCheck } from 'lucide';
import { AppIcon } from '../icons/AppIcon';
import { ChoiceGroup, type Option } from './ChoiceGroup';
import css from './SectionTabs.module.css';
import { useChosenInSight } from './useChosenInSight';

export interface SectionTabsProps<T> {
  options: readonly Option<T>[];
  value: T;
  onChange: (value: T) => void;
  label: string;
}

/** The compact strip of sections of a module's home. */
export const SectionTabs = <T,>(given: SectionTabsProps<T>) => (
  <div ref={useChosenInSight(given.value)}>
    <ChoiceGroup {...given} role="tab" className={css.strip} optionClassName={css.item}>
      {(option, selected) => {
        // The selected tab trades its own icon for the badge, so an option without an icon has one
        // just while selected.
        const icon = selected ? BadgeCheck : option.icon;
        return (
          <>
            {icon && <AppIcon icon={icon} size={13} colour="var(--mark)" />}
            {option.label}
          </>
        );
      }}
    </ChoiceGroup>
  </div>
);
