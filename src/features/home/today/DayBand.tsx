import type { ClassLesson } from '../../timetable';
import css from './DayBand.module.css';
import { clockText, dayTimeline } from './slots';

/** The whole day as a band, with the present minute on it. */
export function DayBand({ slots, minute }: { slots: readonly ClassLesson[]; minute: number }) {
  const day = dayTimeline(slots, minute);
  if (!day) return null;
  return (
    <div data-testid="aujourdhui_frise">
      <div className={css.band} aria-hidden>
        {day.parts.map(({ from, width, state }) => (
          <span
            key={from}
            className={css.part}
            data-state={state}
            style={{ left: `${from}%`, '--width': `${width}%` }}
          />
        ))}
        <span className={css.now} style={{ '--at': `${day.progress}%` }} />
      </div>
      <p className={css.times}>
        <span>{day.start}</span>
        <strong>maintenant {clockText(minute)}</strong>
        <span>{day.end}</span>
      </p>
    </div>
  );
}
