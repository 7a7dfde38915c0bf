import { subjectDisplayName } from '../../../core/evaluations';
import { counted } from '../../../core/numbers';
import type { MarksBySubject } from '../../../core/classResults';

/** The marks of one evaluation while they are entered: pupils and subjects are named by their place in the lists. */
export interface Grid {
  readonly pupils: readonly EntryPupil[];
  readonly subjects: readonly EntrySubject[];
  /** Pupil → subject → mark. */
  readonly marks: Readonly<Record<string, MarksBySubject>>;
  /** Pupil → subject → total, for marks on another one than that of the class. */
  readonly formerTotals: Readonly<Record<string, MarksBySubject>>;
  /** Those of other phones have not come yet: a mark that is not here may exist. */
  readonly lacksMarks?: boolean | undefined;
}
export interface EntryPupil {
  readonly id: string;
  /** `KOUASSI Aya` */
  readonly name: string;
  readonly sex: 'F' | 'M' | undefined;
}
export interface EntrySubject {
  readonly name: string;
  /** On which the class is marked in this evaluation. */
  readonly total: number;
  /** It was no part of the evaluation: no mark is missing until somebody has one. */
  readonly isApart?: boolean;
}
/** `matiere`: the whole class in one subject; `eleve`: all subjects of one pupil. */
export type EntryMode = 'matiere' | 'eleve';
export interface Cursor {
  readonly pupil: number;
  readonly subject: number;
}

export const markAt = ({ pupils, subjects, marks }: Grid, { pupil, subject }: Cursor): number | undefined =>
  marks[pupils[pupil]?.id ?? '']?.[subjects[subject]?.name ?? ''];

/** Out of what a mark is, or will be: one that is there is corrected on its own total. */
export const totalAt = ({ pupils, subjects, formerTotals }: Grid, { pupil, subject }: Cursor): number => {
  const { name, total } = subjects[subject]!;
  return formerTotals[pupils[pupil]!.id]?.[name] ?? total;
};

export const withMark = (grid: Grid, pupil: string, subject: string, mark?: number, total?: number): Grid => {
  const { [subject]: _, ...marks } = grid.marks[pupil] ?? {};
  const { [subject]: __, ...totals } = grid.formerTotals[pupil] ?? {};
  const isFormer =
    total !== undefined && grid.subjects.some(({ name, total: usual }) => name === subject && usual !== total);
  return {
    ...grid,
    marks: { ...grid.marks, [pupil]: mark === undefined ? marks : { ...marks, [subject]: mark } },
    formerTotals: { ...grid.formerTotals, [pupil]: isFormer ? { ...totals, [subject]: total } : totals },
  };
};

/** The place of the same mark after a new load; nothing where its pupil or subject is gone. */
export function sameCell(before: Grid, cursor: Cursor, now: Grid): Cursor | undefined {
  const pupil = now.pupils.findIndex(({ id }) => id === before.pupils[cursor.pupil]?.id);
  const subject = now.subjects.findIndex(({ name }) => name === before.subjects[cursor.subject]?.name);
  if (pupil === cursor.pupil && subject === cursor.subject) return cursor;
  return pupil < 0 || subject < 0 ? undefined : { pupil, subject };
}

/** How many pupils have their mark in a subject. */
export const markedPupils = (grid: Grid, subject: number): number =>
  grid.pupils.filter((_, pupil) => markAt(grid, { pupil, subject }) !== undefined).length;
/** How many subjects of a pupil have their mark. */
export const markedSubjects = (grid: Grid, pupil: number): number =>
  grid.subjects.filter((_, subject) => markAt(grid, { pupil, subject }) !== undefined).length;

export const isSubjectComplete = (grid: Grid, subject: number) => markedPupils(grid, subject) === grid.pupils.length;
export const isPupilComplete = (grid: Grid, pupil: number) =>
  !grid.subjects.some((_, subject) => isMissing(grid, { pupil, subject }));
const isMissing = (grid: Grid, cell: Cursor): boolean =>
  markAt(grid, cell) === undefined && !(grid.subjects[cell.subject]!.isApart && markedPupils(grid, cell.subject) === 0);

/** The first pupil without a mark in the subject; where none is missing, the first one. */
export const atSubject = (grid: Grid, subject: number): Cursor => ({
  subject,
  pupil: firstOr0(grid.pupils, (pupil) => markAt(grid, { pupil, subject }) === undefined),
});
export const atPupil = (grid: Grid, pupil: number): Cursor => ({
  pupil,
  subject: firstOr0(grid.subjects, (subject) => isMissing(grid, { pupil, subject })),
});

/** Where entry begins: at the pupil asked for, else at the first mark missing. */
export function firstCursor(grid: Grid, mode: EntryMode, pupilId?: string): Cursor {
  const asked = grid.pupils.findIndex(({ id }) => id === pupilId);
  if (asked >= 0) return atPupil(grid, asked);
  return mode === 'matiere'
    ? atSubject(
        grid,
        firstOr0(grid.subjects, (subject) => grid.pupils.some((_, pupil) => isMissing(grid, { pupil, subject }))),
      )
    : atPupil(
        grid,
        firstOr0(grid.pupils, (pupil) => !isPupilComplete(grid, pupil)),
      );
}

function firstOr0(list: readonly unknown[], test: (index: number) => boolean): number {
  return Math.max(
    0,
    list.findIndex((_, index) => test(index)),
  );
}

/** The cell after this one, with what to tell where a list has ended. */
export function nextCell(
  grid: Grid,
  mode: EntryMode,
  { pupil, subject }: Cursor,
): { readonly cursor: Cursor; readonly notice?: string; readonly isEnd?: boolean } {
  const lastPupil = pupil >= grid.pupils.length - 1;
  const lastSubject = subject >= grid.subjects.length - 1;
  const end = () => ({ cursor: { pupil, subject }, notice: lastNotice(grid), isEnd: true });
  if (mode === 'eleve') {
    if (!lastSubject) return { cursor: { pupil, subject: subject + 1 } };
    if (!lastPupil) return { cursor: { pupil: pupil + 1, subject: 0 } };
    return end();
  }
  if (!lastPupil) return { cursor: { pupil: pupil + 1, subject } };
  if (lastSubject) return end();
  const names = [subject, subject + 1].map((index) => subjectDisplayName(grid.subjects[index]!.name));
  return {
    cursor: atSubject(grid, subject + 1),
    notice: `${names[0]} : fin de la liste. Matière suivante : ${names[1]}.`,
  };
}

function lastNotice(grid: Grid): string {
  const missing = grid.pupils.flatMap((_, pupil) =>
    grid.subjects.filter((__, subject) => isMissing(grid, { pupil, subject })),
  ).length;
  const told = "Notes enregistrées : c'était la dernière case.";
  return missing === 0 || grid.lacksMarks ? told : `${told} Il manque ${counted(missing, 'note')}.`;
}

/** Follows what is being entered: what comes next, where that isn't the next line. */
export function nextHint(grid: Grid, mode: EntryMode, { pupil, subject }: Cursor): string {
  const nextPupil = grid.pupils[pupil + 1];
  const nextSubject = grid.subjects[subject + 1];
  if (mode === 'matiere' && nextPupil) return '';
  const next = nextSubject ? subjectDisplayName(nextSubject.name) : mode === 'eleve' ? nextPupil?.name : undefined;
  return next ? ` · ensuite : ${next}` : ' · dernière case';
}
