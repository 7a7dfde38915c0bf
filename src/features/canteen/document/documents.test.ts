/*
 * Builds the canteen report in its three formats, workbook, Word file and PDF, and reads each file
 * back to compare what a user would see. All start from the same example month, passed through the
 * real export step, with only the tested fields replaced. The cell addresses and page coordinates
 * are part of what is checked: the form's places must hold while the number of days varies.
 */
import { expect, test } from 'vitest';
import { documents } from '../../../../testing/documents';
import { readOfficeFile } from '../../../../testing/officeFile';
import { readPdf } from '../../../../testing/readPdf';
import { addDays } from '../../../core/days';
import type { CanteenMonth, CanteenReportHeader } from '../report/canteenReport';
import { exampleCanteenReport, exampleMonth } from '../report/exampleReport';
import { buildCanteenReportExport } from '../report/reportExport';

/**
 * The overrides are merged one level deep: a given `jours` replaces the whole list of days, and
 * fields not named keep their example values.
 */
function november(month: Partial<CanteenMonth> = {}, header: Partial<CanteenReportHeader> = {}) {
  const report = exampleCanteenReport();
  return buildCanteenReportExport({
    ...report,
    header: { ...report.header, ...header },
    months: { [exampleMonth]: { ...report.months[exampleMonth]!, ...month } },
  });
}
/**
 * Consecutive dates from 1 November, weekends included, as only the number of rows matters; 28 is
 * the largest count used and stays within the month.
 */
const days = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ date: addDays('2026-11-01', index), t: 380 }));

/**
 * Looks cells up by address in the first sheet. A cell that is absent or holds no value gives
 * `undefined`, while one with an empty text gives `''`; the tests below rely on that difference.
 */
async function workbook(report: ReturnType<typeof november>) {
  const file = readOfficeFile(await documents.build('canteenReportXlsx', report));
  const sheet = file.get('xl/worksheets/sheet1.xml')!;
  return {
    merges: [...sheet.querySelectorAll('mergeCell')].map((merge) => merge.getAttribute('ref')),
    value: (ref: string) => sheet.querySelector(`c[r="${ref}"]`)?.querySelector('v, t')?.textContent,
    formula: (ref: string) => sheet.querySelector(`c[r="${ref}"] f`)?.textContent,
  };
}

test('the workbook shows what the phone has counted, and counts on', async () => {
  // The name carries characters that XML must escape and a control character that XML 1.0 forbids.
  // The former have to come back unchanged, the latter has to be gone.
  const { value, formula, merges } = await workbook(november({}, { ecole: 'EPP "Riz & Co"\u0007' }));
  expect(merges).toHaveLength(12);
  expect(value('B13')).toBe('EPP "Riz & Co"');
  // Monday without canteen, Tuesday with it
  expect(['A18', 'B18', 'C18', 'D18', 'E18'].map(value)).toEqual(['46328', 'x', undefined, undefined, '']);
  // Dates are stored as serial day numbers: 46329 is 3 November 2026. The 190 meals bring 1900
  // francs, 10 for each.
  expect(['A19', 'B19', 'C19', 'D19', 'E19'].map(value)).toEqual(['46329', '46329', 'Haricot', '190', '1900']);
  expect(formula('B19')).toBe('IF(A19="","",IF(N(D19)>0,A19,"x"))');
  expect(formula('E19')).toBe(`IF(N(D19)>0,ROUND(D19*'Paramètres'!$B$2*'Paramètres'!$B$3/100,0),"")`);
  // Twelve canteen days of 190 meals make 2280 meals, and at 10 francs 22800.
  expect(['A42', 'B42', 'D42', 'E42'].map(value)).toEqual(['17', '12', '2280', '22800']);
  // The sum spans rows 18 to 40, the 23 day rows the form has at least, although only 17 are
  // filled.
  expect(formula('E42')).toBe('SUM(E18:E40)');
  expect(value('A45')).toBe('En lettres : vingt-deux mille huit cents francs CFA');
  // 513 kg of rice in units of 50 kg are 10.26 parcels.
  expect(['G45', 'J45', 'K45', 'K16'].map(value)).toEqual(['Riz', '10.26', '513', '46326']);
  expect(formula('K45')).toBe('IF(COUNT(K18,K27,K36)=0,"",ROUND(N(K18)+N(K27)-N(K36),2))');
  expect(value('G25')).toBe('Tableau 3 : Denrées reçues durant le mois (octobre)');
});

