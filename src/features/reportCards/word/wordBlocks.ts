import { sumOf } from '../../../core/numbers';
import { buildDocxPackage } from '../../../documents/docx/docxPackage';
import { cell, gridBorders, row, table } from '../../../documents/docx/wordTable';
import { paragraph, run, wordDocument } from '../../../documents/docx/wordXml';
import type { SignatureSpace } from '../frame/signatures';

export const portraitWidth = 9638;
export const landscapeWidth = 15137;

/** The bytes of a Word file made of these blocks. */
export const wordFile = (blocks: readonly string[], { landscape = false } = {}): Uint8Array<ArrayBuffer> => {
  const side = landscape ? 850 : 1134;
  return buildDocxPackage(
    wordDocument(blocks, { landscape, margin: { top: 907, right: side, bottom: 907, left: side } }),
  );
};

interface ParagraphOptions {
  centred?: boolean;
  bold?: boolean;
  /** In half-points. */
  size?: number;
  keepWithNext?: boolean;
}
export const docxParagraph = (
  text: string,
  { centred = false, bold = false, size = 18, keepWithNext = false }: ParagraphOptions = {},
): string => paragraph(run(text, { size, bold }), { after: 100, keepWithNext, ...(centred && { align: 'center' }) });

export interface TableOptions {
  /** Whether the first row is the table's header, repeated on each page. */
  header?: boolean;
  /** Room for the hand in the second row. */
  signatureRow?: boolean;
  /** How wide each column is beside the others; all alike without it. */
  shares?: readonly number[];
  /** Columns of texts; the others are centred. */
  left?: readonly number[];
  size?: number;
  /** Of the header, where its words need smaller letters. */
  headingSize?: number;
  /** Above and below each text, in twentieths of a point. */
  air?: number;
  /** So many of the last rows stay on the page of what follows the table. */
  keptRows?: number;
}
export function docxTable(rows: readonly (readonly string[])[], width: number, options: TableOptions = {}): string {
  const {
    header = true,
    signatureRow = false,
    shares,
    left = [],
    size = 18,
    headingSize = size,
    air = 40,
    keptRows = 0,
  } = options;
  const count = rows[0]?.length ?? 1;
  const total = shares ? sumOf(shares) : count;
  const columns = Array.from({ length: count }, (_, index) => Math.floor((width * (shares?.[index] ?? 1)) / total));
  const written = rows.map((texts, index) => {
    const heading = header && index === 0;
    const keepWithNext = index >= rows.length - keptRows;
    const cells = texts.map((text, at) => {
      const look = { size: heading ? headingSize : size, bold: heading, ...(heading && { colour: 'FFFFFF' }) };
      const align = left.includes(at) && !heading ? 'left' : 'center';
      return cell(columns[at]!, paragraph(run(text, look), { before: air, after: air, align, keepWithNext }), {
        vertical: 'center',
        ...(heading && { fill: '1F7A3D' }),
      });
    });
    return row(cells, {
      whole: true,
      header: heading,
      ...(signatureRow && index === 1 && { height: 1020, heightRule: 'atLeast' }),
    });
  });
  const borders = gridBorders({ size: 4, colour: 'CCCCCC' });
  return (
    table(columns, written, { borders, margins: { left: 70, right: 70 } }) +
    paragraph('', { before: 0, after: 2 * air, markSize: 12, keepWithNext: keptRows > 0 })
  );
}

/** Titles, room to sign, names; four stand in two rows. Nothing without anybody. */
export function signatureTables(spaces: readonly SignatureSpace[], width: number): string[] {
  const groups = spaces.length === 4 ? [spaces.slice(0, 2), spaces.slice(2)] : spaces.length > 0 ? [spaces] : [];
  return groups.map((some) =>
    docxTable([some.map(({ title }) => title), some.map(() => ''), some.map(({ name }) => name)], width, {
      header: false,
      signatureRow: true,
      keptRows: 3,
    }),
  );
}
