/*
 * Draws the monthly report on a single A4 page at fixed coordinates. Three font faces are loaded,
 * then one Form gathers positioned blocks from the head, the days on the left and the stock tables
 * on the right, and those blocks become the page. Nothing pushes anything else down, so whoever
 * moves or enlarges a part must check its neighbours by hand. The day rows alone change height
 * with the length of the report.
 */
import { capitalizeFirst } from '../../../core/names';
import { frenchMonthName } from '../../../core/days';
import { counted } from '../../../core/numbers';
import type { PdfContent, Workshop } from '../../../documents/builder';
import { A4, at, box, singlePage, stack, text, type Node } from '../../../documents/pdf';
import type { Face } from '../../../documents/pdf/face';
import { documentTitleStamp } from '../../../documents/printedText';
import { formatCanteenNumber, formatUnitWeight } from '../report/figures';
import type { CanteenExportStockRow, CanteenReportExport } from '../report/reportExport';
import { directionContact, headerLines, leastDayRows, reportTitle, signatures } from './officialForm';

/** The month's report as the paper form has it: one page, with everything in its place. */
export async function writeCanteenReportPdf(report: CanteenReportExport, { face }: Workshop): Promise<PdfContent> {
  // The names must stay in the order of the requests: all three are of the same type, so a swap
  // would compile.
  const [regular, bold, italic] = await Promise.all([
    face('Poppins-Regular'),
    face('Poppins-Bold'),
    face('Poppins-Italic'),
  ]);
  const form = new Form({ regular, bold, italic });
  writeHead(form, report);
  const end = writeDays(form, report);
  writeStocks(form, report);
  // The days end at 527 whatever their number, so 527 + 90 = 617 loses to 770 and the signatures
  // stand at 770.
  const signatureTop = Math.max(end + 90, 770);
  const places = [
    [28, 150],
    [200, 200],
    [430, 137],
  ] as const;
  places.forEach(([x, w], index) =>
    form.text(signatures[index]!, [x, signatureTop, w, 12], { bold: true, align: 'left' }),
  );
  return {
    layouts: [singlePage({ format: { ...A4, margin: 0 }, content: stack(form.blocks), shrink: false })],
    info: {
      title: `Rapport mensuel sur les stocks de vivres ${report.monthLabel}`,
      keywords: documentTitleStamp('cantine'),
    },
  };
}

/** In points, from the upper left corner of the page. */
type Place = readonly [x: number, y: number, w: number, h: number];
interface Look {
  size?: number;
  align?: 'left' | 'center';
  bold?: boolean;
  italic?: boolean;
}
const ink = '#262626';
const grey = '#e8e8e8';

/**
 * Collects blocks in the order they are added. A heading is a filled cell, and a cell is a frame
 * followed by its text in the same place.
 */
class Form {
  readonly blocks: Node[] = [];
  constructor(private readonly faces: Record<'regular' | 'bold' | 'italic', Face>) {}

  /** One line, made smaller where it does not fit. */
  text(content: string, [left, top, w, h]: Place, { size = 8, align = 'center', bold, italic }: Look = {}): void {
    // An empty text adds no block, so a cell without content is still drawn as a bare frame. The
    // rows past the last day rely on this.
    if (content === '') return;
    const { faces } = this;
    // Italic wins when both are asked for, as no bold italic face is loaded.
    const face = italic ? faces.italic : bold ? faces.bold : faces.regular;
    // A line break and the blanks around it become one space. The lookbehind lets a match begin
    // only at the start of a run of blanks, which spares a new attempt at each blank of a long
    // run.
    const line = text(content.replace(/(?<!\s)\s*\n\s*/g, ' '), { face, size, colour: ink });
    this.blocks.push(at({ left, top }, box({ w, h, pad: [0, 3], align: [align === 'left' ? -1 : 0, 0] }, line)));
  }
  frame([left, top, w, h]: Place, filled = false): void {
    const border = { width: 0.6, colour: ink };
    this.blocks.push(at({ left, top }, box({ w, h, border, fill: filled ? grey : undefined })));
  }
  cell(content: string, place: Place, look?: Look, filled = false): void {
    this.frame(place, filled);
    this.text(content, place, look);
  }
  heading(content: string, place: Place, look: Look = {}): void {
    this.cell(content, place, { size: 7, bold: true, ...look }, true);
  }
}

