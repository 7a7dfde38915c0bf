/*
 * Draws a short text, with an icon if given, in one tint: its pale shade lies behind, its strong
 * shade colours the text. `strong` only makes the letters bolder.
 */
import { AppIcon, type Icon } from '../icons/AppIcon';
import { tintPaleColor, tintStrongColor, type Tint } from '../tints';
import css from './AccentChip.module.css';

export interface AccentChipProps {
  icon?: Icon;
  text: string;
  tint?: Tint;
  strong?: boolean;
}

export const AccentChip = ({ icon, text, tint = 'vert', strong }: AccentChipProps) => (
  <span
    className={css.chip}
    style={{ background: tintPaleColor(tint), color: tintStrongColor(tint), fontWeight: strong ? 700 : 500 }}
  >
    {icon && <AppIcon icon={icon} size={16} />}
    {text}
  </span>
);
