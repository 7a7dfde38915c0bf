import { ImageOff } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { AppIcon } from '../../ui/icons/AppIcon';
import { ProgressRing } from '../../ui/ProgressRing';
import { useLoaded } from '../../ui/states/useLoaded';
import css from './DiagramPicture.module.css';
import { loadDiagramPicture, type ScienceDiagram } from './diagrams';

/** The whole diagram, as large as the room that it is given. */
export function DiagramPicture({ diagram, alt = '' }: { diagram: ScienceDiagram; alt?: string }) {
  const { platform } = useApp();
  const { value, failure } = useLoaded(() => loadDiagramPicture(platform, diagram));
  const [damaged, setDamaged] = useState(false);
  if (value && !damaged)
    return <img className={css.picture} src={value} alt={alt} draggable={false} onError={() => setDamaged(true)} />;
  return (
    <span className={css.empty}>
      {failure || damaged ? <AppIcon icon={ImageOff} size={40} colour="var(--text-muted)" /> : <ProgressRing />}
    </span>
  );
}