function writeHead(form: Form, { header, monthLabel }: CanteenReportExport): void {
  // Steps of 9 points from 28: the fifth line ends at 73, clear of the title at 84.
  [
    "MINISTÈRE DE L'ÉDUCATION NATIONALE, DE L'ALPHABÉTISATION",
    "ET DE L'ENSEIGNEMENT TECHNIQUE",
    'DIRECTION DES CANTINES SCOLAIRES',
    'PIP/CS - PROJET 3358/02',
    directionContact,
  ].forEach((line, index) =>
    form.text(line, [28, 28 + 9 * index, 260, 9], { size: 7, bold: index < 2, align: 'left' }),
  );
  form.text("RÉPUBLIQUE DE CÔTE D'IVOIRE", [322, 28, 245, 10], { bold: true, align: 'left' });
  form.text('Union - Discipline - Travail', [322, 39, 245, 9], { size: 7, italic: true, align: 'left' });
  form.text(reportTitle, [28, 84, 539, 18], { size: 13, bold: true });
  form.text(`Source de financement : ${header.source}`, [28, 112, 280, 12], { size: 8.5, bold: true, align: 'left' });
  // Rows of 13 points from 128. Five of them end at 193, just above the table title at 196; a
  // sixth would run into it.
  headerLines(header).forEach(([label, value], index) => {
    const y = 128 + 13 * index;
    form.text(label, [28, y, 50, 13], { bold: true, align: 'left' });
    form.cell(value, [80, y, 200, 13], { align: 'left' });
  });
  form.text('MOIS', [322, 128, 40, 13], { bold: true, align: 'left' });
  form.cell(monthLabel, [364, 128, 140, 13], { bold: true });
}

/**
 * Left edge and width. Each column begins where the one before ends, and the last ends at 310,
 * like the table's title (28 + 282).
 */
const dayColumns = [
  [28, 62],
  [90, 62],
  [152, 56],
  [208, 54],
  [262, 48],
] as const;
/**
 * The third column spans dish and diners together, 56 + 54 = 110, so the other edges line up with
 * the days above.
 */
const totalColumns = [
  [28, 62],
  [90, 62],
  [152, 110],
  [262, 48],
] as const;

/** The left half; where its days end. */
function writeDays(form: Form, report: CanteenReportExport): number {
  const { days, schoolDays, canteenDays, mealsServed, fundsTotal } = report;
  form.heading('Tableau 1 : ÉTAT DES CONTRIBUTIONS FINANCIÈRES COMMUNAUTAIRES', [28, 196, 282, 14], { size: 6.5 });
  const headings = ['Date école', 'Date cantine', 'Plat du jour', 'Rationnaires', 'Total CFC'];
  dayColumns.forEach(([x, w], column) => form.heading(headings[column]!, [x, 210, w, 18]));

  // a long month has lower rows: what follows stays in its place
  const rowCount = Math.max(days.length, leastDayRows);
  // The rows share 299 points: 23 rows get 13 each, 26 rows get 11.5.
  const height = 299 / rowCount;
  for (let index = 0; index < rowCount; index++) {
    const day = days[index];
    const texts = day
      ? [
          day.schoolDate,
          day.canteenDate,
          day.dish,
          formatCanteenNumber(day.rationnaires),
          formatCanteenNumber(day.contribution),
        ]
      : [];
    dayColumns.forEach(([x, w], column) =>
      form.cell(texts[column] ?? '', [x, 228 + index * height, w, height], { size: 7.5 }),
    );
  }

  // The bottom of the last row for any row count, since the heights were divided out of the same
  // 299.
  const end = 228 + 299;
  const funds = formatCanteenNumber(fundsTotal);
  const totals = [
    ['Jours école', String(schoolDays)],
    ['Jours cantine', String(canteenDays)],
    ['Total des repas servis', formatCanteenNumber(mealsServed)],
    ['Total fonds', funds],
  ] as const;
  totalColumns.forEach(([x, w], column) => {
    const [label, value] = totals[column]!;
    form.heading(label, [x, end, w, 22]);
    form.cell(value, [x, end + 22, w, 15], { size: 9, bold: true });
  });
  form.text(`SOMME VERSÉE À L'IEP : ${funds} F`, [28, end + 44, 282, 12], { size: 8.5, bold: true, align: 'left' });
  form.text(capitalizeFirst(report.fundsInWords), [28, end + 57, 282, 12], { italic: true, align: 'left' });
  return end;
}

