/*
 * Checks the day arithmetic of the school calendar against the bundled year 2026-2027: which year
 * is in force, what counts as a holiday, how class weeks are numbered and which evaluation is due.
 * The tests look at the edges, the day before a limit and the limit itself, since days are
 * compared as texts and an off-by-one shows only there. Variants are spread copies of the shared
 * year, so no test changes what another reads. The last test feeds the parser broken input
 * instead.
 */
import { expect, test } from 'vitest';
import { defaultCalendar } from './defaultCalendar';
import { parseSchoolCalendar } from './schoolCalendar';
import {
  begunEvaluation,
  classWeekNumber,
  classWeeksOfMonth,
  evaluationsOfLevel,
  holidayOn,
  nextEvaluationOfLevel,
  nextHoliday,
  schoolYearEnd,
  schoolYearForDate,
} from './schoolDays';

const year = defaultCalendar['2026-2027']!;

test('the year in force begins 45 days before its first day of classes', () => {
  // 45 days before 2027-09-13 is 2027-07-30, so 29 July still belongs to the old year. 2026-01-01
  // lies before both starts and falls back to the earliest year.
  const two = { ...defaultCalendar, '2027-2028': { ...year, annee: '2027-2028', rentree: '2027-09-13' } };
  const inForce = (day: string) => schoolYearForDate(two, day)?.annee;
  expect(['2026-01-01', '2027-07-29', '2027-07-30'].map(inForce)).toEqual(['2026-2027', '2026-2027', '2027-2028']);
  expect(schoolYearForDate({}, '2026-10-01')).toBeUndefined();
});

test('holidays include their last day', () => {
  const names = ['2026-12-17', '2026-12-25', '2027-01-03', '2027-01-04'].map((day) => holidayOn(year, day)?.nom);
  expect(names).toEqual([undefined, 'Congés de Noël et du Nouvel An', 'Congés de Noël et du Nouvel An', undefined]);
  // A holiday that begins on the day asked is no longer a next one: on 23 October, when the
  // Toussaint holiday starts, the answer is already Christmas.
  expect(nextHoliday(year, '2026-10-23')?.nom).toBe('Congés de Noël et du Nouvel An');
  expect(schoolYearEnd(year)).toBe('2027-07-29');
});

test('weeks are counted without those of holidays, and belong to the month of most of their days', () => {
  // The Mondays from 14 September to 19 October make six weeks. That of 26 October is all holiday
  // and gets no number, so 2 November goes on with 7.
  expect(
    ['2026-09-14', '2026-10-22', '2026-10-28', '2026-11-02', '2026-09-13'].map((day) => classWeekNumber(year, day)),
  ).toEqual([1, 6, undefined, 7, undefined]);
  // 1 November is a Sunday, so the search starts on Monday 26 October, whose week has no class day
  // left and is skipped.
  expect(classWeeksOfMonth(year, 11).map(({ number, firstClassDay }) => [number, firstClassDay])).toEqual([
    [7, '2026-11-02'],
    [8, '2026-11-09'],
    [9, '2026-11-16'],
    [10, '2026-11-23'],
  ]);
  // Monday 30 November has one day in November, three in December
  expect(classWeeksOfMonth(year, 12)[0]).toEqual({
    number: 11,
    firstClassDay: '2026-11-30',
    lastClassDay: '2026-12-04',
  });
  // August comes before the month of return, so it is looked up in 2027, after the last class day.
  expect(classWeeksOfMonth(year, 8)).toEqual([]);
});

test('the evaluations of a level', () => {
  const examination = { type: 'CEPE', libelle: 'CEPE', date: '2027-06-08' };
  const { CM2 = [] } = year.evaluations;
  // The CEPE comes after the last mock examination, so on 30 June the search for a begun
  // evaluation has to pass over it.
  const dated = { ...year, evaluations: { ...year.evaluations, CM2: [...CM2, examination] } };
  const begun = (level: string, day: string) => begunEvaluation(dated, level, day)?.type;
  expect([begun('CP1', '2026-12-09'), begun('CP1', '2026-12-10')]).toEqual([undefined, 'Composition 1']);
  expect(begun('CM2', '2027-06-30')).toBe('Examen blanc 2');
  // The level is trimmed and put in capitals before it is matched, and an evaluation still counts
  // as next on its own day.
  expect(nextEvaluationOfLevel(year, ' cm2 ', '2027-05-20')?.type).toBe('Examen blanc 2');
  expect(nextEvaluationOfLevel(year, 'CM2', '2027-05-21')).toBeUndefined();
  expect(evaluationsOfLevel(year, 'GS')).toEqual([]);
});

test('what cannot be read is left out', () => {
  // A period needs both days but no name; an evaluation survives without a readable date and takes
  // its type as label. `2027-13-01` has the right shape but is no real day, which costs the whole
  // year.
  const read = parseSchoolCalendar({
    annees: {
      good: {
        rentree: '2027-09-13',
        conges: [{ nom: 'Sans fin', debut: '2027-10-01' }, { debut: '2027-11-01', fin: '2027-11-05' }, 7],
        evaluations: { CM2: [{ type: 'CEPE', date: 'juin' }] },
      },
      bad: { rentree: '2027-13-01' },
      worse: null,
    },
  });
  expect(read).toEqual({
    good: {
      annee: 'good',
      theme: '',
      rentree: '2027-09-13',
      trimestres: [],
      conges: [{ nom: '', debut: '2027-11-01', fin: '2027-11-05' }],
      evaluations: { CM2: [{ type: 'CEPE', libelle: 'CEPE' }] },
    },
  });
  expect(parseSchoolCalendar([])).toEqual({});
});
