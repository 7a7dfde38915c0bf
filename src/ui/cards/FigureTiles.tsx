/*
 * Lays out tiles that pair a value with the label under it. The outer component gives the grid;
 * the tile draws a compact SurfaceCard and passes the value through FittedText.
 */
import type { ReactNode } from 'react';
import { FittedText } from '../texts/FittedText';
import css from './FigureTiles.module.css';
import { SurfaceCard } from './SurfaceCard';

/** Figures of a class, two side by side. */
export const FigureTiles = ({ children }: { children: ReactNode }) => <div className={css.tiles}>{children}</div>;

interface FigureTileProps {
  label: string;
  value: ReactNode;
  /** Tells kinds of figures apart. */
  tint?: 'vert' | 'miel';
}

/**
 * Without a tint the spread adds nothing and SurfaceCard keeps its own background and radius of
 * 18. With `vert` the background is `var(--vert-fill)` and the radius 14.
 */
export const FigureTile = ({ label, value, tint }: FigureTileProps) => (
  <SurfaceCard compact padding="12px 14px" {...(tint && { colour: `var(--${tint}-fill)`, radius: 14 })}>
    <div className={css.tile} data-tint={tint}>
      <p className={css.value}>
        <FittedText>{value}</FittedText>
      </p>
      <p className={css.label}>{label}</p>
    </div>
  </SurfaceCard>
);
