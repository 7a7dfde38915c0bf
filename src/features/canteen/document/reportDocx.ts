/*
 * Turns the prepared report into the bytes of a Word file. The figures arrive already counted;
 * here they are only formatted, laid out and put in page order. Every piece of the body is a
 * string of WordprocessingML, built by two helpers that fix the look of paragraphs and tables, and
 * the finished list is wrapped into a document and then a package. Page breaks are steered by
 * chaining paragraphs to the next one, which keeps titles with their tables and short tables
 * whole.
 */
import { frenchMonthName } from '../../../core/days';
import { withDe } from '../../../core/frenchWords';
import { counted } from '../../../core/numbers';
import { buildDocxPackage } from '../../../documents/docx/docxPackage';
import { cell, gridBorders, row, table } from '../../../documents/docx/wordTable';
import { hairParagraph, paragraph, run, wordDocument } from '../../../documents/docx/wordXml';
import { formatCanteenNumber, formatUnitWeight } from '../report/figures';
import type { CanteenExportStockRow, CanteenReportExport } from '../report/reportExport';
import { directionContact, reportTitle, signatures } from './officialForm';

/** The month's report as a Word file, to be corrected by hand. */
export function writeCanteenReportDocx(report: CanteenReportExport): Uint8Array<ArrayBuffer> {
  const { header, receptionMonth } = report;
  // `receptionMonth` may be empty; the title then ends at "mois", with no trailing space, because
  // the space belongs to the optional part.
  const delivered = `Tableau 3 : Denrées reçues durant le mois${receptionMonth && ` ${withDe(receptionMonth)}`}`;
  const eaten = `Tableau 4 : Consommation durant le mois ${withDe(frenchMonthName(report.monthKey))}`;
  // The order of this list is the order on the page. Column widths add up to 10466 in every table,
  // what an A4 page of 11906 leaves between two margins of 720, so a column made wider has to be
  // paid for by another.
  const body = [
    docxParagraph("MINISTÈRE DE L'ÉDUCATION NATIONALE, DE L'ALPHABÉTISATION ET DE L'ENSEIGNEMENT TECHNIQUE", {
      size: 16,
      bold: true,
      after: 0,
    }),
    docxParagraph(`DIRECTION DES CANTINES SCOLAIRES · PIP/CS - PROJET 3358/02 · ${directionContact.replace(' - ', ' · ')}`, { size: 16, after: 120 }), // prettier-ignore
    docxParagraph(reportTitle, { before: 120, after: 60, align: 'center', size: 30, bold: true }),
    docxParagraph(report.monthLabel, { after: 160, align: 'center', size: 24, bold: true }),
    docxTable(
      [2200, 3033, 2200, 3033],
      ['Source de financement', 'DRENAET', 'MR/PC', 'IEPP'],
      [[header.source, header.drena, header.mrpc, header.iepp]],
    ),
    docxParagraph(`École : ${header.ecole}`, { before: 80, after: 120 }),
    ...contributions(report),
    ...docxStockTable(`Tableau 2 : État des stocks au ${report.stockDateLabel}`, report.openingStock),
    ...docxStockTable(delivered, report.receivedStock),
    ...docxStockTable(eaten, report.consumedStock),
    ...docxStockTable('Tableau 5 : État des stocks à la fin du mois', report.closingStock),
    docxParagraph(
      `Plats : poisson ${counted(report.fishDays, 'jour')} (${formatCanteenNumber(report.fishKg)} kg, ${formatCanteenNumber(report.fishBoxes)} boîtes) ; ` +
        `haricot ${counted(report.beanDays, 'jour')} (${formatCanteenNumber(report.beanKg)} kg).`,
      { before: 100, size: 16, italic: true, keepWithNext: true },
    ),
    // four empty lines, to sign on
    docxTable([3488, 3490, 3488], signatures, [['\n\n\n', '', '']], true),
    hairParagraph,
  ];
  return buildDocxPackage(wordDocument(body, { margin: 720, headerDistance: 360 }), { size: 20 });
}

/**
 * Table 1, its totals and the sentence with the sum paid. The tiny empty paragraph between the two
 * tables is needed: Word joins tables that follow each other directly into one.
 */
