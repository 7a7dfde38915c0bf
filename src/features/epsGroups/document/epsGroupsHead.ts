/*
 * Draws the head of the printed sheet: the emblem, the titles with the counts under them, three
 * runners of growing size and a coloured rule below. The ink colours, the set of faces and the
 * title for pupils without a group are kept here too, because the cards and the list of names use
 * them as well.
 */
import {
  at,
  box,
  column,
  flex,
  pdfIconFromSvgPath,
  row,
  space,
  stack,
  text,
  type Face,
  type Node,
} from '../../../documents/pdf';
import { counted } from '../../../core/numbers';
import { placedText, titleOf, type EpsGroupsDocumentData } from './epsGroupsDocument';

export interface EpsFonts {
  readonly regular: Face;
  readonly medium: Face;
  readonly bold: Face;
  /** Of the titles. */
  readonly serif: Face;
}
export const ink = { title: '#0F3F37', text: '#0D1311', secondary: '#3E4A45', line: '#BFC8C3' } as const;

export const othersTitle = (names: readonly string[]): string => `Élèves sans groupe (${names.length})`;

/** What the sheet is about, with how many groups and pupils. */
export function documentHead(document: EpsGroupsDocumentData, { regular, serif }: EpsFonts): Node {
  // Gives a list of nodes, not a row, so that both figures and the thin bar between them are
  // spread into one row and centred together.
  const figure = (words: string) => [
    pdfIconFromSvgPath('groups', ink.secondary, 15),
    space(6),
    text(words, { face: regular, size: 12, colour: ink.secondary }),
  ];
  const figures = row(
    [
      ...figure(counted(document.groups.length, 'groupe')),
      box({ w: 0.8, h: 13, fill: '#C9CFCB', margin: [0, 12] }),
      ...figure(placedText(document)),
    ],
    { cross: 'center' },
  );
  const titles = column([
    text(titleOf(document), { face: serif, size: 25, colour: ink.title }),
    ...(document.subtitle ? [text(document.subtitle, { face: serif, size: 13, colour: ink.secondary })] : []),
    space(2),
    figures,
  ]);
  const runners = row(
    [28, 36, 44].map((size) => pdfIconFromSvgPath('directions_run', '#D2B98F', size)),
    { cross: 'end' },
  );
  // The titles take the width that the emblem and the runners leave, which pushes the runners to
  // the right edge.
  return column(
    [
      row([emblem, space(16), flex(1, titles), runners], { cross: 'center' }),
      space(4),
      box({ h: 1.4, fill: '#D9A441' }),
      space(8),
    ],
    { cross: 'stretch' },
  );
}

const bars = [
  { colour: '#2F6FA3', width: 38, left: 14 },
  { colour: '#E99A2C', width: 42, left: 9 },
  { colour: '#3E8E57', width: 44, left: 11 },
] as const;

/**
 * Listed from back to front: the disc, then each bar followed by the pale strip that lies inside
 * its right end.
 */
const emblem: Node = box(
  { w: 58, h: 44 },
  stack([
    at({ left: 7, top: 0 }, box({ w: 44, h: 44, radius: 22, fill: '#F6F1E4' })),
    ...bars.flatMap(({ colour, width, left }, index) => {
      // The bars are 9 high and 10.5 apart: their tops lie at 7, 17.5 and 28, and the last one
      // ends at 37, within the 44 of the box.
      const top = 7 + index * 10.5;
      return [
        at({ left, top }, box({ w: width, h: 9, radius: 2, fill: colour })),
        at({ left: left + width - 3, top: top + 1.5 }, box({ w: 3, h: 6, fill: '#FFF8E8' })),
      ];
    }),
  ]),
);
