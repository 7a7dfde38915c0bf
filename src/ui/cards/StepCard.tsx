/*
 * Draws a card with a header and content below. The header starts with a step number or an icon
 * tile, then come title and subtitle, then an optional action and a help button.
 */
import { Circle, CircleQuestionMark } from 'lucide';
import type { ReactNode } from 'react';
import { IconButton } from '../IconButton';
import { AccentIconTile } from '../icons/AccentIconTile';
import type { Icon } from '../icons/AppIcon';
import { frenchSpaces } from '../texts/frenchSpaces';
import css from './StepCard.module.css';
import { SurfaceCard } from './SurfaceCard';

export interface StepCardProps {
  /**
   * Wins over `icon`, which is then ignored. The test is for undefined, so 0 would show as a
   * number; with neither given, a circle stands there.
   */
  step?: number;
  icon?: Icon;
  title: string;
  subtitle?: string;
  onHelp?: () => void;
  /** At the right end of the header; under the subtitle on phones and with large text. */
  action?: ReactNode;
  children: ReactNode;
  testId?: string;
}

/**
 * Help and action are controls of their own, so the card must not be given an `onTap`: it would
 * become a button around other buttons.
 */
export const StepCard = ({ step, icon, title, subtitle, onHelp, action, children, testId }: StepCardProps) => (
  <SurfaceCard padding="14px 12px 14px 14px" testId={testId}>
    <header className={css.header}>
      {step === undefined ? (
        <AccentIconTile icon={icon ?? Circle} />
      ) : (
        <span className={css.step} aria-label={`Étape ${step}`}>
          {step}
        </span>
      )}
      <div className={css.texts}>
        <h2 className={css.title}>{title}</h2>
        {subtitle && <p className="body-text">{frenchSpaces(subtitle)}</p>}
      </div>
      {action && <div className={css.action}>{action}</div>}
      {onHelp && (
        <span className={css.help}>
          <IconButton icon={CircleQuestionMark} size={22} label="Aide" onTap={onHelp} />
        </span>
      )}
    </header>
    <div className={css.content}>{children}</div>
  </SurfaceCard>
);
