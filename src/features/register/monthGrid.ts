/*
 * Turns the register into the table of one month: weeks of class days, and for each pupil a state
 * per day and a rate. `monthGridWeeks` fixes the order of the days, `cellOn` decides each state,
 * and `buildRegisterMonthGrid` joins them. It reads the register without changing it, and
 * `semaines` in a row runs parallel to the `semaines` of the grid.
 */
import type { Day } from '../../core/clock';
import { type YearMonth } from '../../core/days';
import {
  isInClassOn,
  RegisterRuleError,
  type AttendanceRegister,
  type ClosedDayType,
  type RegisterPupil,
  type RegisterSex,
} from '../../data/attendanceRegister';
import { absenceAt } from './registerModel';
import { classDaysOfWeek, isMonthExcluded, monthMondays } from './registerYear';
import { attendanceRate, countHalfDays } from './statistics';

/** One register month by weeks, days and pupils. */
export interface MonthGrid {
  readonly mois: YearMonth;
  readonly semaines: readonly MonthGridWeek[];
  /** The pupils who were in the class on an open day. */
  readonly lignes: readonly MonthGridRow[];
}
export interface MonthGridWeek {
  readonly lundi: Day;
  readonly jours: readonly MonthGridDay[];
}
export interface MonthGridDay {
  readonly date: Day;
  /**
   * Null on an open day; otherwise why the day is closed.
   */
  readonly ferme: ClosedDayType | null;
}
export interface MonthGridRow {
  readonly id: string;
  readonly nom_prenoms: string;
  readonly sexe: RegisterSex;
  readonly semaines: readonly (readonly MonthGridCell[])[];
  /** Of the days with a call; nothing without any. */
  readonly assiduite: number | null;
}
export type MonthGridCell =
  | { readonly etat: 'present' | 'hors_classe' | 'ferme' }
  | {
      readonly etat: 'absent';
      /**
       * Counted in half-days: 2 is the whole day.
       */
      readonly valeur: 1 | 2;
      readonly periode: 'M' | 'A' | null;
      readonly justifiee: boolean;
    };

/** What one pupil's cell shows on a day. */
export function cellOn(register: AttendanceRegister, pupil: RegisterPupil, day: Day): MonthGridCell {
  // The order decides where several states apply: a closed day hides both an absence and a pupil
  // who had left, and an absence noted on a day outside the class is not shown.
  if (register.closedDays.has(day)) return { etat: 'ferme' };
  if (!isInClassOn(pupil, day)) return { etat: 'hors_classe' };
  const absence = absenceAt(register, pupil.id, day);
  if (!absence) return { etat: 'present' };
  const { value, period, justified } = absence;
  return { etat: 'absent', valeur: value, periode: period ?? null, justifiee: justified };
}

export const monthGridWeeks = (
  month: YearMonth,
  closedDays: AttendanceRegister['closedDays'],
): readonly MonthGridWeek[] =>
  monthMondays(month).map((lundi) => ({
    lundi,
    jours: classDaysOfWeek(lundi).map((date) => ({ date, ferme: closedDays.get(date) ?? null })),
  }));

export function buildRegisterMonthGrid(register: AttendanceRegister, month: YearMonth): MonthGrid {
  // An excluded month is refused with an error instead of giving an empty grid, so a caller cannot
  // mistake it for a month without pupils.
  if (isMonthExcluded(month))
    throw new RegisterRuleError(`le mois ${month} est exclu des calculs : pas de grille à exporter`);
  const weeks = monthGridWeeks(month, register.closedDays);
  const open = weeks.flatMap(({ jours }) => jours.flatMap(({ date, ferme }) => (ferme ? [] : date)));
  // The rate rests on these days alone. With 16 open days and calls on 12, the other 4 do not
  // count as presences, though their cells read "present".
  const counted = open.filter((day) => register.calls.has(day));
  // One open day in the class is enough for a row. Who was there only on closed days gets none,
  // and a month closed throughout has no rows.
  const pupils = [...register.pupils.values()].filter((pupil) => open.some((day) => isInClassOn(pupil, day)));
  const lignes = pupils.map((pupil): MonthGridRow => ({
    ...{ id: pupil.id, nom_prenoms: pupil.name, sexe: pupil.sex },
    semaines: weeks.map(({ jours }) => jours.map(({ date }) => cellOn(register, pupil, date))),
    assiduite: attendanceRate(countHalfDays(register, pupil, counted)),
  }));
  return { mois: month, semaines: weeks, lignes };
}
