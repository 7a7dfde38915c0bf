/*
 * Computes the outlines of small pictures, letters and digits. Some functions return points for
 * the caller to draw, others draw straight onto a pen, where the order of calls matters as soon as
 * a filled shape covers something. Heights grow downwards, so 0 degrees points right and 90 points
 * down. `ray` is the common tool for stepping a distance in a direction; `starts` needs the
 * strokes in writing order, as `written` returns them.
 */
import { valueAt } from '../../../../core/valueAt';
import { across, arc, bends, circle, down, lines, oval, rect, triangle, type Pen, type Points } from './pen';

/** Five arcs, as wide as told and half as high. */
export function cloud(x: number, y: number, w: number): Points {
  // Six corners for a width of 1, clockwise from the lower left, the last equal to the first. That
  // direction makes the half ellipses below bulge outwards.
  const unit = lines(0.14, 0.42, 0.2, 0.2, 0.45, 0.14, 0.76, 0.18, 0.86, 0.42, 0.14, 0.42);
  const corners = unit.map(([cx, cy]) => [x + cx * w, y + cy * w] as const);
  return corners.slice(1).flatMap(([toX, toY], index) => {
    const [fromX, fromY] = corners[index]!;
    const half = Math.hypot(toX - fromX, toY - fromY) / 2;
    const turn = (Math.atan2(toY - fromY, toX - fromX) * 180) / Math.PI;
    // The fifth side is the base, from 0.86 back to 0.14: half of it is 0.36, so it sags by about
    // 0.04 of the width, where 0.85 would make it a deep belly.
    const bulge = index === 4 ? 0.12 : 0.85; // flat below
    // Each half ellipse is made around the origin, then turned to the slope of its side and moved
    // to the middle of that side.
    return arc(0, 0, half, half * bulge, 180, 360).map(([alongX, alongY]) => {
      const angle = (turn * Math.PI) / 180;
      return [
        (fromX + toX) / 2 + alongX * Math.cos(angle) - alongY * Math.sin(angle),
        (fromY + toY) / 2 + alongX * Math.sin(angle) + alongY * Math.cos(angle),
      ] as const;
    });
  });
}

/** Its walls and roof, in a frame one and a half times as high as wide. */
export const house = (x: number, y: number, w: number): Points[] => [triangle(x, y, w, w / 2), rect(x, y + w / 2, w)];

/**
 * Rays leave a gap of a quarter radius: with r = 2 they run from 2.5 to 3.6. The -90 puts the
 * first one straight up, and eight rays stand 45 degrees apart.
 */
export const sun = (x: number, y: number, r: number, rays: number): Points[] => [
  circle(x, y, r),
  ...Array.from({ length: rays }, (_, index) => ray(x, y, 1.25 * r, 1.8 * r, (360 * index) / rays - 90)),
];
/**
 * Gives two points, at the distances `from` and `to`. With `from` 0 the second point is simply the
 * place reached, which is why callers take `[1]`. A negative distance lies behind the point.
 */
export const ray = (x: number, y: number, from: number, to: number, degrees: number): Points => {
  const [cos, sin] = [Math.cos((degrees * Math.PI) / 180), Math.sin((degrees * Math.PI) / 180)];
  return lines(x + from * cos, y + from * sin, x + to * cos, y + to * sin);
};

/** Its middle stands at the point; `degrees` 0 points to the right. */
export function arrow(x: number, y: number, length: number, degrees: number): Points[] {
  const [tail, tip] = ray(x, y, -length / 2, length / 2, degrees) as [Points[number], Points[number]];
  // Both barbs start at the tip and run back a third of the length, 35 degrees to either side of
  // the shaft.
  const barb = (side: number) => [tip, ray(...tip, 0, length / 3, degrees + 180 + side)[1]!];
  return [[tail, tip], barb(35), barb(-35)];
}

