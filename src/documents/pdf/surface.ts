import type { Shaped } from './face';

/** `#rrggbb` */
export type Colour = string;
/** 'M',x,y,'L',x,y,'C',x1,y1,x2,y2,x,y,'Z' */
export type Path = readonly (string | number)[];
export interface Stroke {
  width: number;
  colour: Colour;
  dash?: readonly [on: number, off: number];
}
export interface Ink {
  size: number;
  colour: Colour;
  /** Added between letters, in points; may be negative. */
  spacing: number;
}
export interface Picture {
  bytes: Uint8Array;
  width: number;
  height: number;
}

/** What a finished layout is painted on. Lengths in points, origin at the top left, y downwards. */
export interface Surface {
  save(): void;
  restore(): void;
  transform(a: number, b: number, c: number, d: number, e: number, f: number): void;
  rect(x: number, y: number, w: number, h: number, fill: Colour): void;
  line(x1: number, y1: number, x2: number, y2: number, stroke: Stroke): void;
  path(path: Path, fill?: Colour, stroke?: Stroke): void;
  /** The `d` attribute of an SVG path. */
  svg(path: string, fill: Colour): void;
  clip(path: Path): void;
  /** Words that follow one another in one face. */
  text(words: readonly Shaped[], ink: Ink, x: number, baseline: number): void;
  image(picture: Picture, x: number, y: number, w: number, h: number): void;
  /** What is painted the same again and again, w by h from the origin; `block` tells it from others. */
  repeat(block: object, w: number, h: number, paint: () => void): void;
}

type Corners = readonly [topLeft: number, topRight: number, bottomRight: number, bottomLeft: number];

export function roundRect(x: number, y: number, w: number, h: number, radius: number | Corners = 0): Path {
  const most = Math.min(w, h) / 2;
  const [a, b, c, d] = (typeof radius === 'number' ? [radius, radius, radius, radius] : radius).map((corner) =>
    Math.min(corner, most),
  ) as [number, number, number, number];
  const right = x + w;
  const bottom = y + h;
  if (!(a || b || c || d)) return ['M', x, y, 'L', right, y, 'L', right, bottom, 'L', x, bottom, 'Z'];
  const k = 0.4477; // what a Bézier curve needs to come close to a quarter circle
  return [
    ...['M', x + a, y, 'L', right - b, y, 'C', right - b * k, y, right, y + b * k, right, y + b],
    ...['L', right, bottom - c, 'C', right, bottom - c * k, right - c * k, bottom, right - c, bottom],
    ...['L', x + d, bottom, 'C', x + d * k, bottom, x, bottom - d * k, x, bottom - d],
    ...['L', x, y + a, 'C', x, y + a * k, x + a * k, y, x + a, y, 'Z'],
  ];
}
