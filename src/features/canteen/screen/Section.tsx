/*
 * Gives the canteen's tabs their common card and their plain note, with the fixed texts passed
 * through `frenchSpaces` and the children drawn as they come.
 */
import type { ReactNode } from 'react';
import { SurfaceCard } from '../../../ui/cards/SurfaceCard';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './Section.module.css';

interface SectionProps {
  title?: string;
  subtitle?: string;
  children: ReactNode;
}

/**
 * A title or subtitle that is missing or empty leaves no element behind.
 */
export const Section = ({ title, subtitle, children }: SectionProps) => (
  <SurfaceCard>
    <section className={css.section}>
      {title && <h2 className={css.title}>{frenchSpaces(title)}</h2>}
      {subtitle && <p className="body-text">{frenchSpaces(subtitle)}</p>}
      {children}
    </section>
  </SurfaceCard>
);

export const Note = ({ text }: { text: string }) => <p className="body-text">{frenchSpaces(text)}</p>;
