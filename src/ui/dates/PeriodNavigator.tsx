import { ChevronLeft, ChevronRight } from 'lucide';
import { IconButton } from '../IconButton';
import css from './PeriodNavigator.module.css';

interface PeriodNavigatorProps {
  title: string;
  subtitle?: string;
  /** What an arrow leads to: « Semaine précédente ». */
  labels: readonly [previous: string, next: string];
  /** Nothing at the ends. */
  onPrevious: (() => void) | false;
  onNext: (() => void) | false;
}

/** A week or a month, with the way to those beside it. */
export const PeriodNavigator = ({ title, subtitle, labels, onPrevious, onNext }: PeriodNavigatorProps) => (
  <div className={css.bar} data-quick>
    <span className={css.arrow}>
      <IconButton icon={ChevronLeft} label={labels[0]} onTap={onPrevious || undefined} />
    </span>
    <div className={css.texts} aria-live="polite">
      <h3 className={css.title}>{title}</h3>
      {subtitle && <p className={css.subtitle}>{subtitle}</p>}
    </div>
    <span className={css.arrow}>
      <IconButton icon={ChevronRight} label={labels[1]} onTap={onNext || undefined} />
    </span>
  </div>
);
