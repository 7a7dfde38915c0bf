/*
 * Builds the printed class documents from sample results and reads them back, PDF files as page
 * texts with positions and Word files as XML. `sampleResults` supplies the head, the pupils and a
 * calculator; the calculator's output goes into `documents.build` under the name of a document.
 * The tests thus cover the path from marks to paper: page counts, missing marks, totals that
 * changed, and which texts stand together.
 */
import { expect, test } from 'vitest';
import { documents } from '../../../testing/documents';
import { readOfficeFile } from '../../../testing/officeFile';
import { readPdf } from '../../../testing/readPdf';
import { sampleResults } from '../../../testing/sampleResults';
import type { CardsPerSheet } from './documentData';
import { formatMarkShort } from './resultTexts';
import { indicators } from './statisticsPdf';
import { transcriptTexts } from './transcriptData';

/**
 * One very long name and one empty name, so that the signature blocks are laid out with both
 * extremes.
 */
const four = [
  { role: 'maitre', title: 'La maîtresse', name: 'KONÉ Awa' },
  { role: 'directeur', title: 'Le directeur', name: 'TRAORÉ Moussa' },
  { role: 'conseiller', title: 'Le conseiller pédagogique', name: 'KOUADIO-N’GUESSAN Aya Marie-Emmanuelle' },
  { role: 'inspecteur', title: "L'inspectrice", name: '' },
] as const;

// Twelve pupils already need a second page, since the statistics and signatures take room after
// the table and must not stand there without pupils.
test.each([
  ['CM1', 1, 1],
  ['CM1', 12, 2],
  ['CP2', 45, 3],
  ['CM2', 70, 4],
] as const)(
  'the results of %s with %i pupils: %i pages, the last pupils beside the statistics',
  async (level, count, pages) => {
    const { head, snapshot, calculator } = sampleResults(level, count);
    const results = calculator.evaluation('Composition 1')!;
    const data = { head: { ...head, signatories: four }, results, order: 'rang' } as const;
    const read = (await readPdf(await documents.build('evaluationPdf', data))).pages;
    expect(read).toHaveLength(pages);
    const last = read.at(-1)!;
    expect(last.text).toContain('Statistiques générales de la classe');
    // The table is in rank order, so the three highest ranks are its final rows. A pupil without a
    // rank counts as 999 and is thus taken among the last. `toSorted` leaves the results
    // themselves in their order.
    const worst = results.eleves
      .toSorted((one, other) => (other.rang?.rang ?? 999) - (one.rang?.rang ?? 999))
      .slice(0, 3);
    for (const { nom } of worst) expect(last.text).toContain(nom);
    const all = read.map(({ text }) => text).join(' ');
    // Looks through the pages together: splitting the table before its last rows must not lose a
    // pupil.
    for (const { nom, prenoms } of snapshot.eleves) expect(all).toContain(`${nom} ${prenoms}`);
    // No text may have a `y` within 10 points of the page height; 10 is also the margin of this
    // page.
    for (const { texts, height } of read) expect(Math.max(...texts.map(({ y }) => y))).toBeLessThan(height - 10);
  },
);

// Five pupils leave a remainder for two and for four per sheet: 5 / 2 gives 3 sheets and 5 / 4
// gives 2, each time with a single card on the last. Two per sheet is the landscape case.
test.each([
  [1, 5, [595, 842], 1],
  [2, 3, [842, 595], 1],
  [4, 2, [595, 842], 1],
] as const)('%i report cards per sheet: five pupils take %i sheets', async (perSheet, sheets, size, onLast) => {
  const { head, snapshot, calculator } = sampleResults('CP2', 5);
  const cards = snapshot.eleves.map((pupil) => ({ pupil, transcript: calculator.transcript(pupil.student_id)! }));
  const { pages } = await readPdf(await documents.build('reportCardsPdf', { head, cards, perSheet }));
  expect(pages).toHaveLength(sheets);
  // A4 measures are fractions of a point, so they are rounded before comparing.
  expect([pages[0]!.width, pages[0]!.height].map(Math.round)).toEqual(size);
  expect(pages.at(-1)!.text.match(/RELEVÉ DE NOTES/g)).toHaveLength(onLast);
  expect(pages.at(-1)!.text).toContain(cards[4]!.pupil.matricule ?? cards[4]!.pupil.nom);
});