function contributions(report: CanteenReportExport): string[] {
  const { days, schoolDays, canteenDays, mealsServed, fundsTotal } = report;
  // Formatted once for both the totals table and the sentence below it, so the two cannot differ.
  const funds = formatCanteenNumber(fundsTotal);
  return [
    docxParagraph('Tableau 1 : État des contributions financières communautaires', tableTitle(120)),
    docxTable(
      [1900, 1900, 2100, 2100, 2466],
      ["Date de l'école", 'Date de la cantine', 'Plat du jour', 'Rationnaires (T)', 'Total CFC (F)'],
      days.map((day) => [
        day.schoolDate,
        day.canteenDate,
        day.dish,
        formatCanteenNumber(day.rationnaires),
        formatCanteenNumber(day.contribution),
      ]),
    ),
    docxParagraph('', { after: 0, size: 8 }),
    docxTable(
      [2616, 2616, 2616, 2618],
      ['Jours de fonctionnement école', 'Jours de fonctionnement cantine', 'Total des repas servis', 'Total fonds (F)'],
      [[String(schoolDays), String(canteenDays), formatCanteenNumber(mealsServed), funds]],
    ),
    docxParagraph(`Somme versée à l'IEP : ${funds} F (${report.fundsInWords})`, { before: 100, after: 60, bold: true }),
  ];
}

/**
 * Title and table of one stock state, used for tables 2 to 5 so that their columns line up. The
 * table is asked for whole, and as its title is tied to it too, both move to the next page
 * together when they do not fit.
 */
const docxStockTable = (title: string, rows: readonly CanteenExportStockRow[]): string[] => [
  docxParagraph(title, tableTitle(200)),
  docxTable(
    [2466, 2000, 2000, 2000, 2000],
    ['Denrées', 'Poids unit. (kg)', 'Emballage', 'Nbre de colis', 'Poids total (kg)'],
    rows.map(({ label, unitWeight, packaging, parcels, totalWeight }) => [
      label,
      formatUnitWeight(unitWeight),
      packaging,
      formatCanteenNumber(parcels),
      formatCanteenNumber(totalWeight),
    ]),
    true,
  ),
];
/**
 * Only the space above varies. `keepWithNext` prevents a title from being left alone at the foot
 * of a page.
 */
const tableTitle = (before: number) => ({ before, after: 80, size: 22, bold: true, keepWithNext: true });

/**
 * Every field may be left out; `docxParagraph` holds the defaults, such as size 20 and 40 after
 * the paragraph.
 */
interface Look {
  before?: number;
  after?: number;
  align?: 'left' | 'center';
  bold?: boolean;
  italic?: boolean;
  size?: number;
  /**
   * Holds the paragraph on the same page as the one that follows.
   */
  keepWithNext?: boolean;
}
/**
 * `markSize` gives the invisible paragraph mark the size of the text. Without it an empty
 * paragraph, such as the spacer of size 8, would take its height from the document's default size.
 */
function docxParagraph(text: string, look: Look = {}): string {
  const { before = 0, after = 40, align = 'left', bold, italic, size = 20, keepWithNext } = look;
  return paragraph(run(text, { size, bold, italic }), { before, after, align, keepWithNext, markSize: size });
}

/** `whole`: on one page. */
function docxTable(
  widths: readonly number[],
  headings: readonly string[],
  rows: readonly (readonly string[])[],
  whole = false,
): string {
  // Widths are matched to texts by position, so `widths` needs an entry for each text. Left out,
  // `keepWithNext` follows `whole`, which is how the heading row is tied to the first row of data.
  const cells = (texts: readonly string[], heading: boolean, keepWithNext = whole) =>
    texts.map((text, index) =>
      cell(
        widths[index]!,
        docxParagraph(text, {
          ...{ after: 0, size: 18, bold: heading, align: index === 0 ? 'left' : 'center', keepWithNext },
        }),
        { fill: heading ? 'E7E6E6' : undefined, margins: { top: 50, left: 90, bottom: 50, right: 90 } },
      ),
    );
  // In a whole table each row but the last is chained to the next: of six rows, the first five.
  // Chaining the last as well would tie the table to whatever comes after it. The table of days is
  // not whole, as it may be longer than the space left on its page.
  return table(
    widths,
    [
      row(cells(headings, true), { header: true }),
      ...rows.map((texts, index) => row(cells(texts, false, whole && index < rows.length - 1))),
    ],
    {
      borders: gridBorders({ size: 4, colour: '444444' }),
    },
  );
}
