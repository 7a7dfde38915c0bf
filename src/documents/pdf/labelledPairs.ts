import { box, column, row, space } from './boxes';
import type { Face } from './face';
import type { Node } from './node';
import { text } from './text';

export type Pair = readonly [label: string, value: string];

export interface HeaderFaces {
  readonly regular: Face;
  readonly bold: Face;
}

/** How much of the width the right-hand pairs take, and which of the others stand beside them. */
export interface HeaderLayout {
  readonly leftLabel: number;
  readonly rightLabel: number;
  readonly leftWidth: number;
  readonly rightWidth: number;
  /** The first pairs of the left, as high together as those of the right. */
  readonly beside: readonly Pair[];
  readonly below: readonly Pair[];
}

const gap = 11.34;
const colon = 8;

export function layHeader(
  left: readonly Pair[],
  right: readonly Pair[],
  { regular, bold }: HeaderFaces,
  width: number,
  size: number,
): HeaderLayout {
  const widest = (texts: readonly string[], face: Face) => Math.max(0, ...texts.map((each) => face.width(each, size)));
  const labels = (pairs: readonly Pair[]) => widest(pairs.map(([label]) => label.toUpperCase()), bold) + 3; // prettier-ignore
  const leftLabel = labels(left);
  const rightLabel = labels(right);
  const values = widest(right.flatMap(([, value]) => value.split('\n')), regular); // prettier-ignore
  // A long value takes more lines instead of the room of the others
  const rightWidth = Math.min(rightLabel + colon + values + 2, width / 2);
  const leftWidth = width - rightWidth - gap;
  let lines = 0;
  let count = 0;
  while (count < left.length && lines < right.length)
    for (const paragraph of left[count++]![1].split('\n'))
      lines += linesOf(paragraph, leftWidth - leftLabel - colon, regular, size);
  return { leftLabel, rightLabel, leftWidth, rightWidth, beside: left.slice(0, count), below: left.slice(count) };
}

function linesOf(words: string, width: number, face: Face, size: number): number {
  let lines = 1;
  let line = '';
  for (const word of words.split(/\s+/).filter(Boolean)) {
    const longer = line ? `${line} ${word}` : word;
    if (line && face.width(longer, size) > width) {
      lines += 1;
      line = word;
    } else line = longer;
  }
  return lines;
}

/** Two columns of labelled values; what is longer than the right one goes on below over the whole width. */
export function headerBlock(
  left: readonly Pair[],
  right: readonly Pair[],
  faces: HeaderFaces,
  width: number,
  size: number,
): Node {
  const laid = layHeader(left, right, faces, width, size);
  const line =
    (labelWidth: number, w: number) =>
    ([label, value]: Pair) =>
      row([
        box({ w: labelWidth }, text(label.toUpperCase(), { face: faces.bold, size })),
        box({ w: colon }, text(':', { face: faces.bold, size })),
        box({ w: w - labelWidth - colon }, text(value, { face: faces.regular, size }, { wrap: true })),
      ]);
  return column([
    row([
      box({ w: laid.leftWidth }, column(laid.beside.map(line(laid.leftLabel, laid.leftWidth)))),
      space(gap),
      box({ w: laid.rightWidth }, column(right.map(line(laid.rightLabel, laid.rightWidth)))),
    ]),
    ...laid.below.map(line(laid.leftLabel, width)),
  ]);
}
