import type { PdfContent, Workshop } from '../../../documents/builder';
import {
  A4,
  box,
  breakable,
  flow,
  headerBlock,
  row,
  flex,
  space,
  table,
  text,
  withNext,
  type Face,
  type Node,
  type Pair,
  type TableRow,
} from '../../../documents/pdf';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { LessonSheet } from '../model/sheet';
import { printedSheet, type DocumentMark, type PrintedRow, type PrintedSheet } from './printedSheet';

export interface SheetDocument {
  /** With its corrections applied. */
  readonly sheet: LessonSheet;
  readonly mark: DocumentMark;
}

const margin = 28.35;
const width = A4.w - 2 * margin;
const columns = {
  lesson: [96.38, 191.62, 73.7, 176.88],
  remediation: [73.7, 219.83, 65.2, 179.86],
} as const;
const grey = '#D9D9D9';
const pale = '#F2F2F2';

/** A lesson sheet, or the sheet of a remediation session, on paper. */
export async function sheetPdf({ sheet, mark }: SheetDocument, { face }: Workshop): Promise<PdfContent> {
  const [regular, bold] = await Promise.all([face('LiberationSerif-Regular'), face('LiberationSerif-Bold')]);
  const printed = printedSheet(sheet);
  const identity = mark.filter(Boolean).join(' · ');
  const heading = (words: string) =>
    withNext(
      box({ w: 'fill', pad: [5, 0, 2, 0] }, text(words, { face: bold, size: 10 }, { align: 'center', wrap: true })),
    );
  const paragraph = (words: string) =>
    breakable(text(frenchSpaces(words), { face: regular, size: 10 }, { wrap: true }));
  const section = (title: string, content: readonly Node[]) => (content.length > 0 ? [heading(title), ...content] : []);

  const layout = flow({
    format: { ...A4, margin },
    footer: ({ page, pages }) =>
      identity
        ? box(
            { w: 'fill', pad: [4, 0, 0, 0] },
            row([
              flex(1, text(identity, { face: regular, size: 8 })),
              text(`${page}/${pages}`, { face: regular, size: 8 }),
            ]),
          )
        : undefined,
    body: [
      text(printed.title, { face: bold, size: 13 }, { align: 'center', wrap: true }),
      space(4),
      headerBlock(printed.header.map(held), printed.trailing.map(held), { regular, bold }, width, 10),
      ...section(
        printed.contentsTitle,
        printed.contents.map((pair) => contentLine(pair, printed, regular, bold)),
      ),
      ...section("SITUATION D'APPRENTISSAGE", printed.situation ? [paragraph(printed.situation)] : []),
      heading('DÉROULEMENT'),
      procedure(printed, regular, bold),
      ...section(
        'PROVENANCE ET VALIDATION',
        printed.provenance.map((mention) => paragraph(`• ${mention}`)),
      ),
    ],
  });
  return { layouts: [layout], info: { title: printed.title, creator: 'Le Marelune', subject: identity } };
}

const held = ([label, value]: Pair): Pair => [label, frenchSpaces(value)];

function contentLine([skill, content]: Pair, sheet: PrintedSheet, regular: Face, bold: Face): Node {
  const words = sheet.isRemediation
    ? [{ text: frenchSpaces(`- ${[skill, content].filter(Boolean).join(' : ')} ;`) }]
    : [{ text: frenchSpaces(skill), face: bold }, { text: frenchSpaces(skill && content ? ` : ${content}` : content) }];
  return text(words, { face: regular, size: 10 }, { wrap: true });
}

function procedure(sheet: PrintedSheet, regular: Face, bold: Face): Node {
  const cell = (words: string, face: Face, size: number, align: 'left' | 'center' = 'left') =>
    box({ pad: [2, 3.25] }, text(frenchSpaces(words), { face, size }, { wrap: true, align }));
  const line = { width: 0.5, colour: '#000000' };
  const rowOf = (printed: PrintedRow): TableRow => {
    if (printed.kind === 'cells')
      return { cells: printed.cells.map((words, index) => cell(words, index === 0 ? bold : regular, 10)) };
    const isPart = printed.kind === 'part';
    const node = cell(printed.text, bold, 10, isPart ? 'center' : 'left');
    return { fill: isPart ? grey : pale, cells: [{ span: 4, node }], withNext: printed.kind !== 'written' };
  };
  return table({
    columns: columns[sheet.isRemediation ? 'remediation' : 'lesson'],
    lines: { outer: line, inner: line },
    breakableRows: true,
    header: {
      fill: grey,
      cells: sheet.columns.map((title, index) =>
        cell(title, bold, index === 2 && !sheet.isRemediation ? 9.5 : 10, 'center'),
      ),
    },
    rows: sheet.rows.map(rowOf),
  });
}
