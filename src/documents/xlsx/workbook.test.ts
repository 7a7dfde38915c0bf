/*
 * Builds workbooks from sheets filled in memory, packs them and reads the bytes back as a package
 * of XML parts, so that builder, styles and packaging are checked together. The expectations look
 * at the parsed parts: their order, the cells with their types, the printed titles and the page
 * setup. Dates are checked apart, straight on the serial number.
 */
import { expect, test } from 'vitest';
import { readOfficeFile } from '../../../testing/officeFile';
import { excelSerialDate, XlsxSheetBuilder } from './sheetBuilder';
import { buildXlsxPackage } from './xlsxPackage';

/**
 * Format 1 takes the first own fill, which has rank 2, and the first own border, which has rank 1;
 * format 0 leaves all to the defaults.
 */
const styles = {
  numberFormats: { 164: 'dd/mm' },
  fonts: [{ size: 10 }, { size: 9, italic: true, bold: true }],
  fills: ['FFE7E6E6'],
  borders: ['FF444444'],
  cellFormats: [{}, { numberFormat: 164, font: 1, fill: 2, border: 1, horizontal: 'center', wrap: true }] as const,
};

test('a workbook keeps its texts, its formulas and what they gave on the phone', () => {
  const report = new XlsxSheetBuilder('Rapport', { columnWidths: [16, 12.5], rowHeights: { 2: 24 }, printed: true });
  // Cells are put out of order on purpose: row 3 comes before row 2, and B3 before A3, yet the XML
  // must have them sorted.
  report.putCell(2, 3, 750, 0, "ROUND(A3*'Paramètres'!$B$2,0)");
  report.putCell(1, 3, 2.5, 0);
  // An empty result of a formula still needs a cell of type `str`, unlike an empty cell without
  // formula.
  report.putCell(1, 4, '', 0, 'IF(A3="","",A3)');
  report.putCell(2, 4, NaN, 0);
  // Merging comes before the text of A2: it puts blank styled cells in A2 and B2, and the later
  // `putCell` replaces the first of them.
  report.mergeRange(1, 2, 2, 2, 1);
  report.putCell(1, 2, 'Huile & "riz"\u0007 d’Adzopé', 1);
  const parameters = new XlsxSheetBuilder('Paramètres', { columnWidths: [38, 12] });
  parameters.putCell(2, 2, 300, 0);
  const file = readOfficeFile(buildXlsxPackage([report, parameters], styles));

  expect([...file.keys()]).toEqual([
    '[Content_Types].xml',
    '_rels/.rels',
    'xl/workbook.xml',
    'xl/_rels/workbook.xml.rels',
    'xl/styles.xml',
    'xl/worksheets/sheet1.xml',
    'xl/worksheets/sheet2.xml',
  ]);
  const cells = [...file.get('xl/worksheets/sheet1.xml')!.querySelectorAll('c')].map((cell) => [
    cell.getAttribute('r'),
    cell.getAttribute('t'),
    cell.querySelector('f')?.textContent,
    cell.querySelector('v, t')?.textContent,
  ]);
  // The control character U+0007 is gone from A2, and the NaN of B4 has left a cell without a
  // value.
  expect(cells).toEqual([
    ['A2', 'inlineStr', undefined, 'Huile & "riz" d’Adzopé'],
    ['B2', null, undefined, undefined],
    ['A3', null, undefined, '2.5'],
    ['B3', null, "ROUND(A3*'Paramètres'!$B$2,0)", '750'],
    ['A4', 'str', 'IF(A3="","",A3)', ''],
    ['B4', null, undefined, undefined],
  ]);
});

test('a long table takes several pages, each with its titles', () => {
  const table = new XlsxSheetBuilder("L'année", { columnWidths: [9], printed: true, repeatedRow: 3 });
  const file = readOfficeFile(buildXlsxPackage([new XlsxSheetBuilder('Notes', { columnWidths: [9] }), table], styles));
  const titles = file.get('xl/workbook.xml')!.querySelector('definedName')!;
  // `localSheetId` counts from 0, so the second sheet is 1; the apostrophe in its name is doubled
  // within the quotes.
  expect([titles.getAttribute('localSheetId'), titles.textContent]).toEqual(['1', "'L''année'!$3:$3"]);
  // 0 leaves the number of pages in height free, while the width stays on one page.
  expect(file.get('xl/worksheets/sheet2.xml')!.querySelector('pageSetup')!.getAttribute('fitToHeight')).toBe('0');
});

// Days are counted from 30 December 1899, which is why 1 January 1900 is 2.
test.each([
  ['1900-01-01', 2],
  ['2026-11-30', 46356],
])('%s is day %d of spreadsheets', (day, serial) => {
  expect(excelSerialDate(day)).toBe(serial);
});
