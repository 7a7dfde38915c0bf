import { normaliseSearchText } from '../core/searchText';
import type { PupilFields } from './records';

/**
 * For each pupil of a list, the one who it is already: somebody of the class, or an earlier one of the list. Namesakes stay
 * two pupils: with a birth date or a number two lines are compared by it, and without one each pupil of the class stands
 * for a single line.
 */
export function alreadyThere<Pupil extends PupilFields, Other extends PupilFields>(
  pupils: readonly Pupil[],
  inClass: readonly Other[],
): (Pupil | Other | undefined)[] {
  const listed = pupils.map(withName);
  const others = inClass.map(withName);
  const taken = new Set(others.filter((other) => listed.some((pupil) => same(pupil, other))));
  const added: Named<Pupil>[] = [];
  return listed.map((pupil) => {
    const known = [...others, ...added].find((other) => same(pupil, other));
    if (known) return known.fields;
    const namesake = others.find((other) => !taken.has(other) && maybeSame(pupil, other));
    if (namesake) taken.add(namesake);
    else added.push(pupil);
    return namesake?.fields;
  });
}

interface Named<Fields extends PupilFields = PupilFields> {
  readonly fields: Fields;
  readonly name: string;
  readonly words: ReadonlySet<string>;
}
function withName<Fields extends PupilFields>(fields: Fields): Named<Fields> {
  const name = nameOf(fields);
  return { fields, name, words: new Set(name.split(' ')) };
}

/** Names without what people write in several ways. */
export const nameOf = ({ nom, prenoms }: PupilFields): string =>
  normaliseSearchText(`${nom ?? ''} ${prenoms ?? ''}`)
    .replace(/[^a-z]+/g, ' ')
    .trim();

/** A number that was typed twice makes no one of two pupils; a first name that one list leaves out makes no two of one. */
const same = (one: Named, other: Named): boolean =>
  (Boolean(one.fields.matricule) &&
    one.fields.matricule === other.fields.matricule &&
    (isWithin(one, other) || isWithin(other, one))) ||
  (one.name === other.name &&
    Boolean(one.fields.date_naissance) &&
    one.fields.date_naissance === other.fields.date_naissance);

function isWithin(short: Named, long: Named): boolean {
  for (const word of short.words) if (!long.words.has(word)) return false;
  return true;
}

/** Nothing tells them apart. */
const maybeSame = (one: Named, other: Named): boolean =>
  one.name === other.name &&
  !(one.fields.date_naissance && other.fields.date_naissance) &&
  !(one.fields.matricule && other.fields.matricule);

/** Under which this phone keeps the pupils known to be two of one name: the teacher was asked. */
export const namesakesKey = 'eleves_homonymes';

/**
 * Groups of pupils of one class whom nothing tells apart: typed on one phone, and on the other too. Where two children have
 * one name, each entry without a birth date is taken for another of them.
 */
export function standingTwice<Pupil extends PupilFields>(pupils: readonly Pupil[]): Pupil[][] {
  const ofName = new Map<string, Named<Pupil>[][]>();
  const isDated = ({ fields }: Named) => Number(Boolean(fields.date_naissance));
  for (const pupil of pupils.map(withName).toSorted((one, other) => isDated(other) - isDated(one))) {
    const groups = ofName.get(pupil.name) ?? [];
    const [group] = groups
      .filter((others) => others.every((other) => same(pupil, other) || maybeSame(pupil, other)))
      .toSorted((one, other) => one.length - other.length);
    if (group) group.push(pupil);
    else ofName.set(pupil.name, [...groups, [pupil]]);
  }
  return [...ofName.values()].flat().flatMap((group) => (group.length > 1 ? [group.map(({ fields }) => fields)] : []));
}
