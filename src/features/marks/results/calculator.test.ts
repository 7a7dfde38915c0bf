/*
 * Checks class results against figures worked out by hand, through classCalculator and its wrapper
 * for one document, computeClassResults. `snapshot` turns a nested table into a class with marks,
 * `all` and `at` fill four subjects at once, and `mark` makes a single mark for the refusals. The
 * cases go from one composition to the year, then to changed subjects, months and input that must
 * give no result. The day is fixed, so the outcome does not depend on when the tests run.
 */
import { expect, test } from 'vitest';
import type { CustomTotals } from '../../../core/evaluations';
import { classCalculator, computeClassResults } from './calculator';
import type { ClassSnapshot, Mark } from '../../../core/classResults';

/**
 * A null makes a mark that exists but was not entered, while an absent subject makes no mark at
 * all.
 */
type Given = Record<string, Record<string, Record<string, number | null>>>;

/** evaluation → pupil → subject → mark, or [mark, total] through `totals`. */
function snapshot(
  niveau: string,
  pupils: string[],
  given: Given,
  totals: Record<string, number>,
  custom?: CustomTotals,
): ClassSnapshot {
  // Marks are made for whoever stands in `given`, even outside `pupils`, so a test can include
  // someone who is no longer listed. A subject absent from `totals` is marked out of 10.
  const notes = Object.entries(given).flatMap(([type_evaluation, rows]) =>
    Object.entries(rows).flatMap(([student_id, marks]) =>
      Object.entries(marks).map(([discipline, note_obtenue]): Mark => ({
        student_id,
        type_evaluation,
        discipline,
        note_obtenue,
        bareme: totals[discipline] ?? 10,
      })),
    ),
  );
  // Without evaluations_saisies the calculator has to find the marked evaluations from the notes.
  return {
    classroom_id: 'CLS-1',
    annee_scolaire: '2026-2027',
    niveau,
    eleves: pupils.map((student_id) => ({ student_id, nom: student_id.toUpperCase(), prenoms: 'Awa', sexe: 'F' })),
    notes,
    appreciations: { ama: 'Travail sérieux.' },
    notes_completes: true,
    effacees: [],
    baremes_personnalises: custom,
  };
}
/**
 * These add up to 170, the full total of a composition in the tests below.
 */
const upper = { 'Exploitation de texte': 50, 'Eveil au milieu': 50, Dictee: 20, Mathematiques: 50 };
const all = (text: number, life: number, dictation: number, sums: number) => ({
  'Exploitation de texte': text,
  'Eveil au milieu': life,
  Dictee: dictation,
  Mathematiques: sums,
});
/**
 * The month test relies on this day being in November.
 */
const today = '2026-11-20';

test('a class of CE2, one composition worked out by hand', () => {
  // `gone` has full marks but is not in the list of pupils. If it counted here, the ranks would be
  // 2, 2, 4 and 5.
  const known = snapshot(
    'CE2',
    ['ama', 'bio', 'che', 'dje', 'eba'],
    {
      'Composition 1': {
        ama: all(40, 35, 12.5, 40), // 127.5 of 170: 15
        bio: all(35, 40, 12.5, 40), // the same sum in another order: a tie
        che: all(25, 25, 10, 25), // 85 of 170: exactly 10
        dje: { Dictee: 9.5, Mathematiques: null }, // 9.5 of 20: 9.5
        gone: all(50, 50, 20, 50),
      },
    },
    upper,
  );
  const results = computeClassResults(known, { kind: 'resultatsEvaluation', type_evaluation: 'Composition 1' }, today)!;
  // The null mark of dje adds neither points nor total, so the average stands on 20 and is
  // partial. After two pupils at rank 1 the next is third, and eba, without marks, has no rank.
  expect(
    results.eleves.map(({ moyenne, total, total_bareme, observation, rang }) => [
      moyenne.valeur,
      moyenne.statut,
      total,
      total_bareme,
      observation,
      rang?.rang,
    ]),
  ).toEqual([
    [15, 'COMPLETE', 127.5, 170, 'Bien', 1],
    [15, 'COMPLETE', 127.5, 170, 'Bien', 1],
    [10, 'COMPLETE', 85, 170, 'Passable', 3],
    [9.5, 'PARTIELLE', 9.5, 20, 'Insuffisant', 4],
    [null, 'NON_CALCULABLE', null, null, null, undefined],
  ]);
  // The class average is (15 + 15 + 10 + 9.5) / 4 = 12.375; eba counts in effectif alone. An
  // average of exactly 10 is enough for nb_moyenne.
  expect(results.statistiques).toEqual({
    effectif: 5,
    effectif_classe: 4,
    moyenne_classe: 12.375,
    plus_forte: 15,
    plus_faible: 9.5,
    nb_moyenne: 3,
  });
  expect(results.evaluations_saisies).toEqual(['Composition 1']);
  // One class has one average: who has few marks weighs as much as the others over the year too.
  const year = computeClassResults(known, { kind: 'statistiquesClasse' }, today)!;
  // Pooling the marks of these four would give 349.5 of 530, about 13.2 out of 20.
  expect(year.evolution_par_evaluation['Composition 1']!.valeur).toBe(12.375);
});

