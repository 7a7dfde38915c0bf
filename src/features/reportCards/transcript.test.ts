/*
 * Checks the transcript of a pupil from sample marks to the finished texts, and for the layout to
 * the PDF that is read back. The first tests build a PDF and look at its pages and letter sizes;
 * the later ones stop at `transcriptTexts` and compare its wording. Most cases differ only in the
 * `keeps` filter, which decides the marks that the sample class has. `noticeOf` runs this path for
 * the tables about the notice on incomplete averages.
 */
import { expect, test } from 'vitest';
import { documents } from '../../../testing/documents';
import { readPdf } from '../../../testing/readPdf';
import { sampleResults } from '../../../testing/sampleResults';
import type { Mark } from '../../core/classResults';
import type { Level } from '../../core/levels';
import { transcriptTexts } from './transcriptData';

/**
 * Long names with a curly apostrophe, hyphens and a ligature, which must come back from the PDF as
 * they were written.
 */
const long = { nom: 'KOUADIO-N’GUESSAN', prenoms: 'Aya Marie-Emmanuelle Œuvre-Dieu Akissi Adjoua' };

test.each(['CP2', 'CM2'] as const)(
  'a whole year of %s stands on one page, with room for every signature',
  async (level) => {
    const { snapshot, head, calculator } = sampleResults(level, 70);
    const [first] = snapshot.eleves;
    const transcript = calculator.transcript(first!.student_id)!;
    const signatories = [
      { role: 'maitre', title: 'La maîtresse', name: 'KONÉ Awa' },
      { role: 'directeur', title: 'Le directeur', name: 'TRAORÉ Moussa' },
      { role: 'conseiller', title: 'Le conseiller pédagogique', name: long.nom },
      { role: 'inspecteur', title: "L'inspectrice", name: '' },
    ] as const;
    // Six times 53 characters, so the page also has to hold an appreciation of more than 300
    // characters.
    const appreciation = 'Élève sérieuse et appliquée, qui participe beaucoup. '.repeat(6);
    // `long` is spread after `first`, so its names replace those of the sample pupil.
    const pupil = { ...first, ...long, sexe: 'F' };
    const data = { head: { ...head, signatories }, pupil, transcript: { ...transcript, appreciation } };
    const { pages } = await readPdf(await documents.build('transcriptPdf', data));
    expect(pages).toHaveLength(1);
    const { text, texts, height } = pages[0]!;
    for (const part of [
      'RELEVÉ DE NOTES',
      long.nom,
      'Féminin',
      '2026 - 2027',
      'Juin',
      'Visa des parents',
      "L'inspectrice",
    ])
      expect(text).toContain(part);
    expect(text).not.toContain('pas encore synchronisées');
    // `y` is held 59.69 points short of the page's height, so a text that slips towards that end
    // fails even while there is still one page.
    expect(Math.max(...texts.map(({ y }) => y))).toBeLessThan(height - 39.69 - 20);
    // The content may be tightened to fit, but this sets the floor for every text of the page.
    expect(Math.min(...texts.map(({ size }) => size))).toBeGreaterThan(5);
  },
);

const sentence = 'Élève sérieuse et appliquée, qui participe beaucoup. ';
test.each([
  [
    'typed on five lines',
    'Lecture : bien\nÉcriture : à soigner\nCalcul : très bien\nConduite : bavarde\nConseil : lire',
  ],
  ['with blank lines', 'Bon travail.\n\nContinue ainsi.\n\nBravo !'],
  ['of twelve sentences', sentence.repeat(12)],
])('an appreciation %s is printed whole, in letters that one reads', async (_, appreciation) => {
  const { snapshot, head, calculator } = sampleResults('CP1', 1, {
    // Drops the evaluations whose names end in one of these five months, so the year has fewer
    // marks here than in the test of the whole year.
    keeps: ({ type_evaluation }) => !/ - (Février|Mars|Avril|Mai|Juin)$/.test(type_evaluation),
  });
  const [pupil] = snapshot.eleves;
  const transcript = { ...calculator.transcript(pupil!.student_id)!, appreciation };
  const { pages } = await readPdf(await documents.build('transcriptPdf', { head, pupil: pupil!, transcript }));
  expect(pages).toHaveLength(1);
  const { text: written, texts } = pages[0]!;
  // Breaks and blank lines count as one space here: the words and their order are compared, not
  // where the lines end.
  expect(written).toContain(appreciation.replace(/\s+/g, ' ').trim());
  // Picks the printed pieces that belong to the appreciation; those of five characters or fewer
  // are passed over, because a short text from elsewhere on the page could also occur in it.
  const lines = texts.filter(({ text }) => text.length > 5 && appreciation.includes(text));
  expect(Math.min(...lines.map(({ size }) => size))).toBeGreaterThan(9);
});