test('no cards and three per sheet are refused', async () => {
  const { head } = sampleResults('CM1', 1);
  await expect(documents.build('reportCardsPdf', { head, cards: [], perSheet: 1 })).rejects.toThrow(
    'Aucun bulletin à imprimer.',
  );
  // Both faults are present here, no cards and an unplanned number, and the message expected is
  // that of the number: it is checked first. The cast is needed because `CardsPerSheet` does not
  // admit 3.
  await expect(
    documents.build('reportCardsPdf', { head, cards: [], perSheet: 3 as unknown as CardsPerSheet }),
  ).rejects.toThrow('nombre de bulletins par feuille non prévu');
});

test('where marks are missing the table of the class says what a total is out of, and the parents see a dash', async () => {
  const month = 'Composition mensuelle - Mars';
  let given = 0;
  // Keeps the marks of one month, and of its dictations only the fourth. The counter rises only
  // for dictations of that month, because `&&` and `||` stop before it for other marks; so the
  // order of these conditions matters.
  const { head, snapshot, calculator } = sampleResults('CM1', 4, {
    keeps: (mark) => mark.type_evaluation === month && (mark.discipline !== 'Dictee' || ++given === 4),
  });
  // The second pupil is one of those left without a dictation, which is why the sheet for the
  // parents shows a dash.
  const data = { head, results: calculator.evaluation(month)!, pupilId: snapshot.eleves[1]!.student_id };
  const table = await documents.build('evaluationPdf', { ...data, order: 'rang' });
  expect((await readPdf(table)).pages[0]!.text).toContain(`${formatMarkShort(data.results.eleves[0]!.total)}/150 `);
  const { text } = (await readPdf(await documents.build('pupilResultPdf', data))).pages[0]!;
  const word = readOfficeFile(await documents.build('pupilResultDocx', data)).get('word/document.xml')!;
  // Spaces are removed from both texts, since line breaks and cells space words differently in PDF
  // and Word. `Dictée-20` is therefore three neighbouring cells: the subject, the dash for the
  // mark and what it is out of.
  for (const read of [text.replaceAll(' ', ''), word.documentElement.textContent.replaceAll(' ', '')])
    for (const part of ['Dictée-20', '(incomplète)', 'noncomptéedanslamoyennegénérale', 'Visadesparents'])
      expect(read).toContain(part);
});

test('a class that changes a total afterwards prints the table of that day, and its year with each mark out of its own', async () => {
  // The class now has dictation out of 40, while the marks of the evaluation were given out of 20.
  // The evaluation must keep 20; the year puts 40 in the heading and writes `/20` behind the mark.
  const { head, snapshot, calculator } = sampleResults('CM1', 2, {
    custom: {
      compositions: { Dictee: 40, 'Exploitation de texte': 50 },
    },
    keeps: ({ discipline }) => ['Dictee', 'Exploitation de texte'].includes(discipline),
  });
  const [pupil] = snapshot.eleves;
  const results = calculator.evaluation('Composition 1')!;
  const { Dictee: mark } = results.eleves[0]!.notes;
  const table = await documents.build('evaluationPdf', { head, results, order: 'alphabetique' });
  const { text } = (await readPdf(table)).pages[0]!;
  for (const part of ['Dictée (/20)', ` ${formatMarkShort(mark)} `]) expect(text).toContain(part);
  const word = await documents.build('pupilResultDocx', { head, results, pupilId: pupil!.student_id });
  const cells = [...readOfficeFile(word).get('word/document.xml')!.getElementsByTagName('w:tc')].map(
    ({ textContent }) => textContent,
  );
  // The first three cells are the headings, then come rows of three. `cells[7]` and `cells[10]`
  // repeat what was read, so this compares only the dictation mark, the names and the totals,
  // where 20 + 50 = 70.
  expect(cells.slice(3, 12)).toEqual([
    ...['Dictée', formatMarkShort(mark), '20'],
    ...['Exploitation de texte', cells[7], '50'],
    ...['Total', cells[10], '70'],
  ]);
  const year = transcriptTexts({ head, pupil: pupil!, transcript: calculator.transcript(pupil!.student_id)! });
  expect(year.subjects[0]).toMatchObject({
    name: 'Dictée (/40)',
    marks: expect.arrayContaining([`${formatMarkShort(mark)}/20`]),
  });
});

