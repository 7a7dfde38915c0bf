/*
 * Lays the report out as a tree of nodes that `flow` divides into pages. The model gives the
 * sections and the official texts the frame, as in the Word file, but the inspector's box stands
 * beside the signature here. One `write` function, bound to the three loaded faces, makes nearly
 * all text. Page breaks are steered by `withNext`, for what must not be parted from its successor,
 * and `breakable`, for what may run on.
 */
import { monthAndYear } from '../../../core/days';
import type { PdfContent, Workshop } from '../../../documents/builder';
import {
  A4,
  box,
  breakable,
  column,
  flex,
  flow,
  mm,
  row,
  space,
  table,
  text,
  withNext,
  type Face,
  type Node,
  type TextOptions,
} from '../../../documents/pdf';
import type { MonthlyReportRecord } from '../content/reportRecord';
import { buildReportDocumentModel, isHeadingLine, type ReportSection, type ReportTable } from './documentModel';
import { officialTexts } from './officialTexts';
import { reportVersionLine } from './reportTexts';

/**
 * For secondary text, table rules and the frame around the observations.
 */
const grey = '#616161';
const band = '#E8EEF3';

/** One version of a monthly report, on as many pages as it needs. */
export async function writeMonthlyReportPdf(record: MonthlyReportRecord, { face }: Workshop): Promise<PdfContent> {
  const model = buildReportDocumentModel(record);
  // The faces must be loaded before any node is made, and in this order: `writer` takes them by
  // position as regular, bold and italic.
  const write = writer(await Promise.all([face('Poppins-Regular'), face('Poppins-Bold'), face('Poppins-Italic')]));
  const texts = officialTexts(model, record);
  const running = `Rapport mensuel · ${model.content.identification.etablissement} · ${monthAndYear(record.mois)}`;
  // Flattened into one list of nodes, so `slice(-1)` below ties just the last node to the
  // signature and leaves the rest of the last section free to break.
  const sections = model.sections.flatMap((section) => drawSection(section, write));
  const layout = flow({
    format: { ...A4, margin: [mm(11), mm(14)] },
    // The first page already has the full letterhead, so the running title starts on page 2.
    header: ({ page }) =>
      page === 1 ? undefined : box({ pad: [0, 0, 4, 0] }, write(running, { size: 7, colour: grey })),
    // The version line takes the remaining width and may wrap; the page number beside it keeps its
    // own width.
    footer: ({ page, pages }) =>
      row(
        [
          flex(1, write(reportVersionLine(record), { size: 7, italic: true, colour: grey })),
          text(`Page ${page}/${pages}`, { face: write.regular, size: 7, colour: grey }),
        ],
        { cross: 'center' },
      ),
    body: [
      ...head(texts, write, model.final),
      ...sections.slice(0, -1),
      ...sections.slice(-1).map(withNext), // nobody signs an empty page
      space(10),
      signature(texts, write),
    ],
  });
  return { layouts: [layout], info: { title: 'Rapport mensuel du directeur', creator: 'Le Marelune' } };
}

/**
 * Optional look of a text; whatever is left out falls back to the regular face at 8.5 points.
 */
interface Look extends Pick<TextOptions, 'align'> {
  size?: number;
  bold?: boolean;
  italic?: boolean;
  colour?: string;
}
type Write = ReturnType<typeof writer>;

/**
 * Returns a function that also carries two faces, for the few texts made without it because they
 * must not wrap: title, month and page number. When a look asks for both bold and italic, italic
 * wins.
 */
const writer = ([regular, bold, italic]: readonly [Face, Face, Face]) =>
  Object.assign(
    (content: string, { size = 8.5, align, colour, ...look }: Look = {}): Node =>
      text(content, { face: look.italic ? italic : look.bold ? bold : regular, size, colour }, { wrap: true, align }),
    { regular, bold },
  );

type Texts = ReturnType<typeof officialTexts>;

/**
 * Letterhead in two equal halves, then the framed title. The red notice appears when the report is
 * not final, and the line about a correction when the record gives a reason for one.
 */