/** Three centimetres wide at scale 1, in a square frame. */
export function fish(pen: Pen, x: number, y: number): void {
  pen.line(oval(x + 1.2, y + 1.5, 1, 0.6));
  // The tail begins 0.05 inside the body, which ends at x + 2.2, so no gap shows between them.
  pen.line(lines(x + 2.15, y + 1.5, x + 2.8, y + 1, x + 2.8, y + 2, x + 2.15, y + 1.5));
  pen.dot(x + 0.7, y + 1.35);
}
export function bird(pen: Pen, x: number, y: number): void {
  // The legs start on the circle itself: 0.25 beside its middle, a radius of 0.8 reaches 0.76
  // down, and 1.3 + 0.76 = 2.06.
  pen.line(circle(x + 1.5, y + 1.3, 0.8), down(x + 1.25, y + 2.06, 0.6), down(x + 1.75, y + 2.06, 0.6));
  pen.line(lines(x + 2.24, y + 1, x + 2.8, y + 1.25, x + 2.28, y + 1.5));
  pen.dot(x + 1.8, y + 1.05);
}

/** Eight centimetres long, around the middle of its body. */
export function sheep(pen: Pen, x: number, y: number): void {
  // Twelve arcs sit on an ellipse of 2.5 by 1.7, 30 degrees apart. Each spans 190 degrees, centred
  // on its outward direction, so the open side faces the body.
  const curls = Array.from({ length: 12 }, (_, index) => {
    const middle = (360 * index) / 12;
    const [curlX, curlY] = ray(x, y, 0, 1, middle)[1]!;
    return arc(x + 2.5 * (curlX - x), y + 1.7 * (curlY - y), 0.75, 0.75, middle - 95, middle + 95);
  });
  for (const leg of [-1.6, -0.9, 0.9, 1.6]) pen.thick(down(x + leg, y + 2.2, 1.6));
  pen.line(...curls);
  // The white head has to come after the curls, to hide those behind it, and before its own
  // outline, ear and eye.
  pen.fill(oval(x + 3.7, y - 1, 1.1, 0.85), '#ffffff');
  pen.line(oval(x + 3.7, y - 1, 1.1, 0.85), oval(x + 3, y - 1.5, 0.5, 0.25));
  pen.dot(x + 4, y - 1.2);
}

/** A dugout seen from its side, with who paddles in it; its bottom stands at the height. */
export function pirogue(pen: Pen, x: number, bottom: number): void {
  pen.line(bends(x, bottom - 1.6, x + 1.5, bottom, x + 7.5, bottom, x + 9, bottom - 1.6).concat([[x, bottom - 1.6]]));
  // The parts meet: the head ends at bottom - 3.8, where the trunk begins, and 2.2 further down is
  // the rim at bottom - 1.6.
  pen.line(circle(x + 4, bottom - 4.4, 0.6), down(x + 4, bottom - 3.8, 2.2));
  pen.line(lines(x + 4, bottom - 3.2, x + 5.6, bottom - 2.8), lines(x + 5.2, bottom - 4, x + 6.6, bottom + 0.3));
}

/** Five centimetres high at scale 1, standing or walking, around its middle. */
export function child(pen: Pen, x: number, y: number, walks: boolean, scale = 1): void {
  const step = walks ? 1 : 0.35;
  const reach = walks ? 1 : 0.7;
  // Drawn first with the top of the head at 0 and the feet at 5, then scaled and moved. So x is
  // the middle of the figure and y its top; a scale of 0.5 gives 2.5 in height.
  const figure = [
    ...[circle(0, 0.7, 0.7), down(0, 1.4, 1.8)],
    ...[lines(-step, 5, 0, 3.2, step, 5), lines(-reach, 2.7, 0, 1.8, reach, 2.7)],
  ];
  pen.line(...figure.map((points) => points.map(([px, py]) => [x + px * scale, y + py * scale] as const)));
}

/** Seen from its side, five centimetres long. */
export function car(pen: Pen, x: number, y: number): void {
  pen.line(
    rect(x, y + 1, 5, 1.2),
    rect(x + 1, y, 2.6, 1),
    circle(x + 1.1, y + 2.4, 0.5),
    circle(x + 3.9, y + 2.4, 0.5),
  );
}

