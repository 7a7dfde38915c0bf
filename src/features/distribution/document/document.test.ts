/*
 * Builds sample months, has them written as PDF and Word files, and reads those back to check
 * pages, fonts, grid and signatures. The Word letter sizes are also checked directly, without
 * writing a file.
 */
import { expect, test } from 'vitest';
import { documents } from '../../../../testing/documents';
import { readOfficeFile } from '../../../../testing/officeFile';
import { readPdf } from '../../../../testing/readPdf';
import { sectionsForLevel } from '../sections';
import type { MonthlyDistributionModel } from './printedMonth';
import { columnWidths, fittingSizes } from './docxCellMetrics';

/**
 * The school's name holds `<` and `&` to show that the XML is escaped. Only the first week has
 * dates, and the second signatory has no name, so the blank cases are met too.
 */
function monthOf(level: string, weeks: number, text: (key: string, week: number) => string): MonthlyDistributionModel {
  return {
    level,
    iepp: 'Grand-Bassam 1',
    sector: '',
    school: 'EPP <Plateau> & fils',
    className: level,
    month: 'Octobre',
    schoolYear: '2026 - 2027',
    weeks: Array.from({ length: weeks }, (_, week) => (week ? { from: '', to: '' } : { from: '05/10/26', to: '09/10/26' })), // prettier-ignore
    rows: sectionsForLevel(level, [1]).map((section) => ({
      ...section,
      texts: Array.from({ length: weeks }, (_, week) => text(section.key, week)),
    })),
    signatures: [
      { caption: 'LE TENANT DU COURS', name: 'KOFFI Awa' },
      { caption: 'LA DIRECTRICE', name: '' },
    ],
  };
}
const planned = monthOf('CM1', 4, (key) => (key === 'lecture' ? 'Texte 1 : Le marché\nMCQ p. 12 à lire' : '- Réviser'));
/**
 * Nine repeats in each cell of five narrow columns exceed the page even at the smallest scale.
 */
const tooLong = monthOf('CM1', 5, () => 'Une leçon bien trop longue pour sa colonne étroite. '.repeat(9));

test.each([
  ['planned', planned],
  ['empty', monthOf('CP1', 3, () => '')],
  ['much too long', tooLong],
  ['for one week', monthOf('CE1', 1, () => 'addition/soustraction')],
])('a month %s is one page of PDF with all its texts', async (_, month) => {
  const { pages, info } = await readPdf(await documents.build('distributionPdf', month));
  expect(pages).toHaveLength(1);
  expect(info).toMatchObject({ Title: `Répartition mensuelle – Octobre – ${month.level}` });
  const [page] = pages;
  expect(page!.text).toMatch(/^IEP : Grand-Bassam 1 ÉCOLE : .*2026-2027 DISCIPLINES Du 05\/10\/26 au/);
  expect(page!.text).toMatch(/KOFFI Awa LA DIRECTRICE ……/);
  // How far each text passes the right, bottom or left edge, negative when inside. All must stay
  // more than 15 inside, a little less than the margin of 20.
  const edges = page!.texts.map(({ x, y, width }) => Math.max(x + width - page!.width, y - page!.height, -x));
  expect(Math.max(...edges)).toBeLessThan(-15);
});

test('named lessons and pages of textbooks stand out', async () => {
  const [page] = (await readPdf(await documents.build('distributionPdf', planned))).pages;
  // A text that is not found gives undefined, which fails the comparison as a wrong font would.
  const fontOf = (start: string) => page!.texts.find(({ text }) => text.startsWith(start))?.font;
  expect(['Texte 1', 'MCQ p. 12', 'Réviser'].map(fontOf)).toEqual([
    'MareluneSans-Bold',
    'MareluneSans-Italic',
    'MareluneSans-Regular',
  ]);
});

const attributes = (found: Iterable<Element>, name: string) => [...found].map((one) => Number(one.getAttribute(name)));

// The last list holds the `gridSpan` values found, and a cell of one column has none. Three people
// over five columns take 2, 1 and 2, hence `[2, 2]`; two people under one week take a column each,
// hence an empty list.
test.each<[string, MonthlyDistributionModel, number[], number[]]>([
  ['four weeks', planned, [2950, 2099, 2099, 2099, 2099], [3, 2]],
  ['five weeks', tooLong, [2350, 1799, 1799, 1799, 1799, 1799], [3, 3]],
  [
    'three people over four weeks',
    { ...planned, signatures: [...planned.signatures, { caption: 'L’INSPECTEUR', name: 'YAO' }] },
    [2950, 2099, 2099, 2099, 2099],
    [2, 2],
  ],
  ['two people under one week', monthOf('CE1', 1, () => ''), [2350, 8996], []],
])('the Word file of %s keeps to its grid', async (_, month, columns, spans) => {
  const file = readOfficeFile(await documents.build('distributionDocx', month));
  const document = file.get('word/document.xml')!;
  // Table 0 is the head of the page, so the month's grid is table 1.
  const table = document.getElementsByTagName('w:tbl')[1]!;
  expect(attributes(table.getElementsByTagName('w:gridCol'), 'w:w')).toEqual(columns);
  expect(attributes(table.getElementsByTagName('w:gridSpan'), 'w:val')).toEqual(spans);
  expect(document.documentElement.textContent).toContain('EPP <Plateau> & fils');
});

// Five weeks make six columns, yet four people still sign apart, because the last row takes three
// at most.
test.each([1, 5])('four people sign below the table of %i weeks, whose columns are too narrow', async (weeks) => {
  const month = monthOf('CE1', weeks, () => '');
  const many = { ...month, signatures: [...month.signatures, ...month.signatures] };
  const file = readOfficeFile(await documents.build('distributionDocx', many));
  // The head, the month and the signatures.
  expect(file.get('word/document.xml')!.getElementsByTagName('w:tbl')).toHaveLength(3);
});

test('what never fits Word’s page is written in the smallest letters', () => {
  // The scale ends near 0.475: 235 × 0.475 rounds to 112, while 21 × 0.475 gives 10 and is raised
  // to the floor of 12.
  expect(fittingSizes(tooLong)).toMatchObject({ text: 12, line: 112 });
});

// The last number is the width of the name as a multiple of the letters' height.
test.each([
  ['CE2', 3, 8.667],
  ['CM2', 5, 8.667],
  ['CE2', 4, 8.667],
  ['MS', 3, 9.223],
])('the longest name of a subject stays on its line: %s, %i weeks', (level, weeks, widthOfMathematics) => {
  // Short texts leave room for large letters, the harder case for a long name.
  const month = monthOf(level, weeks, () => 'Le marché');
  // in « Times New Roman » bold; cells have 3 points on each side
  const room = (columnWidths(month).discipline - 120) / 20;
  // Labels are in half-points, hence the division by 2. Three weeks leave 111.5 points, which caps
  // the label at 23, so 11.5 × 8.667 is about 99.7 and fits.
  expect((fittingSizes(month).label / 2) * widthOfMathematics).toBeLessThan(room);
});
