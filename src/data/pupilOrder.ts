import { compareTexts } from '../core/compareTexts';
import { removeAccents } from '../core/searchText';
import { textOf } from './json';
import type { PupilFields } from './records';

const sortKey = (value: unknown): string =>
  removeAccents((textOf(value) ?? '').trim().toLowerCase()).replaceAll('’', "'");

/** The order of a class on every screen and every paper: teachers call their pupils by their number in it. */
export const comparePupilsByName = (one: PupilFields, other: PupilFields): number =>
  compareTexts(sortKey(one.nom), sortKey(other.nom)) || compareTexts(sortKey(one.prenoms), sortKey(other.prenoms));

export const sortPupilsByName = <Pupil extends PupilFields>(pupils: readonly Pupil[]): Pupil[] =>
  pupils.toSorted(comparePupilsByName);
