import type { StoredRecord } from './recordReader';

type Corrected = Pick<StoredRecord, 'id' | 'remplace_id' | 'cree_le'>;

/**
 * The records of a history that hold: those that no other one of the list corrects. Where two phones corrected the same
 * record, the correction that was made last.
 */
export function liveRecords<T extends Corrected>(records: readonly T[]): T[] {
  const byId = new Map(records.map((record) => [record.id, record]));
  const firstOf = (record: T): string => {
    const before = byId.get(record.remplace_id ?? '');
    return before ? firstOf(before) : record.remplace_id || record.id;
  };
  const corrected = new Set(records.map(({ remplace_id }) => remplace_id));
  const holding = new Map<string, T>();
  for (const record of records) {
    if (corrected.has(record.id)) continue;
    const first = firstOf(record);
    const other = holding.get(first);
    if (!other || isLater(record, other)) holding.set(first, record);
  }
  return [...holding.values()];
}

const isLater = (one: Corrected, other: Corrected): boolean =>
  one.cree_le === other.cree_le ? one.id > other.id : one.cree_le > other.cree_le;
