/*
 * Builds a workbook of two sheets: the report, with days on the left and four stock tables on the
 * right, and the parameters that its formulas read. Calculated cells get a value from the report
 * as well as a formula. The formulas name cells by fixed letters, rows and sheet name, so moving a
 * column, a table or a parameter means changing the formulas that point to it.
 */
import { addDays } from '../../../core/days';
import { excelSerialDate, XlsxSheetBuilder } from '../../../documents/xlsx/sheetBuilder';
import type { WorkbookStyles } from '../../../documents/xlsx/workbookStyles';
import { buildXlsxPackage } from '../../../documents/xlsx/xlsxPackage';
import { dishCycle } from '../report/canteenMonth';
import type { CanteenExportDay, CanteenExportStockRow, CanteenReportExport } from '../report/reportExport';
import { directionContact, headerLines, leastDayRows, reportTitle, signatures } from './officialForm';

/**
 * The month's report as a workbook that stays live: whoever corrects a number sees contributions, totals and stocks
 * follow.
 */
export function writeCanteenReportXlsx(report: CanteenReportExport): Uint8Array<ArrayBuffer> {
  return buildXlsxPackage([reportSheet(report), parametersSheet(report)], styles);
}

/** Ranks in the workbook's cell formats. */
const look = {
  label: 1,
  title: 2,
  text: 3,
  centred: 4,
  heading: 5,
  name: 6,
  amount: 7,
  day: 8,
  tableTitle: 10,
  small: 11,
  total: 12,
  stockDate: 13,
  strong: 14,
} as const;
const middle = { horizontal: 'center', vertical: 'center' } as const;
/**
 * The ranks in look count cellFormats from zero, so a format put in between shifts those after it.
 * Fonts count from zero too, but fill 2 is the first one listed here, because the file format
 * reserves 0 and 1. Number format 3 is built in; custom ones begin at 164.
 */
const styles: WorkbookStyles = {
  numberFormats: { 164: 'dd/mm', 165: 'dd/mm/yyyy' },
  fonts: [{ size: 10 }, { size: 10, bold: true }, { size: 14, bold: true }, { size: 9, italic: true }],
  fills: ['FFE7E6E6'],
  borders: ['FF444444'],
  cellFormats: [
    {},
    { font: 1 },
    { font: 2, ...middle },
    { border: 1, vertical: 'center', shrink: true },
    { border: 1, ...middle, shrink: true },
    { font: 1, fill: 2, border: 1, ...middle, wrap: true },
    { font: 1, border: 1, vertical: 'center' },
    { numberFormat: 3, border: 1, ...middle },
    { numberFormat: 164, border: 1, ...middle },
    { border: 1, horizontal: 'center', wrap: true },
    { font: 1, fill: 2, border: 1, vertical: 'center' },
    { font: 3 },
    { numberFormat: 3, font: 1, border: 1, ...middle },
    { numberFormat: 165, font: 1, fill: 2, border: 1, ...middle },
    { font: 1, border: 1, ...middle },
  ],
};
/**
 * Column numbers by letter. F is left out, being the narrow gap between days and stocks.
 */
const [A, B, C, D, E, G, H, I, J, K] = [1, 2, 3, 4, 5, 7, 8, 9, 10, 11] as const;
const firstDayRow = 18;

function reportSheet(report: CanteenReportExport): XlsxSheetBuilder {
  const sheet = new XlsxSheetBuilder('Rapport', {
    // the narrow column keeps the days apart from the stocks
    columnWidths: [16, 16, 14, 14, 13, 3, 16, 13, 14, 13, 14],
    rowHeights: { 6: 24, 17: 28 },
    printed: true,
  });
  writeHead(sheet, report);
  const rowCount = Math.max(report.days.length, leastDayRows);
  writeDays(sheet, report, rowCount);
  writeStocks(sheet, report);

  // Both halves must have ended: the fifth stock table starts at row 43, and the amount in words
  // stands at rowCount + 22. Up to 27 day rows give row 53; 31 give row 57.
  const signatureRow = Math.max(rowCount + 26, 53);
  [A, C, G].forEach((column, index) => sheet.putCell(column, signatureRow, signatures[index], look.label));
  const { beans, fish } = dishCycle(report.parameters);
  const note = `Tableau 4 calculé : riz et huile sur tous les repas ; poisson et haricot selon le cycle ${beans} haricot + ${fish} poisson. Poids en kg.`;
  sheet.putCell(A, signatureRow + 3, note, look.small);
  return sheet;
}

