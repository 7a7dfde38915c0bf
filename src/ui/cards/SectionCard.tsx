/*
 * Puts an optional title and subtitle above its children on a SurfaceCard.
 */
import type { ReactNode } from 'react';
import { frenchSpaces } from '../texts/frenchSpaces';
import css from './SectionCard.module.css';
import { SurfaceCard } from './SurfaceCard';

export interface SectionCardProps {
  title?: string;
  subtitle?: string;
  children: ReactNode;
  testId?: string;
}

/**
 * The subtitle passes through `frenchSpaces`, the title is shown as given. The card gets no
 * `onTap`, so the children may hold buttons and fields.
 */
export const SectionCard = ({ title, subtitle, children, testId }: SectionCardProps) => (
  <SurfaceCard testId={testId}>
    <section className={css.section}>
      {title && <h2 className="title">{title}</h2>}
      {subtitle && <p className="body-text">{frenchSpaces(subtitle)}</p>}
      <div className={css.content}>{children}</div>
    </section>
  </SurfaceCard>
);
