import { compareTexts } from '../../../core/compareTexts';
import type { ModuleRecord, RecordKind } from '../module/contents';
import { liveRecords } from '../../../data/moduleRecords/liveRecords';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';

/** A record as far as its place in a history goes. */
type HistoryRecord = Pick<StoredRecord, 'id' | 'remplace_id' | 'cree_le'> & {
  readonly donnees: { readonly date?: unknown };
};

/** By their day; those of one day as they were made. */
export const inHistoryOrder = <T extends HistoryRecord>(records: readonly T[]): readonly T[] =>
  records.toSorted((one, other) => compareTexts(dayOf(one), dayOf(other)) || compareTexts(one.cree_le, other.cree_le));
const dayOf = ({ donnees }: HistoryRecord): string => (typeof donnees.date === 'string' ? donnees.date : '');

/** What holds now. */
export const currentRecord = <T extends HistoryRecord>(records: readonly T[]): T | undefined =>
  inHistoryOrder(liveRecords(records)).at(-1);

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