export function face(pen: Pen, x: number, y: number, mood: 'joie' | 'tristesse' | 'colère' | 'peur'): void {
  pen.line(circle(x, y, 3.5));
  // The sides -1 and 1 mirror the eyes around x. The brows of anger drop from y - 2 outside to y -
  // 1.4 near the nose.
  for (const side of [-1, 1]) {
    if (mood === 'peur') pen.line(circle(x + side * 1.2, y - 0.8, 0.5));
    else pen.fill(circle(x + side * 1.2, y - 0.8, 0.28));
    if (mood === 'colère') pen.thick(lines(x + side * 2, y - 2, x + side * 0.6, y - 1.4));
  }
  // With heights growing downwards, 0 to 180 is the lower half of an oval, a smile; 180 to 360 is
  // the upper half, a mouth turned down.
  if (mood === 'joie') pen.line(arc(x, y + 0.6, 1.7, 1.4, 0, 180));
  if (mood === 'tristesse') pen.line(arc(x, y + 2.4, 1.5, 1.2, 180, 360), oval(x + 1.4, y + 0.3, 0.2, 0.4));
  if (mood === 'colère') pen.line(across(x - 1.2, y + 1.7, 2.4));
  if (mood === 'peur') pen.line(circle(x, y + 1.6, 0.6));
}

/** The strokes of a letter or figure in the order of writing, in a frame of height 1. */
const strokes = {
  A: [lines(0.4, 0, 0, 1), lines(0.4, 0, 0.8, 1), across(0.15, 0.62, 0.5)],
  M: [down(0, 0, 1), lines(0, 0, 0.45, 0.65), lines(0.45, 0.65, 0.9, 0), down(0.9, 0, 1)],
  I: [down(0, 0, 1)],
  1: [lines(0.1, 0.3, 0.4, 0, 0.4, 1)],
  2: [[...arc(0.3, 0.29, 0.28, 0.28, 190, 390), ...lines(0, 1, 0.6, 1)]],
  3: [[...arc(0.27, 0.25, 0.25, 0.25, 200, 450), ...arc(0.27, 0.74, 0.29, 0.26, 270, 520)]],
  4: [lines(0.4, 0, 0, 0.65, 0.65, 0.65), down(0.45, 0.4, 0.6)],
  5: [[...lines(0.12, 0, 0.08, 0.42), ...arc(0.25, 0.68, 0.3, 0.31, 235, 500)], across(0.12, 0, 0.43)],
  6: [bends(0.5, 0.03, 0.25, 0.05, 0, 0.4, 0, 0.7, 0, 1.1, 0.58, 1.1, 0.58, 0.7, 0.58, 0.35, 0.1, 0.35, 0.02, 0.66)],
  7: [lines(0, 0, 0.6, 0, 0.2, 1), across(0.16, 0.5, 0.4)],
  8: [
    bends(
      0.52,
      0.14,
      0.4,
      -0.06,
      0.04,
      -0.04,
      0.06,
      0.24,
      0.08,
      0.5,
      0.6,
      0.46,
      0.6,
      0.76,
      0.6,
      1.08,
      0,
      1.08,
      0,
      0.76,
    ).concat(bends(0, 0.76, 0, 0.48, 0.54, 0.5, 0.54, 0.2, 0.54, 0.17, 0.53, 0.16, 0.52, 0.14)),
  ],
  9: [bends(0.56, 0.2, 0.44, -0.06, 0, -0.08, 0, 0.3, 0, 0.68, 0.54, 0.64, 0.57, 0.2, 0.6, 0.5, 0.56, 0.8, 0.42, 1)],
  // joined letters: their body is 1 high, what rises above it stands below 0
  i: [bends(0, 1, 0.2, 0.8, 0.34, 0.4, 0.4, 0).concat(tail(0.4, 0)), circle(0.44, -0.42, 0.03)],
  u: [
    bends(0, 1, 0.2, 0.8, 0.3, 0.4, 0.36, 0).concat(
      bends(0.36, 0, 0.3, 0.5, 0.2, 1, 0.5, 1, 0.8, 1, 0.9, 0.4, 0.96, 0),
      tail(0.96, 0),
    ),
  ],
  t: [bends(0, 1, 0.2, 0.8, 0.38, 0, 0.42, -0.8).concat(tail(0.42, -0.8)), across(0.14, -0.2, 0.6)],
  o: [
    bends(
      0.6,
      0.1,
      0.4,
      -0.1,
      0,
      0,
      0,
      0.52,
      0,
      1.15,
      0.78,
      1.15,
      0.78,
      0.5,
      0.78,
      0.2,
      0.66,
      0.02,
      0.5,
      0.02,
      0.56,
      0.3,
      0.85,
      0.3,
      1.05,
      0.12,
    ),
  ],
  a: [bends(0.72, 0.14, 0.5, -0.12, 0, -0.02, 0, 0.52, 0, 1.15, 0.68, 1.1, 0.76, 0).concat(tail(0.76, 0))],
  d: [bends(0.72, 0.14, 0.5, -0.12, 0, -0.02, 0, 0.52, 0, 1.15, 0.7, 1.1, 0.76, -1).concat(tail(0.76, -1))],
  e: [
    bends(0, 0.8, 0.4, 0.75, 0.66, 0.5, 0.6, 0.2, 0.54, -0.08, 0.14, -0.06, 0.14, 0.5, 0.14, 1.1, 0.6, 1.1, 0.9, 0.72),
  ],
  l: [
    bends(
      0,
      0.9,
      0.4,
      0.5,
      0.7,
      -0.5,
      0.58,
      -0.92,
      0.48,
      -1.16,
      0.22,
      -0.8,
      0.2,
      0.2,
      0.18,
      1.1,
      0.5,
      1.15,
      0.78,
      0.72,
    ),
  ],
  m: [
    bends(0, 0.3, 0.1, 0.04, 0.3, -0.12, 0.34, 0.3, 0.34, 0.6, 0.32, 0.8, 0.3, 1).concat(
      bends(0.3, 1, 0.34, 0.4, 0.5, 0, 0.68, 0, 0.86, 0, 0.82, 0.5, 0.78, 1),
      bends(0.78, 1, 0.82, 0.4, 0.98, 0, 1.16, 0, 1.34, 0, 1.3, 0.4, 1.26, 0.7, 1.24, 1.1, 1.56, 1.1, 1.72, 0.72),
    ),
  ],
} satisfies Readonly<Record<string, readonly Points[]>>;

