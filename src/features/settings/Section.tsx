/*
 * A titled block of settings: the heading stands above a card without padding, whose children fill
 * its whole width.
 */
import type { ReactNode } from 'react';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { SectionHeading } from '../../ui/texts/SectionHeading';

export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <section>
    <SectionHeading text={title} />
    <SurfaceCard padding={0}>{children}</SurfaceCard>
  </section>
);
