import { CircleCheck } from 'lucide-react';
import { useApp } from '../../../app';
import type { Level } from '../../../core/levels';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { useNotifier } from '../../../ui/navigator';
import type { TimetableActivity } from '../../timetable';
import { welcomeDay } from '../welcomeDay';
import { DayBand } from './DayBand';
import { openTimetable } from './openTimetable';
import type { SchoolDay } from './schoolDay';
import { dayAtAGlance, slotCountText } from './slots';
import css from './TodaySlots.module.css';

/** What the class does today, around this hour. */
export function TodaySlots({ free, slots, level }: SchoolDay & { level: Level | undefined }) {
  if (free) return <p className={css.free}>{free}</p>;
  if (slots === 'loading') return <p className={css.loading}>Chargement des séances…</p>;
  if (!slots)
    return (
      <>
        <p className={css.free}>Séances du jour : ouvrez l’emploi du temps pour choisir la semaine type.</p>
        <TimetableButton level={level} />
      </>
    );
  if (slots.length === 0)
    return (
      <>
        <p className={css.free}>Aucune séance prévue dans l’emploi du temps.</p>
        <TimetableButton level={level} />
      </>
    );
  return <Slots slots={slots} level={level} />;
}

function Slots({ slots, level }: { slots: readonly TimetableActivity[]; level: Level | undefined }) {
  const now = useNotifier(useApp().service(welcomeDay).now);
  const minute = now.getHours() * 60 + now.getMinutes();
  const { rows, hidden, next } = dayAtAGlance(slots, minute);
  if (!next)
    return (
      <>
        <p className={css.over} data-testid="aujourdhui_journee_terminee">
          <AppIcon icon={CircleCheck} size={19} />
          Journée terminée · {slotCountText(slots.length)} prévue{slots.length < 2 ? '' : 's'}
        </p>
        <TimetableButton level={level} />
      </>
    );
  return (
    <>
      <DayBand slots={slots} minute={minute} />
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
      {hidden > 0 && <TimetableButton level={level} hidden={hidden} />}
    </>
  );
}

function TimetableButton({ level, hidden = 0 }: { level: Level | undefined; hidden?: number }) {
  const app = useApp();
  return (
    <button
      type="button"
      className={`ink ${css.more}`}
      onClick={() => openTimetable(app, level)}
      data-testid="aujourdhui_emploi_du_temps"
    >
      {hidden ? `+ ${hidden} autre${hidden < 2 ? '' : 's'} · voir l'emploi du temps` : 'Emploi du temps'}
    </button>
  );
}
