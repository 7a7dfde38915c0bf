import type { StoredRecord } from './recordReader';

type Corrected = Pick<StoredRecord, 'id' | 'remplace_id' | 'cree_le'>;

/**
 * The records of a history that hold: those that no other one of the list corrects. Where two phones corrected the same
 * record, the correction that was made last.
 */
export function liveRecords<T extends Corrected>(records: readonly T[]): T[] {
  const firstOf = firstRecords(records);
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

/**
 * Tells of each record which one its corrections began with. Each is passed once: corrections may be many, and those of
 * others may name each other in a circle.
 */
export function firstRecords<T extends Corrected>(records: readonly T[]): (record: T) => string {
  const byId = new Map(records.map((record) => [record.id, record]));
  const firsts = new Map<T, string>();
  return (record) => {
    const known = firsts.get(record);
    if (known !== undefined) return known;
    const way = new Set<T>();
    let last = record;
    for (let next: T | undefined = record; next && !way.has(next) && !firsts.has(next);) {
      way.add(next);
      last = next;
      next = byId.get(next.remplace_id ?? '');
    }
    const before = byId.get(last.remplace_id ?? '');
    const first = (before && firsts.get(before)) ?? (last.remplace_id || last.id);
    for (const passed of way) firsts.set(passed, first);
    return first;
  };
}

const isLater = (one: Corrected, other: Corrected): boolean =>
  one.cree_le === other.cree_le ? one.id > other.id : one.cree_le > other.cree_le;
