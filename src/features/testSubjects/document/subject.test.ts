/*
 * Checks the editable subject from the JSON that comes in to the JSON that goes out. Most cases
 * build a small subject, open it in `SubjectEditing` and look at its tests, its totals or its
 * history. The others call the functions for points, tree elements and underlines directly.
 */
import { expect, test } from 'vitest';
import type { JsonMap } from '../../../data/json';
import { printingDoubts } from '../editor/printingDoubts';
import { partPointsMismatch, parseSubjectPoints, questionsToComplete, questionsTotal } from './points';
import { SubjectEditing } from './subjectEditing';
import {
  newElement,
  newPart,
  newQuestion,
  otherParts,
  withElement,
  withSubQuestion,
  type SubjectQuestion,
  type SubjectTest,
} from './subjectTree';
import { toggleUnderline, tokenizeUnderlines } from './underlines';

/**
 * What is given is spread last and wins, so a case names only the fields it is about.
 */
const question = (given: JsonMap = {}) => ({
  ...{ consigne: 'Calcule.', points: 2, elements: [], sous_questions: [], corrige: '', origine: null },
  a_completer: false,
  ...given,
});
/**
 * The single part is worth 10 points; the cases on totals and on printing doubts count on that
 * number.
 */
const subject = (...questions: JsonMap[]): JsonMap => ({
  format: 'sujet_editable',
  niveau: 'CE2',
  epreuves: [
    {
      ...{ cle: 'maths', titre: 'Mathématiques', texte: null, page_eleve: null },
      parties: [{ titre: 'Calcul', detail: '', points: 10, enonce: '', questions }],
    },
  ],
});
const partOf = (tests: readonly SubjectTest[]) => tests[0]!.parts[0]!;

test('a subject that nobody changed goes back as it came', () => {
  // Holds what a careless reading would lose: double spaces, rows of unequal length, an empty cell
  // and the member `aide`, which must come back too.
  const sent = subject(
    question({
      points: 7.5,
      elements: [
        { t: 'texte', v: ' Lis  bien. ' },
        { t: 'liste', v: ['a', 'b'] },
        { t: 'tableau', v: [['1', ''], ['2']] },
        { t: 'relier', a: ['chat'], b: ['miaule'] },
        { t: 'lignes', n: 30 },
        { t: 'image', f: 'figures/carre.png' },
      ],
      sous_questions: [{ consigne: 'x', points: 1, lignes: 3, corrige: 'y' }],
      aide: 'Un exercice',
    }),
  );
  expect(new SubjectEditing(sent).toJson()).toEqual(sent);
});

test('what is malformed reads as empty, what is too much is cut', () => {
  // `'rien'` is no map and is dropped, so the second entry becomes `epreuves[0]`.
  const editing = new SubjectEditing({
    inconnu: 1,
    version: null,
    epreuves: [
      'rien',
      {
        titre: 3,
        parties: [
          {
            questions: [
              question({
                points: '8',
                elements: [
                  { t: 'tableau', v: 'a' },
                  { t: 'lignes', n: 50 },
                ],
                sous_questions: [{ lignes: 25 }],
              }),
            ],
          },
        ],
      },
    ],
  });
  const written = editing.toJson() as any;
  // `inconnu` is gone, `version` stays although it is null, and `format` is written although it
  // was not given.
  expect(Object.keys(written)).toEqual(['version', 'format', 'epreuves']);
  expect(written.epreuves[0]).toMatchObject({ titre: '3', texte: null, page_eleve: null });
  const [first] = written.epreuves[0].parties[0].questions;
  // Points that come as text count as 0, a table without rows gets one empty cell, and lines are
  // cut to 40 for a question and to 20 for a part of one.
  expect(first).toMatchObject({ points: 0, elements: [{ v: [['']] }, { n: 40 }], sous_questions: [{ lignes: 20 }] });
});

test.each([
  ['', 0],
  [' 7,5 ', 7.5],
  ['8.0', 8],
  ['200', 200],
  ['201', undefined],
  ['-1', undefined],
  ['1,2,3', undefined],
  [',', undefined],
])('points typed as "%s"', (typed, points) => expect(parseSubjectPoints(typed)).toBe(points));

