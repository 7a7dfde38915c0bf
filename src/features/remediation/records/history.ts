import { compareTexts } from '../../../core/compareTexts';
import type { ModuleRecord, RecordKind } from '../module/contents';
import { firstRecords, liveRecords } from '../../../data/moduleRecords/liveRecords';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';

/** A record as far as its place in a history goes. */
type HistoryRecord = Pick<StoredRecord, 'id' | 'remplace_id' | 'cree_le'> & {
  readonly donnees: { readonly date?: unknown };
};

const asMade = (one: HistoryRecord, other: HistoryRecord): number =>
  compareTexts(dayOf(one), dayOf(other)) || compareTexts(one.cree_le, other.cree_le);
const dayOf = ({ donnees }: HistoryRecord): string => (typeof donnees.date === 'string' ? donnees.date : '');

/**
 * Results by their day, those of one day as they were entered. A correction stands where the result stood that it
 * corrects: made later, it must not outdo what came in between.
 */
export function inHistoryOrder<T extends HistoryRecord>(records: readonly T[]): readonly T[] {
  const byId = new Map(records.map((record) => [record.id, record]));
  const firstId = firstRecords(records);
  const firstOf = (record: T): T => byId.get(firstId(record)) ?? record;
  return records.toSorted((one, other) => asMade(firstOf(one), firstOf(other)) || asMade(one, other));
}

/** The results that no other one corrects, in their order. */
export const heldResults = <T extends HistoryRecord>(records: readonly T[]): readonly T[] =>
  liveRecords(inHistoryOrder(records));

/** The decision that was taken last. */
export const currentRecord = <T extends HistoryRecord>(records: readonly T[]): T | undefined =>
  liveRecords(records).toSorted(asMade).at(-1);

/** The records of each pupil, in their order. */
export function byPupil<Kind extends RecordKind>(records: readonly ModuleRecord<Kind>[]) {
  const grouped = new Map<string | null, ModuleRecord<Kind>[]>();
  for (const record of records) {
    const own = grouped.get(record.student_id);
    if (own) own.push(record);
    else grouped.set(record.student_id, [record]);
  }
  return (pupilId: string): readonly ModuleRecord<Kind>[] => grouped.get(pupilId) ?? [];
}

export const ofDiscipline = <T extends { readonly donnees: { readonly discipline?: string } }>(
  records: readonly T[],
  discipline: string | undefined,
): readonly T[] =>
  discipline === undefined ? records : records.filter(({ donnees }) => donnees.discipline === discipline);