// The base is 10 here. 13 of 20 gives 6.5; with different totals, 16/20 and 5/10 have a mean of
// 0.65, again 6.5, where points over totals would give 21 of 30, that is 7.
test.each([
  ['one total: points over totals', { Lecture: 8, Mathematiques: 5 }, { Lecture: 10, Mathematiques: 10 }, 6.5],
  [
    'several totals: each subject counts once',
    { Lecture: 16, Mathematiques: 5 },
    { Lecture: 20, Mathematiques: 10 },
    6.5,
  ],
])('CP2, %s', (_, marks, totals, average) => {
  const statistics = computeClassResults(
    snapshot('CP2', ['ama'], { 'Composition 1': { ama: marks } }, totals),
    { kind: 'statistiquesClasse' },
    today,
  )!;
  expect(statistics.resultats_par_eleve['ama']!.evaluations['Composition 1']).toMatchObject({
    valeur: average,
    statut: 'PARTIELLE',
  });
});

/** Marks that give `average` out of 20 in every subject. */
const at = (average: number) => all(average * 2.5, average * 2.5, average, average * 2.5);

// The last three values are the mean of the compositions, the annual average and its status. A
// missing composition lowers the divisor: (10 + 14 + 2 × 16) / 4 = 14, against (10 + 12 + 14 + 2 ×
// 16) / 5 = 13.6. In CM2 the mock exams weigh double: (13 + 2 × 10) / 3 = 11.
test.each([
  ['CE2', { 'Composition 1': 10, 'Composition 3': 14, 'Composition de passage': 16 }, 12, 14, 'PARTIELLE'],
  [
    'CE2',
    { 'Composition 1': 10, 'Composition 2': 12, 'Composition 3': 14, 'Composition de passage': 16 },
    12,
    13.6,
    'COMPLETE',
  ],
  ['CE2', { 'Composition 1': 10, 'Composition 2': 12, 'Composition 3': 14 }, 12, null, 'NON_CALCULABLE'],
  ['CM2', { 'Composition 1': 12, 'Composition 2': 14, 'Examen blanc 1': 10 }, 13, 11, 'PARTIELLE'],
  ['CM2', { 'Composition 1': 12, 'Composition 2': 14, 'Examen blanc 1': 9, 'Examen blanc 2': 11 }, 13, 11, 'COMPLETE'],
])('the year of a pupil: %s %o', (level, averages, compositions, annual, status) => {
  const given = Object.fromEntries(Object.entries(averages).map(([name, average]) => [name, { ama: at(average) }]));
  // A perfect month is added to each case; if it counted in the year, the expected averages would
  // be exceeded.
  given['Composition mensuelle - Octobre'] = { ama: at(20) };
  const transcript = computeClassResults(
    snapshot(level, ['ama', 'bio'], given, upper),
    { kind: 'releveEleve', student_id: 'ama' },
    today,
  )!;
  expect(transcript.resultats.moyenne_compositions.valeur).toBeCloseTo(compositions, 12);
  expect(transcript.resultats.mga.statut).toBe(status);
  // Text with 12 decimals absorbs rounding and also covers the missing average, where both sides
  // become undefined.
  expect(transcript.resultats.mga.valeur?.toFixed(12)).toBe(annual?.toFixed(12));
  // bio has no marks, so ama is ranked in a class of one.
  expect(transcript.rang).toEqual(annual === null ? null : { rang: 1, effectif_classe: 1 });
  expect(transcript.compositions_mensuelles).toMatchObject([{ mois: 'Octobre', observation: 'Très bien' }]);
  expect(transcript.appreciation).toBe('Travail sérieux.');
});

test('equal years tie though their sums are made in another order', () => {
  const year = (first: number, second: number, third: number) => ({
    'Composition 1': first,
    'Composition 2': second,
    'Composition 3': third,
    'Composition de passage': 12.3,
  });
  const pupils = { ama: year(10.1, 12.7, 14.9), bio: year(14.9, 10.1, 12.7), che: year(12.7, 14.9, 10.1) };
  const given: Given = {};
  // Turns pupil → evaluation into the evaluation → pupil order that `snapshot` expects.
  for (const [pupil, averages] of Object.entries(pupils))
    for (const [evaluation, average] of Object.entries(averages))
      (given[evaluation] ??= {})[pupil] = all(average * 2.5, average * 2.5, average, average * 2.5);
  const { classement } = computeClassResults(
    snapshot('CM1', Object.keys(pupils), given, upper),
    { kind: 'statistiquesClasse' },
    today,
  )!;
  expect(Object.values(classement).map(({ rang }) => rang)).toEqual([1, 1, 1]);
});

