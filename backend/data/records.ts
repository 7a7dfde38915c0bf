import type { ModuleRecord, Versioned } from './model';

export const firstVersion = <Record extends object>(record: Record): Versioned<Record> => ({ version: 1, record });

/** What is `undefined` among the changes is taken out. */
export const nextVersion = <Row extends Versioned<object>>(row: Row, changes: Partial<Row['record']>): Row => ({
  ...row,
  version: row.version + 1,
  record: Object.fromEntries(
    Object.entries({ ...row.record, ...changes }).filter(([, value]) => value !== undefined),
  ) as Row['record'],
});

type Given<Fields> = { [Name in keyof Fields]?: Exclude<Fields[Name], null> };
/** What a request really gives: `null` leaves a field as it is, an empty text empties it. */
export const given = <Fields extends object>(fields: Fields): Given<Fields> =>
  Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== null && value !== undefined),
  ) as Given<Fields>;

/** Phones name some records after their class: what another account calls by the same name is another record. */
export const recordKey = (module: string, { id, classroom_id }: Pick<ModuleRecord, 'id' | 'classroom_id'>): string =>
  `${module}|${classroom_id}|${id}`;
