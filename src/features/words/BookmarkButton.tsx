/*
 * Draws a bookmark button that keeps no state of its own: `marked` picks the label and whether the
 * wrapper carries `data-marked` at all.
 */
import { Bookmark } from 'lucide';
import { IconButton } from '../../ui/IconButton';
import css from './BookmarkButton.module.css';

export const BookmarkButton = ({ marked, onTap }: { marked: boolean; onTap: () => unknown }) => (
  <span className={css.button} data-marked={marked || undefined}>
    <IconButton
      icon={Bookmark}
      size={28}
      label={marked ? 'Retirer des favoris' : 'Ajouter aux favoris'}
      onTap={onTap}
    />
  </span>
);
