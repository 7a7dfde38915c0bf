import * as v from 'valibot';
import { kindergartenLevels, primaryLevels } from '../../src/core/levels';
import { textLengths } from '../../src/core/textLengths';

// What requests are made of. Nothing here is without measure: who sends more is told `tooMuch` before anything else is looked
// at. The fields of the phone take no longer texts; lists and files never come near these limits.
const longestList = 5000;
const deepest = 20;
/** Of a file of 12 MB in Base64. */
const largestFile = 16_000_000;
export const tooMuch = 'too much';

export const written = (as: keyof typeof textLengths) => v.pipe(v.string(), v.maxLength(textLengths[as], tooMuch));
export const year = written('annee_scolaire');
/** A name, a title, an identifier, a choice: lists and answers repeat them thousands of times. */
export const text = written('line');
export const remark = written('remark');
export const writing = written('page');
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

/** Classes and pupils that were there twice, each with the one that stays. */
export const doublons = v.optional(keyed(text));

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
  if (typeof given === 'string') return given.length <= textLengths.page;
  if (!isObject(given)) return true;
  if (depth === 0) return false;
  const inside = Object.entries(given);
  return (
    inside.length <= longestList &&
    inside.every(([key, one]) => key.length <= textLengths.line && isMeasured(one, depth - 1))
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
