/*
 * Draws a row with a tinted icon, texts, and a badge and chevron at the end, all inside a TapArea.
 * The presence of `onTap` decides both whether the row reacts and how it looks.
 */
import { AccentIconTile } from '../icons/AccentIconTile';
import type { Icon } from '../icons/AppIcon';
import { ChevronIcon } from '../icons/ChevronIcon';
import { CountBadge } from '../texts/CountBadge';
import type { Tint } from '../tints';
import type { Tap } from '../useTap';
import css from './HubRow.module.css';
import { TapArea } from './TapArea';

export interface HubRowProps {
  icon: Icon;
  tint: Tint;
  title: string;
  subtitle?: string;
  /** Without it the row is drawn dimmed, without badge and chevron. */
  onTap?: Tap | undefined;
  /**
   * Compared with undefined, so a count of 0 is still handed to the badge.
   */
  count?: number;
  testId?: string;
}

/**
 * Built from spans because TapArea may wrap it in a button, which may not contain block elements
 * such as div.
 */
export const HubRow = ({ icon, tint, title, subtitle, onTap, count, testId }: HubRowProps) => (
  <TapArea onTap={onTap} testId={testId}>
    <span className={css.row} data-inert={!onTap || undefined}>
      <span className={css.icon}>
        <AccentIconTile icon={icon} tint={tint} />
      </span>
      <span className={css.texts}>
        <span className={css.title}>{title}</span>
        {subtitle && <span className={css.subtitle}>{subtitle}</span>}
      </span>
      {onTap && count !== undefined && <CountBadge count={count} />}
      {onTap && <ChevronIcon colour="var(--text-secondary)" />}
    </span>
  </TapArea>
);
