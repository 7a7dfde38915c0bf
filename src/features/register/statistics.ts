/*
 * Turns the calls and absences of a register into attendance figures for a week, a month or the
 * school year so far. Each summary picks its class days and hands them to computeStats, which
 * keeps those with a call, counts half-days pupil by pupil and derives rates from the sums.
 * Nothing is cached: figures are worked out afresh from the register passed in, which is left
 * unchanged. Weeks and months follow the register's calendar, where a week belongs to the month of
 * its Monday.
 */
import { compareTexts } from '../../core/compareTexts';
import type { Day } from '../../core/clock';
import { addMonths, type YearMonth } from '../../core/days';
import { schoolYearOfDay } from '../../core/schoolYears';
import {
  isInClassOn,
  type AttendanceRegister,
  type RegisterPupil,
  type RegisterSex,
} from '../../data/attendanceRegister';
import { absenceAt, monthClassDays } from './registerModel';
import { classDaysOfWeek, isAhead, isMonthExcluded, monthMondays, registerMonthOf, registerYear } from './registerYear';

// Members are named as documents and the direction read them. A rate is null where nothing was due.

/** Half-days of one pupil, or of several. */
export interface AttendanceCounts {
  /**
   * Two for each day counted on which the pupil is in the class.
   */
  readonly dues: number;
  readonly absences: number;
  /**
   * A part of the absences, not an addition to them.
   */
  readonly justifiees: number;
}
export interface PupilAttendance extends AttendanceCounts {
  readonly id: string;
  readonly nom_prenoms: string;
  readonly sexe: RegisterSex;
  readonly presences: number;
  /**
   * Never null in the lines computeStats builds, as it drops pupils with nothing due; its sorting
   * and its threshold test rely on that.
   */
  readonly assiduite: number | null;
}
export interface AttendanceRates {
  readonly classe: number | null;
  readonly garcons: number | null;
  readonly filles: number | null;
}
/** Pupils, or what they missed. */
export interface CountsBySex {
  readonly total: number;
  readonly garcons: number;
  readonly filles: number;
  /** Of those whose sex nobody noted. */
  readonly non_precises: number;
}
export interface AttendanceStats {
  /** Those with a call. */
  readonly jours_ouvrables: number;
  /**
   * Twice the days with a call, whatever the number of pupils.
   */
  readonly demi_journees: number;
  /** Who was in the class on an open day, with a call or without. */
  readonly effectif: CountsBySex;
  /**
   * Counted in half-days, not in pupils.
   */
  readonly absences: CountsBySex & { readonly justifiees: number; readonly non_justifiees: number };
  /**
   * A pupil without a noted sex weighs on the class rate but on neither of the other two.
   */
  readonly taux: AttendanceRates;
  /** Those who were in the class on a day with a call, the lowest rate first. */
  readonly eleves: readonly PupilAttendance[];
  /**
   * Strictly below the register's threshold, in the same order as the full list.
   */
  readonly a_surveiller: readonly PupilAttendance[];
}

/**
 * Callers must test exclu before the figures can be read.
 */
export type WeekSummary = { readonly lundi: Day; readonly mois: YearMonth } & (
  | { readonly exclu: true }
  | ({ readonly exclu: false } & AttendanceStats)
);
export interface WeekRate {
  readonly lundi: Day;
  readonly jours_ouvrables: number;
  readonly taux: AttendanceRates;
}
export type MonthSummary = { readonly mois: YearMonth } & (
  | { readonly exclu: true }
  | ({ readonly exclu: false; readonly semaines: readonly WeekRate[] } & AttendanceStats)
);
export interface CumulativeSummary extends AttendanceStats {
  readonly mois_inclus: readonly YearMonth[];
}
export interface MonthRate {
  readonly mois: YearMonth;
  readonly taux: number | null;
}

/** The percentage present, to one decimal, counted in whole numbers so that a half always goes up. */
export function attendanceRate({ dues, absences }: Pick<AttendanceCounts, 'dues' | 'absences'>): number | null {
  if (dues === 0) return null;
  // In tenths of a percent: 16 due and 3 missed give 13000, which is 812 times 16 with 8 left
  // over; twice 8 reaches 16, so 813, or 81.3.
  const present = (dues - absences) * 1000;
  return (Math.floor(present / dues) + (2 * (present % dues) >= dues ? 1 : 0)) / 10;
}

/**
 * Looks neither at calls nor at closed days: the caller must pass only days that count.
 */
export function countHalfDays(
  register: AttendanceRegister,
  pupil: RegisterPupil,
  days: readonly Day[],
): AttendanceCounts {
  const counts = { dues: 0, absences: 0, justifiees: 0 };
  for (const day of days) {
    if (!isInClassOn(pupil, day)) continue;
    counts.dues += 2;
    const absence = absenceAt(register, pupil.id, day);
    if (!absence) continue;
    counts.absences += absence.value;
    // One justification covers the whole cell, so a full day adds 2.
    if (absence.justified) counts.justifiees += absence.value;
  }
  return counts;
}

/**
 * Rates are taken from these sums, not averaged: 1 of 4, 1 of 8 and 1 of 8 missed make 3 of 20, a
 * rate of 85, where the mean of the three rates would be 83.3.
 */
const sumOfCounts = (all: readonly AttendanceCounts[]): AttendanceCounts => {
  const sum = (member: keyof AttendanceCounts) => all.reduce((total, counts) => total + counts[member], 0);
  return { dues: sum('dues'), absences: sum('absences'), justifiees: sum('justifiees') };
};