// Only Composition 1 is kept, and the first `Dictee` mark that the filter meets is taken out of
// it. The counter moves for those marks alone, since the tests before it stop the evaluation: the
// first sees 0 and is dropped, the later ones pass. The pupil therefore has an average, but an
// incomplete one, while classmates show that the subject was marked.
test('what is missing is told, and never passes for a zero', () => {
  let given = 0;
  const { snapshot, head, calculator } = sampleResults('CM1', 3, {
    keeps: ({ type_evaluation, discipline }) =>
      type_evaluation === 'Composition 1' && (discipline !== 'Dictee' || given++ > 0),
  });
  const pupil = { ...snapshot.eleves[0], sexe: 'F' };
  const texts = transcriptTexts({ head, pupil, transcript: calculator.transcript(snapshot.eleves[0]!.student_id)! });
  expect(texts.subjects.find(({ name }) => name === 'Dictée (/20)')!.marks).toEqual(['-', '-', '-', '-']);
  expect(texts.averages.slice(1)).toEqual(['-', '-', '-']);
  expect(texts.summary.slice(1)).toEqual([
    ['Composition de passage', '-'],
    ['Moyenne générale', '-'],
    ['Rang annuel', "En fin d'année"],
  ]);
  expect(texts.incomplete).toMatch(/^Moyenne calculée sur des notes incomplètes/);
});

const isFirst = ({ type_evaluation }: Mark) => type_evaluation === 'Composition 1';
const written =
  (...evaluations: readonly string[]) =>
  ({ type_evaluation }: Mark) =>
    evaluations.includes(type_evaluation);
// The filter gets a mark and whether it belongs to the pupil whose card is read. A part with
// `!isOwn` thus gives marks to the classmates only, which makes the gap the pupil's own. In the
// second case the pupil keeps Composition 3 and Composition 1 without `Dictee`, so the notice
// names both the missing composition and the incomplete notes.
test.each<[string, Level, (mark: Mark, isOwn: boolean) => boolean, string]>([
  [
    'a composition that the others have written',
    'CM1',
    (mark, isOwn) => isFirst(mark) || (!isOwn && written('Composition 2')(mark)),
    'Moyenne calculée sans la Composition 2.',
  ],
  [
    'a composition, and a mark of another one',
    'CM1',
    (mark, isOwn) =>
      written('Composition 1', 'Composition 2', 'Composition 3')(mark) &&
      !(isOwn && (written('Composition 2')(mark) || (isFirst(mark) && mark.discipline === 'Dictee'))),
    'Moyenne calculée sans la Composition 2 et sur des notes incomplètes : certaines matières ne sont pas encore saisies.',
  ],
  [
    'the first compositions, though the pupil was there in October',
    'CM1',
    (mark, isOwn) => written('Composition mensuelle - Octobre', 'Composition 3')(mark) || (!isOwn && isFirst(mark)),
    'Moyenne calculée sans la Composition 1 et sans la Composition 2.',
  ],
  [
    'compositions that nobody of the class has',
    'CM1',
    written('Composition 3'),
    'Moyenne calculée sans la Composition 1 et sans la Composition 2.',
  ],
  [
    'the last mock examination, which nobody has written yet',
    'CM2',
    (mark) =>
      written('Composition 1', 'Composition 2', 'Examen blanc 1')(mark) && mark.discipline === 'Exploitation de texte',
    "Moyenne calculée sans l'Examen blanc 2.",
  ],
])('a report card says that its average lacks %s', (_, level, isGiven, notice) => {
  expect(noticeOf(level, isGiven)).toBe(notice);
});
// The classmates have written Composition 2, yet nothing is said: a notice would speak of an
// average that this pupil does not have.
test('who has marks of a month alone has no average that could lack a composition', () => {
  const isGiven = (mark: Mark, isOwn: boolean) =>
    written('Composition mensuelle - Janvier')(mark) || (!isOwn && written('Composition 2')(mark));
  expect(noticeOf('CM1', isGiven)).toBeUndefined();
});

