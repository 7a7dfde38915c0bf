import { normaliseSearchText } from '../../src/core/searchText';
import type { PupilFields } from '../data/model';

/**
 * Those who are not in the class yet. Namesakes stay two pupils: with a birth date or a number two lines are compared by
 * it, and without one each pupil of the class stands for a single line.
 */
export function withoutDuplicates(pupils: readonly PupilFields[], inClass: readonly PupilFields[]): PupilFields[] {
  const isKnown = (pupil: PupilFields) => inClass.some((other) => same(pupil, other));
  const taken = new Set(inClass.filter((other) => pupils.some((pupil) => same(pupil, other))));
  const added: PupilFields[] = [];
  for (const pupil of pupils) {
    if (isKnown(pupil) || added.some((other) => same(pupil, other))) continue;
    const namesake = inClass.find((other) => !taken.has(other) && maybeSame(pupil, other));
    if (namesake) taken.add(namesake);
    else added.push(pupil);
  }
  return added;
}

const same = (one: PupilFields, other: PupilFields): boolean =>
  (Boolean(one.matricule) && one.matricule === other.matricule) ||
  (sameName(one, other) && Boolean(one.date_naissance) && one.date_naissance === other.date_naissance);

/** Nothing tells them apart. */
const maybeSame = (one: PupilFields, other: PupilFields): boolean =>
  sameName(one, other) && !(one.date_naissance && other.date_naissance) && !(one.matricule && other.matricule);

const sameName = (one: PupilFields, other: PupilFields): boolean => nameOf(one) === nameOf(other);
const nameOf = ({ nom, prenoms }: PupilFields): string =>
  normaliseSearchText(`${nom} ${prenoms}`).replace(/[^a-z]+/g, ' ');
