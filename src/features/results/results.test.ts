/*
 * Checks the calculations and wording behind the results screens on plain data, without rendering
 * anything. Small builders (`evaluation`, `row`, `year`) give complete records, and each case
 * changes just the fields it is about. Many cases concern gaps: null marks, absent fields, empty
 * classes and averages that still have to be worked out again.
 */
import { expect, test } from 'vitest';
import type { EvaluationResults, PupilEvaluationRow } from '../marks';
import { averageBaseOf, rankOnScreen } from './averages';
import { barHeight } from './comparison/comparison';
import {
  classFigures,
  evaluationChoices,
  evaluationToShow,
  listedResults,
  resultLine,
} from './evaluation/evaluationResults';
import { evaluationColumnLabel, shareLabelOfEvaluation, shortEvaluationLabel } from './evaluationNames';
import { classedShare, evolutionOf, rankingText } from './statistics/classStatistics';
import { awaitsAverage, latestComposition, subjectsMarkedIn } from './transcript/transcript';
import { withoutGaps } from './withoutGaps';

// One name is shortened differently for each place. 'Composition de passage' loses its first word
// only in a column, and a month is reduced to 'Mars' only in the share label.
test.each([
  ['Composition 1', 'Compo. 1', 'Compo. 1', 'Compo. 1'],
  ['Composition de passage', 'Compo. de passage', 'Passage', 'Compo. de passage'],
  ['Examen blanc 2', 'Examen blanc 2', 'Examen blanc 2', 'Ex. blanc 2'],
  ['Composition mensuelle - Mars', 'Compo. mensuelle - Mars', 'Compo. mensuelle - Mars', 'Mars'],
])('%s in titles, columns and file names', (name, title, column, shared) =>
  expect([shortEvaluationLabel(name), evaluationColumnLabel(name), shareLabelOfEvaluation(name)]).toEqual([
    title,
    column,
    shared,
  ]),
);

// For CP1 only the numbers 20 and 10 are taken as a base: 15 and the string '20' both end as 10.
// The sex decides the ending of a first rank, and a pupil without a rank gets undefined rather
// than a text.
test('averages are out of what the results say, where it can be', () => {
  const base = (base_moyenne: unknown) => averageBaseOf({ base_moyenne }, 'CP1');
  expect([base(20), base(10), base(15), base('20')]).toEqual([20, 10, 10, 10]);
  const rank = { rang: 1, effectif_classe: 28 };
  expect([rankOnScreen(rank, 'F'), rankOnScreen({ ...rank, rang: 3 }, 'M'), rankOnScreen(null, 'M')]).toEqual([
    '1re / 28',
    '3ᵉ / 28',
    undefined,
  ]);
});

const evaluation = (type_evaluation: string, mensuelle = false) => ({ type_evaluation, mensuelle, libelle: '' });
const known = {
  evaluations_disponibles: [
    evaluation('Composition 1'),
    evaluation('Composition mensuelle - Mars', true),
    evaluation('Composition mensuelle - Mai', true),
  ],
  evaluations_saisies: ['Composition mensuelle - Mars'],
};
// Mai is among the available evaluations but not among those with marks, so it appears only when
// it is the current one. Without any results the current evaluation is still offered, so the
// choice is never empty.
test.each([
  [known, 'Composition 1', ['Compo. 1', 'Mars']],
  [known, 'Composition mensuelle - Mai', ['Compo. 1', 'Mars', 'Mai']],
  [undefined, 'Examen blanc 1', ['Ex. blanc 1']],
])('a month is offered once it has marks, or while it is shown', (results, current, labels) =>
  expect(evaluationChoices(results, current).map(({ label }) => label)).toEqual(labels),
);

/**
 * A ranked or unranked pupil with one mark and a complete average. The name serves as the id too,
 * so names must differ within a list.
 */
const row = (nom: string, rang: number | null, more: Partial<PupilEvaluationRow> = {}): PupilEvaluationRow => ({
  student_id: nom,
  nom,
  prenoms: '',
  notes: { Dictee: 12 },
  total: 127.5,
  total_bareme: 170,
  moyenne: { valeur: 15, statut: 'COMPLETE' },
  observation: 'Bien',
  rang: rang === null ? null : { rang, effectif_classe: 3 },
  ...more,
});
// A mark in the rows keeps Composition 2 open even if the list of entered evaluations lacks it.
// Without one, Composition 1 wins over a month listed after it; if there are only months, the last
// listed opens, here Avril; if nothing was entered at all, Composition 2 stays. A null mark or
// absent `notes` counts as no mark.
test.each([
  [['Composition 1', 'Composition mensuelle - Mars'], [row('YAO', 1)], 'Composition 2'],
  [['Composition 1', 'Composition mensuelle - Mars'], [], 'Composition 1'],
  [['Composition mensuelle - Mars', 'Composition mensuelle - Avril'], [], 'Composition mensuelle - Avril'],
  [[], [row('YAO', null, { notes: {} })], 'Composition 2'],
  // as another backend may answer
  [['Composition 1'], [row('YAO', null, { notes: { Dictee: null as never } })], 'Composition 1'],
  [['Composition 1'], [row('YAO', null, { notes: undefined as never })], 'Composition 1'],
])('with marks in %j the results of Composition 2 open where there are some', (evaluations_saisies, eleves, opened) =>
  expect(evaluationToShow({ evaluations_saisies, eleves }, 'Composition 2', 'CM1')).toBe(opened),
);