function writeHead(sheet: XlsxSheetBuilder, { header, monthLabel }: CanteenReportExport): void {
  [
    "MINISTÈRE DE L'ÉDUCATION NATIONALE, DE L'ALPHABÉTISATION",
    "ET DE L'ENSEIGNEMENT TECHNIQUE",
    'DIRECTION DES CANTINES SCOLAIRES',
    'PIP/CS - PROJET 3358/02',
    directionContact,
  ].forEach((line, index) => sheet.putCell(A, index + 1, line, look.small));
  sheet.putCell(G, 1, "RÉPUBLIQUE DE CÔTE D'IVOIRE", look.label);
  sheet.putCell(G, 2, 'Union - Discipline - Travail', look.small);
  putMerged(sheet, [A, 6, K, 6], reportTitle, look.title);
  sheet.putCell(A, 8, 'Source de financement :', look.label);
  sheet.putCell(C, 8, header.source, look.strong);
  headerLines(header).forEach(([label, value], index) => {
    sheet.putCell(A, 10 + index, label, look.label);
    putMerged(sheet, [B, 10 + index, D, 10 + index], value, look.text);
  });
  sheet.putCell(G, 10, 'MOIS', look.label);
  putMerged(sheet, [H, 10, J, 10], monthLabel, look.strong);
  sheet.putCell(G, 15, 'MOUVEMENTS DES DENRÉES', look.label);
}

function writeDays(sheet: XlsxSheetBuilder, report: CanteenReportExport, rowCount: number): void {
  putMerged(sheet, [A, 16, E, 16], 'Tableau 1 : ÉTAT DES CONTRIBUTIONS FINANCIÈRES COMMUNAUTAIRES', look.tableTitle);
  putHeadings(sheet, A, 17, ["Date de l'école", 'Date de la cantine', 'Plat du jour', 'Rationnaires (T)', 'Total CFC']);
  // Rows beyond the last day get their formulas too, so a day added by hand is calculated like the
  // others.
  for (let index = 0; index < rowCount; index++) writeDay(sheet, firstDayRow + index, report.days[index]);

  const last = firstDayRow + rowCount - 1;
  putHeadings(sheet, A, last + 1, ['Jours école', 'Jours cantine', '', 'Total repas', 'Total fonds']);
  const totals = last + 2;
  // COUNT takes numbers only: a date counts, being a serial number, while an "x" or an empty text
  // does not. That is how column B gives the canteen days.
  sheet.putCell(A, totals, report.schoolDays, look.total, `COUNT(A${firstDayRow}:A${last})`);
  sheet.putCell(B, totals, report.canteenDays, look.total, `COUNT(B${firstDayRow}:B${last})`);
  sheet.putCell(C, totals, '', look.centred);
  sheet.putCell(D, totals, report.mealsServed, look.total, `SUM(D${firstDayRow}:D${last})`);
  sheet.putCell(E, totals, report.fundsTotal, look.total, `SUM(E${firstDayRow}:E${last})`);
  sheet.putCell(A, totals + 2, "SOMME VERSÉE À L'IEP :", look.label);
  sheet.putCell(E, totals + 2, report.fundsTotal, look.total, `E${totals}`);
  putMerged(sheet, [A, totals + 3, E, totals + 3], `En lettres : ${report.fundsInWords}`, look.text);
}

function writeDay(sheet: XlsxSheetBuilder, row: number, day: CanteenExportDay | undefined): void {
  const date = day && excelSerialDate(day.isoDate);
  // The stored values go by the "x" in canteenDate, the formulas by the number of diners.
  const served = day && day.canteenDate !== 'x';
  sheet.putCell(A, row, date, look.day);
  // Three cases, in the value as in the formula: no date gives an empty cell, a date with diners
  // is repeated, a date without them gives "x". N turns an empty or text cell into 0, so the
  // comparison holds.
  sheet.putCell(B, row, served ? date : day && 'x', look.day, `IF(A${row}="","",IF(N(D${row})>0,A${row},"x"))`);
  sheet.putCell(C, row, day?.dish, look.centred);
  sheet.putCell(D, row, day?.rationnaires, look.amount);
  // On the parameters sheet, B2 is the price of a meal and B3 the rate in percent. With a price of
  // 25 and a rate of 50, 12 diners give 12 × 25 × 50 / 100 = 150.
  const contribution = `ROUND(D${row}*'Paramètres'!$B$2*'Paramètres'!$B$3/100,0)`;
  sheet.putCell(E, row, served ? day.contribution : '', look.amount, `IF(N(D${row})>0,${contribution},"")`);
}

