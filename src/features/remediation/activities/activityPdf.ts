/*
 * Builds the PDF of an activity sheet: its title, a header with blanks for the class, the date and
 * the group, the sections, and a footer that says whose it is. `buildActivitySheetPdf` waits for
 * the two faces, then `sectionOf` turns each section into a flat list of nodes and `tableOf` turns
 * its rows into a table. The title, the sections and the footer are written through the local
 * `text`, which applies the French spacing; calling `layOutText` directly would skip it.
 */
import {
  A4,
  box,
  column,
  flex,
  flow,
  headerBlock,
  row,
  space,
  table,
  text as layOutText,
  withNext,
  type Face,
  type Node,
} from '../../../documents/pdf';
import type { PdfContent, Workshop } from '../../../documents/builder';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { ActivitySection, PrintableActivity } from './activitySheet';

export interface ActivityDocument {
  readonly sheet: PrintableActivity;
  readonly mark: readonly [school: string, schoolYear: string, teacher: string];
}

const margin = 28.35;
const width = A4.w - 2 * margin;
const size = 11;
const grey = '#616161';
/** To be written by hand. */
const blank = '…'.repeat(8);

/** An activity on paper, for the teacher to hold in class. */
export async function buildActivitySheetPdf(
  { sheet, mark }: ActivityDocument,
  { face }: Workshop,
): Promise<PdfContent> {
  const [regular, bold] = await Promise.all([face('LiberationSerif-Regular'), face('LiberationSerif-Bold')]);
  const faces = { regular, bold };
  const [school, schoolYear, teacher] = mark;
  // Empty parts are dropped before joining, so no separator is left hanging: without a school
  // year, the mark gives `EPP Cocody · Koffi`.
  const identity = mark.filter(Boolean).join(' · ');
  const layout = flow({
    format: { ...A4, margin },
    footer: ({ page, pages }) => {
      // No identity, no footer at all: the page number goes as well.
      if (!identity) return undefined;
      const small = { face: regular, size: 8, colour: grey };
      return column([
        space(4),
        box(
          { w: 'fill', border: { top: { width: 0.4, colour: '#BDBDBD' } }, pad: [2, 0, 0, 0] },
          row([
            flex(1, text([school, schoolYear].filter(Boolean).join(' · '), small)),
            box({ w: 56.69 }, text(`${page}/${pages}`, small, { align: 'center' })),
            flex(1, text(teacher.toUpperCase(), { ...small, face: bold }, { align: 'right' })),
          ]),
        ),
      ]);
    },
    body: [
      text(sheet.title.toUpperCase(), { face: bold, size: 13 }, { align: 'center', wrap: true }),
      space(5),
      headerBlock(
        sheet.header,
        ['Classe', 'Date', 'Groupe'].map((label) => [label, blank]),
        faces,
        width,
        size,
      ),
      ...sheet.sections.flatMap((section) => sectionOf(section, faces)),
    ],
  });
  return { layouts: [layout], info: { title: sheet.title, creator: 'Le Marelune', subject: identity } };
}

type Look = Parameters<typeof layOutText>;
const text = (words: string, style: Look[1], how?: Look[2]) => layOutText(frenchSpaces(words), style, how);

interface Faces {
  readonly regular: Face;
  readonly bold: Face;
}

function sectionOf(section: ActivitySection, faces: Faces): Node[] {
  const regular = { face: faces.regular, size };
  const bold = { face: faces.bold, size };
  // Takes the indent first, so that the result can be handed straight to `map`. Bullets of a
  // section stand at 10; those of a step stand at 30, further in than the text of the step, which
  // begins at 4 + 18 = 22.
  const bullet = (indent: number) => (words: string) =>
    box(
      { pad: [0, 0, 1, indent] },
      row([box({ w: 10 }, text('–', regular)), flex(1, text(words, regular, { wrap: true }))]),
    );
  // What a section lacks adds nothing to the list. Steps are numbered from 1 in each block, and
  // the table is left out when there are no rows, or its header would stand alone.
  return [
    withNext(box({ pad: [7, 0, 2, 0] }, text(section.title.toUpperCase(), bold, { wrap: true }))),
    ...(section.text === undefined ? [] : [text(section.text, regular, { wrap: true })]),
    ...section.bullets.map(bullet(10)),
    ...section.blocks.flatMap(({ subtitle, steps }) => [
      ...(subtitle === undefined ? [] : [withNext(box({ pad: [3, 0, 1, 0] }, text(subtitle, bold, { wrap: true })))]),
      ...steps.flatMap((step, index) => [
        box(
          { pad: [0, 0, 1.5, 4] },
          row([box({ w: 18 }, text(`${index + 1}.`, bold)), flex(1, text(step.text, regular, { wrap: true }))]),
        ),
        ...step.bullets.map(bullet(30)),
      ]),
    ]),
    ...(section.rows.length > 0 ? [tableOf(section, faces)] : []),
  ];
}

function tableOf({ columns, rows }: ActivitySection, { regular, bold }: Faces): Node {
  const cell = (words: string, face: Face) => box({ pad: [2, 4] }, text(words, { face, size }, { wrap: true }));
  const line = { width: 0.5, colour: '#000000' };
  // The fixed columns add up to 538.58, the width of an A4 page (about 595.28 points) less two
  // margins of 28.35. If `margin` changes, they have to change with it.
  return table({
    columns: [130.39, 408.19],
    lines: { outer: line, inner: line },
    header: { fill: '#E3E3E3', cells: columns.map((title) => cell(title, bold)) },
    rows: rows.map(([first, second]) => ({ cells: [cell(first, bold), cell(second, regular)] })),
  });
}
