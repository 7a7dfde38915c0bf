/*
 * Writes the report as WordprocessingML strings and packs them into a file. The model supplies the
 * sections, each a list of texts and tables, and the official texts frame them above and below.
 * Everything written passes through `line`, which makes one paragraph, and tables put such
 * paragraphs into cells. Order is layout here: each string in `body` follows the one before it,
 * and `keepWithNext` ties neighbours that must share a page.
 */
import { sumOf } from '../../../core/numbers';
import { buildDocxPackage } from '../../../documents/docx/docxPackage';
import { cell, gridBorders, row, table } from '../../../documents/docx/wordTable';
import {
  hairParagraph,
  halfPoints,
  paragraph,
  run,
  wordDocument,
  type ParagraphStyle,
} from '../../../documents/docx/wordXml';
import type { MonthlyReportRecord } from '../content/reportRecord';
import { buildReportDocumentModel, isHeadingLine, type ReportTable } from './documentModel';
import { officialTexts } from './officialTexts';
import { reportVersionLine } from './reportTexts';

/**
 * Common width of the tables: the letterhead halves it into 4819 and 4819, the others divide it by
 * their relative widths.
 */
const tableWidth = 9638;
const band = 'E8EEF3';

/** One version of a monthly report as a Word file. */
export function writeReportDocx(record: MonthlyReportRecord): Uint8Array<ArrayBuffer> {
  const model = buildReportDocumentModel(record);
  const texts = officialTexts(model, record);
  const centred = { align: 'center' } as const;
  const body = [
    head([
      [
        line(texts.ministry, { ...headLine, bold: true }),
        ...[texts.drena, texts.iepp].map((text) => line(text, headLine)),
        line(texts.school, { ...headLine, bold: true }),
      ],
      [
        line(texts.republic, { ...headLine, bold: true }),
        ...[texts.motto, texts.year].map((text) => line(text, headLine)),
      ],
    ]),
    line(texts.title, { ...centred, before: 200, after: 0, size: 14, bold: true }),
    line(texts.month, { ...centred, size: 10 }),
    line(reportVersionLine(record), { ...centred, after: 120, size: 8, italic: true }),
    ...(texts.correction ? [line(texts.correction, { ...centred, size: 8, italic: true })] : []),
    ...model.sections.flatMap(({ title, elements }) => [
      line(title, { before: 160, size: 10, bold: true, fill: band, keepWithNext: true }),
      ...elements.map((element) => {
        // An element is either a table or a text, and a text may be a heading, which then stays
        // with what follows it.
        if (typeof element !== 'string') return reportTable(element);
        return isHeadingLine(element)
          ? line(element, { size: 9, bold: true, keepWithNext: true })
          : line(element, { size: 8.5 });
      }),
    ]),
    line(texts.signedAt, { align: 'right', before: 240, keepWithNext: true }),
    // the director signs in between, on one page
    line(texts.signatory, { align: 'right', after: 900, bold: true, keepWithNext: true }),
    line(texts.director, { align: 'right', after: 240, bold: true, keepWithNext: true }),
    reportTable(
      {
        header: ["OBSERVATIONS DE L'IEPP (réservé à la hiérarchie)"],
        widths: [1],
        rows: [['\n\n\n\n']],
      },
      { isLast: true },
    ),
  ];
  const margin = { top: 624, right: 794, bottom: 624, left: 794 };
  return buildDocxPackage(wordDocument(body, { margin, headerDistance: 340 }));
}

/**
 * Look of one paragraph: the fields here go to the run of text, the inherited ones to the
 * paragraph around it.
 */
interface LineStyle extends ParagraphStyle {
  /** In points. */
  readonly size?: number;
  readonly bold?: boolean;
  readonly italic?: boolean;
}
/**
 * Shared by the lines of the letterhead, which stand close together because nothing is added after
 * them.
 */
const headLine: LineStyle = { align: 'center', after: 0, size: 8 };

/**
 * Word counts font sizes in half points, so 8.5 is written as 17. The spacing and alignment given
 * by the caller are spread last and replace the defaults.
 */
function line(text: string, { size = 9, bold, italic, ...style }: LineStyle): string {
  return paragraph(run(text, { size: halfPoints(size), bold, italic }), {
    ...{ before: 0, after: 60, align: 'left' },
    ...style,
  });
}

/**
 * Two borderless cells side by side. The lines arrive as finished paragraphs, so they are joined
 * without escaping or wrapping them again.
 */
function head(sides: readonly (readonly string[])[]): string {
  const width = tableWidth / 2;
  return table([width, width], [row(sides.map((lines) => cell(width, lines.join(''))))], {
    borders: gridBorders('nil'),
  });
}

/**
 * Writes one table of the model and what has to follow it. `isLast` is for the box that closes the
 * document: its rows are tied to the next paragraph, and that paragraph is the tiny one, so no
 * empty page follows.
 */
function reportTable(
  { header, widths, rows, boldRows = [], centred, compact }: ReportTable,
  { isLast = false } = {},
): string {
  const total = sumOf(widths);
  // Relative widths become absolute ones, each rounded by itself: a single column of width 1 gets
  // 9638, while three equal ones get 3213 each, together 9639.
  const columns = widths.map((width) => Math.round((width * tableWidth) / total));
  const size = compact ? 7 : 8;
  // `look` comes after the defaults, so a cell may override size and spacing. The column index
  // picks the width, hence a row must not have more texts than there are widths.
  const cellOf = (text: string, column: number, look: LineStyle, fill?: string) =>
    cell(columns[column]!, line(text, { size, after: 0, ...look }), { vertical: 'center', fill });
  // Tied to the next paragraph, so the header doesn't stay behind alone at the foot of a page.
  const headings = header.map((text, column) =>
    cellOf(text, column, { align: 'center', bold: true, keepWithNext: true }, band),
  );
  const lines = rows.map((texts, index) => {
    // Indexes count the data rows without the header: 0 is the first line below it.
    const bold = boldRows.includes(index);
    // Even in a centred table the first column stays on the left, as it names the line.
    const cells = texts.map((text, column) =>
      cellOf(text, column, { align: centred && column > 0 ? 'center' : 'left', bold, keepWithNext: isLast }),
    );
    return row(cells, { whole: true });
  });
  const written = table(columns, [row(headings, { whole: true, header: true }), ...lines], {
    borders: gridBorders({ size: 4, colour: '555555' }),
    margins: { left: 50, right: 50 },
  });
  // what Word wants after a table gets no page of its own
  return written + (isLast ? hairParagraph : line('', { after: 40 }));
}
