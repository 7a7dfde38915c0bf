import { dequal } from 'dequal/lite';
import { isSamePerson, plainWords, sharesName } from '../../../core/labels';
import { isKindergartenLevel, levels } from '../../../core/levels';
import { valueAt } from '../../../core/valueAt';
import { isJsonMap, type JsonMap } from '../../../data/json';
import { classNameOf } from '../../../data/sameClass';
import {
  computedCounts,
  levelLines,
  needCategories,
  normalizeReportContent,
  type ClassLine,
  type ComputedCount,
  type LevelLine,
  type MonthlyReportContent,
  type NeedLine,
  type SchoolLists,
  type StaffLine,
} from './reportContent';

/**
 * The one rule for a report that was begun from something which has changed since: what differs from `before` is what was
 * written in it, and stays; all else is as it stands `now`. So it follows the month before, the school's lists and what
 * another phone has written.
 */
export function following(
  own: MonthlyReportContent,
  before: MonthlyReportContent,
  now: MonthlyReportContent,
): MonthlyReportContent {
  const { listes: known } = own;
  const { listes } = now;
  const written = (content: MonthlyReportContent) => ({ ...content, listes: undefined, propose: undefined });
  const kept = keptOf(written(own), written(before), now) as MonthlyReportContent;
  const { maternelle } = kept.effectifs;
  const linesNow = levelLines(now.effectifs.lignes, maternelle);
  const countedNow = ({ effectifs }: MonthlyReportContent) =>
    levelLines(effectifs.lignes, maternelle).map((line, index) => counted(line, linesNow[index]!.calcul));
  const [ownLines, linesBefore] = [countedNow(own), countedNow(before)];
  const isOther = !!known?.directeur && !!listes?.directeur && !isSamePerson(known.directeur, listes.directeur);
  const { directeur, contact_directeur } = now.identification;
  // whom the director removed while he was in no list is a newcomer once he is in one again
  const isBack = ({ ref = '' }: Line) => !!known?.partis?.includes(ref) && !listes?.partis?.includes(ref);
  const followed = <One extends Line>(linesOf: (content: MonthlyReportContent) => readonly One[], tests: Tests<One>) =>
    followedLines([linesOf(own), linesOf(before), linesOf(now)], tests, isBack);
  return normalizeReportContent({
    ...kept,
    // whoever directs the school now signs, also where somebody else began the report
    identification: { ...kept.identification, ...(isOther && { directeur, contact_directeur }) },
    effectifs: {
      ...kept.effectifs,
      lignes: linesNow.map((line, index) => keptOf(ownLines[index], linesBefore[index], line) as LevelLine),
    },
    personnel: { ...kept.personnel, lignes: followed(({ personnel }) => personnel.lignes, samePerson) },
    classes: followed(({ classes }) => classes, sameClass).toSorted((one, other) => orderOf(one) - orderOf(other)),
    besoins: Object.fromEntries(
      needCategories.map((category) => [category, followed(({ besoins }) => besoins[category], sameNeed)]),
    ),
  });
}

const orderOf = ({ niveau }: ClassLine) => levels.indexOf(niveau as never) + 1 || levels.length + 1;
const isEmpty = (value: unknown) => value === undefined || value === null || value === '';

function keptOf(own: unknown, before: unknown, now: unknown): unknown {
  if (isJsonMap(own) && isJsonMap(before) && isJsonMap(now))
    return Object.fromEntries(
      Object.keys({ ...own, ...now }).map((key) => [key, keptOf(own[key], before[key], now[key])]),
    );
  return dequal(own, before) || (isEmpty(own) && isEmpty(before)) ? now : own;
}

type Line = StaffLine | ClassLine | NeedLine;
/** From the surest to the least sure: a line that only its second test finds may be better found by another one's first. */
type Tests<One> = readonly ((one: One, other: One) => boolean)[];
type Three<One> = readonly [own: readonly One[], before: readonly One[], now: readonly One[]];