/** Down to the line, and on to the next letter. */
function tail(x: number, y: number): Points {
  // Apart from the starting point, the heights are fixed: a stem from -1, as in d, and one from 0,
  // as in i, turn at the same line and leave at 0.72. The letters e, l and m end at that height
  // too, so that joined letters meet.
  return bends(x, y, x - 0.02, 0.4, x - 0.06, 0.6, x - 0.06, 0.76, x - 0.06, 1.08, x + 0.24, 1.08, x + 0.42, 0.72);
}

/** The strokes at their place, `height` high. */
export const written = (sign: string, x: number, y: number, height: number): Points[] =>
  valueAt(strokes, sign)!.map((stroke) => stroke.map(([px, py]) => [x + px * height, y + py * height] as const));

/** Each stroke's beginning, and beside it, outside of the sign, which way the pencil goes. */
export function starts(pen: Pen, sign: readonly Points[]): void {
  const places = sign.flat();
  // The middle of the frame around the sign, not the average of its points, which a curve with
  // many points would pull to its side.
  const middleOf = (axis: 0 | 1) =>
    (Math.min(...places.map((place) => place[axis])) + Math.max(...places.map((place) => place[axis]))) / 2;
  const [middleX, middleY] = [middleOf(0), middleOf(1)];
  for (const stroke of sign) {
    const [x, y] = stroke[0]!;
    // The direction is taken from the first point more than 0.2 away, since the nearest points of
    // a curve say little about where the stroke is heading.
    const next = stroke.find(([toX, toY]) => Math.hypot(toX - x, toY - y) > 0.2);
    if (!next) continue; // the dot of an i
    const degrees = (Math.atan2(next[1] - y, next[0] - x) * 180) / Math.PI;
    const fromMiddle = ([besideX, besideY]: Points[number]) => Math.hypot(besideX - middleX, besideY - middleY);
    const sides = [90, -90].map((turn) => ray(x, y, 0, 0.4, degrees + turn)[1]!);
    // Of the two places 0.4 beside the start, the one farther from the middle wins. For the last
    // stroke of an M of height 1 at 0, they lie at x 0.5 and 1.3, the middle at 0.45, so 1.3 is
    // taken.
    const [beside] = sides.sort((one, other) => fromMiddle(other) - fromMiddle(one)) as [Points[number]];
    pen.dot(x, y);
    // The middle of the arrow is moved 0.4 along the stroke; being 0.7 long, it runs from 0.05 to
    // 0.75 past the start and does not reach back behind it.
    pen.line(...arrow(...ray(...beside, 0, 0.4, degrees)[1]!, 0.7, degrees));
  }
}
