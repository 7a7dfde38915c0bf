/*
 * Builds the same report as PDF and as Word through the real document builders, reads the files
 * back and checks their text and structure. The report has three sections on papers of their own:
 * a short one, one of 60 rows that runs over several pages, and one without a name. A last test
 * covers file names.
 */
import { expect, test } from 'vitest';
import { documents } from '../../../../testing/documents';
import { readOfficeFile } from '../../../../testing/officeFile';
import { readPdf } from '../../../../testing/readPdf';
import { kindergartenFileName } from './exportKindergartenDocument';
import type { KindergartenTableDocument } from './tableDocument';

const section = (name: string, count = 1) => ({
  name,
  columns: [
    { title: 'Discipline', share: 2.6 },
    { title: 'Ce qui a été observé', share: 7.4 },
    { title: 'Appréciation', share: 2.6 },
    { title: 'Date', share: 1.8 },
  ],
  rows: Array.from({ length: count }, () => ['Français', 'Raconte\nAide : images & <mots>', 'Acquis', '05/10/26']),
});
/**
 * The blank iepp and the empty teacher are there to show that unknown values get no line in the
 * head, and the nameless director to get dots in place of a name.
 */
const report: KindergartenTableDocument = {
  title: 'Bilan des observations',
  subtitle: 'Maternelle · GS',
  drena: 'Abidjan 1',
  iepp: '  ',
  school: 'EPP Cocody 3',
  className: 'GS A',
  schoolYear: '2026-2027',
  teacher: '',
  sections: [section('KONÉ Awa'), section('YAO Ali', 60), section('')],
  signatories: [
    { title: 'La maîtresse', name: 'KOFFI Aya' },
    { title: 'Le directeur', name: '' },
  ],
  sectionPerPage: true,
};
const dots = '.'.repeat(30);
const signed = `La maîtresse KOFFI Aya Le directeur ${dots}`;

test('a signed PDF: each pupil has a paper with head and title', async () => {
  const { pages, info } = await readPdf(await documents.build('kindergartenPdf', report));
  const texts = pages.map(({ text }) => text);
  expect(info).toMatchObject({ Title: 'Bilan des observations', Creator: 'Le Marelune' });
  expect(texts[0]).toContain('École : EPP Cocody 3 Classe : GS A');
  expect(texts[0]).not.toMatch(/IEPP|Enseignant/);
  expect(texts.filter((text) => text.includes(signed))).toHaveLength(3);
  // First pages of the three papers. The space before Discipline is optional because the section
  // without a name leaves only one.
  for (const [page, name] of [
    [0, 'KONÉ Awa'],
    [1, 'YAO Ali'],
    [texts.length - 1, ''],
  ] as const)
    expect(texts[page]).toMatch(
      new RegExp(`EPP Cocody 3 .*BILAN DES OBSERVATIONS Maternelle · GS ${name} ?Discipline`),
    );
  expect(texts[2]).toMatch(/^Discipline/); // the heading of a table that goes on
  expect(texts[2]).toContain('YAO Ali · 2/');
  // Pages are counted within a paper: the last one has a single page, whatever came before it.
  expect(texts.at(-1)).toContain('1/1');

  const together = { ...report, sectionPerPage: false, sections: [section('A'), section('B')] };
  const whole = await readPdf(await documents.build('kindergartenPdf', together));
  // Two pieces mean that the signatures occur once, for both sections together.
  expect(whole.pages[0]!.text.split(signed)).toHaveLength(2);
});

test('the same for Word', async () => {
  const read = async (document: KindergartenTableDocument) =>
    readOfficeFile(await documents.build('kindergartenDocx', document)).get('word/document.xml')!;
  const word = await read(report);
  const tables = [...word.getElementsByTagName('w:tbl')];
  // For each of the three sections a head, the table itself and the signatures, the first and last
  // being tables as well.
  expect(tables).toHaveLength(3 + 3 + 3);
  expect(word.documentElement.textContent.split('BILAN DES OBSERVATIONS')).toHaveLength(1 + 3);
  const widths = [...tables[1]!.getElementsByTagName('w:gridCol')].map((column) => column.getAttribute('w:w'));
  // The shares add up to 14.4 and the page leaves 11906 - 2 × 567 = 10772, so 2.6 / 14.4 gives
  // 1944.9, cut to 1944. Table 0 is the head, hence index 1.
  expect(widths).toEqual(['1944', '5535', '1944', '1346']);
  expect(tables[1]!.textContent).toContain('Aide : images & <mots>');
  // The first paper needs no break before it, so three papers have two.
  expect(word.getElementsByTagName('w:pageBreakBefore')).toHaveLength(2);
  expect(word.documentElement.textContent).toContain(dots);

  const unsigned = await read({ ...report, signatories: [], landscape: true });
  expect(unsigned.getElementsByTagName('w:tbl')).toHaveLength(3 + 3);
});

test('a file is named without what phones refuse', () => {
  expect(kindergartenFileName("Bilan_N'Guessan  Élodie__Ama", 'pdf')).toBe('Bilan_N_Guessan_Élodie_Ama.pdf');
});
