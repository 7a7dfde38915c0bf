import { compareTexts } from '../../../core/compareTexts';
import { isImpossibleDay, type Day } from '../../../core/clock';
import { addDays, daysBetween, formatShortDate, mondayOf, shortDayMonth } from '../../../core/days';
import { counted } from '../../../core/numbers';
import { safeParse } from '../../../core/safeParse';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { isSameSubject, subjectNamed, type Subject } from '../../../data/timetableLessons';
import type { ClassLesson, ClassTimetable } from '../../timetable';
import type { KindergartenReferential, Method, SessionProposal } from '../programme/programme';
import { textIn } from '../recordTexts';

export interface BegunSession {
  readonly id: string;
  /** Of the programme. */
  readonly sessionId: string;
  readonly discipline: string;
  /** From which it is held. */
  readonly date: Day;
  /** Its date is that of its week in the proposed year; the teacher has chosen none. */
  readonly proposed: boolean;
}

/**
 * In which lessons of the timetable each session is held. The programme has fewer sessions than the class has lessons: those
 * of one of its lessons share all lessons of their kind until the next one of that kind begins, also with those of a week
 * that has none: it was closed since. A session is taken up again with other groups of children, an evaluation only until
 * all of them have had their turn. The first of a kind is held from the beginning of the proposed year, whose lessons are
 * of every kind. `begun`: the day from which the class is taught by the plan; what is under way ends or begins with it.
 */
export function heldLessons(
  programme: KindergartenReferential,
  sessions: readonly BegunSession[],
  timetable: ClassTimetable,
  begun: Day = '',
): ReadonlyMap<string, readonly ClassLesson[]> {
  const held = new Map<string, readonly ClassLesson[]>();
  const inOrder = sessions.toSorted((one, other) => compareTexts(one.date, other.date));
  const [first, last] = [inOrder[0]?.date, inOrder.at(-1)?.date];
  if (!first || !last) return held;
  const lessons = daysFrom(first, addDays(mondayOf(last), 6)).flatMap((day) => timetable.on(day));
  const kinds = new Map<string, BegunSession[]>();
  const ofMethod = new Map<string, string | undefined>();
  for (const session of inOrder) {
    const method = methodOfSession(programme, session, timetable);
    const key = session.discipline + method?.id;
    if (!ofMethod.has(key)) ofMethod.set(key, kindOfMethod(method, session.discipline, timetable));
    const kind = ofMethod.get(key);
    if (kind) kinds.set(kind, [...(kinds.get(kind) ?? []), session]);
  }
  for (const [kind, ofKind] of kinds) {
    const own = lessons.filter((lesson) => kindOf(lesson) === kind);
    const { discipline, proposed } = ofKind[0]!;
    const proposal = proposed && inOrder.find((one) => one.proposed && one.discipline === discipline);
    const groups = byLesson(programme, ofKind);
    const year = inOrder.filter((one) => one.discipline === discipline);
    const since = nextLesson(programme, year, begun) > 0 ? begun : '';
    const starts = groups.map((group, index) => (index === 0 && proposal ? proposal.date : group[0]!.date));
    const ofGroup = (index: number) =>
      own.filter(({ date }) => date >= starts[index]! && date < (starts[index + 1] ?? '9'));
    const current = starts.findLastIndex((date) => date < since);
    if (current >= 0) {
      const underWay = ofGroup(current);
      const isMostlyOver = 2 * underWay.filter(({ date }) => date >= since).length < underWay.length;
      const moved = isMostlyOver ? current + 1 : current;
      if (moved > 0 && groups[moved]?.[0]!.proposed) starts[moved] = since;
    }
    let waiting: readonly BegunSession[] = [];
    groups.forEach((group, index) => {
      const shared = ofGroup(index);
      const together = [...waiting, ...group];
      waiting = shared.length === 0 ? together : [];
      for (const [{ id }, ofSession] of share(programme, together, shared)) held.set(id, ofSession);
    });
  }
  return held;
}

