/*
 * Writes a class list as the bytes of a Word file. The layout chosen first fixes the font sizes,
 * row heights and page breaks, so the functions here take no decision about pages: they turn
 * millimetres into twips and points into half points and write tables with them. The head and the
 * title come first, then one table of pupils for each page that has some, and the signatures after
 * the last table. Pupils are passed around as indices, which point into the rows of the document
 * and into the measured rows of the layout alike.
 */
import { buildDocxPackage } from '../../documents/docx/docxPackage';
import { boxBorders, cell, row, table } from '../../documents/docx/wordTable';
import {
  exactLine,
  hairParagraph,
  halfPoints,
  mmToTwips,
  paragraph,
  run,
  wordDocument,
  type ParagraphStyle,
} from '../../documents/docx/wordXml';
import { estimateTextWidth, textOrDots } from '../../documents/printedText';
import type { ClassListDocument } from './classListDocument';
import {
  chooseClassListLayout,
  lineHeight,
  signatureTextHeight,
  type ClassListLayout,
  type HeaderItem,
} from './classListLayout';

/** The class list as a Word file: the same pages as the PDF, to be corrected by hand. */
export function classListDocx(document: ClassListDocument): Uint8Array<ArrayBuffer> {
  const layout = chooseClassListLayout(document);
  const margin = mmToTwips(layout.preset.margin);
  // The paper less both margins: a portrait page with margins of 12 mm leaves 186 mm.
  const width = mmToTwips((layout.landscape ? 297 : 210) - 2 * layout.preset.margin);
  // Each page after the first opens with a paragraph of 0.4 mm that carries the page break; the
  // layout counts the same 0.4 mm at the top of those pages. An empty class has one page without
  // indices: no table is written, but the signatures still are.
  const pages = layout.pages.map((indices, index) => [
    ...(index ? [blank(0.4, { pageBreakBefore: true })] : []),
    ...(indices.length ? [rowsOf(layout, indices)] : []),
    ...(index === layout.pages.length - 1 ? signatures(layout, width) : []),
  ]);
  const title = paragraph(run('LISTE DES ÉLÈVES', { size: halfPoints(layout.title.size), bold: true }), {
    ...exactLine(lineHeight(layout.title.size)),
    align: 'center',
    before: mmToTwips(layout.title.gap),
    after: mmToTwips(layout.title.gap),
  });
  // Word needs a paragraph after a table that ends the document, and the signatures are such a
  // table: hairParagraph fills that place.
  return buildDocxPackage(
    wordDocument([head(layout, width), title, ...pages.flat(), hairParagraph], { landscape: layout.landscape, margin }),
    { size: 18 },
  );
}

const blank = (millimetres: number, style: ParagraphStyle = {}) =>
  paragraph('', { ...exactLine(millimetres), ...style });
/**
 * 57 twips are about 1 mm. Both sides together make the 2 mm that the layout takes off a column
 * before it measures a text, so the two must change together.
 */
const sideMargins = { top: 0, left: 57, bottom: 0, right: 57 };
const tableStyle = { align: 'center', margins: { left: 0, right: 0 } } as const;
const unframed = { borders: boxBorders('nil'), margins: sideMargins };

/**
 * Puts item 0 beside item 3, 1 beside 4 and 2 beside 5, so the order of headerItems decides what
 * stands on which side. The right half takes the twip that rounding down leaves over.
 */
function head({ headerItems, headerItemHeight }: ClassListLayout, width: number): string {
  const left = Math.floor(width / 2);
  // The room is a percentage of the estimated width of the text: 91 mm free for a text of 100 mm
  // gives a scale of 91. From 100 up the letters keep their normal width.
  const item = ({ label, value, size }: HeaderItem, cellWidth: number) => {
    // Word cuts what needs a second line: the letters of a very long name of school are narrower
    const room = (100 * (cellWidth / mmToTwips(1) - 2)) / estimateTextWidth(`${label} : ${value}`, size, true);
    const look = { size: halfPoints(size), ...(room < 100 && { widthScale: Math.floor(room) }) };
    const content = run(`${label} : `, { ...look, bold: true }) + run(value, look);
    return cell(cellWidth, paragraph(content, { ...exactLine(lineHeight(size)), align: 'left' }), {
      ...unframed,
      vertical: 'center',
    });
  };
  const rows = [0, 1, 2].map((index) =>
    row([item(headerItems[index]!, left), item(headerItems[index + 3]!, width - left)], {
      height: mmToTwips(headerItemHeight),
      whole: true,
    }),
  );
  return table([left, width - left], rows, tableStyle);
}

function rowsOf({ columns, headerRow, rows, preset, document }: ClassListLayout, indices: readonly number[]): string {
  const widths = columns.map((column) => mmToTwips(column.width));
  const borders = boxBorders({ size: 4, colour: '000000' });
  const header = columns.map(({ title }, at) => {
    const content = run(title, { size: halfPoints(headerRow.size), bold: true });
    return cell(widths[at]!, paragraph(content, { ...exactLine(lineHeight(headerRow.size)), align: 'center' }), {
      borders,
      margins: sideMargins,
      vertical: 'center',
      fill: 'D9D9D9',
    });
  });
  const pupils = indices.map((index) => {
    const cells = columns.map((column, at) => {
      const content = run(column.text(document.rows[index]!), { size: halfPoints(rows[index]!.sizes[at]!) });
      // The line is as high as the preset's font asks, even where the cell has a smaller one,
      // because the height of the row was computed from the preset.
      const style = { ...exactLine(lineHeight(preset.size)), align: column.left ? 'left' : 'center' } as const;
      return cell(widths[at]!, paragraph(content, style), { borders, margins: sideMargins, vertical: 'center' });
    });
    return row(cells, { height: mmToTwips(rows[index]!.height), whole: true });
  });
  const heading = row(header, { height: mmToTwips(headerRow.height), whole: true, header: true });
  return table(widths, [heading, ...pupils], tableStyle);
}

function signatures({ document, signature }: ClassListLayout, width: number): string[] {
  const people = document.header.signatories;
  const before = blank(signature.before);
  if (people.length === 0) return [before];
  const share = Math.floor(width / people.length);
  // The last cell takes what rounding leaves: 10000 twips for three people give 3333, 3333 and
  // 3334.
  const widths = people.map((_, index) => (index < people.length - 1 ? share : width - share * index));
  const cells = people.map(({ title, name }, index) => {
    const style = { ...exactLine(lineHeight(10)), align: 'center' } as const;
    const content =
      paragraph(run(title, { size: 20, bold: true }), { ...style, after: mmToTwips(1.5) }) +
      paragraph(run(textOrDots(name), { size: 20 }), style);
    return cell(widths[index]!, content, { ...unframed, vertical: 'top' });
  });
  // The row holds the two lines of text and the room to sign below them: 11.7312 + 30 mm, or
  // 11.7312 + 20 mm on a dense list.
  const height = mmToTwips(signatureTextHeight + signature.after);
  return [before, table(widths, [row(cells, { height, whole: true })], tableStyle)];
}