function writeStocks(sheet: XlsxSheetBuilder, report: CanteenReportExport): void {
  const { receptionMonth, monthKey } = report;
  const received = `Tableau 3 : Denrées reçues durant le mois${receptionMonth && ` (${receptionMonth})`}`;
  // The tables start nine rows apart: a title, the headings and room for seven foodstuffs. The
  // fifth table's formula counts on the first three having their rows from 18, 27 and 36.
  writeStockBlock(sheet, 16, 'Tableau 2 : État des stocks au :', report.openingStock);
  // The day before the month's first: for 2026-10 it is 30 September 2026. It is written after the
  // block, which puts an empty cell in K16 itself.
  sheet.putCell(K, 16, excelSerialDate(addDays(`${monthKey}-01`, -1)), look.stockDate);
  writeStockBlock(sheet, 25, received, report.receivedStock);
  writeStockBlock(sheet, 34, 'Tableau 4 : Consommation durant le mois', report.consumedStock);
  // opening stock and deliveries, less what was eaten: the same foodstuff stands in the same place of each table
  writeStockBlock(sheet, 43, 'Tableau 5 : État des stocks à la fin du mois', report.closingStock, (index) => {
    // For the first foodstuff these are K18, K27 and K36. With 100, 50 and 120.5 the closing stock
    // is 29.5. A missing figure counts as 0, but with none of the three the cell stays empty.
    const [opening, delivered, eaten] = [18 + index, 27 + index, 36 + index].map((row) => `K${row}`);
    return `IF(COUNT(${opening},${delivered},${eaten})=0,"",ROUND(N(${opening})+N(${delivered})-N(${eaten}),2))`;
  });
}

function writeStockBlock(
  sheet: XlsxSheetBuilder,
  top: number,
  title: string,
  rows: readonly CanteenExportStockRow[],
  totalFormula?: (index: number) => string,
): void {
  putMerged(sheet, [G, top, J, top], title, look.tableTitle);
  // Kept out of the merged title, so that the opening stock can show its date here.
  sheet.putCell(K, top, undefined, look.tableTitle);
  putHeadings(sheet, G, top + 1, ['Denrées', 'Poids Unit.', 'Emballage', 'Nbre de colis', 'Poids Total']);
  rows.forEach(({ label, unitWeight, packaging, parcels, totalWeight }, index) => {
    const row = top + 2 + index;
    // Both cells must hold numbers, and a unit weight of zero gives an empty cell instead of a
    // division by zero. 125 kg in packages of 50 kg give 2.5.
    const count = `IF(AND(ISNUMBER(H${row}),ISNUMBER(K${row})),IF(H${row}>0,ROUND(K${row}/H${row},2),""),"")`;
    sheet.putCell(G, row, label, look.name);
    sheet.putCell(H, row, unitWeight, look.centred);
    sheet.putCell(I, row, packaging, look.centred);
    sheet.putCell(J, row, parcels, look.centred, count);
    sheet.putCell(K, row, totalWeight, look.centred, totalFormula?.(index));
  });
}

function parametersSheet({ parameters }: CanteenReportExport): XlsxSheetBuilder {
  const sheet = new XlsxSheetBuilder('Paramètres', { columnWidths: [38, 12] });
  const { beans, fish } = dishCycle(parameters);
  sheet.putCell(A, 1, 'Paramètres du rapport', look.label);
  // The order matters: the first two lines land in B2 and B3, which the contribution formula
  // reads. A new line belongs after them.
  const lines = [
    ['Prix du repas (FCFA)', parameters.prix],
    ['Taux de contribution (%)', parameters.taux],
    ['Ration riz (kg)', parameters.riz],
    ['Ration huile (kg)', parameters.huile],
    ['Ration poisson (kg)', parameters.poisson],
    ['Ration haricot (kg)', parameters.haricot],
    ["Poids d'une boîte de poisson (kg)", parameters.boite],
    ['Jours de haricot par cycle', beans],
    ['Jours de poisson par cycle', fish],
  ] as const;
  lines.forEach(([label, value], index) => {
    sheet.putCell(A, index + 2, label, look.text);
    sheet.putCell(B, index + 2, value, look.centred);
  });
  return sheet;
}

type Range = [firstColumn: number, firstRow: number, lastColumn: number, lastRow: number];
/**
 * The text goes to the upper left cell, the one whose content a merged range shows.
 */
function putMerged(sheet: XlsxSheetBuilder, range: Range, value: string, style: number): void {
  sheet.mergeRange(...range, style);
  sheet.putCell(range[0], range[1], value, style);
}

const putHeadings = (sheet: XlsxSheetBuilder, column: number, row: number, texts: readonly string[]): void =>
  texts.forEach((text, index) => sheet.putCell(column + index, row, text, look.heading));
