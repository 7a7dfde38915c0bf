import type { PdfContent, Workshop } from '../../src/documents/builder';
import {
  A4,
  box,
  column,
  flex,
  flow,
  row,
  space,
  table,
  text,
  withNext,
  type Face,
  type Node,
} from '../../src/documents/pdf';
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
import type { Square } from '../../src/core/squares';

const line = { width: 0.6, colour: '#555555' };

/** Letters and gaps get so much smaller where that saves a page, for every pupil of a large class. */
const densities = [1, 0.95, 0.9];
const largeDensities = [1.4, 1.3, 1.2];

export async function printedPdf({ title, blocks, large }: PrintedFile, { face }: Workshop): Promise<PdfContent> {
  const faces = await Promise.all([face('LiberationSans-Regular'), face('LiberationSans-Bold')]);
  const layouts = papersOf(blocks).map((paper, place, { length }) => {
    const tried = (large && place < length - 1 ? largeDensities : densities).map((density) =>
      layoutOf(paper, faces, density),
    );
    const fewest = Math.min(...tried.map(({ pages }) => pages));
    return tried.find(({ pages }) => pages === fewest)!;
  });
  return { layouts, info: { title } };
}

/** Each begins on a page of its own. */
function papersOf(blocks: readonly PrintedBlock[]): readonly (readonly Printed[])[] {
  const papers: Printed[][] = [[]];
  for (const block of blocks) {
    if (block.kind === 'page') papers.push([]);
    else papers.at(-1)!.push(block);
  }
  return papers;
}
/** Its lines lie on those of its neighbours; the axis lies above them. */
const squareOf = ({ text: sign, kind, axis }: Square, size: number, face: Face): Node =>
  box(
    { w: size, h: size, border: { right: axis ? { width: 2.5, colour: '#000000' } : undefined } },
    box(
      {
        ...{ w: size, h: size, align: [0, 0] },
        ...(kind === 'black' && { fill: '#777777' }),
        ...(kind !== 'none' && { border: line }),
      },
      text(sign || ' ', { face, size: size * 0.65 }),
    ),
  );

const lineHeightOf = (content: string): number => (isWrittenIn(content) ? filledHeight / sizes.plain : 1.2);

type Printed = Exclude<PrintedBlock, { kind: 'page' }>;

function layoutOf(blocks: readonly Printed[], [regular, bold]: readonly [Face, Face], density: number) {
  const plain = (content: string, align: 'left' | 'right' = 'left') =>
    text(
      content,
      { face: regular, size: density * sizes.plain },
      { wrap: true, align, lineHeight: lineHeightOf(content) },
    );
  const nodeOf = (block: Printed): Node => {
    switch (block.kind) {
      case 'lines':
        return column(
          Array.from({ length: block.count }, () =>
            box(
              { h: density * writingHeight, align: [-1, -1] },
              text(dottedLine, { face: regular, size: 11, colour: '#777777' }),
            ),
          ),
        );
      case 'table': {
        const size = sizeInTable(block.rows, density);
        // in a column it stays on one page
        return column([
          table({
            columns: (block.rows[0] ?? []).map(() => ({ flex: 1 })),
            lines: { outer: line, inner: line },
            rows: block.rows.map((cells, index) => ({
              minH: isToFill(block.rows) ? density * writingHeight : 0,
              fill: index === 0 ? '#eeeeee' : undefined,
              cells: cells.map((cell) =>
                box(
                  { pad: [isToFill(block.rows) ? 4 : 2, 5], align: [-1, 0] },
                  text(cell || ' ', { face: index === 0 ? bold : regular, size }, { wrap: true }),
                ),
              ),
            })),
          }),
        ]);
      }
      case 'columns':
        return row(
          block.columns.map((cells) =>
            flex(
              1,
              column(
                cells.map((cell) => plain(cell || ' ', block.align)),
                { cross: 'stretch', gap: 3 },
              ),
            ),
          ),
          { gap: 24 },
        );
      case 'frame':
        return box({ h: block.rows * density * writingHeight, border: line });
      case 'room':
        return box({ h: block.rows * density * writingHeight });
      case 'squares':
        return column(
          block.rows.map((squares) => row(squares.map((square) => squareOf(square, density * squareSize, regular)))),
        );
      default: {
        const style = { face: isBold(block.kind) ? bold : regular, size: sizeOf(block.kind, density) };
        const spans = tokenizeUnderlines(block.text).map((token) => ({
          text: token.text,
          underline: token.underlined,
        }));
        const content = text(spans.length > 0 ? spans : ' ', style, {
          wrap: true,
          lineHeight: block.kind === 'plain' ? lineHeightOf(block.text) : 1.2,
          align: block.kind === 'title' ? 'center' : 'left',
        });
        return box({ pad: [0, 0, 0, block.indented ? 14 : 0] }, content);
      }
    }
  };
  return flow({
    format: { ...A4, margin: 36 },
    footer: ({ page, pages }) => text(`${page} / ${pages}`, { face: regular, size: 8 }, { wrap: true, align: 'right' }),
    body: blocks.flatMap((block, place) => {
      const node = nodeOf(block);
      return [
        space(density * gapAbove(block.kind)),
        leadsOn(block, blocks[place + 1]) ? withNext(node) : node,
        space(density * gapBelow(block)),
      ];
    }),
  });
}