/** Which line of `others` is about the same person, class or need: known by itself, and only then by its name. */
function sameAmong<One extends Line>(lines: readonly One[], others: readonly One[], tests: Tests<One>): Map<One, One> {
  const found = new Map<One, One>();
  const waiting = new Set(others);
  for (const test of [(one: One, other: One) => one.ref !== undefined && one.ref === other.ref, ...tests])
    for (const line of lines) {
      const same = found.has(line) ? undefined : [...waiting].find((other) => test(line, other));
      if (!same) continue;
      found.set(line, same);
      waiting.delete(same);
    }
  return found;
}

function followedLines<One extends Line>(
  [own, before, now]: Three<One>,
  tests: Tests<One>,
  isBack: (line: One) => boolean,
): One[] {
  const begunFrom = sameAmong(own, before, tests);
  const becomes = sameAmong(before, now, tests);
  const stayed = new Set(begunFrom.values());
  // taken out is a line with its identifier and its name, whatever else is corrected in it: a new account, a successor's
  // class or a stand-in is a newcomer
  const isMeant = (was: One, is: One) =>
    was.ref === is.ref && tests.some((test) => test(was, { ...is, matricule: '', niveau: '' }));
  const known = new Set([...becomes].flatMap(([was, is]) => (stayed.has(was) || isMeant(was, is) ? is : [])));
  const entered = own.filter((line) => !begunFrom.has(line));
  const met = sameAmong(
    entered,
    now.filter((line) => !known.has(line)),
    tests,
  );
  const shown = new Set([...begunFrom.values()].map((line) => becomes.get(line)).concat([...met.values()]));
  return [
    ...own.flatMap((line) => {
      const was = begunFrom.get(line);
      const is = was ? becomes.get(was) : met.get(line);
      if (!is) return was && dequal(line, was) ? [] : [line];
      return [was && was.ref === line.ref ? (keptOf(line, was, is) as One) : completed(line, is)];
    }),
    // what stood there before was removed by the director
    ...now.filter((line) => !shown.has(line) && (!known.has(line) || isBack(line))),
  ];
}

