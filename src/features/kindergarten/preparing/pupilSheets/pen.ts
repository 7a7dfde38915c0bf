import { mm, text, type Face, type Node, type Path, type Stroke } from '../../../../documents/pdf';

/** In centimetres from the top left. A closed figure ends where it begins. */
export type Points = readonly (readonly [x: number, y: number])[];

export interface Pen {
  line(...figures: Points[]): void;
  /** For the pupil to go over. */
  dotted(...figures: Points[]): void;
  thick(...figures: Points[]): void;
  fill(figure: Points, colour?: string): void;
  dot(x: number, y: number): void;
  /** Around its middle. */
  word(content: string, x: number, y: number, size?: number): void;
}

/** What is drawn on a pupils' sheet, black on white. */
export const drawing = (width: number, height: number, face: Face, draw: (pen: Pen) => void): Node => ({
  layout: () => ({
    w: cm(width),
    h: cm(height),
    paint(surface, left, top) {
      const pathOf = (points: Points): Path =>
        points.flatMap(([x, y], index) => [index === 0 ? 'M' : 'L', left + cm(x), top + cm(y)]);
      const stroke = (look: Partial<Stroke>) => (figures: Points[]) =>
        figures.forEach((points) =>
          surface.path(pathOf(points), undefined, { width: 1.5, colour: '#000000', ...look }),
        );
      const fill = (figure: Points, colour = '#000000') => surface.path([...pathOf(figure), 'Z'], colour);
      const [line, dotted, thick] = [stroke({}), stroke({ dash: [2, 5] }), stroke({ width: 4 })];
      draw({
        line: (...figures) => line(figures),
        dotted: (...figures) => dotted(figures),
        thick: (...figures) => thick(figures),
        fill,
        dot: (x, y) => fill(circle(x, y, 0.12)),
        word(content, x, y, size = 14) {
          const block = text(content, { face, size }).layout({ minW: 0, maxW: Infinity, minH: 0, maxH: Infinity });
          block.paint(surface, left + cm(x) - block.w / 2, top + cm(y) - block.h / 2);
        },
      });
    },
  }),
});
const cm = (length: number): number => mm(10 * length);

/** Angles in degrees, clockwise from the right. */
export const arc = (x: number, y: number, rx: number, ry: number, from: number, to: number): Points =>
  Array.from({ length: 49 }, (_, index) => {
    const angle = ((from + ((to - from) * index) / 48) * Math.PI) / 180;
    return [x + rx * Math.cos(angle), y + ry * Math.sin(angle)];
  });
export const oval = (x: number, y: number, rx: number, ry: number): Points => arc(x, y, rx, ry, 0, 360);
export const circle = (x: number, y: number, r: number): Points => oval(x, y, r, r);

/** From a point through Bézier curves: two handles and an end each. */
export function bends(x: number, y: number, ...curves: number[]): Points {
  const points: [number, number][] = [[x, y]];
  for (let at = 0; at < curves.length; at += 6) {
    const [fromX, fromY] = points.at(-1)!;
    const [oneX, oneY, otherX, otherY, toX, toY] = curves.slice(at, at + 6) as [
      ...[number, number, number],
      ...[number, number, number],
    ];
    for (let step = 1; step <= 16; step++) {
      const [to, from] = [step / 16, 1 - step / 16];
      const along = (a: number, b: number, c: number, e: number) =>
        from ** 3 * a + 3 * from ** 2 * to * b + 3 * from * to ** 2 * c + to ** 3 * e;
      points.push([along(fromX, oneX, otherX, toX), along(fromY, oneY, otherY, toY)]);
    }
  }
  return points;
}

/** From point to point: x, y, x, y… */
export const lines = (...places: number[]): Points =>
  Array.from({ length: places.length / 2 }, (_, index) => [places[2 * index]!, places[2 * index + 1]!]);
export const across = (x: number, y: number, w: number): Points => lines(x, y, x + w, y);
export const down = (x: number, y: number, h: number): Points => lines(x, y, x, y + h);
/** From the top left. */
export const rect = (x: number, y: number, w: number, h = w): Points =>
  lines(x, y, x + w, y, x + w, y + h, x, y + h, x, y);
/** On its base, in the same frame as a rectangle. */
export const triangle = (x: number, y: number, w: number, h = w): Points =>
  lines(x + w / 2, y, x + w, y + h, x, y + h, x + w / 2, y);
/** Up and down between two heights. */
export const zigzag = (x: number, top: number, w: number, h: number, teeth: number): Points =>
  Array.from({ length: 2 * teeth + 1 }, (_, index) => [x + (w * index) / (2 * teeth), index % 2 ? top : top + h]);

export const times = (count: number, draw: (index: number) => void): void => {
  for (let index = 0; index < count; index++) draw(index);
};