/** Of these open days, those whose call was forgotten or is still to take. */
export function daysWithoutCall(register: AttendanceRegister, openDays: readonly Day[], today: Day): readonly Day[] {
  // Today is not ahead, so it is listed until its call is taken.
  return openDays.filter((day) => !register.calls.has(day) && !isAhead(day, today));
}

/**
 * The figures of the given open days. Only those with a call count: a day without one is never taken for a day without
 * absence.
 */
export function computeStats(register: AttendanceRegister, openDays: readonly Day[]): AttendanceStats {
  const days = openDays.filter((day) => register.calls.has(day));
  // Tested against all open days and not only those with a call, so the class keeps its size
  // before the first call.
  const pupils = [...register.pupils.values()].filter((pupil) => openDays.some((day) => isInClassOn(pupil, day)));
  const lines = pupils.flatMap((pupil): PupilAttendance[] => {
    const counts = countHalfDays(register, pupil, days);
    // In the class on some open day, but on none with a call: counted in the headcount, without a
    // line.
    if (counts.dues === 0) return [];
    const { id, name, sex } = pupil;
    const presences = counts.dues - counts.absences;
    return [{ id, nom_prenoms: name, sexe: sex, ...counts, presences, assiduite: attendanceRate(counts) }];
  });
  const ofSex = (sex: RegisterSex) => sumOfCounts(lines.filter(({ sexe }) => sexe === sex));
  const whole = sumOfCounts(lines);
  const eleves = lines.toSorted(byRateThenName);
  return {
    jours_ouvrables: days.length,
    demi_journees: days.length * 2,
    effectif: bySex((sex) => pupils.filter((pupil) => pupil.sex === sex).length),
    absences: {
      ...bySex((sex) => ofSex(sex).absences),
      justifiees: whole.justifiees,
      non_justifiees: whole.absences - whole.justifiees,
    },
    taux: { classe: attendanceRate(whole), garcons: attendanceRate(ofSex('G')), filles: attendanceRate(ofSex('F')) },
    eleves,
    a_surveiller: eleves.filter(({ assiduite }) => assiduite! < register.threshold),
  };
}

/**
 * The total includes pupils without a noted sex, so it can exceed boys plus girls.
 */
function bySex(count: (sex: RegisterSex) => number): CountsBySex {
  const [garcons, filles, non_precises] = [count('G'), count('F'), count('')];
  return { total: garcons + filles + non_precises, garcons, filles, non_precises };
}

/**
 * Equal rates fall back to the name, compared in lower case so that capitals do not decide the
 * order.
 */
function byRateThenName(one: PupilAttendance, other: PupilAttendance): number {
  if (one.assiduite !== other.assiduite) return one.assiduite! - other.assiduite!;
  return compareTexts(one.nom_prenoms.toLowerCase(), other.nom_prenoms.toLowerCase());
}

const openDaysOfWeek = (register: AttendanceRegister, monday: Day) =>
  classDaysOfWeek(monday).filter((day) => !register.closedDays.has(day));

/**
 * The days are looked up before the exclusion is tested, so a date that is not a Monday throws
 * even in an excluded month.
 */
export function weekSummary(register: AttendanceRegister, monday: Day): WeekSummary {
  const days = openDaysOfWeek(register, monday);
  const week = { lundi: monday, mois: registerMonthOf(monday) };
  return isMonthExcluded(week.mois)
    ? { ...week, exclu: true }
    : { ...computeStats(register, days), ...week, exclu: false };
}

export function monthSummary(register: AttendanceRegister, month: YearMonth): MonthSummary {
  if (isMonthExcluded(month)) return { mois: month, exclu: true };
  // Each week is computed on its own days; one without a call has null rates.
  const semaines = monthMondays(month).map((lundi): WeekRate => {
    const { jours_ouvrables, taux } = computeStats(register, openDaysOfWeek(register, lundi));
    return { lundi, jours_ouvrables, taux };
  });
  // Computed again from the days of the month, since week rates cannot be averaged when weeks
  // differ in calls or pupils.
  return { ...computeStats(register, monthClassDays(register, month)), mois: month, exclu: false, semaines };
}

/** The months that count, up to this one. */
export function includedMonths(last: YearMonth): readonly YearMonth[] {
  const months: YearMonth[] = [];
  const { firstMonth } = registerYear(schoolYearOfDay(`${last}-01`));
  // Months written as year and month sort as text in calendar order. For 2026-12 this gives
  // October, November and December; a last month before October of its school year gives an empty
  // list.
  for (let month: YearMonth = firstMonth; month <= last; month = addMonths(month, 1)) months.push(month);
  return months;
}

/**
 * Each month stands alone here, unlike the running figures of cumulativeSummary; a month without a
 * call has a null rate.
 */
export const monthlyRates = (register: AttendanceRegister, last: YearMonth): readonly MonthRate[] =>
  includedMonths(last).map((mois) => ({
    mois,
    taux: computeStats(register, monthClassDays(register, mois)).taux.classe,
  }));

export function cumulativeSummary(register: AttendanceRegister, last: YearMonth): CumulativeSummary {
  const months = includedMonths(last);
  // All days go through one computation, so a pupil's half-days add up across months and the
  // threshold applies to the overall rate.
  const days = months.flatMap((month) => monthClassDays(register, month));
  return { ...computeStats(register, days), mois_inclus: months };
}
