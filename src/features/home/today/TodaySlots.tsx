import { CircleCheck } from 'lucide';
import { useApp } from '../../../app';
import { daysBetween, frenchWeekdayDate } from '../../../core/days';
import { AppIcon } from '../../../ui/icons/AppIcon';
import { useNotifier } from '../../../ui/navigator';
import { breakAtSlash, frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { normaliseClockText, type ClassLesson } from '../../timetable';
import { welcomeDay } from '../welcomeDay';
import { DayBand } from './DayBand';
import type { SchoolDay } from './schoolDay';
import type { SheetsOfDay } from './sheetsOfDay';
import { dayAtAGlance, minuteOf, slotCountText, type SeenSlot } from './slots';
import css from './TodaySlots.module.css';

interface Given {
  /** Of the lessons shown; nothing before they are read. */
  sheets: SheetsOfDay | undefined;
  onTimetable: () => void;
}

/** What the class does today, around this hour; then what is to be prepared for its next day. */
export function TodaySlots({ free, slots, nextDay, sheets, onTimetable }: SchoolDay & Given) {
  if (!free && Array.isArray(slots) && slots.length > 0)
    return <Slots slots={slots} nextDay={nextDay} sheets={sheets} onTimetable={onTimetable} />;
  if (free)
    return (
      <>
        <p className={css.free}>{frenchSpaces(free)}</p>
        <NextDay lessons={nextDay} sheets={sheets} />
      </>
    );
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

function Slots({
  slots,
  nextDay,
  sheets,
  onTimetable,
}: Given & { slots: readonly ClassLesson[]; nextDay: readonly ClassLesson[] }) {
  const minute = minuteOf(useNotifier(useApp().service(welcomeDay).now));
  const { rows, hidden, next } = dayAtAGlance(slots, minute);
  return (
    <>
      {next ? (
        <>
          <DayBand slots={slots} minute={minute} />
          <ol>
            {rows.map((row) => (
              <TodaySlotRow key={row.slot.start + row.slot.name} {...row} sheets={sheets} />
            ))}
          </ol>
        </>
      ) : (
        <>
          <p className={css.over} data-testid="aujourdhui_journee_terminee">
            <AppIcon icon={CircleCheck} size={19} />
            Journée terminée · {slotCountText(slots.length)} prévue{slots.length < 2 ? '' : 's'}
          </p>
          <NextDay lessons={nextDay} sheets={sheets} />
        </>
      )}
      {(!next || hidden > 0) && <TimetableButton onTimetable={onTimetable} hidden={next ? hidden : 0} />}
    </>
  );
}

function NextDay({ lessons, sheets }: Pick<Given, 'sheets'> & { lessons: readonly ClassLesson[] }) {
  const { today } = useNotifier(useApp().service(welcomeDay).day);
  const date = lessons[0]?.date;
  if (!date) return null;
  return (
    <section data-testid="aujourdhui_jour_suivant">
      <h3 className={css.nextDay}>
        {daysBetween(today, date) === 1 ? 'Demain' : 'À préparer'} · {frenchWeekdayDate(date).toLowerCase()}
      </h3>
      <ol>
        {lessons.map((slot, position) => (
          <TodaySlotRow key={slot.start + slot.name} slot={slot} position={position} state="later" sheets={sheets} />
        ))}
      </ol>
    </section>
  );
}

function TodaySlotRow({ slot, position, state, sheets }: SeenSlot & Pick<Given, 'sheets'>) {
  const isAhead = slot.sheet !== undefined && state !== 'past';
  return (
    <li className={css.row} data-state={state} data-lesson={isAhead || undefined}>
      <span className={css.start}>{normaliseClockText(slot.start)}</span>
      <span className={css.texts}>
        <span className={css.name}>{breakAtSlash(slot.name)}</span>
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

const TimetableButton = ({ onTimetable, hidden = 0 }: Pick<Given, 'onTimetable'> & { hidden?: number }) => (
  <button type="button" className={`ink ${css.more}`} onClick={onTimetable} data-testid="aujourdhui_emploi_du_temps">
    {hidden ? `+ ${hidden} autre${hidden < 2 ? '' : 's'} · voir l'emploi du temps` : 'Emploi du temps'}
  </button>
);
