/*
 * Checks the path from marking absences to the figures drawn from them: cell edits and their
 * refusals, the rounding of rates, then week, month and cumulative summaries and the month grid.
 * The cases share one register of three pupils, and each edit returns a new register, so no case
 * sees the changes of another. Expected figures depend on which days have a call and on when each
 * pupil is in the class.
 */
import { expect, test } from 'vitest';
import { emptyRegister, pupilsById, type AttendanceRegister, type RegisterPupil } from '../../data/attendanceRegister';
import { buildRegisterMonthGrid } from './monthGrid';
import {
  absenceAt,
  absentHalfDaysOn,
  absentPupilsOn,
  setAbsenceKind,
  toggleClosedDay,
  toggleJustification,
  type AbsenceKind,
} from './registerModel';
import {
  attendanceRate,
  computeStats,
  cumulativeSummary,
  includedMonths,
  monthSummary,
  weekSummary,
} from './statistics';

/**
 * Yao Ali counts from 8 October, entry day included; BAMBA Issa no longer counts on 12 March, the
 * exit day itself.
 */
const pupils: readonly RegisterPupil[] = [
  { id: 'E1', name: 'KOFFI Awa', sex: 'F' },
  { id: 'E2', name: 'Yao Ali', sex: 'G', entry: '2026-10-08' },
  { id: 'E3', name: 'BAMBA Issa', sex: 'G', exit: '2027-03-12' },
];
const register: AttendanceRegister = { ...emptyRegister, pupils: pupilsById(pupils) };
/**
 * Applies the cells in order, each on the register the previous one returned, so a later cell for
 * the same pupil and day replaces the earlier.
 */
const absent = (from: AttendanceRegister, ...cells: [string, string, AbsenceKind][]) =>
  cells.reduce((so, [id, day, kind]) => setAbsenceKind(so, id, day, kind), from);

test('a cell holds one absence, whose justification stays until it is cleared', () => {
  const day = '2026-10-06';
  const morning = toggleJustification(absent(register, ['E1', day, 'matin']), 'E1', day);
  // Going from a morning to the whole day keeps the justification; passing through 'aucune' below
  // drops it.
  const whole = absent(morning, ['E1', day, 'journee']);
  expect(absenceAt(whole, 'E1', day)).toEqual({ pupilId: 'E1', day, value: 2, justified: true });
  const again = absent(whole, ['E1', day, 'aucune'], ['E1', day, 'apresMidi'], ['E3', day, 'journee']);
  expect(absenceAt(again, 'E1', day)).toEqual({ pupilId: 'E1', day, value: 1, period: 'A', justified: false });
  expect([absentPupilsOn(again, day), absentHalfDaysOn(again, day)]).toEqual([2, 3]);
  // Closing a day hides its absences without erasing them: toggling again, even with the other
  // kind, reopens it and the 3 half-days are back.
  const closed = toggleClosedDay(again, day, 'ferie');
  expect([absentPupilsOn(closed, day), absentHalfDaysOn(closed, day)]).toEqual([0, 0]);
  expect(absentHalfDaysOn(toggleClosedDay(closed, day, 'vacances'), day)).toBe(3);
});

const closed = toggleClosedDay(register, '2026-10-12', 'ferie');
// Each case is wrapped in a function so that the error is thrown inside the expectation and not
// while the table is built.
test.each<[string, () => unknown]>([
  ["élève inconnu : 'X'", () => absent(register, ['X', '2026-10-06', 'matin'])],
  ["2026-10-07 n'est pas un jour ouvrable", () => absent(register, ['E1', '2026-10-07', 'matin'])],
  ['2026-10-12 est marqué férié/vacances', () => absent(closed, ['E1', '2026-10-12', 'matin'])],
  ['BAMBA Issa ne fait pas partie de la classe le 2027-03-12', () => absent(register, ['E3', '2027-03-12', 'matin'])],
  ['Yao Ali ne fait pas partie de la classe le 2026-10-06', () => absent(register, ['E2', '2026-10-06', 'matin'])],
  ['aucune absence à justifier', () => toggleJustification(register, 'E1', '2026-10-06')],
  ["2026-10-07 n'est pas un jour ouvrable", () => toggleClosedDay(register, '2026-10-07', 'ferie')],
  ["type de jour invalide : 'pont'", () => toggleClosedDay(register, '2026-10-06', 'pont')],
])('%s', (message, work) => expect(work).toThrow(message));

