/*
 * Draws the strip across the top of the first page: a rounded background, leaves with an icon at
 * both ends, a title in two colours between them, and a line with the school, class and year.
 * banner places the parts, and ornament builds either end from a function that draws leaves
 * through fan and leaf. Boxes are placed from the top, but on the canvas y grows upwards, so the
 * leaves spring from the bottom edge. What is drawn later lies over what came before.
 */
import {
  at,
  box,
  canvas,
  mm,
  pdfIconFromSvgPath,
  stack,
  text,
  type Colour,
  type Node,
  type Surface,
} from '../../documents/pdf';
import { colours, type RecapFonts } from './recapBoxes';
import { entryGap, recapHeaderEntries, headerSize, type RecapDocument } from './recapContent';

const height = 19.4;
/**
 * Ends 2 mm before the title, which keeps 36 mm free on both sides.
 */
const ornamentWidth = 34;

/** The head of the first page: the title between leaves, and where the class is. */
export function banner({ recap, input }: RecapDocument, { bold }: RecapFonts): Node[] {
  const title = text(
    [
      { text: 'TABLEAU', colour: colours.green },
      { text: ' RÉCAPITULATIF', colour: colours.orange },
    ],
    { face: bold, size: 26, spacing: 1.2 },
    { lineHeight: 1.25 },
  );
  const entries = recapHeaderEntries(input, recap.levelLabel);
  // These runs must spell the same text that headerSize joins and measures, or the size it finds
  // no longer fits the line. It measures against 213 mm, 2 less than the box below, and goes down
  // from 10 points by halves, no further than 7.
  const line = text(
    entries.flatMap(({ label, value }, index) => [
      ...(index ? [{ text: entryGap, colour: colours.text }] : []),
      ...(label ? [{ text: label, colour: colours.orange }] : []),
      { text: value, colour: colours.green },
    ]),
    { face: bold, size: headerSize(entries, 213) },
    { lineHeight: 1.25 },
  );
  const background = { fill: '#F4F9F5', radius: mm(2.5), border: { width: 0.8, colour: colours.soft } };
  // The line of entries comes after the clipped background box, not inside it. It starts at 12.8
  // mm, where the title's box still has 1.2 mm to go, and ends at 18.8, within the strip.
  return [
    at(
      { left: 0, top: 0 },
      box(
        { ...background, w: mm(287), h: mm(height), clip: true },
        stack([
          at({ left: 0, top: 0 }, ornament('auto_stories', 11, leftLeaves)),
          at({ right: 0, top: 0 }, ornament('school', 10, rightLeaves)),
          at({ left: mm(36), right: mm(36), top: 0 }, box({ h: mm(14), align: [0, 0] }, title)),
        ]),
      ),
    ),
    at({ left: mm(36), top: mm(12.8) }, box({ w: mm(215), h: mm(6), align: [0, 0] }, line)),
  ];
}

const ornament = (icon: string, left: number, leaves: (surface: Surface, w: number, h: number) => void): Node =>
  box(
    { w: mm(ornamentWidth), h: mm(height), clip: true },
    stack([
      canvas(mm(ornamentWidth), mm(height), leaves),
      at({ left: mm(left), top: mm(3) }, pdfIconFromSvgPath(icon, '#9CC5A6', mm(12))),
    ]),
  );

/**
 * The large pale leaf lies at the back, the fan over it and the small dark leaf in front.
 */
function leftLeaves(surface: Surface, _: number, h: number): void {
  leaf(surface, colours.soft, [0, 0], 0.9 * h, 1.05, 0.3 * h);
  fan(surface, [mm(3), 0], 0.75 * h, 0.9, 1.9);
  leaf(surface, '#5FA170', [mm(1), 0], 0.55 * h, 1.25, 0.22 * h);
}
/**
 * Angles above 1.57, a quarter turn, lean to the left, so this end roughly mirrors the other: 2.1
 * is close to π − 1.05, and 1.25 to 2.25 answers 0.9 to 1.9.
 */
function rightLeaves(surface: Surface, w: number, h: number): void {
  leaf(surface, colours.soft, [w, 0], 0.9 * h, 2.1, 0.3 * h);
  fan(surface, [w - mm(3), 0], 0.75 * h, 1.25, 2.25);
  leaf(surface, '#B7D7BF', [w - mm(1), mm(2)], 0.6 * h, 1.75, 0.18 * h);
}

type Point = readonly [x: number, y: number];

/** Three leaves from one point, the middle one shorter. */
function fan(surface: Surface, origin: Point, length: number, first: number, last: number): void {
  // Between 0.9 and 1.9 the leaves stand at 0.9, 1.4 and 1.9. Their width comes from the full
  // length, so the shorter one is as wide as its neighbours.
  for (const index of [0, 1, 2])
    leaf(
      ...([surface, '#DCEDE1', origin, length * (index === 1 ? 0.8 : 1)] as const),
      ...([first + ((last - first) * index) / 2, 0.22 * length] as const),
    );
}

/** `angle`: counter-clockwise from the x axis, in radians. */
function leaf(surface: Surface, colour: Colour, [x, y]: Point, length: number, angle: number, width: number): void {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  /** So far along the leaf, and so far beside its axis. */
  const point = (along: number, beside: number): Point => [
    x + along * length * cos - beside * width * sin,
    y + along * length * sin + beside * width * cos,
  ];
  const tip = point(1, 0);
  // One curve runs along one side to the tip, the other returns along the opposite side with
  // mirrored control points. A curve stays short of its control points, so the leaf bulges by
  // about 0.68 of the width on each side.
  surface.path(
    [
      ...['M', x, y, 'C', ...point(0.3, 1), ...point(0.75, 0.8), ...tip],
      ...['C', ...point(0.75, -0.8), ...point(0.3, -1), x, y, 'Z'],
    ],
    colour,
  );
}
