import type { Day } from '../../core/clock';
import { isJsonMap, mapIn, mapsIn } from '../../data/json';

/** Both days belong to the period. */
export interface CalendarPeriod {
  readonly nom: string;
  readonly debut: Day;
  readonly fin: Day;
}
export interface CalendarEvaluation {
  readonly type: string;
  readonly libelle: string;
  /** Nothing while the date is not fixed. */
  readonly date?: Day;
}
export interface SchoolYearCalendar {
  readonly annee: string;
  readonly theme: string;
  /** The first day of classes. */
  readonly rentree: Day;
  readonly trimestres: readonly CalendarPeriod[];
  readonly conges: readonly CalendarPeriod[];
  /** By group of levels: `CP1-CM1`, `CM2`. */
  readonly evaluations: Readonly<Record<string, readonly CalendarEvaluation[]>>;
}
/** The school years, by key. */
export type SchoolCalendar = Readonly<Record<string, SchoolYearCalendar>>;

const text = (value: unknown): string => (typeof value === 'string' ? value : '');

function readDay(value: unknown): Day | undefined {
  if (typeof value !== 'string' || !/^\d{4}-\d{2}-\d{2}$/.test(value)) return undefined;
  const moment = new Date(`${value}T00:00:00Z`);
  return !Number.isNaN(moment.getTime()) && moment.toISOString().startsWith(value) ? value : undefined;
}

const readPeriods = (value: unknown): readonly CalendarPeriod[] =>
  mapsIn(value).flatMap((period) => {
    const debut = readDay(period['debut']);
    const fin = readDay(period['fin']);
    return debut && fin ? [{ nom: text(period['nom']), debut, fin }] : [];
  });

const readEvaluations = (value: unknown): readonly CalendarEvaluation[] =>
  mapsIn(value).map((evaluation) => {
    const type = text(evaluation['type']);
    const date = readDay(evaluation['date']);
    return { type, libelle: text(evaluation['libelle']) || type, ...(date && { date }) };
  });

/** Reads a calendar wherever it comes from; what cannot be read is left out, so there may be no year at all. */
export function parseSchoolCalendar(json: unknown): SchoolCalendar {
  const years = mapIn(mapIn(json)['annees']);
  return Object.fromEntries(
    Object.entries(years).flatMap(([key, year]) => {
      const rentree = isJsonMap(year) ? readDay(year['rentree']) : undefined;
      if (!isJsonMap(year) || !rentree) return [];
      const groups = mapIn(year['evaluations']);
      const calendar: SchoolYearCalendar = {
        annee: text(year['annee']) || key,
        theme: text(year['theme']),
        rentree,
        trimestres: readPeriods(year['trimestres']),
        conges: readPeriods(year['conges']),
        evaluations: Object.fromEntries(
          Object.entries(groups).map(([group, evaluations]) => [group, readEvaluations(evaluations)]),
        ),
      };
      return [[key, calendar]];
    }),
  );
}
