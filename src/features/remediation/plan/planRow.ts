import { capitalizeFirst } from '../../../core/names';
/** A line of a day's plan, as the teacher has it now. */
export interface PlanRow {
  /** By which the session's `plan` names it. */
  readonly key: string;
  /** Who does it, or which stage of the lesson it is. */
  readonly label: string;
  /** The levels that it is for, where the group has several such lines. */
  readonly levels?: string;
  readonly objectif: string;
  readonly activites: string;
  readonly organisation: string;
  /** Separated by ` ; `. */
  readonly materiel: string;
  /** In minutes. */
  readonly duree: number;
  /** Done by all, before each group has its own. */
  readonly common?: boolean;
  readonly edited?: boolean;
  readonly removed?: boolean;
  /** The place of a line of the teacher's own among them. */
  readonly added?: number;
}

/** `Activité 3 : Le loto` is `Le loto` in a plan. */
export const withoutNumber = (title: string): string => title.replace(/^Activité \d+ : /, '');

/** What the class needs, without references to other documents. */
export const materialItems = (...texts: readonly (string | undefined)[]): readonly string[] =>
  splitMaterials(...texts)
    .filter((item) => !item.includes('LEC-SUP-') && !/\b(GL|FC)\d/.test(item))
    .map(capitalizeFirst);

export const splitMaterials = (...texts: readonly (string | undefined)[]): readonly string[] =>
  texts.flatMap((text = '') => text.split(';').map((item) => item.trim())).filter(Boolean);
