/*
 * Shows a module's sections as a group of tabs, each an icon above or beside its fitted label. The
 * caller holds the selection: `selectedIndex` comes in, a choice goes out through `onSelect`, and
 * nothing is remembered here.
 */
import { ChoiceGroup } from '../choices/ChoiceGroup';
import { AppIcon, type Icon } from '../icons/AppIcon';
import { FittedText, FittedTogether } from '../texts/FittedText';
import css from './ModuleTabBar.module.css';

export interface ModuleTabBarProps {
  /**
   * The order carries meaning: each item gets its index as `value`, so the second one is reported
   * as 1.
   */
  items: readonly { label: string; icon: Icon }[];
  /**
   * Counted from 0 in `items`; it must be adjusted by the caller when their order changes.
   */
  selectedIndex: number;
  /** Called for the selected tab too. */
  onSelect: (index: number) => void;
}

/** At the bottom of a module's screens. */
export const ModuleTabBar = ({ items, selectedIndex, onSelect }: ModuleTabBarProps) => (
  <nav className={css.bar}>
    <FittedTogether>
      <ChoiceGroup
        role="tab"
        label="Rubriques"
        options={items.map((item, value) => ({ ...item, value }))}
        value={selectedIndex}
        onChange={onSelect}
        className={css.tabs}
        optionClassName={css.tab}
      >
        {(option) => (
          <>
            <AppIcon icon={option.icon!} size={22} />
            <FittedText align="center">{option.label}</FittedText>
          </>
        )}
      </ChoiceGroup>
    </FittedTogether>
  </nav>
);