test('what stands below the days moves down with them, the stocks stay', async () => {
  const empty = await workbook(november({ jours: [], recu: '' }));
  expect(['A41', 'A44', 'A53'].map(empty.value)).toEqual([
    'Jours école',
    "SOMME VERSÉE À L'IEP :",
    'Signature du Directeur',
  ]);
  // Without a month of reception the title ends before the bracket.
  expect(empty.value('G25')).toBe('Tableau 3 : Denrées reçues durant le mois');
  // 28 days are five more than the 23 rows of the form, so the count of school days moves from A42
  // to A47. The signatures go down by one row only, from 53 to 54.
  const long = await workbook(november({ jours: days(28) }));
  expect(['A47', 'A54', 'G43'].map(long.value)).toEqual([
    '28',
    'Signature du Directeur',
    'Tableau 5 : État des stocks à la fin du mois',
  ]);
});

test('the Word file', async () => {
  // The line break in the name becomes an element without text, which is why the cell reads
  // `Adzopénord` below.
  const report = november({}, { drena: 'Adzopé\nnord' });
  const file = readOfficeFile(await documents.build('canteenReportDocx', report));
  // Each row becomes one text with its cells joined by `|`, so an empty cell shows as two bars
  // side by side.
  const tables = [...file.get('word/document.xml')!.getElementsByTagName('w:tbl')].map((table) =>
    [...table.getElementsByTagName('w:tr')].map((row) =>
      [...row.getElementsByTagName('w:tc')].map((cell) => cell.textContent).join('|'),
    ),
  );
  // The header, the days, their totals, four stock tables and the signatures.
  expect(tables).toHaveLength(8);
  expect(tables[0]![1]).toBe('GVT|Adzopénord||');
  expect(tables[1]!.slice(1, 3)).toEqual(['02/11|x|||', '03/11|03/11|Haricot|190|1\u00a0900']);
  expect(tables[2]![1]).toBe('17|12|2\u00a0280|22\u00a0800');
  // The closing stock, with parcels rounded to two decimals: 34,2 kg of oil at 25 kg each is
  // 1,368, shown as 1,37.
  expect(tables[6]!.slice(1)).toEqual([
    'Riz|50|Sac|10,26|513',
    'Huile|25|Bidon|1,37|34,2',
    'Poisson|6,25|Carton|1,25|7,8',
    'TSP||||',
    'Pois cassé|50|Sac|1,13|56,6',
    'Sel||||',
  ]);
});

// One count lies below the 23 rows that the form has at least, the other above, so both padding
// and squeezing have to leave the totals and signatures in place.
test.each([20, 26])('the printed form keeps its places with %d days', async (count) => {
  const school = 'École primaire publique Nanguy Abrogoua de la rive gauche du fleuve Comoé';
  const { pages, info } = await readPdf(
    await documents.build('canteenReportPdf', november({ jours: days(count) }, { ecole: school })),
  );
  expect(info['Title']).toBe('Rapport mensuel sur les stocks de vivres NOVEMBRE 2026 (EXEMPLE)');
  expect(pages).toHaveLength(1);
  const find = (text: string) => pages[0]!.texts.find((one) => one.text === text)!;
  expect(find('Jours école').y).toBeGreaterThan(527);
  expect(find('Jours école').y).toBeLessThan(549);
  expect(find('Signature du Gérant').y).toBeGreaterThan(770);
  // A long school name has to be fitted into its field instead of running over the next one.
  expect(find(school).width).toBeLessThan(195);
  // what is missing stands out by its weight
  const below = pages[0]!.texts.filter(({ text }) => /^-\d/.test(text));
  // Without this the loop below would pass on a page that has no negative figure at all.
  expect(below.length).toBeGreaterThan(0);
  // Negative figures are bold to the right of x = 515 and only there; further left they keep the
  // normal weight.
  for (const { font, x } of below) expect(font.includes('Bold')).toBe(x > 515);
});
