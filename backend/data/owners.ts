import { valueAt } from '../../src/core/valueAt';
import { Refusal } from '../http/refusal';
import type { Data } from './data';
import type { Table } from './tables';

export type RowOf<Value> = Value extends Table<infer Row> ? Row : never;
export type TableName = { [Name in keyof Data]: Data[Name] extends Table<infer _> ? Name : never }[keyof Data];

type Owners = readonly (string | undefined)[];
type Rules = { readonly [Name in TableName]: (row: RowOf<Data[Name]>, data: Data, key: string) => Owners };

const nobody = (): Owners => [];
const named = ({ account }: { readonly account: string }): Owners => [account];
const namedAfter = (_: object, __: Data, key: string): Owners => [key];
const ofDevice = (data: Data, id: string): Owners => [data.devices.get(id)?.account];
const ofClass = (data: Data, id: string): Owners => {
  const school = data.classes.get(id)?.record.school_id;
  return school === undefined ? [] : [data.schools.get(school)?.account];
};
const ofEstablishment = (data: Data, id: string) => data.establishments.get(id)?.account;

/** Whose each row is. What a teacher sends to a direction belongs to both, and takes the room of the one named first. */
const rules: Rules = {
  devices: named,
  accounts: namedAfter,
  schools: named,
  classes: ({ record }, data) => [data.schools.get(record.school_id)?.account],
  pupils: ({ record }, data) => ofClass(data, record.classroom_id),
  marks: ({ classroom_id }, data) => ofClass(data, classroom_id),
  appreciations: ({ classroom_id }, data) => ofClass(data, classroom_id),
  moduleRecords: ({ record }, data) => ofClass(data, record.classroom_id),
  appliedOperations: (_, data, key) => ofDevice(data, key.slice(0, key.lastIndexOf('|'))),
  attachments: ({ account, etablissement_id }, data) => [account, ofEstablishment(data, etablissement_id)],
  establishments: named,
  roleRequests: namedAfter,
  journals: ({ rattachement_id }, data) => {
    const attachment = data.attachments.get(rattachement_id);
    return attachment ? [attachment.account, ofEstablishment(data, attachment.etablissement_id)] : [];
  },
  sendings: named,
  sentDocuments: named,
  monthlyReports: ({ etablissement_id }, data) => [ofEstablishment(data, etablissement_id)],
  sheetRequests: named,
  sheets: named,
  subjects: named,
  announcements: nobody,
  banners: nobody,
  pushRegistrations: (_, data, key) => ofDevice(data, key),
  sponsors: namedAfter,
  reviews: namedAfter,
  supportMessages: named,
  trainingProgress: named,
  trainingTests: named,
};

export function ownersOf(data: Data, table: string, key: string, row: object): Owners {
  const rule = valueAt(rules, table)! as (row: object, data: Data, key: string) => Owners;
  return rule(row, data, key);
}
export const isOf = (data: Data, table: string, key: string, row: object, accounts: readonly string[]): boolean =>
  ownersOf(data, table, key, row).some((owner) => owner !== undefined && accounts.includes(owner));

/** The row that a request names, where it belongs to the account that asks. Knowing its number is not enough. */
export function own<Row extends object>(
  { data, account }: { readonly data: Data; readonly account: string },
  table: Table<Row>,
  key: string,
): Row | undefined {
  const row = table.get(key);
  return row && isOf(data, table.name, key, row, [account]) ? row : undefined;
}

/** What no request reaches whose handler looks for its rows by `own`. */
export const notYours = () => new Refusal("Cet élément n'est pas de votre compte.", 'AUTRE_COMPTE', 403);
