import { dequal } from 'dequal/lite';
import { compareTexts } from '../../../core/compareTexts';
import type { Day } from '../../../core/clock';
import { addDays, localMomentText, mondayOf } from '../../../core/days';
import { classWeekAfter } from '../../calendar';
import type { PnapasGuide } from '../guides/guide';
import { startOf, type NewSession, type SessionRecord } from '../records/sessions';
import { hasEdits } from '../sessions/planEdits';
import { lessonsOfSessions } from '../weeks/lessonsOfSessions';
import { momentOf } from '../weeks/momentOf';
import {
  hasClasses,
  remediationSlots,
  schoolWeekOf,
  slotKey,
  startOfSlot,
  type RemediationSlot,
  type TimetableContext,
} from '../weeks/slots';
import { sessionsToCome, type Course, type NextSession } from './sessionsToCome';

export interface ProgrammedClass {
  /** In their order. */
  readonly sessions: readonly SessionRecord[];
  /** None in CP, where the teacher chooses each sheet. */
  readonly courses: readonly Course[];
}
/** A free lesson that a discipline gets. */
interface Offer {
  readonly slot: RemediationSlot;
  readonly discipline: string;
}
export interface Placing {
  readonly slots: TimetableContext;
  /** The first day that is programmed. */
  readonly start: Day;
  readonly now: Date;
  /** The discipline whose free lessons are filled, this week and the next one with classes: the teacher finds the weeks ready. */
  readonly fills?: string | undefined;
  /** By the teacher's own choice. */
  readonly given?: Offer | undefined;
  /** The dates were corrected, or a lesson taken back: what has begun since this day is numbered anew as well. */
  readonly since?: Day | undefined;
}

type Content = SessionRecord['donnees'];
export interface Places {
  readonly changes: readonly {
    readonly session: SessionRecord;
    /** Nothing where it gives its place back. */
    readonly becomes: Content | undefined;
    /** It is another session from now on, or none, or of another week: a sheet that was made for it no longer fits. */
    readonly moves: boolean;
  }[];
  /** For lessons without a session. */
  readonly missing: readonly NewSession[];
}

/**
 * Where the sessions of a class belong. What the teacher has prepared or marked stays, and so does what has begun. All
 * others only keep a place: they follow their lesson, leave a day without one, and take the sessions of the guide in
 * their order. What was prepared for a day that has no class any more comes again after it, and stays there as long as no
 * lesson takes it. `corrected`: the sessions whose sheet the teacher has corrected.
 */
export function planPlaces(
  guide: PnapasGuide,
  { sessions, courses }: ProgrammedClass,
  placing: Placing,
  corrected: ReadonlySet<string>,
): Places {
  const { slots, start, given } = placing;
  const moment = localMomentText(placing.now).slice(0, 16);
  const today = moment.slice(0, 10);
  const from = earliest(moment, placing.since, given && startOfSlot(given.slot));
  const nextWeek = slots.calendar && classWeekAfter(slots.calendar, today)?.firstClassDay;
  const filledUntil = addDays(mondayOf(nextWeek ?? addDays(today, 7)), 6);
  const until = sessions.reduce((last, { donnees: { date = '' } }) => (date > last ? date : last), filledUntil);
  const lessons = remediationSlots(slots, start > today ? start : today, until);
  const lessonOf = lessonsOfSessions(lessons, sessions);

  /** Those that only keep a place. */
  const open = new Set<SessionRecord>();
  /** Those whose day has no class: what was prepared for them comes again with them. */
  const off = new Set<SessionRecord>();
  const becomes = new Map<SessionRecord, Content | undefined>();
  for (const session of sessions) {
    const { date = '' } = session.donnees;
    const lesson = lessonOf.get(session);
    const isTooEarly = date < start;
    // what was planned for holidays comes again once they are over, also where nobody looked meanwhile
    const isDayOff = isAutomatic(session) && !hasClasses(slots, date) && (date >= today || hasClasses(slots, today));
    const hasNoLesson = isDayOff || (!lesson && startOf(session) >= moment);
    const isToCome = isTooEarly || isDayOff || startOf(session) >= from;
    if (isDayOff && session.donnees.statut === 'prevue') off.add(session);
    if (isToCome && (off.has(session) || (!corrected.has(session.id) && !isPrepared(session, sessions))))
      open.add(session);
    if (open.has(session) && (isTooEarly || hasNoLesson)) becomes.set(session, undefined);
    // what is over stays at the hours that it was held at
    else becomes.set(session, date < today ? session.donnees : inLesson(session.donnees, lesson, slots));
  }

  const missing: NewSession[] = [];
  const taken = new Set(lessonOf.values());
  const offers = lessons
    .filter((slot) => slot.discipline === placing.fills && slot.date <= filledUntil)
    // on the evening of a school day the first session waits for the next lesson
    .filter((slot) => momentOf(slot.date, slot.endTime) > moment)
    .filter((slot) => !taken.has(slot) && hasClasses(slots, slot.date))
    .map((slot): Offer => ({ slot, discipline: slot.discipline }));
  if (given) offers.push(given);
  for (const course of courses) {
    const isOfCourse = ({ discipline }: { readonly discipline?: string }) => discipline === course.discipline;
    const own = sessions.filter(({ donnees }) => isOfCourse(donnees));
    const places = [
      ...own.flatMap((session) => {
        const donnees = open.has(session) && becomes.get(session);
        return donnees ? [{ at: startOf({ donnees }), session, offer: undefined }] : [];
      }),
      ...offers.filter(isOfCourse).map((offer) => ({ at: startOfSlot(offer.slot), session: undefined, offer })),
    ].toSorted((one, other) => compareTexts(one.at, other.at));
    if (places.length === 0) continue;
    const staying = own.filter((session) => !open.has(session) || off.has(session));
    const toCome = sessionsToCome(guide, course, staying, off);
    for (const [index, { session, offer }] of places.entries()) {
      const next = toCome[index];
      if (session) becomes.set(session, next && withNext(becomes.get(session)!, next));
      else if (next) {
        const { source, plan } = next;
        const automatique = hasClasses(slots, offer.slot.date);
        missing.push({
          ...sessionInSlot(offer, { ...source, ...(automatique && { automatique }) }),
          ...(plan && { plan }),
        });
      }
    }
  }
  const planned = new Set([...missing, ...[...becomes.values()].filter((next) => next !== undefined)].map(placeOf));
  for (const session of off)
    if ((corrected.has(session.id) || hasEdits(session.donnees.plan)) && !planned.has(placeOf(session.donnees))) {
      becomes.set(session, session.donnees);
      open.delete(session);
    }
  return {
    changes: [...becomes].flatMap(([session, next]) => changeOf(session, next, open.has(session))),
    missing,
  };
}