function writeStocks(form: Form, report: CanteenReportExport): void {
  form.text('MOUVEMENTS DES DENRÉES', [322, 194, 245, 12], { size: 9, bold: true });
  const month = frenchMonthName(report.monthKey);
  // The tables stand 122 points apart. Each takes 28 for its two heading rows and 14 for each
  // foodstuff, so six foodstuffs fill 112 and a seventh would reach into the next table.
  pdfStockTable(form, 210, 'Tableau 2 : État des stocks au :', report.stockDateLabel, report.openingStock);
  pdfStockTable(form, 332, 'Tableau 3 : Denrées reçues durant le mois', report.receptionMonth, report.receivedStock);
  pdfStockTable(form, 454, 'Tableau 4 : Consommation durant le mois', month, report.consumedStock);
  pdfStockTable(form, 576, 'Tableau 5 : État des stocks à la fin du mois', '', report.closingStock);
  const { fishDays, fishKg, beanDays, beanKg } = report;
  const dishes = `Poisson : ${counted(fishDays, 'jour')} (${formatCanteenNumber(fishKg)} kg) - Haricot : ${counted(beanDays, 'jour')} (${formatCanteenNumber(beanKg)} kg)`;
  form.text(dishes, [322, 710, 245, 10], { size: 7, italic: true, align: 'left' });
}

/**
 * The first four widths add up to 193, the width of the title; the fifth column lies under the
 * subtitle.
 */
const stockColumns = [
  [322, 60],
  [382, 42],
  [424, 46],
  [470, 45],
  [515, 52],
] as const;

function pdfStockTable(
  form: Form,
  top: number,
  title: string,
  subtitle: string,
  rows: readonly CanteenExportStockRow[],
): void {
  form.heading(title, [322, top, 193, 14], { align: 'left' });
  form.heading(subtitle, [515, top, 52, 14]);
  const headings = ['Denrées', 'Poids Unit.', 'Emballage', 'Nbre colis', 'Poids Total'];
  stockColumns.forEach(([x, w], column) => form.heading(headings[column]!, [x, top + 14, w, 14], { size: 6.5 }));
  rows.forEach(({ label, unitWeight, packaging, parcels, totalWeight }, index) => {
    // A total weight below zero is printed in bold; a missing one counts as zero here and stays
    // regular.
    const cells: readonly (readonly [string, Look?])[] = [
      [label, { bold: true, align: 'left' }],
      [formatUnitWeight(unitWeight)],
      [packaging],
      [formatCanteenNumber(parcels)],
      [formatCanteenNumber(totalWeight), { bold: (totalWeight ?? 0) < 0 }],
    ];
    stockColumns.forEach(([x, w], column) => {
      const [content, look] = cells[column]!;
      form.cell(content, [x, top + 28 + 14 * index, w, 14], { size: 7.5, ...look });
    });
  });
}
