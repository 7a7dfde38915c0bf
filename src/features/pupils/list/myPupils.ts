import { searchFor } from '../../../core/searchText';
import type { PupilRecord } from '../../../data/records';
import { sortPupilsByName } from '../../../data/pupilOrder';
import { fieldText, pupilFullName, sexOf } from '../pupilRecord';

export interface ListChoice {
  readonly search: string;
  readonly sex: 'Tous' | 'F' | 'M';
  /** Else in the order in which the pupils came. */
  readonly alphabetical: boolean;
}

export function choosePupils(pupils: readonly PupilRecord[], { search, sex, alphabetical }: ListChoice): PupilRecord[] {
  const isFound = searchFor(search);
  const found = pupils.filter((pupil) => (sex === 'Tous' || sexOf(pupil) === sex) && isFound(pupilFullName(pupil)));
  return alphabetical ? sortPupilsByName(found) : found;
}

/** The first letters of both names, or of the first two words of the one; `?` without a name. */
export function pupilInitials(pupil: PupilRecord): string {
  const names = [pupil.nom, pupil.prenoms].map(fieldText);
  const words = names.every(Boolean) ? names : pupilFullName(pupil).split(/\s+/).filter(Boolean).slice(0, 2);
  return words.map((word) => Array.from(word)[0]!.toUpperCase()).join('') || '?';
}