const earliest = (moment: string, ...others: readonly (string | undefined)[]): string =>
  others.reduce<string>((first, each) => (each && each < first ? each : first), moment);

/**
 * The one rule of what the teacher has worked with, beside a corrected sheet: it keeps its day and its content. Changes
 * that only came along from the same session, when that was not held, are none.
 */
const isPrepared = (session: SessionRecord, sessions: readonly SessionRecord[]): boolean => {
  const { source, statut, plan } = session.donnees;
  if (source?.type !== 'bibliotheque' || statut !== 'prevue') return true;
  const isOrigin = (other: SessionRecord) =>
    placeOf(other.donnees) === placeOf(session.donnees) &&
    startOf(other) < startOf(session) &&
    dequal(other.donnees.plan, plan);
  return hasEdits(plan) && !sessions.some(isOrigin);
};
/** Which session of the guide it is. */
export const placeOf = ({ source, discipline }: Pick<Content, 'source' | 'discipline'>): string | undefined =>
  source?.type === 'bibliotheque' ? `${discipline}|${source.groupe_niveau ?? ''}|${source.ordre}` : undefined;

/** It leaves a day that turns out to have no classes; what the teacher has put into the holidays stays there. */
const isAutomatic = ({ donnees: { source } }: SessionRecord): boolean =>
  source?.type === 'bibliotheque' && source.automatique === true;

/** With the hours of its lesson until it is held, and the school week that its day has now. */
function inLesson(content: Content, lesson: RemediationSlot | undefined, slots: TimetableContext): Content {
  const week = schoolWeekOf(content, slots);
  return {
    ...content,
    semaine_scolaire: week,
    semaine_scolaire_confirmee: week === null ? null : content.semaine_scolaire_confirmee === true,
    ...(lesson &&
      content.statut === 'prevue' && { cle_creneau: slotKey(lesson), debut: lesson.startTime, fin: lesson.endTime }),
  };
}

function withNext({ plan: former, ...content }: Content, { source, plan }: NextSession): Content {
  const automatique = content.source?.type === 'bibliotheque' && content.source.automatique;
  const kept = plan ?? (hasEdits(former) ? undefined : former);
  return { ...content, source: { ...source, ...(automatique && { automatique }) }, ...(kept && { plan: kept }) };
}

export const sessionInSlot = ({ slot, discipline }: Offer, source: NewSession['source']): NewSession => ({
  ...{ discipline, source, slotKey: slotKey(slot), date: slot.date, start: slot.startTime, end: slot.endTime },
  ...{ sharedFriday: slot.discipline === 'partage', schoolWeek: slot.weekNumber },
});

function changeOf(session: SessionRecord, becomes: Content | undefined, isOpen: boolean): Places['changes'] {
  if (becomes && dequal(becomes, session.donnees)) return [];
  const onSheet = ({ source, plan, semaine_scolaire }: Content) => ({ source, plan, semaine_scolaire });
  const moves = isOpen && !(becomes && dequal(onSheet(becomes), onSheet(session.donnees)));
  return [{ session, becomes: becomes && moves ? { ...becomes, fiche_id: null } : becomes, moves }];
}
