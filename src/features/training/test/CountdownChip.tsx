import { Timer } from 'lucide';
import { twoDigits } from '../../../core/days';
import { AppIcon } from '../../../ui/icons/AppIcon';
import css from './CountdownChip.module.css';

/** What is left of a timed test; red in its last minute. */
export const CountdownChip = ({ seconds }: { seconds: number }) => (
  <span className={css.chip} role="timer" data-late={seconds <= 60 || undefined} data-testid="formation_chrono">
    <AppIcon icon={Timer} size={18} />
    {Math.trunc(seconds / 60)}:{twoDigits(seconds % 60)}
  </span>
);
