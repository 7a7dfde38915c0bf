import {
  averageBase,
  defaultAveragingBase,
  monthlyTotals,
  subjectTotalsFor,
  type CustomTotals,
  type SubjectTotals,
} from '../../../core/evaluations';
import { normaliseLabelKey } from '../../../core/labels';
import { isPreparatoryLevel } from '../../../core/levels';
import { capitalizeFirst } from '../../../core/names';
import { frenchNumber, readNumber } from '../../../core/numbers';
import { valueAt } from '../../../core/valueAt';

/** The subjects of a class while a teacher edits them: pure steps from one state to the next. */
export interface SubjectTotal {
  readonly subject: string;
  readonly total: number;
}
export type EvaluationKind = 'compositions' | 'mensuelles';
export interface Editing {
  readonly level: string;
  readonly compositions: readonly SubjectTotal[];
  readonly monthly: readonly SubjectTotal[];
  /** The monthly compositions use the subjects and totals of the compositions. */
  readonly followCompositions: boolean;
  /** What the monthly list was before it began to follow. */
  readonly ownMonthly?: readonly SubjectTotal[] | undefined;
  readonly base: 10 | 20;
  readonly kind: EvaluationKind;
}
/** What the class record keeps: only what differs from the level's own. */
export interface ChangeSet {
  readonly compositions?: SubjectTotals;
  readonly mensuelles?: SubjectTotals;
  readonly base_moyenne: 10 | 20 | null;
}

const maxTotal = 200;
export const maxSubjects = 20;
export const maxNameLength = 40;
const proposedSubjects = [
  'Graphisme',
  'Expression ecrite',
  'Ecriture',
  'Orthographe',
  'Lecture',
  'AEC',
  'EDHC',
  'Mathematiques',
  'Dessin',
  'Poesie/Chant',
  'Copie',
  'Dictee',
  'Exploitation de texte',
  'Eveil au milieu',
  'Conjugaison',
  'Grammaire',
  'Vocabulaire',
  'Histoire-Geographie',
  'Sciences',
  'EPS',
] as const;

const lists = { compositions: 'Composition 1', monthly: 'Composition mensuelle - Novembre' } as const;
const totalsOf = (level: string, list: keyof typeof lists, custom?: CustomTotals | null): SubjectTotals =>
  subjectTotalsFor(level, lists[list], custom) ?? {};
const toList = (totals: SubjectTotals) => Object.entries(totals).map(([subject, total]) => ({ subject, total }));
const toTotals = (list: readonly SubjectTotal[]): SubjectTotals =>
  Object.fromEntries(list.map(({ subject, total }) => [subject, total]));

export const hasOwnMonthlyTotals = (level: string): boolean => valueAt(monthlyTotals, level) !== undefined;
export const proposedTotal = defaultAveragingBase;

export const startEditing = (level: string, custom?: CustomTotals | null): Editing => ({
  level,
  compositions: toList(totalsOf(level, 'compositions', custom)),
  monthly: toList(totalsOf(level, 'monthly', custom)),
  followCompositions: !hasOwnMonthlyTotals(level) && Object.keys(custom?.mensuelles ?? {}).length === 0,
  base: averageBase(level, custom),
  kind: 'compositions',
});

/** Both lists as the level has them; the base and the marks already entered stay. */
export const backToLevel = (state: Editing): Editing => ({
  ...startEditing(state.level),
  base: state.base,
  kind: state.kind,
});

export const followsCompositions = (state: Editing): boolean => state.kind === 'mensuelles' && state.followCompositions;

export const editedList = (state: Editing): readonly SubjectTotal[] =>
  state.kind === 'compositions' || state.followCompositions ? state.compositions : state.monthly;

export const withList = (state: Editing, list: readonly SubjectTotal[]): Editing =>
  state.kind === 'compositions' ? { ...state, compositions: list } : { ...state, monthly: list };

/** What was changed here since `before`, in the subjects as they are now: another phone may have changed others. */
export function changedIn(now: Editing, mine: Editing, before: Editing): Editing {
  const pick = <Name extends 'base' | 'followCompositions'>(name: Name) =>
    mine[name] === before[name] ? now[name] : mine[name];
  return {
    ...mine,
    base: pick('base'),
    followCompositions: pick('followCompositions'),
    compositions: changedInList(now.compositions, mine.compositions, before.compositions),
    monthly: changedInList(now.monthly, mine.monthly, before.monthly),
  };
}

