/*
 * Shows a short text beside a badge on a coloured card, announced as a note.
 */
import { CircleAlert, Info } from 'lucide';
import { IconBadge } from '../icons/IconBadge';
import { frenchSpaces } from '../texts/frenchSpaces';
import css from './NoteBox.module.css';
import { SurfaceCard } from './SurfaceCard';

/**
 * `warning` changes background, icon, badge and text style together. Without it the colour is
 * undefined, which leaves the background to SurfaceCard's stylesheet.
 */
export const NoteBox = ({ text, warning }: { text: string; warning?: boolean }) => (
  <div className={css.note}>
    <SurfaceCard padding="12px 14px 12px 12px" colour={warning ? 'var(--warm-container)' : undefined}>
      <div className={css.row} role="note">
        <IconBadge icon={warning ? CircleAlert : Info} size={34} circle warm={warning} />
        <p className={css.text} data-warning={warning || undefined}>
          {frenchSpaces(text)}
        </p>
      </div>
    </SurfaceCard>
  </div>
);
