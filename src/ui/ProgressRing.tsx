import css from './ProgressRing.module.css';

interface ProgressRingProps {
  size?: number;
  stroke?: number;
  /** A colour of the theme; the accent where nothing is given. */
  color?: string;
  label?: string;
}

export const ProgressRing = ({ size = 36, stroke = 4, color, label = 'Chargement en cours' }: ProgressRingProps) => (
  <span
    role="progressbar"
    aria-label={label}
    className={css.ring}
    style={{ width: size, height: size, borderWidth: stroke, color }}
  />
);
