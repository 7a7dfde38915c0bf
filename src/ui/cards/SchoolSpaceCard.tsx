/*
 * Shows a title with chips for year and level on a SurfaceCard, which becomes a button and gains a
 * chevron when `onTap` is given.
 */
import { CalendarDays, GraduationCap } from 'lucide';
import { ChevronIcon } from '../icons/ChevronIcon';
import { AccentChip } from '../texts/AccentChip';
import type { Tap } from '../useTap';
import css from './SchoolSpaceCard.module.css';
import { SurfaceCard } from './SurfaceCard';

export interface SchoolSpaceCardProps {
  title: string;
  /**
   * Blanks around a hyphen or en dash are normalised: "2024-2025" and "2024 - 2025" both show as
   * "2024 – 2025". An empty year draws no chip.
   */
  year: string;
  levelText?: string;
  onTap?: Tap | undefined;
}

/**
 * The background falls back from `--school-space` to `--card`, then to `--surface`, whichever is
 * defined first.
 */
export const SchoolSpaceCard = ({ title, year, levelText, onTap }: SchoolSpaceCardProps) => (
  <SurfaceCard
    padding="10px 10px 12px 16px"
    colour="var(--school-space, var(--card, var(--surface)))"
    onTap={onTap}
    testId="carte_espace_scolaire"
  >
    <span className={css.caption}>
      MON ESPACE SCOLAIRE
      {onTap && <ChevronIcon size={20} />}
    </span>
    <span className={css.row}>
      <span className={css.title}>{title}</span>
      {(year || levelText) && (
        <span className={css.chips}>
          {year && <AccentChip icon={CalendarDays} text={year.replace(/(?<!\s)\s*[-–]\s*/g, ' – ')} tint="bleu" />}
          {levelText && <AccentChip icon={GraduationCap} text={levelText} tint="vert" strong />}
        </span>
      )}
    </span>
  </SurfaceCard>
);
