import { CircleCheck } from 'lucide-react';
import { useState } from 'react';
import { useApp } from '../../../app';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { useNotifier } from '../../../ui/navigator';
import { welcomeDay } from '../welcomeDay';
import type { SchoolDay } from './schoolDay';
import { dayAtAGlance, slotCountText } from './slots';
import css from './TodaySlots.module.css';

/** What the class does today, around this hour. */
export function TodaySlots({ free, slots }: SchoolDay) {
  const now = useNotifier(useApp().service(welcomeDay).now);
  const [all, showAll] = useState(false);
  if (free) return <p className={css.free}>{free}</p>;
  if (!slots || slots.length === 0) return null;
  const { rows, hidden, over } = dayAtAGlance(slots, now.getHours() * 60 + now.getMinutes(), all);
  if (over)
    return (
      <p className={css.over}>
        <AppIcon icon={CircleCheck} size={19} />
        Journée terminée · {slotCountText(slots.length)} prévue{slots.length < 2 ? '' : 's'}
      </p>
    );
  return (
    <>
      <ol className={css.rows}>
        {rows.map(({ slot, state }) => (
          <li key={slot.debut + slot.activite} className={css.row} data-state={state}>
            <span className={css.start}>{slot.debut.replace('H', 'h')}</span>
            <span className={css.texts}>
              <span className={css.name}>{slot.activite}</span>
              {state === 'now' && <span className={css.status}>En cours</span>}
            </span>
            {state === 'past' && <AppIcon icon={CircleCheck} size={20} />}
          </li>
        ))}
      </ol>
      {hidden > 0 && (
        <button type="button" className={`ink ${css.more}`} onClick={() => showAll(true)}>
          + {hidden} autre{hidden < 2 ? '' : 's'}
        </button>
      )}
    </>
  );
}
