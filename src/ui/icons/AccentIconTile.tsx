/*
 * Draws an icon in the strong shade of a tint on a tile of its pale shade. Corners and icon follow
 * `size`: 46 gives a radius of 12.88 px and an icon of 23 px.
 */
import { tintPaleColor, tintStrongColor, type Tint } from '../tints';
import { AppIcon, type Icon } from './AppIcon';
import css from './AccentIconTile.module.css';

export interface AccentIconTileProps {
  icon: Icon;
  tint?: Tint;
  size?: number;
}

export const AccentIconTile = ({ icon, tint = 'vert', size = 46 }: AccentIconTileProps) => (
  <span
    className={css.tile}
    style={{
      width: size,
      height: size,
      borderRadius: size * 0.28,
      background: tintPaleColor(tint),
      color: tintStrongColor(tint),
    }}
  >
    <AppIcon icon={icon} size={size * 0.5} />
  </span>
);
