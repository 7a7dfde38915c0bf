/*
 * Canteen rows are framed in a titled card, and single remarks set as a paragraph, with the
 * wording of both passed through frenchSpaces.
 */
import type { ReactNode } from 'react';
import { SectionCard } from '../../../ui/cards/SectionCard';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import css from './CanteenSection.module.css';

interface SectionProps {
  title?: string;
  subtitle?: string;
  children: ReactNode;
}

/**
 * A missing title becomes empty text, because frenchSpaces is called either way.
 */
export const CanteenSection = ({ title = '', subtitle = '', children }: SectionProps) => (
  <SectionCard title={frenchSpaces(title)} subtitle={frenchSpaces(subtitle)}>
    <div className={css.rows}>{children}</div>
  </SectionCard>
);

export const Note = ({ text }: { text: string }) => <p className="body-text">{frenchSpaces(text)}</p>;
