import type { Level } from './levels';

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

/** The name, with the level where the name doesn't tell it: `Ma classe (CE2)`, but `CM1 B`. */
export const activeClassLabel = ({ name, level }: Pick<ActiveClass, 'name' | 'level'>): string =>
  level && !name.toUpperCase().includes(level) ? `${name} (${level})` : name;