// In `notRanked`, a pupil counts as having missed the finals only when every one of them is
// missing. One mock examination of two therefore still reads as the end of the year, and both
// together as not ranked.
test.each<[Level, string[], string]>([
  ['CM2', ['Examen blanc 1'], "En fin d'année"], // the second one is still to come
  ['CM2', ['Examen blanc 1', 'Examen blanc 2'], 'Non classée : sans examen blanc'],
  ['CM1', ['Composition de passage'], 'Non classée : sans composition de passage'],
])('in %s, who missed %j of those that are written reads of the rank « %s »', (level, finals, rank) => {
  // A first sample is built just to learn the pupil's id, which the filter of the second one
  // needs. This relies on both samples giving the same ids.
  const [{ student_id }] = sampleResults(level, 3).snapshot.eleves as [{ student_id: string }];
  const { snapshot, head, calculator } = sampleResults(level, 3, {
    keeps: (mark) => isFirst(mark) || (mark.student_id !== student_id && written(...finals)(mark)),
  });
  const pupil = { ...snapshot.eleves.find((one) => one.student_id === student_id)!, sexe: 'F' };
  // `notRanked` takes the sex from `transcript.eleve`, not from `pupil`; without this replacement,
  // `Non classée` would depend on the sample pupil's own sex.
  const transcript = { ...calculator.transcript(student_id)!, eleve: pupil };
  expect(transcriptTexts({ head, pupil, transcript }).summary.at(-1)).toEqual(['Rang annuel', rank]);
});

// These cases guard against a notice that asks for too much. A pupil whose first marks are in
// Composition 3 is not told of the earlier ones that classmates wrote, whereas in the table above
// a mark of October shows that the pupil was already there. Only the card without marks has a
// text, and it says that there is no average at all.
test.each<[string, (mark: Mark, isOwn: boolean) => boolean, string | undefined]>([
  ['one whole composition', isFirst, undefined],
  ['no mark', () => false, 'Moyenne non calculable : les notes ne sont pas encore saisies.'],
  [
    'a composition in which a subject was not asked',
    (mark) => isFirst(mark) && mark.discipline !== 'Dictee',
    undefined,
  ],
  [
    'all marks since January, when the pupil came',
    (mark, isOwn) => mark.type_evaluation === 'Composition 3' || (!isOwn && isFirst(mark)),
    undefined,
  ],
  [
    'all marks since March, when the pupil came to a class that has none of December',
    (mark, isOwn) => mark.type_evaluation === 'Composition 3' || (!isOwn && written('Composition 2')(mark)),
    undefined,
  ],
  [
    'a gap in November, whose marks count in no average of the year',
    (mark, isOwn) =>
      isFirst(mark) || (mark.type_evaluation.endsWith('Novembre') && !(isOwn && mark.discipline === 'Dictee')),
    undefined,
  ],
])('a report card that asks for no mark, with %s', (_, isGiven, notice) => {
  expect(noticeOf('CM1', isGiven)).toBe(notice);
});

/**
 * The id comes from a throwaway sample, so that `isOwn` can be worked out while the second one is
 * being filtered. An undefined result means that the card carries no notice.
 */
function noticeOf(level: Level, isGiven: (mark: Mark, isOwn: boolean) => boolean) {
  const [{ student_id }] = sampleResults(level, 3).snapshot.eleves as [{ student_id: string }];
  const { snapshot, head, calculator } = sampleResults(level, 3, {
    keeps: (mark) => isGiven(mark, mark.student_id === student_id),
  });
  const pupil = snapshot.eleves.find((one) => one.student_id === student_id);
  return transcriptTexts({ head, pupil: pupil!, transcript: calculator.transcript(student_id)! }).incomplete;
}