function head(texts: Texts, write: Write, final: boolean): Node[] {
  const centred = (content: string, look: Look = {}) => write(content, { align: 'center', ...look });
  // Stretching gives the lines the full width of their half, which centring needs to have an
  // effect.
  const side = (lines: readonly Node[]) => flex(1, column(lines, { cross: 'stretch' }));
  return [
    row(
      [
        side([
          centred(texts.ministry, { size: 7.5, bold: true }),
          space(2),
          centred(texts.drena, { size: 8 }),
          centred(texts.iepp, { size: 8 }),
          centred(texts.school, { bold: true }),
        ]),
        side([
          centred(texts.republic, { bold: true }),
          centred(texts.motto, { size: 7.5, italic: true }),
          space(4),
          centred(texts.year, { size: 8 }),
        ]),
      ],
      { gap: 20 },
    ),
    space(10),
    box(
      { w: 'fill', align: [0, 0] },
      box(
        { border: { width: 1, colour: '#000000' }, pad: [5, 20] },
        column(
          [text(texts.title, { face: write.bold, size: 13 }), text(texts.month, { face: write.regular, size: 10 })],
          { cross: 'center' },
        ),
      ),
    ),
    space(4),
    ...(final
      ? []
      : [centred('Document de travail : rapport non finalisé', { size: 8, italic: true, colour: '#C62828' })]),
    ...(texts.correction ? [centred(texts.correction, { size: 7.5, italic: true })] : []),
  ];
}

/**
 * A section becomes its title band followed by its elements. The band is tied to the first of
 * them, so a title doesn't end a page by itself.
 */
const drawSection = ({ title, elements }: ReportSection, write: Write): Node[] => [
  withNext(
    box(
      {
        ...{ w: 'fill', margin: [9, 0, 4, 0], pad: [2, 4], fill: band },
        border: { left: { width: 2.5, colour: '#000000' } },
      },
      write(title, { size: 10, bold: true }),
    ),
  ),
  ...elements.flatMap((element) => {
    // A table brings its own distance to what follows; texts get theirs from the padding below.
    if (typeof element !== 'string') return [drawTable(element, write), space(4)];
    const isHeading = isHeadingLine(element);
    // Headings are tied to the next node, while ordinary texts may divide: a long account that
    // doesn't fit on the page goes on overleaf.
    const line = box({ pad: [3, 0, 2, 0] }, write(element, isHeading ? { size: 9, bold: true } : {}));
    return [isHeading ? withNext(line) : breakable(line)];
  }),
];

/**
 * The relative widths serve directly as flex shares, with no conversion as for Word. The header is
 * handed over apart from the rows, which lets it be repeated on each page the table reaches.
 */
function drawTable({ header, widths, rows, boldRows = [], centred, compact }: ReportTable, write: Write): Node {
  // The same sizes as in the Word tables.
  const size = compact ? 7 : 8;
  const line = { width: 0.5, colour: grey };
  return table({
    columns: widths.map((width) => ({ flex: width })),
    lines: { outer: line, inner: line },
    header: {
      fill: band,
      cells: header.map((title) => box({ pad: 2.5 }, write(title, { size, bold: true, align: 'center' }))),
    },
    rows: rows.map((texts, index) => ({
      cells: texts.map((content, at) =>
        box(
          { pad: 2.5 },
          write(content, { size, bold: boldRows.includes(index), align: centred && at > 0 ? 'center' : 'left' }),
        ),
      ),
    })),
  });
}

/**
 * Two halves in one row: the framed box of fixed height for the inspector, and the director's
 * side, where 16 mm between function and name leave room to sign.
 */
function signature(texts: Texts, write: Write): Node {
  // Worded here and not in the official texts, because Word has it as a single table header in
  // capitals.
  const observations = column([
    write("Observations de l'IEPP", { bold: true }),
    write('(réservé à la hiérarchie)', { size: 7, italic: true, colour: grey }),
  ]);
  return row(
    [
      flex(1, box({ h: mm(32), pad: 5, border: { width: 0.6, colour: grey }, align: [-1, 1] }, observations)),
      flex(
        1,
        column(
          [
            write(texts.signedAt, { align: 'center' }),
            space(4),
            write(texts.signatory, { align: 'center', bold: true }),
            space(mm(16)),
            write(texts.director, { align: 'center', bold: true }),
          ],
          { cross: 'stretch' },
        ),
      ),
    ],
    { gap: 14 },
  );
}
