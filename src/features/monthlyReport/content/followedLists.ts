import { isSamePerson, plainWords, sharesName } from '../../../core/labels';
import { classNameOf } from '../../../data/sameClass';
import { isKindergartenLevel, levels } from '../../../core/levels';
import { valueAt } from '../../../core/valueAt';
import {
  computedCounts,
  levelLines,
  type ClassLine,
  type ComputedCount,
  type LevelLine,
  type MonthlyReportContent,
  type SchoolLists,
  type StaffLine,
} from './reportContent';

/**
 * Brings a report that is not final in line with the school's lists: what the director has not changed is what they say now,
 * what was typed or removed stays so. Whoever is in no list any more stays too, to be looked at.
 */
export function followingLists(content: MonthlyReportContent, lists: SchoolLists): MonthlyReportContent {
  const { identification, effectifs, personnel, classes, listes: before } = content;
  const hasKindergarten = (known?: SchoolLists) => !!known?.niveaux.some(({ niveau }) => isKindergartenLevel(niveau));
  const maternelle = effectifs.maternelle || (hasKindergarten(lists) && !hasKindergarten(before));
  const lignes = levelLines(effectifs.lignes, maternelle).map((line) =>
    followedLevel(
      line,
      lists.niveaux.find(({ niveau }) => niveau === line.niveau),
    ),
  );
  const order = ({ niveau }: ClassLine) => levels.indexOf(niveau as never) + 1 || levels.length + 1;
  return {
    ...content,
    identification: signedBy(lists.directeur, identification, before?.directeur),
    effectifs: { ...effectifs, maternelle, lignes, calcule_le: lists.calcule_le || effectifs.calcule_le },
    personnel: { ...personnel, lignes: followed(personnel.lignes, before?.personnel, lists.personnel, samePerson) },
    classes: followed(classes, before?.classes, lists.classes, sameClass).toSorted(
      (one, other) => order(one) - order(other),
    ),
    listes: lists,
  };
}

/** By whoever directs the school now, also where somebody else began the report. */
function signedBy(now: string | undefined, identification: Identification, before?: string): Identification {
  if (!before || !now) return identification;
  if (!isSamePerson(before, now)) return { ...identification, directeur: now, contact_directeur: '' };
  return identification.directeur === before ? { ...identification, directeur: now } : identification;
}
type Identification = MonthlyReportContent['identification'];

function followedLevel(line: LevelLine, now: SchoolLists['niveaux'][number] | undefined): LevelLine {
  const { calcul: before } = line;
  // what was typed before any list told it is not to be justified afterwards
  const isTyped = (count: ComputedCount) => line[count] !== (before?.[count] ?? null);
  if (!now || (!before && computedCounts.some(isTyped))) return line;
  const each = (valueOf: (count: ComputedCount) => number | null) =>
    Object.fromEntries(computedCounts.map((count) => [count, valueOf(count)])) as Record<ComputedCount, number | null>;
  return {
    ...line,
    ...each((count) => (isTyped(count) ? line[count] : now[count])),
    calcul: each((count) => (isTyped(count) && (before?.[count] ?? null) === null ? null : now[count])),
  };
}

type Line = StaffLine | ClassLine;
/** From the surest to the least sure: a line that only its second test finds may be better found by another one's first. */
type Tests<One> = readonly ((one: One, other: One) => boolean)[];

function followed<One extends Line>(
  lines: readonly One[],
  before: readonly One[] = [],
  now: readonly One[],
  tests: Tests<One>,
): One[] {
  const sameIn = (known: readonly One[], { ref }: One) =>
    ref === undefined ? undefined : known.find((one) => one.ref === ref);
  const found = new Map<One, One>(); // own line → what the lists say of it
  const waiting = new Set(now);
  for (const test of [(one: One, line: One) => !!sameIn([one], line), ...tests])
    for (const one of waiting) {
      const own = lines.find((line) => !found.has(line) && test(one, line));
      if (!own) continue;
      found.set(own, one);
      waiting.delete(one);
    }
  return [
    ...lines.map((line) => {
      const listed = found.get(line);
      return listed ? followedLine(line, sameIn(before, line), listed) : line;
    }),
    // what stood there before was removed by the director
    ...[...waiting].filter((one) => !sameIn(before, one)),
  ];
}

const isEmpty = (value: unknown) => value === undefined || value === null || value === '';

function followedLine<One extends Line>(line: One, before: One | undefined, now: One): One {
  const own = Object.entries(line).filter(([key, value]) => {
    if (key === 'ref') return false;
    // entered before it was in a list: that fills what is missing, and counts the pupils of a class from now on
    if (!before) return !isEmpty(value) && key !== 'effectif';
    const known = valueAt(before, key);
    return value !== known && !(isEmpty(value) && isEmpty(known));
  });
  return { ...line, ...now, ...Object.fromEntries(own) };
}

/** A person's number tells more than a name, which two may bear, and which is written in full or not. */
const samePerson: Tests<StaffLine> = [
  (one, other) => !!one.matricule && isSameNumber(one, other) && wordsOf(one.nom) === wordsOf(other.nom),
  (one, other) => !!one.matricule && isSameNumber(one, other) && sharesName(one.nom, other.nom),
  (one, other) => canBeSame(one, other) && wordsOf(one.nom) === wordsOf(other.nom),
  (one, other) => canBeSame(one, other) && isSamePerson(one.nom, other.nom),
];
const isSameNumber = (one: StaffLine, other: StaffLine) =>
  plainWords(one.matricule ?? '') === plainWords(other.matricule ?? '');
const canBeSame = (one: StaffLine, other: StaffLine) => !one.matricule || !other.matricule || isSameNumber(one, other);
const wordsOf = (name: string) => plainWords(name).split(' ').toSorted().join(' ');

/** « CM1 B » is « CM1B »; a line where the director gave no level is that of the name. */
export const isSameClass = (line: ClassLine, other: ClassLine): boolean =>
  classNameOf(line.nom) === classNameOf(other.nom) && (!line.niveau || !other.niveau || line.niveau === other.niveau);
const sameClass: Tests<ClassLine> = [isSameClass];
