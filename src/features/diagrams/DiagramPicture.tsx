import { ImageOff } from 'lucide';
import { useState } from 'react';
import { AppIcon } from '../../ui/icons/AppIcon';
import css from './DiagramPicture.module.css';
import { pictureOf, type ScienceDiagram } from './diagrams';

/** The whole diagram, as large as the room that it is given; fetched and drawn once it comes near the screen. */
export function DiagramPicture({ diagram, alt = '' }: { diagram: ScienceDiagram; alt?: string }) {
  const address = pictureOf(diagram);
  const [damaged, setDamaged] = useState(!address);
  if (damaged)
    return (
      <span className={css.empty}>
        <AppIcon icon={ImageOff} size={40} colour="var(--text-muted)" />
      </span>
    );
  return (
    <img
      className={css.picture}
      loading="lazy"
      src={address}
      alt={alt}
      draggable={false}
      onError={() => setDamaged(true)}
    />
  );
}