/** What was entered by hand before it was known: that fills what is missing, and counts the pupils of an attached class. */
function completed<One extends Line>(line: One, known: One): One {
  const isOwn = ([key, value]: [string, unknown]) =>
    !isEmpty(value) && (known.ref === undefined || (key !== 'ref' && key !== 'effectif'));
  return { ...line, ...known, ...Object.fromEntries(Object.entries(line).filter(isOwn)) };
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
const sameNeed: Tests<NeedLine> = [(one, other) => one.nature === other.nature];

/** A level as the classes count it now, but for what was typed: `calcul` tells what they said of it last. */
function counted(line: LevelLine, now: LevelLine['calcul']): LevelLine {
  const { calcul: before } = line;
  const isTyped = (count: ComputedCount) => line[count] !== (before?.[count] ?? null);
  // what was typed before any list told it is not to be justified afterwards
  if (!now || (!before && computedCounts.some(isTyped))) return line;
  const each = (valueOf: (count: ComputedCount) => number | null) =>
    Object.fromEntries(computedCounts.map((count) => [count, valueOf(count)])) as Record<ComputedCount, number | null>;
  return {
    ...line,
    ...each((count) => (isTyped(count) ? line[count] : (now[count] ?? null))),
    calcul: each((count) => (isTyped(count) && (before?.[count] ?? null) === null ? null : (now[count] ?? null))),
  };
}

/** A report that was begun from an earlier proposal, with what is proposed now. */
export function upToDate(own: MonthlyReportContent, proposed: MonthlyReportContent): MonthlyReportContent {
  if (own.propose) return following(own, own.propose, proposed);
  // the first version kept only what the lists had said, without those who had left before and may have been removed
  const { listes: lists, propose } = proposed;
  const listes = own.listes && lists && remembering(own.listes, goneFrom(lists));
  return { ...(lists ? followingLists({ ...own, listes }, lists) : own), propose };
}
function goneFrom(lists: SchoolLists): SchoolLists {
  const isGone = ({ ref = '' }: Line) => !!lists.partis?.includes(ref);
  return { ...lists, niveaux: [], personnel: lists.personnel.filter(isGone), classes: lists.classes.filter(isGone) };
}

/** The proposal with which a report was last brought up to date. */
export const proposalIn = ({ propose, ...content }: MonthlyReportContent): MonthlyReportContent => ({
  ...(propose ?? content),
  ...{ listes: content.listes, propose },
});

/** A report to be begun, which remembers what it is begun from. */
export const asProposal = (content: MonthlyReportContent): MonthlyReportContent =>
  normalizeReportContent({ ...content, propose: content });

/** A report in line with the school's lists as they are now. */
export const followingLists = (content: MonthlyReportContent, lists: SchoolLists): MonthlyReportContent =>
  following(content, saidBy(content, content.listes), saidBy(content, lists));

const uncounted = { garcons: null, filles: null, redoublants: null };

/** The report as it would be if the director had written nothing where lists tell something. */
function saidBy(content: MonthlyReportContent, lists: SchoolLists | undefined): MonthlyReportContent {
  const { identification, effectifs, personnel, listes: before } = content;
  const hasKindergarten = (known?: SchoolLists) => !!known?.niveaux.some(({ niveau }) => isKindergartenLevel(niveau));
  const maternelle = effectifs.maternelle || (hasKindergarten(lists) && !hasKindergarten(before));
  const { directeur = identification.directeur } = lists ?? {};
  const isSame = isSamePerson(before?.directeur ?? identification.directeur, directeur);
  return {
    ...content,
    identification: {
      ...identification,
      directeur,
      contact_directeur: isSame ? identification.contact_directeur : '',
    },
    effectifs: {
      ...effectifs,
      maternelle,
      lignes: levelLines(effectifs.lignes, maternelle).map((line) => {
        const { niveau, ...calcul } = lists?.niveaux.find((one) => one.niveau === line.niveau) ?? {};
        return { ...line, ...uncounted, ...calcul, calcul: niveau ? calcul : null };
      }),
      calcule_le: lists?.calcule_le || effectifs.calcule_le,
    },
    personnel: { ...personnel, lignes: lists?.personnel ?? [] },
    classes: lists?.classes ?? [],
    ...(lists && { listes: lists }),
  };
}

/**
 * The lists with what they said before: of whoever is in them no more (`partis`), and where an empty text has taken the
 * place of one that was known.
 */
export function remembering(lists: SchoolLists, before: SchoolLists | undefined): SchoolLists {
  if (!before) return lists;
  const [personnel, gone] = remembered(lists.personnel, before.personnel, samePerson);
  const [classes, left] = remembered(lists.classes, before.classes, sameClass);
  const partis = [...gone, ...left].flatMap(({ ref = '' }) => ref);
  const niveaux = before.niveaux.filter(({ niveau }) => !lists.niveaux.some((one) => one.niveau === niveau));
  return {
    ...lists,
    niveaux: [...lists.niveaux, ...niveaux],
    ...{ personnel, classes, partis: [...new Set([...(lists.partis ?? []), ...partis])] },
  };
}
function remembered<One extends StaffLine | ClassLine>(now: readonly One[], before: readonly One[], tests: Tests<One>) {
  const former = sameAmong(now, before, tests);
  const known = new Set(former.values());
  const gone = before.filter((line) => !known.has(line));
  const filled = (line: One) =>
    Object.fromEntries(
      Object.entries(line).map(([key, value]) => [
        key,
        isEmpty(value) ? (valueAt({ ...former.get(line) } as JsonMap, key) ?? value) : value,
      ]),
    ) as unknown as One;
  return [[...now.map(filled), ...gone], gone] as const;
}
