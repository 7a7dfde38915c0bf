import type { Day } from '../../core/clock';
import { RuleError } from '../../core/errors';
import { networkErrorMessage } from '../../core/failureMessages';
import { readSchoolYear, preparedSchoolYear } from '../../core/schoolYears';
import { classNameOf } from '../../data/sameClass';

/** A name and a year as a dialog gives them. */
export interface NameAndYear {
  readonly nom: string;
  readonly annee_scolaire: string;
}
type Stored = { readonly nom?: string | null; readonly annee_scolaire?: string | null };

/** The year to store: `2026/2027` too is 2026-2027. A year that is stored already may stay whatever it is. */
export function checkSchoolYear(typed: string, stored?: string | null): string {
  const text = typed.trim();
  if (!text) throw new RuleError("L'année scolaire est obligatoire");
  if (text === stored?.trim()) return text;
  const year = readSchoolYear(text);
  if (!year) throw new RuleError("Cette année scolaire n'existe pas : écrivez deux années qui se suivent (2026-2027).");
  return year;
}

/** Whether one of them bears the name in that year. */
export const existsAlready = (known: readonly Stored[], { nom, annee_scolaire }: NameAndYear): boolean =>
  known.some(
    (one) => (one.annee_scolaire ?? '').trim() === annee_scolaire && classNameOf(one.nom ?? '') === classNameOf(nom),
  );

/**
 * Why a school or a class can't be changed so, ready to show: two of one name and year could not be told apart. `others`:
 * its neighbours, without itself.
 */
export function problemOfChange(
  { nom, annee_scolaire }: NameAndYear,
  { stored, others }: { readonly stored: string; readonly others: readonly Stored[] },
): string | undefined {
  if (!nom) return 'Indiquez le nom.';
  try {
    const year = annee_scolaire || !stored ? checkSchoolYear(annee_scolaire, stored) : stored;
    return existsAlready(others, { nom, annee_scolaire: year }) ? `Ce nom est déjà pris en ${year}.` : undefined;
  } catch (refusal) {
    return networkErrorMessage(refusal);
  }
}

/** The years that a new class may be of: last year's, this one and the next, and its school's. */
export const offeredYears = (today: Day, ofSchool: string): string[] =>
  [
    ...new Set([...[-1, 0, 1].map((offset) => preparedSchoolYear(today, offset)), ...(ofSchool ? [ofSchool] : [])]),
  ].sort();

/** The year that a new class has at first: its school's, unless that one is over. */
export function yearOfNewClass(today: Day, ofSchool: string): string {
  const current = preparedSchoolYear(today);
  return ofSchool < current ? current : ofSchool;
}