// The tolerance is 0.01: 9.995 is 0.005 away from 10 and passes, 9.98 is 0.02 away and does not. A
// question without points counts 4 + 6 = 10 from its parts; one with 2 of its own counts 2. A part
// without questions is not compared.
test.each([
  [[], false],
  [[question({ points: 9.995 })], false],
  [[question({ points: 9.98 })], true],
  [[question({ points: 0, sous_questions: [{ points: 4 }, { points: 6 }] })], false],
  [[question({ points: 2, sous_questions: [{ points: 4 }, { points: 6 }] })], true],
])('a part of 10 points with %j', (questions, wrong) => {
  expect(partPointsMismatch(partOf(new SubjectEditing(subject(...questions)).state.value.tests))).toBe(wrong);
});

test('decimal points add up as on paper', () => {
  const editing = new SubjectEditing(subject(question({ points: 1.1 }), question({ points: 2.2 })));
  // `toBe` is exact, so this fails if the sum is no longer rounded.
  expect(questionsTotal(partOf(editing.state.value.tests))).toBe(3.3);
});

test('an undo takes back one field that was typed, or one change of structure', () => {
  const editing = new SubjectEditing(subject(question(), question({ consigne: ' ', a_completer: true })));
  const tests = () => editing.state.value.tests;
  const [first, second] = partOf(tests()).questions;
  expect(questionsToComplete(tests())).toBe(1);
  editing.type(first!, { consigne: 'Pose et calcule.' });
  // Read again from the state, because `first` still holds the text from before the typing and
  // would be copied with it.
  editing.duplicate(partOf(tests()).questions[0]!);
  // All three go into the same field of the same node and make one step. `second` may be out of
  // date here, since `type` uses only its id.
  for (const typed of ['R', 'Re', 'Relie.']) editing.type(second!, { consigne: typed });
  editing.type(second!, { corrige: 'a – 2' });
  expect(partOf(tests()).questions.map(({ consigne }) => consigne)).toEqual([
    'Pose et calcule.',
    'Pose et calcule.',
    'Relie.',
  ]);
  const left = () => partOf(tests()).questions.map(({ consigne, corrige }) => consigne + corrige);
  // Each undo takes one step, in this order: the answer, the three typings together, the copy, the
  // first typing.
  const after = Array.from({ length: 4 }, () => {
    editing.undo();
    return left();
  });
  expect(after).toEqual([
    ['Pose et calcule.', 'Pose et calcule.', 'Relie.'],
    ['Pose et calcule.', 'Pose et calcule.', ' '],
    ['Pose et calcule.', ' '],
    ['Calcule.', ' '],
  ]);

  editing.restructure(tests()[0]!, ({ parts }) => ({ parts: [...parts, newPart(editing.newId)] }));
  // The new part is the only other one. It comes with a question of its own, hence 1 and 2 after
  // the move.
  const [target] = otherParts(tests(), partOf(tests()).questions[0]!);
  editing.send(partOf(tests()).questions[0]!, target!);
  expect(tests()[0]!.parts.map(({ questions }) => questions.length)).toEqual([1, 2]);
  // Each call must return a new array, since the same one counts as no change. Of the 300 steps
  // the last 200 are kept.
  for (let step = 0; step < 300; step++) editing.arrange((all) => [...all]);
  expect(editing.state.value.past).toHaveLength(200);
});

test('what was taken back can be had again, until something else is changed; so can a subject that was replaced', () => {
  // The second subject is the replaced one and lies in `past` from the start, so the second undo
  // shows its `Calcule.`; the third finds nothing left and changes nothing.
  const editing = new SubjectEditing(subject(question({ consigne: 'Pose.' })), subject(question()));
  const asked = () =>
    partOf(editing.state.value.tests)
      .questions.map(({ consigne }) => consigne)
      .join();
  const type = (consigne: string) => editing.type(partOf(editing.state.value.tests).questions[0]!, { consigne });
  type('Pose et effectue.');
  const seen = [editing.undo, editing.undo, editing.undo, editing.redo, editing.redo, editing.redo].map((step) => {
    step();
    return asked();
  });
  expect(seen).toEqual(['Pose.', 'Calcule.', 'Calcule.', 'Pose.', 'Pose et effectue.', 'Pose et effectue.']);
  editing.undo();
  // A change empties `future`, so the redo after it has nothing to bring back.
  type('Relie.');
  editing.redo();
  expect(asked()).toBe('Relie.');
});

