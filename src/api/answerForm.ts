import { objectOf, type JsonObject } from './exchange';

type Plain = string | number | boolean | null | undefined;
/** The members of each kind that an answer may be of. */
type NameIn<Kinds> = Kinds extends unknown ? keyof Kinds : never;
type MemberOf<Kinds, Name> = Kinds extends unknown ? (Name extends keyof Kinds ? Kinds[Name] : never) : never;

/** An answer as the phone reads it: another version of the backend may leave out any member. */
export type Received<Data> = Extract<Data, Plain> | Parts<Exclude<Data, Plain>>;
type Parts<Data> = [Data] extends [never]
  ? never
  : [Data] extends [readonly unknown[]]
    ? number extends Data['length']
      ? readonly Received<Data[number]>[]
      : Data
    : string extends keyof Data
      ? Readonly<Record<string, Received<Data[keyof Data]>>>
      : { readonly [Name in NameIn<Data>]?: Received<MemberOf<Data, Name>> };

/** Where an answer has lists and objects: `{ classes: [{ jours: [] }] }`. `[]` lists plain values; `*` is every member. */
export type AnswerForm<Data> = FormOf<Exclude<Data, Plain>>;
type FormOf<Data> = [Data] extends [readonly (infer Item)[]]
  ? [Item] extends [Plain]
    ? readonly []
    : readonly [AnswerForm<Item>]
  : string extends keyof Data
    ? [Data[keyof Data]] extends [Plain]
      ? {}
      : { readonly '*': AnswerForm<Data[keyof Data]> }
    : {
        readonly [Name in NameIn<Data> as [MemberOf<Data, Name>] extends [Plain] ? never : Name]: AnswerForm<
          MemberOf<Data, Name>
        >;
      };

type AnyForm = { readonly [member: string]: AnyForm } | readonly [] | readonly [AnyForm];

/**
 * What has another form than it should, such as null in place of a list, is taken out: whoever reads the answer reckons
 * with members that are missing.
 */
export const inForm = <Data>(answer: JsonObject, form: AnswerForm<Data>): Received<Data> =>
  partsInForm(answer, form as AnyForm) as Received<Data>;

function partsInForm(value: object, form: AnyForm): unknown {
  if (isList(form)) {
    const items = value as readonly unknown[];
    const [item] = form;
    return item ? items.flatMap((each) => ifInForm(each, item)) : items;
  }
  const members = Object.entries(value).flatMap(([name, member]: [string, unknown]) => {
    const wanted = Object.hasOwn(form, name) ? form[name] : form['*'];
    return wanted ? ifInForm(member, wanted).map((read) => [name, read]) : [[name, member]];
  });
  return Object.fromEntries(members);
}

const isList = (form: AnyForm): form is readonly [] | readonly [AnyForm] => Array.isArray(form);
const ifInForm = (value: unknown, form: AnyForm): unknown[] =>
  (isList(form) ? Array.isArray(value) : objectOf(value)) ? [partsInForm(value as object, form)] : [];
