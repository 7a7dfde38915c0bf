/*
 * Lays out small cards that put a value above its label; the grid takes whatever children it is
 * given, and `FittedText` receives the value, which may be any node.
 */
import type { ReactNode } from 'react';
import { SurfaceCard } from '../../ui/cards/SurfaceCard';
import { FittedText } from '../../ui/texts/FittedText';
import css from './FigureTiles.module.css';

/** Figures of a class, two side by side. */
export const FigureTiles = ({ children }: { children: ReactNode }) => <div className={css.tiles}>{children}</div>;

export const FigureTile = ({ label, value }: { label: string; value: ReactNode }) => (
  <SurfaceCard compact padding="12px 14px">
    <p className={css.value}>
      <FittedText>{value}</FittedText>
    </p>
    <p className={css.label}>{label}</p>
  </SurfaceCard>
);