test('what is added to a question stands above the lines to answer on', () => {
  const kinds = ['texte', 'lignes', 'tableau'].reduce(
    (elements, t) =>
      withElement(
        elements,
        newElement(() => t, t),
      ),
    newQuestion(() => '').elements,
  );
  // One `lignes` was there from the start, the other was added; the table goes above both.
  expect(kinds.map(({ t }) => t)).toEqual(['texte', 'tableau', 'lignes', 'lignes']);
});

test('the lines of a new question make way for those of its parts; a text to write keeps its own', () => {
  const newId = () => '';
  const lines = (question: SubjectQuestion) => withSubQuestion(newId, question).elements.map(({ n }) => n);
  const own = newQuestion(newId);
  const longer = { ...own, elements: own.elements.map((element) => ({ ...element, n: 10 })) };
  const withTable = { ...own, elements: withElement(own.elements, newElement(newId, 'tableau')) };
  const wanted = { ...own, ...withSubQuestion(newId, own), elements: own.elements };
  // The lines go only where they are as a new question has them. They stay where their number was
  // changed, where the question has an `origine`, and where they were put back beside a part that
  // already exists.
  expect([own, longer, { ...own, origine: 'banque' }, withTable, wanted].map(lines)).toEqual([[], [10], [2], [1], [2]]);
});

// Each row raises one doubt. In the first the total is right, 10 + 0, but a question has no
// points; in the second 10 + 1 passes 10; in the fourth 5 + 5 fits the part while 1 + 2 does not
// make 5. The last names each image once, and leaves out the signs that can be printed.
test.each([
  [{ points: 10 }, { points: 0 }, 'Sans points : Mathématiques — Calcul, question 2.'],
  [{ points: 10 }, { points: 0, sous_questions: [{ consigne: 'a', points: 1 }] }, 'Les points des questions'],
  [{ points: 10 }, { points: 0, consigne: '' }, '1 question encore vide'],
  [
    { points: 5 },
    { points: 5, sous_questions: [{ points: 1 }, { points: 2 }] },
    'Les points des sous-questions ne font pas ceux de la question : Mathématiques — Calcul, question 2.',
  ],
  [
    { points: 5 },
    { points: 5, elements: [{ t: 'liste', v: ['🍎🍎 ✓ ⚪⚫☕⚡', '🐟🕷️🌧️⬆️'] }] },
    "Le PDF n'imprime pas ces images : 🍎🐟🕷🌧⬆",
  ],
])('before %j and %j are printed the teacher reads: %s', (first, second, doubt) => {
  const { tests } = new SubjectEditing(subject(question(first), question(second))).state.value;
  const doubts = printingDoubts(tests);
  expect(doubts).toContain(doubt);
  expect(doubts).not.toContain('\n');
});

test.each(['7 + __ = 12 et 5 + __ = 9', 'Nous __________ du riz', 'm__t__n', '(__) et (__)', '3 m = __cm et 2 m =__'])(
  'the gaps of « %s » stay gaps',
  (typed) => {
    const tokens = tokenizeUnderlines(typed);
    expect(tokens.filter(({ underlined }) => underlined)).toEqual([]);
    // Joined again, the pieces must give exactly what was typed, so no underscore may be swallowed
    // as a mark.
    expect(tokens.map(({ text }) => text).join('')).toBe(typed);
  },
);

test('words are underlined in a text and found again', () => {
  const body = "L'élève __lit bien__ un\n__livre";
  // `start` and `end` count in the text with its marks: `L'élève` and the space take 8 places, the
  // marks 2, so `lit bien` runs from 10 to 18. The marks before `livre` are never closed and
  // underline nothing.
  expect(tokenizeUnderlines(body).filter(({ isWord }) => isWord)).toMatchObject([
    { text: "L'élève", underlined: false },
    { text: 'lit bien', start: 10, end: 18, underlined: true },
    { text: 'un' },
    { text: 'livre', underlined: false },
  ]);
  const underlined = toggleUnderline('Aya rit.', 0, 3);
  expect(underlined).toBe('__Aya__ rit.');
  // The same word now lies two places further on, behind its opening marks.
  expect(toggleUnderline(underlined, 2, 5)).toBe('Aya rit.');
  // A selection that runs past the end of the text leaves it as it is.
  expect(toggleUnderline('Aya', 2, 9)).toBe('Aya');
});