/** Where in the year of a discipline the lesson begins that has just begun on a day, or begins next. */
export function nextLesson(programme: KindergartenReferential, year: readonly BegunSession[], day: Day): number {
  if (!day) return 0;
  const lessonOf = lessonOfSession(programme);
  const lessons = year.filter((session, index) => index === 0 || lessonOf(session) !== lessonOf(year[index - 1]!));
  const next = lessons.find(({ date }, index) => {
    const following = lessons[index + 1];
    return !following || daysBetween(date, day) <= daysBetween(day, following.date);
  });
  return next ? year.indexOf(next) : 0;
}

/** The lesson of the programme that a session belongs to. */
export const lessonOfSession =
  (programme: KindergartenReferential) =>
  ({ sessionId }: Pick<BegunSession, 'sessionId'>): string =>
    programme.proposalForSession(sessionId)?.lecon_id ?? sessionId;

/** The sessions that follow one another for one lesson of the programme. One whose day the teacher chose begins on it. */
function byLesson(programme: KindergartenReferential, sessions: readonly BegunSession[]): BegunSession[][] {
  const lessonOf = lessonOfSession(programme);
  const groups: BegunSession[][] = [];
  for (const session of sessions) {
    const group = groups.at(-1);
    if (group && session.proposed && lessonOf(group.at(-1)!) === lessonOf(session)) group.push(session);
    else groups.push([session]);
  }
  return groups;
}

/** Two or three groups of children pass in one lesson. */
const lessonsOfEvaluation = 3;

/**
 * In their order, each in one lesson at least: where there are too few, two are held in the same one. None begins before
 * its own week, as long as there are lessons for those behind it: what was sown needs its days.
 */
function share(
  programme: KindergartenReferential,
  sessions: readonly BegunSession[],
  lessons: readonly ClassLesson[],
): (readonly [BegunSession, readonly ClassLesson[]])[] {
  const [session, ...others] = sessions;
  if (!session) return [];
  const evaluations = sessions.filter((one) => isEvaluated(programme, one)).length;
  const ofEvaluation = Math.min(lessonsOfEvaluation, Math.ceil(lessons.length / sessions.length));
  const toTeach = Math.max(0, lessons.length - evaluations * ofEvaluation);
  const fair = isEvaluated(programme, session) ? ofEvaluation : Math.floor(toTeach / (sessions.length - evaluations));
  const next =
    others[0] && !isEvaluated(programme, session) ? lessons.findIndex(({ date }) => date >= others[0]!.date) : 0;
  const count = Math.max(fair, Math.min(next, lessons.length - others.length));
  return [
    [session, lessons.slice(0, Math.max(1, count))],
    ...share(programme, others, lessons.slice(Math.min(count, lessons.length - 1))),
  ];
}

/** What all lessons of one kind have in common: « Français : poésie et comptine ». */
export const kindOf = ({ subjects, sheet }: ClassLesson): string | undefined =>
  sheet && subjects[0] && JSON.stringify(subjects[0]);

export const kindOfSession = (
  programme: KindergartenReferential,
  session: Pick<BegunSession, 'sessionId' | 'discipline'>,
  timetable: ClassTimetable,
): string | undefined => kindOfMethod(methodOfSession(programme, session, timetable), session.discipline, timetable);

/**
 * An evaluation is held like the last session of its lesson, and so after it: what was learnt at games is not evaluated at
 * gymnastics. Where the timetable has such lessons once a week, too few for both, it is held like the first one.
 */
function methodOfSession(
  programme: KindergartenReferential,
  session: Pick<BegunSession, 'sessionId' | 'discipline'>,
  timetable: ClassTimetable,
): Method | undefined {
  const { discipline, sessionId } = session;
  const method = ownMethod(programme, session);
  const lesson = isEvaluation(method) && programme.proposalForSession(sessionId)?.lecon_id;
  if (!lesson) return method;
  const methods = programme.proposalsOf(lesson).map((proposal) => methodOf(programme, discipline, proposal));
  const last = methods.findLast((one) => !isEvaluation(one));
  const kind = kindOfMethod(last, discipline, timetable);
  const isOften = kind && weekOf(timetable).filter((one) => kindOf(one) === kind).length > 1;
  return isOften ? last : methods[0];
}

