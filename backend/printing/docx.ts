import { buildDocxPackage } from '../../src/documents/docx/docxPackage';
import { boxBorders, cell, gridBorders, row, table } from '../../src/documents/docx/wordTable';
import { hairParagraph, halfPoints, paragraph, run, wordDocument } from '../../src/documents/docx/wordXml';
import { tokenizeUnderlines } from '../../src/features/testSubjects';
import { dottedLine, isBold, sizes, type PrintedBlock, type PrintedFile } from './printed';

const margin = 840;
const width = 11906 - 2 * margin;

/** The same as the PDF, to be changed by hand. */
export function printedDocx({ blocks }: PrintedFile): Uint8Array<ArrayBuffer> {
  let breaks = false;
  const body = blocks.flatMap((block) => {
    if (block.kind === 'page') {
      breaks = true;
      return [];
    }
    const before = breaks
      ? [paragraph('', { pageBreakBefore: true, before: 0, after: 0, line: 20, lineRule: 'exact' })]
      : [];
    breaks = false;
    return [...before, ...wordOf(block)];
  });
  return buildDocxPackage(wordDocument([...body, hairParagraph], { margin }), { size: halfPoints(sizes.plain) });
}

const plain = (text: string, align: 'left' | 'right' = 'left') =>
  paragraph(run(text, { size: halfPoints(sizes.plain) }), { after: 40, align });

function wordOf(block: Exclude<PrintedBlock, { kind: 'page' }>): readonly string[] {
  switch (block.kind) {
    case 'lines':
      return Array.from({ length: block.count }, () =>
        paragraph(run(dottedLine, { size: 22, colour: '777777' }), { before: 100, after: 0 }),
      );
    case 'table': {
      const count = Math.max(1, ...block.rows.map((cells) => cells.length));
      const rows = block.rows.map((cells) =>
        row(Array.from({ length: count }, (_, index) => cell(Math.floor(width / count), plain(cells[index] ?? '')))),
      );
      const borders = gridBorders({ size: 4, colour: '555555' });
      return [
        table(
          Array.from({ length: count }, () => Math.floor(width / count)),
          rows,
          { borders },
        ),
        hairParagraph,
      ];
    }
    case 'columns': {
      const share = Math.floor(width / Math.max(1, block.columns.length));
      const cells = block.columns.map((lines) =>
        cell(share, lines.map((line) => plain(line, block.align)).join('') || plain(''), {
          borders: boxBorders('nil'),
        }),
      );
      return [
        table(
          block.columns.map(() => share),
          [row(cells, { whole: true })],
        ),
        hairParagraph,
      ];
    }
    default: {
      const style = { size: halfPoints(sizes[block.kind]), bold: isBold(block.kind) };
      const runs = tokenizeUnderlines(block.text).map(({ text, underlined }) => run(text, { ...style, underlined }));
      return [
        paragraph(runs.join(''), {
          after: 100,
          keepWithNext: block.kind === 'heading' || block.kind === 'strong',
          ...(block.kind === 'title' && { align: 'center' }),
          ...(block.indented && { indent: 280 }),
        }),
      ];
    }
  }
}
