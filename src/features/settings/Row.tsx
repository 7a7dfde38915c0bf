/*
 * Building blocks for settings lists: a titled card, and a row that hands its tap to `useTap`
 * before HubRow gets it.
 */
import type { ReactNode } from 'react';
import { HubRow, type HubRowProps } from '../../ui/cards/HubRow';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { SectionHeading } from '../../ui/texts/SectionHeading';
import { useTap, type Tap } from '../../ui/useTap';

/**
 * The card has no padding, so its rows reach the edges.
 */
export const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <section>
    <SectionHeading text={title} />
    <SurfaceCard padding={0}>{children}</SurfaceCard>
  </section>
);

/** A row whose tap may take its time. */
export function Row({ onTap, ...row }: Omit<HubRowProps, 'onTap'> & { onTap: Tap | undefined }) {
  return <HubRow {...row} onTap={useTap(onTap)} />;
}
