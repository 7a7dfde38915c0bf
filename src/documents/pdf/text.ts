import { broken, paragraphsOf, shortened, unbroken, type Line, type Piece, type Span, type TextStyle } from './lines';
import { clamp, tolerance, type Laid, type Node, type Room } from './node';
import type { Surface } from './surface';

export interface TextOptions {
  align?: 'left' | 'center' | 'right';
  /** Lines end at blanks and at U+200B; without it only at line feeds. */
  wrap?: boolean;
  /** More lines are left out, and dots tell it; with `shrink` the text gets smaller instead. */
  maxLines?: number;
  /** Smaller, never larger, until everything fits the room given; on unless the text wraps. */
  shrink?: boolean;
  /** Height of a line as a multiple of the text's size; the face's own otherwise. */
  lineHeight?: number;
}

export function text(content: string | readonly Span[], style: TextStyle, options: TextOptions = {}): Node {
  const { wrap, maxLines = Infinity, shrink = !wrap, lineHeight } = options;
  const paragraphs = paragraphsOf(typeof content === 'string' ? [{ text: content }] : content, style);
  const heightOf = (line: Line) => (lineHeight ? lineHeight * sizeOf(line, style) : line.up + line.down);
  const high = (lines: readonly Line[]) => lines.reduce((sum, line) => sum + heightOf(line), 0);
  let whole: Line[] | undefined; // lines that never break do not depend on the room

  /** Lines and the scale at which they fit. */
  const fitted = (room: Room): { lines: readonly Line[]; scale: number } => {
    if (!wrap) {
      const lines = (whole ??= unbroken(paragraphs, style));
      const w = Math.max(...lines.map((line) => line.w));
      const scale = shrink ? Math.min(1, w && room.maxW / w, high(lines) && room.maxH / high(lines)) : 1;
      return { lines, scale: w ? scale : 1 };
    }
    const first = broken(paragraphs, room.maxW, style);
    if (!shrink) return { lines: shortened(first.lines, maxLines, room.maxW, style), scale: 1 };
    const at = (scale: number) => broken(paragraphs, room.maxW / scale, style);
    const most = Math.max(maxLines, paragraphs.length); // no letters are small enough to undo a line feed
    const fits = ({ lines }: { lines: Line[] }, scale: number) =>
      lines.length <= most && high(lines) * scale <= room.maxH + tolerance;
    if (fits(first, 1) && !first.split) return { lines: first.lines, scale: 1 };
    // Smaller letters are better than a divided word, but not down to where nobody reads them.
    const undivided = largest((scale) => !at(scale).split && fits(at(scale), scale));
    const scale = undivided > 0.6 ? undivided : fits(first, 1) ? 1 : largest((trial) => fits(at(trial), trial));
    return { lines: at(scale).lines, scale };
  };

  const block = (lines: readonly Line[], scale: number, w: number, h: number): Laid => ({
    w,
    h,
    paint(surface, x, y) {
      let top = y;
      for (const line of lines) {
        const free = w - line.w * scale;
        const left = options.align === 'center' ? free / 2 : options.align === 'right' ? free : 0;
        const height = heightOf(line);
        const baseline = top + (line.up + (height - line.up - line.down) / 2) * scale;
        paintLine(surface, line.pieces, scale, x + left, baseline);
        top += height * scale;
      }
    },
    cut(height, page) {
      if (h <= page || h <= height) return;
      if (high(lines) * scale <= height + tolerance)
        return [block(lines, scale, w, height), block([], 1, w, h - height)];
      let count = 0;
      for (let used = 0; count < lines.length; count++)
        if ((used += heightOf(lines[count]!) * scale) > height + tolerance) break;
      if (lines.length > 3) count = Math.min(count, lines.length - 2); // no line alone on a page
      if (count < Math.min(2, lines.length - 1)) return;
      const part = (some: readonly Line[]) => block(some, scale, w, high(some) * scale);
      return [part(lines.slice(0, count)), part(lines.slice(count))];
    },
  });

  return {
    layout(room) {
      const { lines, scale } = fitted(room);
      const fills = wrap && options.align && options.align !== 'left' && room.maxW < Infinity;
      const w = fills ? room.maxW : Math.max(...lines.map((line) => line.w)) * scale;
      return block(lines, scale, clamp(w, room.minW, room.maxW), clamp(high(lines) * scale, room.minH, room.maxH));
    },
  };
}

const sizeOf = (line: Line, base: TextStyle) =>
  line.pieces.length > 0 ? Math.max(...line.pieces.map(({ style }) => style.size)) : base.size;

/** The largest scale, to a hundredth, that passes; 0.05 at worst. */
function largest(passes: (scale: number) => boolean): number {
  let low = 0.05;
  let high = 1;
  while (high - low > 0.01) {
    const middle = (low + high) / 2;
    if (passes(middle)) low = middle;
    else high = middle;
  }
  return low;
}

/** Neighbours of one style and face are written together. */
function paintLine(surface: Surface, pieces: readonly Piece[], scale: number, left: number, baseline: number): void {
  let x = left;
  for (let start = 0, end = 0; start < pieces.length; start = end) {
    const { style, shaped } = pieces[start]!;
    let w = 0;
    while (end < pieces.length && pieces[end]!.style === style && pieces[end]!.shaped.face === shaped.face)
      w += pieces[end++]!.w * scale;
    const words = pieces.slice(start, end).map((piece) => piece.shaped);
    const size = style.size * scale;
    if (words.some((word) => word.text.trim()))
      surface.text(words, { size, colour: style.colour, spacing: style.spacing * scale }, x, baseline);
    if (style.underline) {
      const y = baseline + size * 0.13;
      surface.line(x, y, x + w - style.spacing * scale, y, { width: size * 0.06, colour: style.colour });
    }
    x += w;
  }
}
