import { compareTexts } from '../../../core/compareTexts';
import type { Day } from '../../../core/clock';
import { mondayOf } from '../../../core/days';
import { safeParse } from '../../../core/safeParse';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { classWeekOf, type SchoolYearCalendar } from '../../calendar';
import { textIn } from '../recordTexts';

/** In the order of the year: by day, then by discipline, as they were proposed; what was added by hand comes last. */
export const plannedSessions = (records: readonly StoredRecord[]): StoredRecord[] => {
  const done = doneDays(records);
  const last = new Map(
    proposedSessions(records)
      .filter(({ id }) => !done.has(id))
      .toSorted((one, other) => compareTexts(one.cree_le, other.cree_le) || compareTexts(one.id, other.id))
      .map((record) => [proposalKey(record), record.id]),
  );
  return records
    .filter(isPlanned)
    .filter((record) => !isProposed(record) || done.has(record.id) || last.get(proposalKey(record)) === record.id)
    .sort(comparePlannedSessions);
};
const isPlanned = ({ type, supprime }: StoredRecord): boolean => type === 'planification' && !supprime;
const isProposed = ({ donnees }: StoredRecord): boolean => donnees['proposee'] === true;

/** All of them: two phones that proposed the year apart have made each twice, and what was proposed last is shown. */
export const proposedSessions = (records: readonly StoredRecord[]): StoredRecord[] =>
  records.filter((record) => isPlanned(record) && isProposed(record));
const proposalKey = (record: StoredRecord): string => `${textIn(record, 'discipline')}|${textIn(record, 'seance_id')}`;

/** They would come into sight once the session that is shown in their place is gone. */
export function hiddenBehind(session: StoredRecord, records: readonly StoredRecord[]): StoredRecord[] {
  const shown = new Set(plannedSessions(records));
  return proposedSessions(records).filter(
    (record) => !shown.has(record) && isProposed(session) && proposalKey(record) === proposalKey(session),
  );
}

function comparePlannedSessions(one: StoredRecord, other: StoredRecord): number {
  const day = (record: StoredRecord) => textIn(record, 'date') + textIn(record, 'discipline');
  return (
    compareTexts(day(one), day(other)) || placeOf(one) - placeOf(other) || compareTexts(one.cree_le, other.cree_le)
  );
}
const placeOf = ({ donnees: { ordre } }: StoredRecord): number => (typeof ordre === 'number' ? ordre : 2 ** 30);

/** The day on which each planned session was done, by its identifier. */
export const doneDays = (records: readonly StoredRecord[]): ReadonlyMap<string, string> =>
  new Map(
    records
      .filter((record) => record.type === 'journal' && textIn(record, 'planification_id'))
      .map((record) => [textIn(record, 'planification_id'), textIn(record, 'date')]),
  );

/** The sessions of the programme that were done, with their day; also those that have left the plan since. */
export const doneSessions = (records: readonly StoredRecord[]): ReadonlyMap<string, string> =>
  new Map(
    records
      .filter(({ type }) => type === 'journal')
      .map((record) => [textIn(record, 'seance_id'), textIn(record, 'date')]),
  );

/** The number that the school calendar gives to the week of a day; nothing in the holidays, and outside the year. */
export function weekNumber(year: SchoolYearCalendar | undefined, day: Day): number | undefined {
  const week = year && classWeekOf(year, day);
  return week && mondayOf(week.firstClassDay) === mondayOf(day) ? week.number : undefined;
}

/** Where a session stands in the plan: the Monday from which it is held, unless the teacher has chosen its day. */
export function plannedDay(
  record: StoredRecord,
  held?: ReadonlyMap<string, readonly { readonly date: Day }[]>,
): string {
  const first = isProposed(record) && held?.get(record.id)?.[0]?.date;
  return first ? mondayOf(first) : textIn(record, 'date');
}

/** In which week a session is shown: its own, then that of today as long as it is held in it. */
export function shownWeek(
  record: StoredRecord,
  held: ReadonlyMap<string, readonly { readonly date: Day }[]> | undefined,
  today: Day,
): string {
  const day = plannedDay(record, held);
  const week = safeParse(day) ? mondayOf(day.slice(0, 10)) : day;
  const last = held?.get(record.id)?.at(-1)?.date ?? '';
  const current = mondayOf(today);
  return week < current && last >= current ? current : week;
}
