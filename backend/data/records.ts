import type { Versioned } from './model';

export const firstVersion = <Record extends object>(record: Record): Versioned<Record> => ({ version: 1, record });

export const nextVersion = <Row extends Versioned<object>>(row: Row, changes: Partial<Row['record']>): Row => ({
  ...row,
  version: row.version + 1,
  record: { ...row.record, ...changes },
});

type Given<Fields> = { [Name in keyof Fields]?: Exclude<Fields[Name], null> };
/** What a request really gives: `null` leaves a field as it is, an empty text empties it. */
export const given = <Fields extends object>(fields: Fields): Given<Fields> =>
  Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== null && value !== undefined),
  ) as Given<Fields>;