// Koné and ÉBRIÉ share rank 1, so the name decides, and the next rank is 3. É has to sort as E: by
// character code ÉBRIÉ would come after Koné, and ABÉ and YAO, who have no rank, follow the ranked
// pupils in name order too.
test('pupils by rank: ties by name, those without a rank last', () => {
  const pupils = [row('YAO', null), row('Koné', 1), row('ÉBRIÉ', 1), row('DAGO', 3), row('ABÉ', null)];
  const names = (byRank: boolean) => listedResults(pupils, byRank).map(({ nom }) => nom);
  expect(names(true)).toEqual(['ÉBRIÉ', 'Koné', 'DAGO', 'ABÉ', 'YAO']);
  expect(names(false)).toEqual(['ABÉ', 'DAGO', 'ÉBRIÉ', 'Koné', 'YAO']);
});

/**
 * An average to be recalculated hides the total and the observation, since the line would
 * otherwise show figures that may no longer hold. Having no marks comes before that: the same
 * status with empty `notes` reads 'Pas de note'.
 */
const old = { valeur: null, statut: 'A_RECALCULER' } as const;
test.each([
  [{}, '127,5 / 170 · Bien'],
  [{ moyenne: { valeur: 9.5, statut: 'PARTIELLE' }, observation: null } as const, '127,5 / 170 · incomplète'],
  [{ moyenne: old }, 'À recalculer'],
  [{ moyenne: old, notes: {} }, 'Pas de note'],
])('what a pupil has: %o', (more, line) => expect(resultLine(row('YAO', 1, more))).toBe(line));

// Figures are rounded to two decimals with a comma, 12.345 becoming 12,35. The two signs for a gap
// differ: a missing mark is a hyphen, a missing count an en dash, so the expected strings must not
// be made alike.
test('the class in four figures', () => {
  const figures = { moyenne_classe: 12.345, plus_forte: 18, plus_faible: null, nb_moyenne: 3, effectif_classe: 5 };
  const values = (more: Partial<EvaluationResults['statistiques']>) =>
    classFigures({ effectif: 5, ...figures, ...more }, 10).map(({ value }) => value);
  expect(values({})).toEqual(['12,35', '18,00', '-', '3 / 5']);
  expect(values({ nb_moyenne: null }).at(-1)).toBe('–');
});

// The maximum comes from the evaluation's own `baremes`: Lecture is out of 10 in Composition 1
// although `matieres` says 20. Dictee is absent from the other two, yet Composition 3 still lists
// it because the pupil has a mark there; Composition 2 has no such mark and lists Lecture alone.
test('a pupil is marked in the subjects of the evaluation; in one that was taken out before it, only what is there is shown', () => {
  const mark = {
    type_evaluation: 'Composition 3',
    discipline: 'Dictee',
    note_obtenue: 12,
    bareme: 20,
    statut: 'SAISIE',
  };
  const transcript = {
    matieres: ['Lecture', 'Dictee'].map((discipline) => ({ discipline, bareme: 20 })),
    baremes: {
      'Composition 1': { Lecture: 10, Dictee: 20 },
      'Composition 2': { Lecture: 20 },
      'Composition 3': { Lecture: 20 },
    },
    notes: [mark],
  };
  const subjects = [1, 2, 3].map((composition) =>
    subjectsMarkedIn(transcript, `Composition ${composition}`, 'CM1').map(
      ({ discipline, bareme }) => `${discipline} ${bareme}`,
    ),
  );
  expect(subjects).toEqual([['Lecture 10', 'Dictee 20'], ['Lecture 20'], ['Lecture 20', 'Dictee 20']]);
});

