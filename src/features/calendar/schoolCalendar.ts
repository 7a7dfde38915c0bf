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

/** The calendar that the application knows before it has ever reached the backend. */
export const defaultCalendar: SchoolCalendar = parseSchoolCalendar({
  annees: {
    '2026-2027': {
      annee: '2026-2027',
      theme: "Ensemble, restaurons la confiance pour transformer durablement l'école",
      rentree: '2026-09-14',
      trimestres: [
        { nom: '1er trimestre', debut: '2026-09-14', fin: '2026-12-04' },
        { nom: '2e trimestre', debut: '2026-12-07', fin: '2027-03-12' },
        { nom: '3e trimestre', debut: '2027-03-15', fin: '2027-06-11' },
      ],
      conges: [
        { nom: 'Congés de Toussaint', debut: '2026-10-23', fin: '2026-11-01' },
        { nom: 'Congés de Noël et du Nouvel An', debut: '2026-12-18', fin: '2027-01-03' },
        { nom: 'Congés de février', debut: '2027-02-05', fin: '2027-02-14' },
        { nom: 'Congés de Pâques', debut: '2027-03-19', fin: '2027-04-04' },
        { nom: 'Grandes vacances', debut: '2027-07-30', fin: '2027-09-12' },
      ],
      evaluations: {
        'CP1-CM1': [
          { type: 'Composition 1', libelle: 'Composition n° 1', date: '2026-12-10' },
          { type: 'Composition 2', libelle: 'Composition n° 2', date: '2027-02-04' },
          { type: 'Composition 3', libelle: 'Composition n° 3', date: '2027-04-06' },
          { type: 'Composition de passage', libelle: 'Composition de passage', date: '2027-06-03' },
        ],
        CM2: [
          { type: 'Composition 1', libelle: 'Composition n° 1', date: '2026-12-10' },
          { type: 'Composition 2', libelle: 'Composition n° 2', date: '2027-02-04' },
          { type: 'Examen blanc 1', libelle: 'Examen blanc n° 1', date: '2027-04-08' },
          { type: 'Examen blanc 2', libelle: 'Examen blanc n° 2', date: '2027-05-20' },
          { type: 'CEPE', libelle: 'Examen à grand tirage (CEPE)', date: null },
          { type: 'Proclamation', libelle: 'Proclamation des résultats', date: null },
        ],
      },
    },
  },
});
