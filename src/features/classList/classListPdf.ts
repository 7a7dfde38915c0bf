/*
 * Draws a class list as PDF pages from the measured layout. The layout gives the paper, the sizes
 * and the indices of each page, and each of its pages becomes a single-page layout of its own, so
 * nothing flows from one to the next. The heights drawn here have to add up to those that the
 * layout counted when it broke the pages. Texts are measured once more only to decide whether a
 * cell may wrap.
 */
import type { PdfContent, Workshop } from '../../documents/builder';
import {
  A4,
  A4_LANDSCAPE,
  box,
  column,
  flex,
  mm,
  row,
  singlePage,
  space,
  table,
  text,
  type Face,
  type Node,
} from '../../documents/pdf';
import { documentTitleStamp, estimateTextWidth, textOrDots } from '../../documents/printedText';
import type { ClassListDocument, SignatureSpace } from './classListDocument';
import {
  chooseClassListLayout,
  lineHeight,
  signatureTextHeight,
  type ClassListLayout,
  type HeaderItem,
} from './classListLayout';

const dark = '#0F4D2C';
interface Fonts {
  regular: Face;
  bold: Face;
}

/** The printed class list: "LISTE DES ÉLÈVES". */
export async function classListPdf(document: ClassListDocument, { face }: Workshop): Promise<PdfContent> {
  // Both faces are loaded before a page is composed, since the functions below use them without
  // waiting.
  const [regular, bold] = await Promise.all([face('Poppins-Regular'), face('Poppins-Bold')]);
  const fonts = { regular, bold };
  const layout = chooseClassListLayout(document);
  const format = { ...(layout.landscape ? A4_LANDSCAPE : A4), margin: mm(layout.preset.margin) };
  // The head goes on the first page and the signatures on the last; a list of one page has both,
  // and an empty class has nothing between them.
  const page = (indices: readonly number[], index: number) =>
    column(
      [
        ...(index === 0 ? [head(layout, fonts)] : []),
        ...(indices.length ? [rowsOf(layout, indices, fonts)] : []),
        ...(index === layout.pages.length - 1 ? [signatures(layout, fonts)] : []),
      ],
      { cross: 'stretch' },
    );
  return {
    layouts: layout.pages.map((indices, index) => singlePage({ format, content: page(indices, index) })),
    info: {
      title: `LISTE DES ÉLÈVES ${document.header.className}`.trim(),
      keywords: documentTitleStamp('liste-classe'),
    },
  };
}

/**
 * Its height is three items, one title line and two gaps, the same sum that the layout reserves on
 * the first page. A part added here has to be counted there too.
 */
function head({ headerItems, headerItemHeight, title }: ClassListLayout, { regular, bold }: Fonts): Node {
  const item = ({ label, value, size }: HeaderItem) =>
    box(
      { h: mm(headerItemHeight), align: [-1, 0] },
      text([{ text: `${label} : `, face: bold, colour: dark }, { text: value }], { face: regular, size }),
    );
  // Both sides have the same flex, so they share the width equally, and the 2 mm gap lies between
  // them.
  const side = (items: readonly HeaderItem[]) => flex(1, column(items.map(item), { cross: 'stretch' }));
  return column(
    [
      row([side(headerItems.slice(0, 3)), side(headerItems.slice(3))], { gap: mm(2) }),
      space(mm(title.gap)),
      box(
        { h: mm(lineHeight(title.size)), align: [0, 0] },
        text('LISTE DES ÉLÈVES', { face: bold, size: title.size, colour: dark }),
      ),
      space(mm(title.gap)),
    ],
    { cross: 'stretch' },
  );
}

function rowsOf(layout: ClassListLayout, indices: readonly number[], { regular, bold }: Fonts): Node {
  const { columns, headerRow, rows, document } = layout;
  const line = { width: 0.5, colour: '#8FB09A' };
  // The padding of 1 mm on each side is the 2 mm taken off the width in the test. A text that fits
  // at its size stays on one line; only one estimated as too wide may wrap, onto two lines at
  // most. Bold text is measured as bold because its letters are wider.
  const cell = (content: string, left: boolean, face: Face, size: number, width: number, colour?: string) => {
    const long = estimateTextWidth(content, size, face === bold) > width - 2;
    return box(
      { pad: [0, mm(1)], align: [left ? -1 : 0, 0] },
      text(content, { face, size, colour }, { align: left ? 'left' : 'center', shrink: true, wrap: long, maxLines: 2 }),
    );
  };
  // The stripes follow the pupil's index in the whole list, not the place on the page, so they go
  // on unbroken over a page break: index 37 is shaded even as the first row of a page.
  return table({
    columns: columns.map(({ width }) => mm(width)),
    lines: { outer: line, inner: line },
    header: {
      h: mm(headerRow.height),
      fill: '#17663A',
      cells: columns.map(({ title, width }) => cell(title, false, bold, headerRow.size, width, '#FFFFFF')),
    },
    rows: indices.map((index) => ({
      h: mm(rows[index]!.height),
      fill: index % 2 ? '#EEF6F0' : undefined,
      cells: columns.map((column, at) =>
        cell(column.text(document.rows[index]!), column.left, regular, rows[index]!.sizes[at]!, column.width),
      ),
    })),
  });
}

function signatures({ signature, document }: ClassListLayout, { regular, bold }: Fonts): Node {
  // The title line and its gap take about 6.6 of the 11.7312 mm for the text. The name's box gets
  // the other 5.1 mm and the room to sign: about 35.1 mm, or 25.1 on a dense list.
  const titleHeight = lineHeight(10) + 1.5;
  // a long name takes a second line of the room to sign in
  const person = ({ title, name }: SignatureSpace) =>
    flex(
      1,
      column(
        [
          box({ h: mm(lineHeight(10)), align: [0, 0] }, text(title, { face: bold, size: 10 })),
          space(mm(1.5)),
          box(
            { h: mm(signatureTextHeight - titleHeight + signature.after), align: [0, 1] },
            text(textOrDots(name), { face: regular, size: 10 }, { wrap: true, shrink: true, align: 'center' }),
          ),
        ],
        { cross: 'stretch' },
      ),
    );
  // Without signatories the row is empty and only the space before it is left.
  return column([space(mm(signature.before)), row(document.header.signatories.map(person), { gap: mm(4) })], {
    cross: 'stretch',
  });
}
