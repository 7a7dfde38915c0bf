import { CircleCheck } from 'lucide';
import { useApp } from '../../../app';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { useNotifier } from '../../../ui/navigator';
import { breakAtSlash, frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { isTeaching, normaliseClockText, type TimetableActivity } from '../../timetable';
import { welcomeDay } from '../welcomeDay';
import { DayBand } from './DayBand';
import type { SchoolDay } from './schoolDay';
import { sheetsOfDay } from './sheetsOfDay';
import { dayAtAGlance, slotCountText, type SeenSlot } from './slots';
import css from './TodaySlots.module.css';

interface Given {
  onTimetable: () => void;
}

/** What the class does today, around this hour. */
export function TodaySlots({ free, slots, onTimetable }: SchoolDay & Given) {
  if (!free && Array.isArray(slots) && slots.length > 0) return <Slots slots={slots} onTimetable={onTimetable} />;
  if (free) return <p className={css.free}>{frenchSpaces(free)}</p>;
  if (slots === 'loading') return <p className={css.loading}>Chargement des séances…</p>;
  return (
    <>
      <p className={css.free}>
        {slots === 'unread'
          ? "Les séances n'ont pas pu être lues : elles viendront avec le réseau."
          : "Aucune séance prévue dans l'emploi du temps."}
      </p>
      <TimetableButton onTimetable={onTimetable} />
    </>
  );
}

function Slots({ slots, onTimetable }: { slots: readonly TimetableActivity[] } & Given) {
  const now = useNotifier(useApp().service(welcomeDay).now);
  const minute = now.getHours() * 60 + now.getMinutes();
  const { rows, hidden, next } = dayAtAGlance(slots, minute);
  return (
    <>
      {next ? (
        <>
          <DayBand slots={slots} minute={minute} />
          <ol>
            {rows.map((row) => (
              <TodaySlotRow key={row.slot.debut + row.slot.activite} {...row} />
            ))}
          </ol>
        </>
      ) : (
        <p className={css.over} data-testid="aujourdhui_journee_terminee">
          <AppIcon icon={CircleCheck} size={19} />
          Journée terminée · {slotCountText(slots.length)} prévue{slots.length < 2 ? '' : 's'}
        </p>
      )}
      {(!next || hidden > 0) && <TimetableButton onTimetable={onTimetable} hidden={next ? hidden : 0} />}
    </>
  );
}

function TodaySlotRow({ slot, position, state }: SeenSlot) {
  const sheets = useNotifier(useApp().service(sheetsOfDay));
  const isAhead = isTeaching(slot.activite) && state !== 'past';
  return (
    <li className={css.row} data-state={state} data-lesson={isAhead || undefined}>
      <span className={css.start}>{normaliseClockText(slot.debut)}</span>
      <span className={css.texts}>
        <span className={css.name}>{breakAtSlash(slot.activite)}</span>
        {isAhead && (
          <span className={css.status}>
            {state === 'now' && `En cours${sheets ? ' · ' : ''}`}
            {sheets?.status(slot)}
          </span>
        )}
      </span>
      {state === 'past' ? <AppIcon icon={CircleCheck} size={20} /> : isAhead && sheets?.button(slot, position)}
    </li>
  );
}

const TimetableButton = ({ onTimetable, hidden = 0 }: Given & { hidden?: number }) => (
  <button type="button" className={`ink ${css.more}`} onClick={onTimetable} data-testid="aujourdhui_emploi_du_temps">
    {hidden ? `+ ${hidden} autre${hidden < 2 ? '' : 's'} · voir l'emploi du temps` : 'Emploi du temps'}
  </button>
);