type List = readonly SubjectTotal[];
function changedInList(now: List, mine: List, before: List): List {
  if (JSON.stringify(mine) === JSON.stringify(before)) return now;
  const totalIn = (list: List, subject: string) => list.find((one) => one.subject === subject)?.total;
  const kept = mine.flatMap(({ subject, total }) => {
    const current = totalIn(before, subject) === total ? totalIn(now, subject) : total;
    return current === undefined ? [] : { subject, total: current };
  });
  const added = now.filter(({ subject }) => [mine, before].every((list) => totalIn(list, subject) === undefined));
  return [...kept, ...added];
}

/** The monthly list is shared with the compositions; or it is its own again, as it was, else as a copy of theirs. */
export const follow = (state: Editing, followCompositions: boolean): Editing => ({
  ...state,
  followCompositions,
  monthly: followCompositions ? state.compositions : (state.ownMonthly ?? state.compositions),
  ownMonthly: followCompositions ? state.monthly : undefined,
});

export function moveUp(state: Editing, index: number): Editing {
  const list = [...editedList(state)];
  if (index <= 0 || index >= list.length) return state;
  list.splice(index - 1, 0, ...list.splice(index, 1));
  return withList(state, list);
}

export function readTotal(text: string): number | undefined {
  const total = readNumber(text);
  if (total === undefined || total <= 0 || total > maxTotal) return undefined;
  return Number(total.toFixed(2)) === total ? total : undefined;
}
export const totalError = `Un nombre entre 1 et ${maxTotal}`;

export type NewSubject = { readonly added: SubjectTotal } | { readonly error: string };

/** `marked`: the subjects in which the class has marks. One that was taken out comes back to them, however it is typed. */
export function checkNewSubject(
  list: readonly SubjectTotal[],
  typedName: string,
  typedTotal: string,
  marked: readonly string[],
): NewSubject {
  const typed = typedName.replace(/\s+/g, ' ').trim();
  if (!typed) return { error: 'Choisissez ou tapez une matière' };
  if (typed.length > maxNameLength) return { error: 'Nom trop long' };
  // « dictée » is the subject whose marks are kept under « Dictee »: they come back with it.
  const known = [...marked, ...proposedSubjects].find((name) => isSameSubject(name, typed));
  const subject = known ?? capitalizeFirst(typed);
  if (list.some((there) => isSameSubject(there.subject, subject))) return { error: 'Cette matière est déjà là' };
  const total = readTotal(typedTotal);
  return total === undefined ? { error: `Total : un nombre entre 1 et ${maxTotal}` } : { added: { subject, total } };
}

const isSameSubject = (one: string, other: string): boolean => normaliseLabelKey(one) === normaliseLabelKey(other);

/** What may still be added without typing a name. */
export const proposalsFor = (list: readonly SubjectTotal[], marked: readonly string[]): readonly string[] =>
  [...new Set([...marked, ...proposedSubjects])].filter(
    (name) => !list.some(({ subject }) => isSameSubject(subject, name)),
  );

export function totalLine(list: readonly SubjectTotal[]): string {
  const sum = Math.round(list.reduce((all, { total }) => all + total, 0) * 100) / 100;
  return `Total : ${frenchNumber(sum)} points · ${list.length} matière${list.length >= 2 ? 's' : ''}`;
}

export const averagingRule = ({ level, base }: Editing): string =>
  isPreparatoryLevel(level)
    ? `Au CP, chaque matière compte pour 1 dans la moyenne (sur ${base}), quel que soit son total.`
    : `La moyenne (sur ${base}) est le total des points obtenus divisé par le total des points.`;

/** The order is part of the list: subjects are shown in it everywhere. */
const sameList = (a: SubjectTotals, b: SubjectTotals) =>
  JSON.stringify(Object.entries(a)) === JSON.stringify(Object.entries(b));

export function changeSetOf(state: Editing): ChangeSet {
  const { level, base } = state;
  const compositions = toTotals(state.compositions);
  const monthly = toTotals(state.followCompositions ? state.compositions : state.monthly);
  const ownMonthly = hasOwnMonthlyTotals(level);
  const changesCompositions = !sameList(compositions, totalsOf(level, 'compositions'));
  const followed = state.followCompositions && !ownMonthly;
  const usualMonthly = sameList(monthly, totalsOf(level, 'monthly')) && (ownMonthly || !changesCompositions);
  return {
    ...(changesCompositions && { compositions }),
    ...(!followed && !usualMonthly && { mensuelles: monthly }),
    base_moyenne: base === defaultAveragingBase(level) ? null : base,
  };
}
