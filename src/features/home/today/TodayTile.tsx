import type { ReactNode } from 'react';
import type { Tint } from '../../../ui/tints';
import { AppIcon, type Icon } from '../../../ui/icons/AppIcon';
import css from './TodayTile.module.css';

interface TodayTileProps {
  tint: Tint;
  /** A figure; else an icon. */
  figure?: ReactNode;
  icon?: Icon;
  label: string;
  onTap: () => void;
  testId?: string;
}

/** A figure of the day, or something to do: three or four stand side by side. */
export const TodayTile = ({ tint, figure, icon, label, onTap, testId }: TodayTileProps) => (
  <button
    type="button"
    className={`ink ${icon ? css.tile : css.figure}`}
    style={{ background: `var(--${tint}-pale)`, color: `var(--${tint})` }}
    onClick={onTap}
    data-testid={testId}
  >
    {icon ? <AppIcon icon={icon} size={18} /> : <strong>{figure}</strong>}
    <span>{label}</span>
  </button>
);