const ownMethod = (
  programme: KindergartenReferential,
  { sessionId, discipline }: Pick<BegunSession, 'sessionId' | 'discipline'>,
): Method | undefined => methodOf(programme, discipline, programme.proposalForSession(sessionId));

const methodOf = (
  programme: KindergartenReferential,
  discipline: string,
  proposal: SessionProposal | undefined,
): Method | undefined => programme.methodsOfDiscipline(discipline).find(({ id }) => id === proposal?.methode_id);

export const isEvaluated = (programme: KindergartenReferential, session: BegunSession): boolean =>
  isEvaluation(ownMethod(programme, session));
const isEvaluation = (method: Method | undefined): boolean => method?.activite === 'Évaluation';

/** A tale has no lessons of its own: it takes those that the discipline has first in the week. */
function kindOfMethod(method: Method | undefined, discipline: string, timetable: ClassTimetable): string | undefined {
  const subject: Subject | undefined = subjectNamed(
    `${disciplineNames.get(discipline) ?? discipline} : ${method?.activite ?? ''}`,
  );
  const found = subject && weekOf(timetable).find(({ subjects }) => subjects[0] && isSameSubject(subjects[0], subject));
  return found && kindOf(found);
}
/** As timetables write what the programme has a code for. */
const disciplineNames = new Map([
  ['FR', 'Français'],
  ['MATH', 'Mathématiques'],
]);
const weekOf = (timetable: ClassTimetable): readonly ClassLesson[] =>
  daysFrom(anyMonday, addDays(anyMonday, 4)).flatMap((day) => timetable.plannedOn(day));
const anyMonday = '2026-10-05';

/** The sessions of a plan; those without a readable day are held on none. */
export const begunSessions = (planned: readonly StoredRecord[]): BegunSession[] =>
  planned.flatMap((record) => {
    const date = textIn(record, 'date');
    const [sessionId, discipline] = [textIn(record, 'seance_id'), textIn(record, 'discipline')];
    const proposed = record.donnees['proposee'] === true;
    return safeParse(date) ? [{ id: record.id, sessionId, discipline, date: date.slice(0, 10), proposed }] : [];
  });

/** From when on the class is taught by the plan: the day after its first plan, sheet or session, made in the evening. */
export function planBegan(records: readonly StoredRecord[]): Day | undefined {
  const days = records.flatMap((record) => {
    if (record.type === 'planification') return record.cree_le.slice(0, 10);
    return record.type === 'fiche' || record.type === 'journal' ? textIn(record, 'date') : [];
  });
  const first = days.filter((day) => day && !isImpossibleDay(day)).sort(compareTexts)[0];
  return first && addDays(first, 1);
}

export const daysFrom = (first: Day, last: Day): Day[] => {
  const days: Day[] = [];
  for (let day = first; day <= last; day = addDays(day, 1)) days.push(day);
  return days;
};

/** `6 jours`; empty where the timetable has no such lesson. */
function dayCount(lessons: readonly ClassLesson[] = []): string {
  const days = new Set(lessons.map(({ date }) => date)).size;
  return days > 0 ? counted(days, 'jour') : '';
}

/** `6 jours`; where they begin in another week than planned, `6 jours dès le 28/09`. */
export function daysFromWeek(date: Day, lessons: readonly ClassLesson[] = []): string {
  const first = lessons[0]?.date;
  const later = first && mondayOf(first) !== mondayOf(date) ? ` dès le ${shortDayMonth(first)}` : '';
  return dayCount(lessons) + later;
}

/** `6 jours, du 12/10 au 22/10/26` */
export function servedDays(lessons: readonly ClassLesson[] = []): string {
  const [first, last] = [lessons[0]?.date, lessons.at(-1)?.date];
  if (!first || !last) return '';
  const days =
    first === last ? `le ${formatShortDate(first)}` : `du ${shortDayMonth(first)} au ${formatShortDate(last)}`;
  return `${dayCount(lessons)}, ${days}`;
}
