import { buildDocxPackage } from '../../src/documents/docx/docxPackage';
import { boxBorders, cell, gridBorders, row, table } from '../../src/documents/docx/wordTable';
import { hairParagraph, halfPoints, paragraph, run, wordDocument } from '../../src/documents/docx/wordXml';
import { tokenizeUnderlines } from '../../src/features/testSubjects';
import {
  dottedLine,
  filledHeight,
  gapAbove,
  gapBelow,
  isBold,
  isToFill,
  isWrittenIn,
  leadsOn,
  sizeInTable,
  sizeOf,
  sizes,
  squareSize,
  writingHeight,
  type PrintedBlock,
  type PrintedFile,
} from './printed';

const frame = { size: 4, colour: '555555' } as const;
const margin = 720;
const width = 11906 - 2 * margin;

/** The same as the PDF, to be changed by hand. */
export function printedDocx({ blocks, large }: PrintedFile): Uint8Array<ArrayBuffer> {
  const answers = blocks.findLastIndex(({ kind }) => kind === 'page');
  let breaks = false;
  const body = blocks.flatMap((block, place) => {
    if (block.kind === 'page') {
      breaks = true;
      return [];
    }
    const before = breaks
      ? [paragraph('', { pageBreakBefore: true, before: 0, after: 0, line: 20, lineRule: 'exact' })]
      : [];
    breaks = false;
    return [...before, ...wordOf(block, leadsOn(block, blocks[place + 1]), large && place < answers ? 1.3 : 1)];
  });
  return buildDocxPackage(wordDocument([...body, hairParagraph], { margin }), { size: halfPoints(sizes.plain) });
}

function wordOf(
  block: Exclude<PrintedBlock, { kind: 'page' }>,
  keepWithNext: boolean,
  scale: number,
): readonly string[] {
  const height = Math.round(20 * scale * writingHeight);
  const lineHeightOf = (text: string) =>
    isWrittenIn(text) && ({ line: Math.round(20 * scale * filledHeight), lineRule: 'atLeast' } as const);
  const plain = (text: string, align: 'left' | 'right' = 'left') =>
    paragraph(run(text, { size: halfPoints(sizeOf('plain', scale)) }), {
      ...{ after: 40, align, keepWithNext },
      ...lineHeightOf(text),
    });
  switch (block.kind) {
    case 'lines':
      return Array.from({ length: block.count }, () =>
        paragraph(run(dottedLine, { size: 22, colour: '777777' }), {
          ...{ before: 0, after: 0, line: height, lineRule: 'exact' },
        }),
      );
    case 'table': {
      const count = block.rows[0]?.length || 1;
      const rows = block.rows.map((cells, place) => {
        const keepWithNext = place < block.rows.length - 1; // a table begins on the next page rather than be torn
        const look = { size: halfPoints(sizeInTable(block.rows, scale)), bold: place === 0 };
        return row(
          cells.map((text) =>
            cell(Math.floor(width / count), paragraph(run(text, look), { before: 0, after: 0, keepWithNext }), {
              vertical: 'center',
              ...(place === 0 && { fill: 'eeeeee' }),
            }),
          ),
          {
            ...(isToFill(block.rows) && { height, heightRule: 'atLeast' as const }),
            whole: true,
            header: place === 0,
          },
        );
      });
      const borders = gridBorders(frame);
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
    case 'frame':
      return [
        table(
          [width],
          [row([cell(width, plain(''), { borders: boxBorders(frame) })], { height: block.rows * height, whole: true })],
        ),
        hairParagraph,
      ];
    case 'room':
      return [paragraph('', { before: 0, after: 0, line: block.rows * height, lineRule: 'exact' })];
    case 'squares': {
      const size = Math.round(20 * scale * squareSize);
      // the rows of a figure stay on one page
      const rows = block.rows.map((squares, place) =>
        row(
          squares.map(({ text, kind, axis }) =>
            cell(
              size,
              paragraph(run(text, { size: 16 }), {
                before: 0,
                after: 0,
                align: 'center',
                keepWithNext: place < block.rows.length - 1,
              }),
              {
                borders: {
                  ...boxBorders(kind === 'none' ? 'nil' : frame),
                  ...(axis && { right: { size: 20, colour: '000000' } }),
                },
                margins: { top: 0, left: 0, bottom: 0, right: 0 },
                vertical: 'center',
                ...(kind === 'black' && { fill: '777777' }),
              },
            ),
          ),
          { height: size, whole: true },
        ),
      );
      return [
        table(
          (block.rows[0] ?? []).map(() => size),
          rows,
        ),
        hairParagraph,
      ];
    }
    default: {
      const style = { size: halfPoints(sizeOf(block.kind, scale)), bold: isBold(block.kind) };
      const runs = tokenizeUnderlines(block.text).map(({ text, underlined }) => run(text, { ...style, underlined }));
      return [
        paragraph(runs.join(''), {
          before: 20 * gapAbove(block.kind),
          after: 20 * gapBelow(block),
          ...(block.kind === 'plain' && lineHeightOf(block.text)),
          keepWithNext,
          ...(block.kind === 'title' && { align: 'center' }),
          ...(block.indented && { indent: 280 }),
        }),
      ];
    }
  }
}
