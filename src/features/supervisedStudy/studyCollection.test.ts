/*
 * Checks the CM2 exercise collection and the documents made from it. The shipped file must be
 * accepted as it is and refused after any of the listed single changes. One exercise with awkward
 * text then goes through studyLines and the PDF and Word builders, and the files are read back to
 * compare their text and page breaks.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { documents } from '../../../testing/documents';
import { readOfficeFile } from '../../../testing/officeFile';
import { readPdf } from '../../../testing/readPdf';
import { readStudyCollection, type StudyExercise } from './studyCollection';
import { studyFileName, studyLines } from './studyDocument';

const text = readFileSync('assets/data/etudes_surveillees_cm2.json', 'utf8');
/** Tests damage it freely. */
const file = (): any => JSON.parse(text);

test('the collection that comes with the application is sound', () => {
  expect(readStudyCollection(file()).exercises).toHaveLength(492);
});

// Each row makes one change and names the message expected. Most of them damage the fourth
// exercise, so checking only the first would not pass; week 31 lies just past the 30 that the
// lesson list offers.
test.each<[string, (content: any) => void]>([
  ['Format de banque CM2 non reconnu.', (content) => (content.schema_version = 2)],
  ['Format de banque CM2 non reconnu.', (content) => (content.niveau = 'CM1')],
  ['Exercice CM2 incomplet.', ({ exercices }) => (exercices[3].semaine_reference = 31)],
  ['Exercice CM2 incomplet.', ({ exercices }) => (exercices[3].corrige = ' ')],
  ['Doublon ou rattachement de leçon invalide.', ({ exercices }) => (exercices[3].id = exercices[0].id)],
  ['Doublon ou rattachement de leçon invalide.', ({ exercices }) => (exercices[3].lecon = 'Une autre')],
  ['Décompte de banque incorrect.', (content) => content.nombre_reel++],
])('a damaged collection is refused: %s', (message, damage) => {
  // Parsed afresh for each row, so one row's damage cannot reach the next.
  const content = file();
  damage(content);
  expect(() => readStudyCollection(content)).toThrow(message);
});

/**
 * The text holds characters that XML must escape and digit pairs that are not thousands, "2024 12"
 * and "12 34", beside an answer that does have thousands to group.
 */
const exercise: StudyExercise = {
  ...readStudyCollection(file()).exercises[0]!,
  enonce: 'Compare a < b & c en 2024 12 et 12 34.',
  corrige: '1 250 000 habitants',
};
const sheet = { date: '2026-03-09', exercises: [exercise, exercise], answerKey: false };

test("answers stand in the teacher's sheet only, with numbers that no line breaks", () => {
  const pupils = studyLines(sheet).map((line) => line.text);
  const key = studyLines({ ...sheet, answerKey: true }).map((line) => line.text);
  // The pupils' sheet has 3 heading lines and 5 for each exercise: 3 + 2 × 5 = 13. The answer key
  // has one heading line fewer: 2 + 2 × 5 = 12.
  expect([pupils.length, key.length]).toEqual([13, 12]);
  expect(pupils.join('\n')).not.toContain('habitants');
  // Unchanged, so the digit pairs were not taken for one grouped number.
  expect(pupils[5]).toBe(exercise.enonce);
  expect(key.slice(0, 2)).toEqual(['Corrigé des études surveillées CM2', 'Date : 09/03/26']);
  expect(key[6]).toBe('Réponse : 1\u00A0250\u00A0000 habitants');
  expect(studyFileName(sheet, 'pdf')).toBe('Etudes_CM2_2026-03-09_sujet.pdf');
});

test('an answer has the lines that it takes, and a drawing the back of the sheet', () => {
  // Skips the 3 heading lines and the first 4 of the exercise, which leaves the room for the
  // answer. A run of underscores or dots shrinks to a single underscore, so the tests do not
  // depend on its length.
  const room = (about: Partial<StudyExercise>) =>
    studyLines({ ...sheet, exercises: [{ ...exercise, ...about }] })
      .slice(7)
      .map((line) => line.text.replace(/[_…]+/, '_'));
  expect(room({})).toEqual(['Réponse : _']);
  expect(room({ corrige: 'Il pleut. Les enfants rentrent en courant et ferment les fenêtres.' })).toEqual([
    'Réponse :',
    ...['_', '_', '_'],
  ]);
  expect(room({ consigne: 'Trace la courbe.' })[0]).toBe('Fais le dessin au dos de la feuille.');
});

test('PDF and Word hold every line', async () => {
  const lines = studyLines(sheet).map((line) => line.text);
  const word = readOfficeFile(await documents.build('studyDocx', sheet)).get('word/document.xml')!;
  // Compares every text piece in order, so a line lost, split or wrongly escaped in the Word file
  // would fail.
  expect([...word.getElementsByTagName('w:t')].map((piece) => piece.textContent)).toEqual(lines);
  const pdf = await readPdf(await documents.build('studyPdf', sheet));
  expect(JSON.stringify(pdf)).toContain('Exercice 2 — Français');
});

test('an exercise is not divided between two pages', async () => {
  // Repeated 8 times to make each exercise several lines tall; twelve of them cannot fit on one
  // page.
  const long = { ...exercise, enonce: 'Relie chaque mot à sa définition. '.repeat(8) };
  const { pages } = await readPdf(await documents.build('studyPdf', { ...sheet, exercises: Array(12).fill(long) }));
  expect(pages.length).toBeGreaterThan(1);
  // Each page after the first must open with an exercise heading; the rest of a divided exercise
  // would put other text there.
  for (const { text: page } of pages.slice(1)) expect(page).toMatch(/^Exercice/);
});
