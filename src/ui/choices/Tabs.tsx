/*
 * Draws equal tabs by handing each option to `ChoiceGroup` with the role `tab` and a drawing
 * function for an optional icon and fitted label. `FittedTogether` encloses them all, so the
 * labels share one surrounding group.
 */
import { AppIcon } from '../icons/AppIcon';
import { FittedText, FittedTogether } from '../texts/FittedText';
import { ChoiceGroup, type Option } from './ChoiceGroup';
import css from './Tabs.module.css';

export interface TabsProps<T> {
  options: readonly Option<T>[];
  value: T;
  onChange: (value: T) => void;
  label: string;
  /**
   * In pixels, 48 when left out; it reaches the stylesheet as `--tab`.
   */
  height?: number;
}

/** Equal tabs above the content that they choose. */
export const Tabs = <T,>({ height = 48, ...given }: TabsProps<T>) => (
  <FittedTogether>
    <ChoiceGroup
      {...given}
      role="tab"
      className={css.tabs}
      style={{ '--tab': `${height}px` }}
      optionClassName={css.tab}
    >
      {(option) => (
        <>
          {option.icon && <AppIcon icon={option.icon} size={18} />}
          <span className={css.label}>
            <FittedText align="center">{option.label}</FittedText>
          </span>
        </>
      )}
    </ChoiceGroup>
  </FittedTogether>
);
