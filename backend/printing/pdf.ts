import type { PdfContent, Workshop } from '../../src/documents/builder';
import {
  A4,
  box,
  column,
  flex,
  flow,
  pageBreak,
  row,
  space,
  table,
  text,
  withNext,
  type Node,
} from '../../src/documents/pdf';
import { tokenizeUnderlines } from '../../src/features/testSubjects';
import { dottedLine, isBold, sizes, type PrintedBlock, type PrintedFile } from './printed';

const line = { width: 0.6, colour: '#555555' };

export async function printedPdf({ title, blocks }: PrintedFile, { face }: Workshop): Promise<PdfContent> {
  const [regular, bold] = await Promise.all([face('LiberationSans-Regular'), face('LiberationSans-Bold')]);
  const plain = (content: string, align: 'left' | 'right' = 'left') =>
    text(content, { face: regular, size: sizes.plain }, { wrap: true, align });
  const nodeOf = (block: PrintedBlock): Node => {
    switch (block.kind) {
      case 'page':
        return pageBreak;
      case 'lines':
        return column(
          Array.from({ length: block.count }, () =>
            box({ pad: [6, 0, 0, 0] }, text(dottedLine, { face: regular, size: 11, colour: '#777777' })),
          ),
        );
      case 'table':
        return table({
          columns: Array.from({ length: Math.max(1, ...block.rows.map((cells) => cells.length)) }, () => ({ flex: 1 })),
          lines: { outer: line, inner: line },
          rows: block.rows.map((cells) => ({ cells: cells.map((cell) => box({ pad: [4, 5] }, plain(cell || ' '))) })),
        });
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
      default: {
        const style = { face: isBold(block.kind) ? bold : regular, size: sizes[block.kind] };
        const spans = tokenizeUnderlines(block.text).map((token) => ({
          text: token.text,
          underline: token.underlined,
        }));
        const content = text(spans.length > 0 ? spans : ' ', style, {
          wrap: true,
          lineHeight: 1.3,
          align: block.kind === 'title' ? 'center' : 'left',
        });
        return box({ pad: [0, 0, 0, block.indented ? 14 : 0] }, content);
      }
    }
  };
  const layout = flow({
    format: { ...A4, margin: 42 },
    footer: ({ page, pages }) => text(`${page} / ${pages}`, { face: regular, size: 8 }, { wrap: true, align: 'right' }),
    body: blocks.flatMap((block) => {
      if (block.kind === 'page') return [pageBreak];
      const node = nodeOf(block);
      return [
        block.kind === 'heading' || block.kind === 'strong' ? withNext(node) : node,
        space(block.kind === 'title' ? 10 : 5),
      ];
    }),
  });
  return { layouts: [layout], info: { title } };
}
