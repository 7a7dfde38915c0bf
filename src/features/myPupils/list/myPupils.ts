/*
 * Narrows a class list by name and sex, then orders it.
 */
import { searchFor } from '../../../core/searchText';
import type { PupilRecord } from '../../../data/records';
import { sortPupilsByName } from '../../../data/pupilOrder';
import { pupilFullName, sexOf } from '../../pupils';

export interface ListChoice {
  readonly search: string;
  readonly sex: 'Tous' | 'F' | 'M';
  /** Else in the order in which the pupils came. */
  readonly alphabetical: boolean;
}

/**
 * Both conditions must hold, so a pupil of unknown sex appears only under 'Tous'. The filter makes
 * a new array, and the order of the given one survives when alphabetical is false.
 */
export function choosePupils(pupils: readonly PupilRecord[], { search, sex, alphabetical }: ListChoice): PupilRecord[] {
  const isFound = searchFor(search);
  const found = pupils.filter((pupil) => (sex === 'Tous' || sexOf(pupil) === sex) && isFound(pupilFullName(pupil)));
  return alphabetical ? sortPupilsByName(found) : found;
}
