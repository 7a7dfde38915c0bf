import { box, flex, row, type Node } from '../../../documents/pdf';
import { palette } from './palette';
import type { Typeset } from './typesetting';

/** A pale box for what belongs together. */
export const pdfPanel = (vertical: number, child: Node): Node =>
  box({ fill: palette.panel, border: { width: 0.7, colour: palette.line }, radius: 8, pad: [vertical, 10] }, child);

/** A label and its value; a long value takes a second line. */
export const labelled = (set: Typeset, label: string, value: string, { size = 10.5, bold = false } = {}): Node =>
  row(
    [
      box({ w: 58, align: [-1, 0] }, set(label, size - 1, { bold: true, colour: palette.deepGreen })),
      flex(1, set(value, size, { bold, wrap: true, maxLines: 2, shrink: true })),
    ],
    { cross: 'center' },
  );