// The first pattern keeps compositions 2 and 3 and the `passage` one, so composition 1 is a gap
// before them. The second keeps 1 and 2, where nothing is missing before the last one held.
test.each([
  [/ [23]$|passage/, true],
  [/ [12]$/, false], // the others are still to come
])('the year of a class with the compositions %o says whether the first one is missing', async (kept, isMissing) => {
  const { head, snapshot, calculator } = sampleResults('CM1', 3, {
    keeps: ({ type_evaluation }) => kept.test(type_evaluation),
  });
  const data = { head, statistics: calculator.statistics(), pupils: snapshot.eleves, order: 'rang' } as const;
  const { text } = (await readPdf(await documents.build('synthesisPdf', data))).pages[0]!;
  const word = readOfficeFile(await documents.build('synthesisDocx', data)).get('word/document.xml')!;
  // Takes the sentence up to its first full stop. Where it is absent, `exec` gives null and the
  // optional access turns that into undefined, which is what the second case expects.
  for (const read of [text, word.documentElement.textContent])
    expect(/Moyenne calculée.*?\./.exec(read)?.[0]).toBe(
      isMissing ? 'Moyenne calculée sans la Composition 1.' : undefined,
    );
});

test('Word files open, and lie as their tables need it', async () => {
  const { head, snapshot, calculator } = sampleResults('CP2', 66);
  const signed = { ...head, signatories: four };
  const [pupil] = snapshot.eleves;
  const transcript = calculator.transcript(pupil!.student_id)!;
  const results = calculator.evaluation('Composition 1')!;
  const files = [
    await documents.build('transcriptDocx', { head: signed, pupil: pupil!, transcript }),
    await documents.build('evaluationDocx', { head: signed, results, order: 'alphabetique' }),
    await documents.build('synthesisDocx', {
      head: signed,
      statistics: calculator.statistics(),
      pupils: snapshot.eleves,
      order: 'rang',
    }),
  ].map((bytes) => readOfficeFile(bytes).get('word/document.xml')!);
  const widths = files.map((file) => file.getElementsByTagName('w:pgSz')[0]!.getAttribute('w:w'));
  // Page widths in twentieths of a point: 11906 is A4 upright, for the single transcript, and
  // 16838 is A4 on its side, for the two class tables.
  expect(widths).toEqual(['11906', '16838', '16838']);
  expect(files[0]!.documentElement.textContent).toContain('Visa des parents');
  // the table of the class, then two rows of two signatures
  expect(files[2]!.getElementsByTagName('w:tbl')).toHaveLength(3);
  // What follows each of the first two tables is the paragraph before the next one. `keepNext`
  // ties it to that table, so a page break cannot fall there.
  const between = [...files[2]!.getElementsByTagName('w:tbl')].slice(0, 2).map((table) => table.nextElementSibling!);
  for (const gap of between) expect(gap.getElementsByTagName('w:keepNext'), 'signatures stay together').toHaveLength(1);
});

// A share is given only where there are pupils to divide by: 1 of 3 is 33 %, but 12 of 0 has no
// percentage. `a_recalculer` overrides even the average of 12.5 that is present, and a null count
// becomes a dash.
test.each([
  [{ effectif_avec_moyenne: 1, effectif: 3 }, ['3', '12,50 / 20', '–', '1 sur 3 (33 %)']],
  [{ effectif_avec_moyenne: 12, effectif: 0 }, ['0', '12,50 / 20', '–', '12 sur 0']],
  [{ a_recalculer: true, effectif_avec_moyenne: null }, ['3', 'À recalculer', 'À recalculer', '–']],
])('the indicators of %o', (figures, values) => {
  const { calculator } = sampleResults('CM1', 3);
  // `figures` is spread last so that each case can replace the sample's values.
  const statistics = { ...calculator.statistics(), moyenne_generale: 12.5, meilleure_note: null, ...figures };
  expect(indicators({ statistics, base: 20 }).map(([, value]) => value)).toEqual(values);
});
