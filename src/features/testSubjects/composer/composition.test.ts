/*
 * Checks the way from a level's lessons to a request, and from the answer to what the teacher
 * reads. Most tests work on plain data, and those on requests share `choice` and `first`. The
 * tests on dictations and on class totals start the app's services on test data instead, because
 * what they check depends on what is stored.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import { refreshClassMarks } from '../../../data/client/schoolData';
import { readTests } from '../document/subjectJson';
import { loadMonthlyComposition } from '../requests/subjectRequests';
import { classTotals } from './classTotals';
import {
  buildCompositionRequest,
  cleanLessonTitle,
  firstChoices,
  monthlyNumber,
  readChoices,
  readLessonChoice,
} from './composition';
import { readProposal } from './proposal';

/**
 * The two lessons share section and week but not discipline, so their keys differ: `Nombres|3` and
 * `Mesures|3`. The last entry is no lesson at all and must not upset the reading.
 */
const choice = readLessonChoice({
  rubriques: ['Mathématiques', 'Dictée'],
  rubriques_sans_lecon: ['Dictée'],
  lecons: [
    { rubrique: 'Mathématiques', discipline: 'Nombres', intitule: 'La dizaine', semaine: 3.0, nb_exercices: 4 },
    { rubrique: 'Mathématiques', discipline: 'Mesures', intitule: 'Le mètre', semaine: 3 },
    'rien',
  ],
});
const first = firstChoices('CE1', choice);

test('a request holds the sections that are asked for, with their lessons', () => {
  // A section with lessons starts at 5 exercises, one that needs no lesson at 1.
  expect(first.counts).toEqual({ Mathématiques: 5, Dictée: 1 });
  // In CM1 the count only says whether a paper is part of the test, so it is 1 throughout.
  expect(firstChoices('CM1', choice).counts).toEqual({ Mathématiques: 1, Dictée: 1 });
  // Only the selection and the counts vary from case to case; the rest stays as in the defaults.
  const request = (selection: string[], counts = first.counts) =>
    buildCompositionRequest('CE1', choice, { ...first, selection: new Set(selection), counts });
  // With no lesson ticked, Mathématiques is left out in spite of its count of 5. Dictée needs no
  // lesson and is enough for a request.
  expect(request([])).toEqual({
    niveau: 'CE1',
    lecons: [],
    nombre_par_section: { Dictée: 1 },
    completer_parties_vides: true,
  });
  // A count of 0 takes Dictée out as well, so nothing is left to ask for.
  expect(request([], { Mathématiques: 5, Dictée: 0 })).toBeUndefined();
  expect(request(['Mesures|3'])!.lecons).toEqual([{ semaine: 3, discipline: 'Mesures' }]);
  // A ticked lesson is not sent when its section has a count of 0.
  expect(request(['Mesures|3'], { Mathématiques: 0, Dictée: 1 })).toMatchObject({
    lecons: [],
    nombre_par_section: { Dictée: 1 },
  });
});

// The leading hyphen goes, a hyphen between spaces becomes a dot and one inside a word stays. A
// title of which nothing is left is shown as « Leçon ».
test.each([
  [' - Les nombres - la dizaine', 'Les nombres · la dizaine'],
  ['Le porte-clés', 'Le porte-clés'],
  [' - ', 'Leçon'],
])('the title "%s"', (title, shown) => expect(cleanLessonTitle(title)).toBe(shown));

test('the first composition is in October, the last in July', () => {
  const months = Array.from({ length: 12 }, (_, index) => monthlyNumber(index + 1));
  // Listed from January on: July and August both give 10, September and October both give 1.
  expect(months).toEqual([4, 5, 6, 7, 8, 9, 10, 10, 1, 1, 2, 3]);
});

test('a proposal tells totals, exercises and what is worth knowing', () => {
  // Holds the odd cases: a total that is no number, a total of 0, a paper without a title and a
  // count with decimals.
  const answer = {
    data: {
      request_id: 'R1',
      formats: ['PDF'],
      pages: { eleves: 7, corrige: 2 },
      totaux: [{ titre: 'Dictée', total: 20.5 }, { total: 'x' }, { titre: 'Devoirs', total: 0 }],
      resume: { rubriques: [{ nom: 'Dictée', nb_exercices: 2.9 }], total_points_connus: 20 },
    },
    request_id: '',
    warnings: ['Format PDF lent', 'Une leçon sans exercice'],
  };
  // The total of 0 gets no line, though its paper is still listed; the one that is no number shows
  // a dash. 2.9 exercises are cut to 2, not rounded to 3, and the warning that names the PDF
  // format is left out.
  expect(readProposal(answer)).toEqual({
    requestId: 'R1',
    formats: ['PDF'],
    papers: ['Dictée', '', 'Devoirs'],
    pages: { pupils: 7, answers: 2 },
    lines: ['Dictée : noté sur 20,5', ' : noté sur —', 'Dictée : 2 exercices', 'Total des points connus : 20'],
    warnings: ['Une leçon sans exercice'],
  });
  expect(readProposal({})).toEqual({ requestId: undefined, formats: [], papers: [], lines: [], warnings: [] });
});

test('a test dictates the text that the teacher has made of it', async () => {
  const { app, phone } = startServices(testBackend());
  // Loads the composition anew at each call, so the second call can see what was put in the
  // preferences in between.
  const dictated = async () => {
    const tests = readTests(await loadMonthlyComposition(app, 'CE1', 6, undefined), () => '');
    return tests.at(-1)!.parts[0]!.questions[0]!;
  };
  const { origine, corrige } = await dictated();
  const own = `La valise arrive. ${'Le train repart sans elle. '.repeat(20)}`.trim();
  // Makes sure that the text is not there beforehand; otherwise the last check would prove
  // nothing.
  expect(corrige).not.toContain(own);
  // The teacher's texts are kept by the `origine` of the question they replace.
  await phone.preferences.setText('textes_dictee_modifies_v1', JSON.stringify({ [origine!]: own }));
  expect((await dictated()).corrige).toContain(own);
});

test('a month that is over has all subjects of the class, also those without marks in it', async () => {
  // Of November only the marks in Dictee are kept, while other months keep theirs. The other three
  // subjects must therefore come from outside that month's marks.
  const { app, place, schoolClass } = await phoneWithClass({
    keeps: ({ type_evaluation, discipline }) => !type_evaluation.endsWith('Novembre') || discipline === 'Dictee',
  });
  // Has to come first: `classTotals` reads from the store and does not refresh the marks itself.
  await refreshClassMarks(app.api, place.schoolId, place.classId, place.schoolYear);
  expect(Object.keys((await classTotals(app, schoolClass, 'Novembre'))!).toSorted()).toEqual([
    'Dictee',
    'Eveil au milieu',
    'Exploitation de texte',
    'Mathematiques',
  ]);
});

test('the lessons of a test stay chosen until the school year ends', () => {
  // The form in which choices are kept: the selection is a list, which reading turns back into a
  // Set.
  const kept = {
    selection: ['Lecture|30'],
    counts: { Français: 5 },
    completeEmptyParts: false,
    schoolYear: '2026-2027',
  };
  const choices = { selection: new Set(['Lecture|30']), counts: { Français: 5 }, completeEmptyParts: false };
  // The same kept choices are read in their own year and in the next, where they count for
  // nothing.
  expect(['2026-2027', '2027-2028'].map((year) => readChoices(kept, year))).toEqual([choices, undefined]);
});
