/*
 * Draws a document icon, 24 px by default, on a styled tile.
 */
import { FileText } from 'lucide';
import { AppIcon } from './AppIcon';
import css from './BrandTile.module.css';

export const BrandTile = () => (
  <span className={css.tile}>
    <AppIcon icon={FileText} />
  </span>
);
