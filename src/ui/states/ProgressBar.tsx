/*
 * Shows progress as a bar scaled sideways within its track.
 */
import css from './ProgressBar.module.css';

export interface ProgressBarProps {
  /** From 0 to 1; without it the end is unknown. */
  value?: number;
  height?: number;
  label?: string;
}

/**
 * A `value` of 0.426 is announced as 43. Without one, no number is announced and the bar takes 0.4
 * of the track, marked `data-endless`.
 */
export const ProgressBar = ({ value, height = 4, label = 'Chargement' }: ProgressBarProps) => (
  <div
    className={css.track}
    style={{ height, borderRadius: height / 2 }}
    role="progressbar"
    aria-label={label}
    aria-valuenow={value === undefined ? undefined : Math.round(value * 100)}
  >
    <div className={css.bar} data-endless={value === undefined || undefined} style={{ scale: `${value ?? 0.4} 1` }} />
  </div>
);