// 13 of 16 is 81.25 and goes up to 81.3, while 5 of 6 is 83.33 and stays at 83.3.
test.each([
  [0, 0, null],
  [8, 1, 87.5],
  [6, 1, 83.3],
  [16, 3, 81.3],
  [3, 1, 66.7],
  [8, 8, 0],
])('%i half-days due, %i missed', (dues, absences, rate) => expect(attendanceRate({ dues, absences })).toBe(rate));

test('figures count the days with a call on which a pupil is in the class', () => {
  const week = ['2026-10-05', '2026-10-06', '2026-10-08', '2026-10-09'];
  // Only the 9th is given a call here; the 8 half-days expected below show that marking an absence
  // also gives its day one.
  const so = absent(
    { ...register, calls: new Map([['2026-10-09', 'validé']]) },
    ['E1', '2026-10-05', 'matin'],
    ['E2', '2026-10-08', 'matin'],
    ['E3', '2026-10-06', 'matin'],
  );
  // E2 owes two days, so one miss in 4 gives 75. E3 and E1 tie at 87.5, and BAMBA comes before
  // KOFFI.
  const stats = computeStats(so, week);
  expect(stats.eleves.map(({ id, dues, assiduite }) => [id, dues, assiduite])).toEqual([
    ['E2', 4, 75],
    ['E3', 8, 87.5],
    ['E1', 8, 87.5],
  ]);
  // The class rate is 17 of 20, the boys' 10 of 12, the girls' 7 of 8.
  expect(stats).toMatchObject({
    demi_journees: 8,
    effectif: { total: 3, garcons: 2, filles: 1 },
    absences: { total: 3, garcons: 2, filles: 1, non_justifiees: 3 },
    taux: { classe: 85, garcons: 83.3, filles: 87.5 },
    a_surveiller: [{ id: 'E2' }],
  });
  expect(weekSummary(so, '2026-10-05')).toMatchObject({ exclu: false, taux: stats.taux });
  // The threshold is strict: a rate of 75 is not below 75.
  expect(computeStats({ ...so, threshold: 75 }, week).a_surveiller).toEqual([]);
  // Without a call nothing is due, yet the three pupils still make up the class.
  expect(computeStats(register, week)).toMatchObject({
    jours_ouvrables: 0,
    effectif: { total: 3 },
    taux: { classe: null },
    a_surveiller: [],
  });
});

test('months: excluded, whole weeks, and all of them so far', () => {
  expect(monthSummary(register, '2026-09')).toEqual({ mois: '2026-09', exclu: true });
  expect(includedMonths('2026-12')).toEqual(['2026-10', '2026-11', '2026-12']);
  // By their Mondays these fall in October, November, November and December: 1 December is in the
  // week of 30 November.
  const days = ['2026-10-30', '2026-11-02', '2026-12-01', '2026-12-07'];
  const called = { ...register, calls: new Map(days.map((day) => [day, 'validé' as const])) };
  expect(monthSummary(called, '2026-11')).toMatchObject({ jours_ouvrables: 2, semaines: { length: 5 } });
  expect(cumulativeSummary(called, '2026-11').jours_ouvrables).toBe(3);
  expect(() => buildRegisterMonthGrid(register, '2026-09')).toThrow('le mois 2026-09 est exclu des calculs');
});

test('the grid of a month tells what each cell holds', () => {
  // Marking the 9th makes it the one day with a call, so Yao Ali, absent that afternoon, gets 1 of
  // 2, or 50.
  const so = toggleClosedDay(absent(register, ['E2', '2026-10-09', 'apresMidi']), '2026-10-12', 'ferie');
  const { semaines, lignes } = buildRegisterMonthGrid(so, '2026-10');
  expect(semaines[1]!.jours[0]).toEqual({ date: '2026-10-12', ferme: 'ferie' });
  expect(lignes[1]!.semaines[0]).toEqual([
    { etat: 'hors_classe' },
    { etat: 'hors_classe' },
    { etat: 'present' },
    { etat: 'absent', valeur: 1, periode: 'A', justifiee: false },
  ]);
  expect(lignes.map(({ assiduite }) => assiduite)).toEqual([100, 50, 100]);
  expect(lignes[1]!.semaines[1]![0]).toEqual({ etat: 'ferme' });
  // The 12th is already closed and is skipped, since toggling it would open it again.
  const holidays = semaines
    .flatMap(({ jours }) => jours)
    .reduce((from, { date, ferme }) => (ferme ? from : toggleClosedDay(from, date, 'vacances')), so);
  expect(buildRegisterMonthGrid(holidays, '2026-10').lignes).toEqual([]);
  expect(monthSummary(holidays, '2026-10')).toMatchObject({ jours_ouvrables: 0, taux: { classe: null } });
});
