/*
 * Describes the table document as a tree of layout nodes for the PDF builder, with the same
 * content as the Word version. A flow is one paper with its own head, title, signatures and page
 * count. With sectionPerPage there is a flow for each section, otherwise a single one that holds
 * them all. Fonts are loaded first, because the text nodes need the faces themselves.
 */
import type { PdfContent, Workshop } from '../../../documents/builder';
import {
  A4,
  A4_LANDSCAPE,
  box,
  column,
  flex,
  flow,
  handwriting,
  mm,
  row,
  space,
  table,
  text,
  withNext,
  withRows,
  type Face,
  type Node,
} from '../../../documents/pdf';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { headerLines, signedName, type DocumentSection, type KindergartenTableDocument } from './tableDocument';

interface Fonts {
  readonly regular: Face;
  readonly bold: Face;
}

export async function writeKindergartenPdf(
  document: KindergartenTableDocument,
  { face }: Workshop,
): Promise<PdfContent> {
  const [regular, bold] = await Promise.all([face('Poppins-Regular'), face('Poppins-Bold')]);
  const fonts = { regular, bold };
  const { title, subtitle, sections, sectionPerPage } = document;
  // Lays out one paper for the given sections. The footer names the section only where papers are
  // separate, as in « YAO Ali · 2/3 »; filter(Boolean) drops an empty name together with its dot,
  // which leaves « 1/1 ».
  const paper = (shown: readonly DocumentSection[]) =>
    flow({
      format: { ...(document.landscape ? A4_LANDSCAPE : A4), margin: mm(10) },
      // whose it is, also where it goes on
      footer: ({ page, pages }) =>
        box(
          { w: 'fill', align: [1, 0] },
          text([sectionPerPage && shown[0]?.name, `${page}/${pages}`].filter(Boolean).join(' · '), {
            face: regular,
            size: 8,
          }),
        ),
      body: [
        head(document, fonts),
        space(8),
        text(title.toUpperCase(), { face: bold, size: 14 }, { wrap: true, align: 'center' }),
        ...(subtitle ? [text(subtitle, { face: regular, size: 10 }, { wrap: true, align: 'center' })] : []),
        space(6),
        ...shown.flatMap((section) => [
          ...(section.name
            ? [withNext(box({ pad: [8, 0, 3, 0] }, text(section.name, { face: bold, size: 10.5 }, { wrap: true })))]
            : []),
          tableOf(section, fonts),
        ]),
        ...signatures(document, fonts),
      ],
    });
  // Separate layouts are what makes page numbers start again for each section and repeats the head
  // and signatures.
  return {
    layouts: sectionPerPage ? sections.map((section) => paper([section])) : [paper(sections)],
    info: { title, creator: 'Le Marelune' },
  };
}

/**
 * Both sides get half of the width. A side without known values stays as an empty column, so the
 * other one keeps its place.
 */
function head(document: KindergartenTableDocument, { regular, bold }: Fonts): Node {
  const sides = headerLines(document).map((lines) =>
    flex(
      1,
      column(
        lines.map(([label, value]) =>
          text([{ text: `${label} : `, face: bold }, { text: value }], { face: regular, size: 9.5 }, { wrap: true }),
        ),
      ),
    ),
  );
  // Both sides begin at the top, also when one has fewer lines.
  return row(sides, { cross: 'start' });
}

/**
 * Shares serve directly as flex, so unlike the Word version there are no widths to work out. A
 * text cell gets French spacing and turns bold in the last row of a summed table; a drawn
 * signature is fitted to 25 mm instead.
 */
function tableOf({ columns, rows, summed }: DocumentSection, { regular, bold }: Fonts): Node {
  const line = { width: 0.6, colour: '#404040' };
  return table({
    columns: columns.map(({ share }) => ({ flex: share })),
    lines: { outer: line, inner: line },
    header: {
      fill: '#E6E6E6',
      cells: columns.map(({ title }) =>
        box({ pad: 3 }, text(title, { face: bold, size: 9 }, { wrap: true, align: 'center' })),
      ),
    },
    rows: rows.map((cells, index) => ({
      cells: cells.map((content, place) =>
        box(
          { pad: [2, 3] },
          typeof content === 'string'
            ? text(
                frenchSpaces(content),
                { face: summed && index === rows.length - 1 ? bold : regular, size: 9 },
                { wrap: true, ...(columns[place]?.centred && { align: 'center' }) },
              )
            : handwriting(content, mm(25)),
        ),
      ),
    })),
  });
}

function signatures({ signatories }: KindergartenTableDocument, { regular, bold }: Fonts): Node[] {
  // An empty list, since the caller spreads the result into the body: without signatories nothing
  // is added there, not even the padding.
  if (signatories.length === 0) return [];
  // Each signatory has an equal part of the width, with the title, a gap to sign in, and the name
  // or dots. stretch gives the texts the full width of the part, in which they are centred.
  const spaces = signatories.map(({ title, name }) =>
    flex(
      1,
      column(
        [
          text(title, { face: bold, size: 10 }, { wrap: true, align: 'center' }),
          space(42),
          text(signedName(name), { face: regular, size: 10 }, { wrap: true, align: 'center' }),
        ],
        { cross: 'stretch' },
      ),
    ),
  );
  // The signatures go in as a single block, placed right after the last table of the paper. They
  // start level at the top, so a title that wraps pushes down only its own name.
  return [withRows(box({ pad: [14, 0, 0, 0] }, row(spaces, { cross: 'start' })))];
}
