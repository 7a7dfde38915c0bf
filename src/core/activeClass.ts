import type { Day } from './clock';
import type { Level } from './levels';
import { isYearOver } from './schoolYears';

/** The one class whose contents the tools offer. */
export interface ActiveClass {
  readonly schoolId: string;
  readonly classId: string;
  readonly name: string;
  /** Nothing where the class has no recognised level. */
  readonly level?: Level;
  readonly schoolName: string;
  readonly schoolYear: string;
}

/** What a screen is given that works for a class; without one, it works for the active class. */
export interface ForClass {
  readonly schoolClass?: ActiveClass | undefined;
}

/** A name as it is, or with its year where that is over: last year's class most often bears the name of this year's. */
export const withPastYear = (name: string, { schoolYear }: Pick<ActiveClass, 'schoolYear'>, today: Day): string =>
  isYearOver(schoolYear, today) ? `${name} · ${schoolYear}` : name;

/** The name, with the level where the name doesn't tell it: `Ma classe (CE2)`, but `CM1 B`. */
export const activeClassLabel = ({ name, level }: Pick<ActiveClass, 'name' | 'level'>): string =>
  level && !name.toUpperCase().includes(level) ? `${name} (${level})` : name;

/** Why a tool has nothing for the class that it was opened for, where that is not the active one. */
export const notForClass = (concerned: string, label: string): string =>
  `${concerned} La classe ${label} n'en fait pas partie : ouvrez-en une autre dans « Mes classes ».`;
