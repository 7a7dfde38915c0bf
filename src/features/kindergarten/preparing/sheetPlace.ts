import { dayOf, type Day } from '../../../core/clock';
import { compareTexts } from '../../../core/compareTexts';
import { addDays } from '../../../core/days';
import type { SchoolCalendar } from '../../calendar';
import type { ClassLesson, ClassTimetable } from '../../timetable';
import type { HomeState } from '../home/KindergartenHome';
import { distributeSessionsOverWeeks } from '../planning/distributeSessionsOverWeeks';
import {
  begunSessions,
  daysFrom,
  heldLessons,
  isEvaluated,
  kindOf,
  kindOfSession,
  lessonOfSession,
  nextLesson,
  planBegan,
  type BegunSession,
} from '../planning/heldLessons';
import { doneSessions, plannedSessions } from '../planning/plannedSessions';
import { proposedPeriod } from '../planning/proposedPeriod';
import type { KindergartenReferential } from '../programme/programme';
import { sourceTitle } from '../programme/sourceText';
import { sessionOfSheet } from '../recordTexts';
import { deriveSessionDefaults } from './sheetChoice';

type Prepared = HomeState & { readonly programme: KindergartenReferential };

/** The sessions of a discipline as the class plans them, or as they would be proposed, with the lessons of each. */
export interface SessionPlan {
  readonly year: readonly BegunSession[];
  /** Those from which the next one is taken. */
  readonly sessions: readonly BegunSession[];
  readonly held: ReadonlyMap<string, readonly ClassLesson[]>;
  /** From when on the class is taught by it. */
  readonly begun: Day;
}

export function planOfDiscipline(
  {
    programme,
    section,
    discipline,
    records,
    schoolYear,
  }: Pick<Prepared, 'programme' | 'section' | 'discipline' | 'records'> & { readonly schoolYear: string },
  timetable: ClassTimetable,
  calendar: SchoolCalendar,
  today: Day,
): SessionPlan {
  const planned = begunSessions(plannedSessions(records));
  const ofDiscipline = planned.filter((session) => session.discipline === discipline);
  const { start, end } = proposedPeriod(schoolYear, today, calendar);
  const proposed = () =>
    distributeSessionsOverWeeks(programme, section, discipline, start, end, calendar[schoolYear]).map(
      ({ session: { id }, date }) => ({ id, sessionId: id, discipline, date, proposed: true }),
    );
  const isPlanned = ofDiscipline.length > 0;
  const year = isPlanned ? ofDiscipline : proposed();
  const begun = planBegan(records) ?? addDays(today, 1);
  const held = heldLessons(programme, isPlanned ? planned : year, timetable, begun);
  const next = nextLesson(programme, year, begun);
  if (next === 0) return { year, sessions: year, held, begun };
  // Who begins in the middle of the year begins with a lesson, not with the evaluation of one that was never taught.
  const isAhead = ({ id }: BegunSession) => (held.get(id)?.at(-1)?.date ?? '') >= begun;
  return { year, sessions: [...year.slice(next), ...year.slice(0, next)].filter(isAhead), held, begun };
}

/**
 * The session that is to be prepared next: the first one in the plan that is neither done nor nearly over, and has no
 * sheet. What was never taught is not evaluated before the plan has it evaluated.
 */
export function nextSession(state: Prepared, { year, sessions, held }: SessionPlan, today: Day): string | undefined {
  const { programme, section, discipline, records, serverSheets = [], made, taughtIn } = state;
  const prepared = new Set([...records.map(sessionOfSheet), ...serverSheets.map((sheet) => sheet['seance'])]);
  const done = doneSessions(records);
  const named = programme.baseOfSectionDiscipline(section, discipline)?.seances_explicitement_nommees ?? [];
  const labels = new Map(named.map(({ id, libelle_source }) => [id, sourceTitle(libelle_source)]));
  const isBegun = ({ sessionId }: BegunSession) =>
    done.has(sessionId) || made.has(sessionId) || prepared.has(labels.get(sessionId));
  const from = taughtIn?.date ?? today;
  const lessonsOf = ({ id }: BegunSession) => held.get(id) ?? [];
  const possible = sessions.filter((session) => {
    const [first] = lessonsOf(session);
    return (
      (lessonsOf(session).at(-1)?.date ?? '') >= from &&
      (!taughtIn || (first && kindOf(first) === kindOf(taughtIn))) &&
      !isBegun(session)
    );
  });
  // In lessons of one kind they follow one another.
  if (taughtIn)
    possible.sort((one, other) => compareTexts(lessonsOf(one)[0]?.date ?? '', lessonsOf(other)[0]?.date ?? ''));
  const isMostlyAhead = (session: BegunSession) =>
    2 * lessonsOf(session).filter(({ date }) => date >= from).length >= lessonsOf(session).length;
  const next = possible.find(isMostlyAhead) ?? possible[0];
  if (!next || !isEvaluated(programme, next) || (lessonsOf(next)[0]?.date ?? '') <= from) return next?.sessionId;
  const lessonOf = lessonOfSession(programme);
  const isOfLesson = (session: BegunSession) => lessonOf(session) === lessonOf(next);
  return (year.filter(isOfLesson).some(isBegun) ? next : possible.find(isOfLesson))?.sessionId;
}

export interface SheetPlace {
  readonly date: Day;
  /** The number of the class week; empty where it has none. */
  readonly week: string;
  /** As the programme has it, but never longer than the lessons are. */
  readonly minutes: string;
  /** The lessons in which the session is held, the one that the sheet is made for first; none where nothing tells it. */
  readonly served: readonly ClassLesson[];
}

/** The day and the lessons of the session that is being prepared: those of the plan, or the next ones of its kind. */
export function placeOfSheet(
  { programme, section, discipline, sheet, taughtIn }: Prepared,
  { year, held, begun }: SessionPlan,
  timetable: ClassTimetable,
  now: Date,
): Omit<SheetPlace, 'week'> {
  const today = dayOf(now);
  const { sessionId = '', date: own } = sheet;
  const kind = kindOfSession(programme, { sessionId, discipline }, timetable);
  const isOfKind = (lesson: ClassLesson) => kindOf(lesson) === kind;
  const planned = held.get(year.find((session) => session.sessionId === sessionId)?.id ?? '') ?? [];
  const next = () => {
    if (own) return timetable.on(own).find(isOfKind);
    if (taughtIn && isOfKind(taughtIn)) return taughtIn;
    return planned[0] && planned[0].date > today ? planned[0] : [...timetable.from(now, ahead)].find(isOfKind);
  };
  const first = kind && next();
  const usual = Number(deriveSessionDefaults(programme, section, discipline, sessionId).minutes) || Infinity;
  const lasting = (lessons: readonly ClassLesson[]) => {
    const minutes = Math.min(usual, ...lessons.map((lesson) => lesson.minutes));
    return Number.isFinite(minutes) ? String(minutes) : '';
  };
  if (!first) return { date: own ?? today, served: [], minutes: lasting([]) };
  // What was over before the class began takes as many lessons as it had.
  const lastDay = planned.at(-1)?.date ?? '';
  const isPlanned = planned[0] && planned[0].date <= first.date && lastDay >= first.date && lastDay >= begun;
  const served = isPlanned
    ? planned.filter(({ date }) => date >= first.date)
    : daysFrom(first.date, addDays(first.date, ahead))
        .flatMap((day) => timetable.on(day))
        .filter(isOfKind)
        .slice(0, Math.max(1, planned.length));
  return { date: first.date, served, minutes: lasting(served) };
}
/** Further than any holidays but those of summer, in days. */
const ahead = 60;
