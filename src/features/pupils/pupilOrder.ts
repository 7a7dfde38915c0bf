import { foldForSearch } from '../../core/searchText';
import type { PupilFields } from '../../data/records';
import { fieldText } from './pupilRecord';

const plainLetters: readonly (readonly [RegExp, string])[] = [
  [/[àâä]/g, 'a'],
  [/[éèêë]/g, 'e'],
  [/[îï]/g, 'i'],
  [/[ôö]/g, 'o'],
  [/[ùûü]/g, 'u'],
  [/ç/g, 'c'],
  [/ÿ/g, 'y'],
  [/’/g, "'"],
];
const pupilSortKey = (value: unknown): string =>
  plainLetters.reduce((text, [letters, plain]) => text.replace(letters, plain), fieldText(value).toLowerCase());

const comparing =
  (keyOf: (value: unknown) => string) =>
  (one: PupilFields, other: PupilFields): number => {
    for (const field of ['nom', 'prenoms'] as const) {
      const [first, second] = [keyOf(one[field]), keyOf(other[field])];
      if (first !== second) return first < second ? -1 : 1;
    }
    return 0;
  };

/** The official order of a class: lists, transcripts and report cards. */
export const comparePupilsByName = comparing(pupilSortKey);

export const sortPupilsByName = <Pupil extends PupilFields>(pupils: readonly Pupil[]): Pupil[] =>
  pupils.toSorted(comparePupilsByName);

/** For a list that is searched: a hyphen or an apostrophe counts as a blank. */
export const comparePupilsFolded = comparing((value) => foldForSearch(fieldText(value)));
