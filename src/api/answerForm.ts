import { objectOf } from './exchange';

/** Where an answer has lists and objects: `{ classes: [{ jours: [] }] }`. An empty list may hold anything; `*` is every member. */
export type AnswerForm = { readonly [member: string]: AnswerForm } | readonly [] | readonly [AnswerForm];

/**
 * What has another form than it should, such as null in place of a list, is taken out: whoever reads the answer reckons
 * with members that are missing.
 */
export function inForm<T extends object>(value: T, form: AnswerForm): T {
  if (isList(form)) {
    const items = value as readonly unknown[];
    const [item] = form;
    return (item ? items.flatMap((each) => ifInForm(each, item)) : items) as T;
  }
  const members = Object.entries(value).flatMap(([name, member]: [string, unknown]) => {
    const wanted = Object.hasOwn(form, name) ? form[name] : form['*'];
    return wanted ? ifInForm(member, wanted).map((read) => [name, read]) : [[name, member]];
  });
  return Object.fromEntries(members) as T;
}

const isList = (form: AnswerForm): form is readonly [] | readonly [AnswerForm] => Array.isArray(form);
const ifInForm = (value: unknown, form: AnswerForm): unknown[] =>
  (isList(form) ? Array.isArray(value) : objectOf(value)) ? [inForm(value as object, form)] : [];