test('the class changed its subjects: the few marks of a removed one stop counting, and count again when it is back', () => {
  const given = { 'Composition 1': { ama: { Dictee: 20, Lecture: 5 } } };
  // The marks stay the same in both calls; the subjects of the class alone change.
  const averageWith = (compositions: Record<string, number>) =>
    computeClassResults(
      snapshot('CM1', ['ama', 'bio'], given, { Dictee: 20, Lecture: 10 }, { compositions, base_moyenne: 10 }),
      { kind: 'resultatsEvaluation', type_evaluation: 'Composition 1' },
      today,
    )!.eleves[0]!.moyenne;
  // Without Dictee, 5 of 10 is the whole composition; with it back, 25 of 30 counts.
  expect(averageWith({ Lecture: 10 })).toMatchObject({ valeur: 5, statut: 'COMPLETE' });
  expect(averageWith({ Lecture: 10, Dictee: 20 }).valeur).toBeCloseTo((25 / 30) * 10, 12);
});

test('a subject that came during the year was no part of the compositions before, and is missing in the last one where a pupil has no mark', () => {
  const custom = { compositions: { ...upper, EDHC: 20 } };
  // One EDHC mark, that of ama, makes the subject part of Composition 2, which leaves bio with a
  // gap there.
  const given = { 'Composition 1': { ama: at(12) }, 'Composition 2': { ama: { ...at(14), EDHC: 10 }, bio: at(14) } };
  const calculator = classCalculator(snapshot('CM1', ['ama', 'bio'], given, { ...upper, EDHC: 20 }, custom), today)!;
  const { evaluations } = calculator.transcript('ama')!.resultats;
  expect(evaluations['Composition 1']).toMatchObject({ statut: 'COMPLETE', bareme_complet: 170 });
  expect(evaluations['Composition 2']).toMatchObject({ statut: 'COMPLETE', bareme_complet: 190 });
  expect(calculator.transcript('bio')!.resultats.evaluations['Composition 2']).toMatchObject({ statut: 'PARTIELLE' });
  const first = calculator.evaluation('Composition 1')!;
  expect(first.matieres.map(({ discipline }) => discipline)).toEqual(Object.keys(upper));
  expect(first.matieres_a_part).toEqual([{ discipline: 'EDHC', bareme: 20, rang: 4 }]); // a mark can still be entered
  // A composition without marks takes the five subjects the class has now.
  expect(calculator.evaluation('Composition 3')!.matieres).toHaveLength(5);
});

test('the month asked for, the current one, and none in the long holidays', () => {
  // No totals are given, so the 5 stands on 10, which makes 10 on a base of 20.
  const marks = snapshot('CE1', ['ama'], { 'Composition mensuelle - Novembre': { ama: { Dictee: 5 } } }, {});
  const month = (mois?: string) => computeClassResults(marks, { kind: 'compositionMensuelle', mois }, today);
  expect(month()).toMatchObject({ mois: 'Novembre', mois_saisis: ['Novembre'], statistiques: { moyenne_classe: 10 } });
  // An unknown month gives nothing instead of falling back on the current one.
  expect(month('Juillet')).toBeUndefined();
});

// Each change breaks one condition of a class that could otherwise be computed. A total of zero is
// refused even under a mark that was not entered.
test.each<[string, Partial<ClassSnapshot>]>([
  ['marks are missing on the phone', { notes_completes: false }],
  ['the level has no numbers', { niveau: 'GS' }],
  ['a mark is above its total', { notes: [mark(11, 10)] }],
  ['a mark is negative', { notes: [mark(-1, 10)] }],
  ['a total is zero', { notes: [mark(null, 0)] }],
  ['a mark is no number', { notes: [mark(Number.NaN, 10)] }],
])('no results where %s', (_, change) => {
  expect(classCalculator({ ...snapshot('CE1', ['ama'], {}, {}), ...change }, today)).toBeUndefined();
});
test('an impossible mark of another year does not matter', () => {
  // The mark is dropped for its year before it is checked; in the snapshot's own year it would
  // refuse the class.
  const notes = [{ ...mark(11, 10), annee_scolaire: '2025-2026' }];
  expect(classCalculator({ ...snapshot('CE1', ['ama'], {}, {}), notes }, today)).toBeDefined();
});

/**
 * It must stay a function declaration: the table above calls it while the module loads, which
 * works through hoisting. Class and year are left out, so the mark counts as one of the
 * snapshot's.
 */
function mark(note_obtenue: number | null, bareme: number): Mark {
  return { student_id: 'ama', type_evaluation: 'Composition 1', discipline: 'Dictee', note_obtenue, bareme };
}
