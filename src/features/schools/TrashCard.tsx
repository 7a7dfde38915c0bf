/*
 * Shows one item of the trash with a button to bring it back. The card only calls `onRestore`: the
 * screen around it restores the item and takes it off the list.
 */
import { ArchiveRestore } from 'lucide';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { TextButton } from '../../ui/TextButton';
import css from './TrashCard.module.css';
import type { TrashItem } from './trashItems';

export const TrashCard = ({ item, onRestore }: { item: TrashItem; onRestore: () => unknown }) => (
  <SurfaceCard compact padding="10px 8px 10px 16px">
    <div className={css.card}>
      <div className={css.texts}>
        <p className="title">{item.title}</p>
        {item.subtitle && <p className="body-text">{item.subtitle}</p>}
      </div>
      <TextButton icon={ArchiveRestore} label="Restaurer" onTap={onRestore} />
    </div>
  </SurfaceCard>
);