const year = {
  base_moyenne: 20,
  effectif: 40,
  effectif_avec_moyenne: 37,
  moyenne_generale: 12,
  meilleure_note: 18,
  evolution_par_evaluation: {},
  resultats_par_eleve: {},
  classement: {},
};
// 37 of 40 is 92.5 %, shown as 93 %. An empty class must give a dash instead of dividing by zero,
// and an unknown count gives the same dash.
test('how many pupils have an average of the year', () => {
  expect([
    classedShare(year),
    classedShare({ ...year, effectif: 0, effectif_avec_moyenne: 0 }),
    classedShare({ ...year, effectif_avec_moyenne: null }),
  ]).toEqual(['93 %', '–', '–']);
  expect(rankingText(year)).toBe('37 élèves classés sur 40 (moyenne annuelle requise).');
  expect(rankingText({ ...year, a_recalculer: true })).toMatch(/^Résultats à recalculer/);
});

// The answer says 11 for Composition 1, but its pupils have 10, 14 and no average: (10 + 14) / 2 =
// 12 replaces it, the null being left out of both sum and count. Without the pupils' results there
// is nothing to work from and 11 stays.
test('a class has the same average over the year as in the evaluation, whatever an older answer made of it', () => {
  const of = (valeur: number | null) => ({
    ...({ valeur, statut: 'PARTIELLE', total_points: null, total_bareme: null, bareme_complet: 170 } as const),
  });
  const pupil = (average: number | null) => {
    const evaluations = { 'Composition 1': of(average) };
    return { moyenne_compositions: of(average), mga: of(null), evaluations };
  };
  const evolution_par_evaluation = { 'Composition 1': of(11) };
  const resultats_par_eleve = { ama: pupil(10), bio: pupil(14), che: pupil(null) };
  const shown = (answer: object) =>
    withoutGaps('statistiquesClasse', { ...year, evolution_par_evaluation, ...answer }).evolution_par_evaluation[
      'Composition 1'
    ]!.valeur;
  expect([shown({ resultats_par_eleve }), shown({ resultats_par_eleve: undefined })]).toEqual([12, 11]);
});

// `filled` is a share between 0 and 1. 21 out of 20 keeps its text but is held at 1, 5 / 20 gives
// 0.25, and an average without a value fills nothing; its status then chooses the text.
test.each([
  [{ valeur: 21, statut: 'COMPLETE' }, ['21,00 / 20', 1]],
  [{ valeur: 5, statut: 'PARTIELLE' }, ['5,00 / 20', 0.25]],
  [{ valeur: null, statut: 'A_RECALCULER' }, ['À recalculer', 0]],
  [{ valeur: null, statut: 'NON_CALCULABLE' }, ['Non renseigné', 0]],
] as const)('an evaluation of the year: %o', (average, shown) => {
  const { text, filled } = evolutionOf({ ...average, total_points: null, total_bareme: null, bareme_complet: 170 }, 20);
  expect([text, filled]).toEqual(shown);
});

// The full height is 170, so 10 of 20 gives 85. A mark above the maximum stops at 170, and 0 gets
// a height of 2 because a bar without height could not be told from a missing one.
test('bars end at the maximum, and a mark of 0 is seen', () => {
  expect([barHeight(0, 20), barHeight(10, 20), barHeight(25, 20)]).toEqual([2, 85, 170]);
});

// A mark of 0 counts as taken, a null one does not, and the month is passed over although it has a
// 12: Composition 2 is the latest. Once `notes_manquantes` names Examen blanc 1, the class is
// known to have taken it, and it becomes the latest even though this pupil has no mark there.
test('the latest composition of the class, whether or not the pupil has marks there', () => {
  const mark = (type_evaluation: string, note_obtenue: number | null) => ({
    type_evaluation,
    note_obtenue,
    discipline: 'Dictee',
    bareme: 20,
    statut: '',
  });
  const notes = [mark('Composition 2', 0), mark('Examen blanc 1', null), mark('Composition mensuelle - Mars', 12)];
  expect([
    latestComposition({ notes }, 'CM2'),
    latestComposition({ notes, notes_manquantes: ['Composition 1', 'Examen blanc 1'] }, 'CM2'),
    latestComposition({ notes: [] }, 'CM2'),
  ]).toEqual(['Composition 2', 'Examen blanc 1', undefined]);

  // The average is null in both cases, so only the status can tell one that is still to come from
  // one that never will.
  const with1 = (statut: 'A_RECALCULER' | 'NON_CALCULABLE') => {
    const average = { valeur: null, statut, total_points: null, total_bareme: null, bareme_complet: 170 };
    const resultats = { moyenne_compositions: average, mga: average, evaluations: { 'Composition 2': average } };
    return awaitsAverage({ notes, resultats }, 'Composition 2');
  };
  // not calculable: the only mark is in a subject that the class has taken out
  expect([with1('A_RECALCULER'), with1('NON_CALCULABLE')]).toEqual([true, false]);
});
