import {
  A4,
  box,
  canvas,
  column,
  fit,
  flex,
  pdfIconFromSvgPath,
  repeated,
  row,
  singlePage,
  space,
  type Layout,
  type Node,
  type Path,
} from '../../../documents/pdf';
import { palette } from './palette';
import type { Typeset } from './typesetting';

const format = { ...A4, margin: [22.68, 39.69, 39.69, 39.69] as const };
const pageWidth = 515.91;
const footerHeight = 20;
/** Between the margins, above the footer. */
export const pageRoom = A4.h - 22.68 - 39.69 - footerHeight;

/** A block that is as wide as the page, with its height. */
export type Laid = Node & { readonly h: number };
export function laidOut(node: Node): Laid {
  const laid = node.layout({ minW: pageWidth, maxW: pageWidth, minH: 0, maxH: Infinity });
  return { layout: () => laid, h: laid.h };
}
/** The same for what stands on every page. */
export const onEveryPage = (node: Node): Laid => repeated(pageWidth, node);

interface Decorated {
  /** At the top and at the foot of the page; made smaller as a whole where there is no room for both. */
  content: readonly Laid[];
  closing: Laid;
  waves: Node;
}
/** The page of what goes to the parents. */
export function transcriptPageTemplate({ content, closing, waves }: Decorated): Layout {
  const parts = column([...content, flex(1), closing]);
  const tooHigh = content.reduce((sum, { h }) => sum + h, closing.h) > pageRoom;
  return singlePage({
    format,
    shrink: false,
    background: () => waves,
    content: column(
      [flex(1, tooHigh ? fit(parts, { natural: { w: pageWidth }, align: [0, 1] }) : parts), transcriptPageFooter],
      {
        cross: 'stretch',
      },
    ),
  });
}

const rule = flex(4, box({ h: 0.9, fill: palette.green }));
const transcriptPageFooter = onEveryPage(
  box(
    { h: footerHeight, pad: [2, 0, 0, 0] },
    row([rule, space(12), pdfIconFromSvgPath('menu_book', palette.lightGreen, 18), space(12), rule], {
      cross: 'center',
    }),
  ),
);

/** Why a later document may have other marks, where there is a reason. */
export function marksNotice(set: Typeset, notice: string | undefined): readonly Node[] {
  if (!notice) return [];
  const text = flex(1, set(notice, 8.8, { wrap: true }));
  return [
    box(
      { fill: palette.notice, radius: 6, pad: [4, 10] },
      row([pdfIconFromSvgPath('info', palette.gold, 13), space(7), text], { cross: 'center' }),
    ),
    space(6),
  ];
}

/** Behind the whole page: they flow below the school's own lines, which are so high. */
export const transcriptPageBackground = (schoolLines: number): Node =>
  repeated(
    A4.w,
    canvas(A4.w, A4.h, (surface, w, height) => {
      const h = height - Math.max(0, schoolLines - 42);
      const waves: readonly (readonly [string, Path])[] = [
        [palette.green, ['M', 0, 0, 'L', 0, 44, 'C', 0.28 * w, 18, 0.62 * w, 12, w, 40, 'L', w, 0, 'Z']],
        [
          palette.gold,
          ['M', 0, 44, 'C', 0.28 * w, 18, 0.62 * w, 12, w, 40, 'L', w, 43, 'C', 0.62 * w, 14, 0.28 * w, 20, 0, 47, 'Z'],
        ],
        [
          palette.gold,
          [
            ...['M', w, h - 62, 'C', w - 45, h - 74, w - 100, h - 86, w - 150, h - 84],
            ...['C', w - 95, h - 96, w - 40, h - 94, w, h - 86, 'Z'],
          ],
        ],
        [
          palette.green,
          [
            ...['M', w, h - 58, 'C', w - 40, h - 70, w - 95, h - 82, w - 150, h - 84],
            ...['C', w - 95, h - 78, w - 40, h - 64, w, h - 48, 'Z'],
          ],
        ],
        [
          palette.gold,
          ['M', 0, h - 82, 'C', 36, h - 88, 86, h - 86, 138, h - 72, 'C', 88, h - 92, 34, h - 94, 0, h - 90, 'Z'],
        ],
        [
          palette.green,
          ['M', 0, h - 52, 'C', 30, h - 70, 80, h - 78, 138, h - 72, 'C', 84, h - 84, 34, h - 86, 0, h - 80, 'Z'],
        ],
      ];
      for (const [colour, path] of waves) surface.path(path, colour);
    }),
  );

/** A page that is made only when it is written: those of a whole class would fill the memory of a small phone. */
export const pageWhenWritten = (make: () => Layout): Layout => ({
  format,
  pages: 1,
  overflows: false,
  pageOf: () => undefined,
  paint: (surface, page, info) => make().paint(surface, page, info),
});
