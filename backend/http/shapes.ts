import * as v from 'valibot';
import { kindergartenLevels, primaryLevels } from '../../src/core/levels';

/**
 * What requests are made of. Nothing here is without measure, and nothing in the application comes near these limits:
 * who sends more is told `tooMuch` before anything else is looked at.
 */
const longest = {
  /** `2026-2027` */
  year: 9,
  /** A name, a title, an identifier, a choice: lists and answers repeat them thousands of times. */
  text: 300,
  /** What is said of somebody or something, and read in a list. */
  remark: 2000,
  writing: 10_000,
};
const longestList = 5000;
const deepest = 20;
/** Of a file of 12 MB in Base64. */
const largestFile = 16_000_000;
export const tooMuch = 'too much';

const upTo = (most: number) => v.pipe(v.string(), v.maxLength(most, tooMuch));
export const year = upTo(longest.year);
export const text = upTo(longest.text);
export const remark = upTo(longest.remark);
export const writing = upTo(longest.writing);
export const file = v.pipe(v.string(), v.maxLength(largestFile, tooMuch), v.base64());
/** JSON writes an infinite number as `null`. */
export const number = v.pipe(v.number(), v.finite());
export const integer = v.pipe(v.number(), v.safeInteger());

export const list = <Item extends v.GenericSchema>(item: Item, most = longestList) =>
  v.pipe(
    v.unknown(),
    v.check((given) => !Array.isArray(given) || given.length <= most, tooMuch),
    v.array(item),
  );
/** An object whose keys are texts from outside: read it by `Object.entries` or `valueAt`. */
export const keyed = <Item extends v.GenericSchema>(item: Item, most = longestList) =>
  v.pipe(
    v.unknown(),
    v.check((given) => !isObject(given) || Object.keys(given).length <= most, tooMuch),
    v.record(text, item),
  );

/** What the backend keeps or reads as the phone wrote it. */
export const free = v.pipe(
  v.unknown(),
  v.check((given) => isMeasured(given, deepest), tooMuch),
);
export const freeObject = v.pipe(free, v.record(v.string(), v.unknown()));
/** Further fields may stand beside these. */
export const open = <Entries extends v.ObjectEntries>(entries: Entries) => v.pipe(free, v.looseObject(entries));

/** For what another's phone opens: no longer than this as it was sent, however it is made up. */
export const noLongerThan = <Content>(most: number) =>
  v.check<Content, typeof tooMuch>((given) => JSON.stringify(given).length <= most, tooMuch);

export const isObject = (given: unknown): given is object => typeof given === 'object' && given !== null;
function isMeasured(given: unknown, depth: number): boolean {
  if (typeof given === 'string') return given.length <= longest.writing;
  if (!isObject(given)) return true;
  if (depth === 0) return false;
  const inside = Object.entries(given);
  return (
    inside.length <= longestList &&
    inside.every(([key, one]) => key.length <= longest.text && isMeasured(one, depth - 1))
  );
}

export const deviceId = v.pipe(
  text,
  v.maxLength(128),
  v.regex(/^ANDROID-(?!inconnu$)\S/i, 'an identity "ANDROID-…" expected'),
);
export const schoolYear = v.pipe(text, v.regex(/^20\d\d-20\d\d$/));
export const level = v.picklist([...kindergartenLevels, ...primaryLevels]);
export const moment = v.pipe(text, v.regex(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?Z$/, 'a UTC time expected'));
