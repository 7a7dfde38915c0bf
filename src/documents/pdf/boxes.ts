/*
 * Lays out boxes, rows and columns in two stages. A node's `layout` takes a room of least and
 * greatest sizes and returns a block of settled size, which later paints itself from the corner it
 * is given. Limits travel down from parent to child, measured blocks come back up, and a parent
 * places its blocks only while painting. For a page break, `cut` passes from a block to the
 * content that crosses the limit, and the halves are wrapped again in the same kind of block;
 * undefined means that the block stays whole.
 */
import { clamp, keysOf, nothing, sides, tolerance, type Insets, type Laid, type Node, type Room } from './node';
import { roundRect, type Colour, type Stroke } from './surface';

export interface Border {
  top?: Stroke;
  right?: Stroke;
  bottom?: Stroke;
  left?: Stroke;
}
export interface BoxOptions {
  /** Without them a box is as large as its content. */
  w?: number | 'fill';
  h?: number | 'fill';
  fill?: Colour;
  border?: Stroke | Border;
  radius?: Parameters<typeof roundRect>[4];
  pad?: Insets;
  margin?: Insets;
  /** Where the content stands: x from -1 (left) to 1 (right), y from -1 (bottom) to 1 (top). */
  align?: readonly [x: number, y: number];
  clip?: boolean;
}

export function box(options: BoxOptions, child?: Node): Node {
  const [padTop, padRight, padBottom, padLeft] = sides(options.pad);
  const [top, right, bottom, left] = sides(options.margin);
  const between = (size: number | 'fill' | undefined, least: number, most: number): [number, number] => {
    // An endless room has no size to fill, so 'fill' then counts as no size at all. A number is
    // held within the room and becomes both limits: 300 in a room of 0 to 200 gives [200, 200].
    if (size === undefined || (size === 'fill' && most === Infinity)) return [least, most];
    const fixed = size === 'fill' ? most : clamp(size, least, most);
    return [fixed, fixed];
  };
  return {
    layout(room) {
      const inner = (edge: number, taken: number) => Math.max(0, edge - taken);
      const [minW, maxW] = between(options.w, inner(room.minW, left + right), inner(room.maxW, left + right));
      const [minH, maxH] = between(options.h, inner(room.minH, top + bottom), inner(room.maxH, top + bottom));
      // With `align` the least sizes fall to 0, so that the content keeps its own size and leaves
      // free room to be placed in. Without it, a box 100 wide with 10 of padding on each side asks
      // for content exactly 80 wide.
      const content = child?.layout({
        minW: options.align ? 0 : inner(minW, padLeft + padRight),
        maxW: inner(maxW, padLeft + padRight),
        minH: options.align ? 0 : inner(minH, padTop + padBottom),
        maxH: inner(maxH, padTop + padBottom),
      });
      // Content larger than the limits does not widen the box: it sticks out, unless `clip` is
      // set. Without a child only the padding and the least size count.
      const w = clamp((content?.w ?? 0) + padLeft + padRight, minW, maxW);
      const h = clamp((content?.h ?? 0) + padTop + padBottom, minH, maxH);
      return frame(options, content, w, h);
    },
  };
}

/** A box around content that is laid out already; `w` and `h` are without the margin. */
function frame(options: BoxOptions, content: Laid | undefined, w: number, h: number): Laid {
  const pad = sides(options.pad);
  const margin = sides(options.margin);
  const { fill, radius, border, clip } = options;
  const [alignX, alignY] = options.align ?? [-1, 1];
  return {
    w: w + margin[1] + margin[3],
    h: h + margin[0] + margin[2],
    keys: content?.keys,
    // The order matters: the fill lies under the content, and the border comes last, over both.
    paint(surface, outerX, outerY) {
      const x = outerX + margin[3];
      const y = outerY + margin[0];
      if (fill && radius) surface.path(roundRect(x, y, w, h, radius), fill);
      else if (fill) surface.rect(x, y, w, h, fill);
      if (content) {
        if (clip) {
          surface.save();
          surface.clip(roundRect(x, y, w, h, radius));
        }
        const freeW = w - pad[1] - pad[3] - content.w;
        const freeH = h - pad[0] - pad[2] - content.h;
        // With 40 free, an x of -1, 0 or 1 moves the content by 0, 20 or 40. The sign of y is
        // turned, because 1 means the top while y grows downwards here.
        content.paint(surface, x + pad[3] + (freeW * (alignX + 1)) / 2, y + pad[0] + (freeH * (1 - alignY)) / 2);
        // Must come before the border, which would otherwise be clipped too.
        if (clip) surface.restore();
      }
      if (!border) return;
      // A `width` tells one stroke for the whole outline from a set of sides. Only the outline
      // follows the radius; single sides are straight lines.
      if ('width' in border) return surface.path(roundRect(x, y, w, h, radius), undefined, border);
      if (border.top) surface.line(x, y, x + w, y, border.top);
      if (border.right) surface.line(x + w, y, x + w, y + h, border.right);
      if (border.bottom) surface.line(x, y + h, x + w, y + h, border.bottom);
      if (border.left) surface.line(x, y, x, y + h, border.left);
    },
    // The new height includes the margin. The content is not laid out again, only placed anew in
    // the higher frame.
    stretch: (height) => frame(options, content, w, height - margin[0] - margin[2]),
    cut(height, page) {
      const around = pad[0] + pad[2];
      const high = height - margin[0] - margin[2];
      // No cut where the padding alone would use up the room, or where the whole box fits.
      if (high <= around || h <= high) return;
      const at = { ...options, align: [alignX, 1] as const }; // a divided text begins at the top
      // The content ends above the cut, so only empty frame crosses it. Without padding or margin,
      // a box 900 high with content of 200, cut at 300 for a page of 800, gives 300 with the
      // content and 600 empty.
      if (!content || content.h <= high - around + tolerance)
        return h > page ? [frame(at, content, w, high), frame(at, undefined, w, h - high)] : undefined;
      // The content sees both lengths without the padding: 300 and 800 become 280 and 780 with 10
      // above and below. Each half then gets the full padding and margin again.
      const parts = content.cut?.(high - around, Math.max(0, page - around));
      return parts && [frame(at, parts[0], w, parts[0].h + around), frame(at, parts[1], w, parts[1].h + around)];
    },
  };
}

/** Empty room between two blocks. */
export const space = (length: number): Node => ({ layout: () => ({ w: length, h: length, paint() {} }), blank: true });
/** Takes its share of the room that the others in its row or column leave. */
export const flex = (share: number, child: Node = box({})): Node => ({ ...child, flex: share });
/** A heading: never at the foot of a page without what follows it. */
export const withNext = (child: Node): Node => ({ ...child, withNext: true });
/** Signatures: never on a page of their own, without the end of the table that they belong to. */
export const withRows = (child: Node): Node => ({ ...child, withRows: true });
/** May be divided between two pages wherever it stands, and not only when it is higher than a page. */
export const breakable = (child: Node): Node => ({
  ...child,
  layout(room) {
    const laid = child.layout(room);
    const { cut } = laid;
    // A page of 0 makes any block with a height count as higher than a page, so tests such as `h
    // <= page` no longer refuse. A block without `cut` passes unchanged.
    return cut ? { ...laid, cut: (height) => cut(height, 0), lead: Math.min(laid.h, 36) } : laid;
  },
});

export interface LineOptions {
  gap?: number;
  /** Across the line. */
  cross?: 'start' | 'center' | 'end' | 'stretch';
  /** Along the line, where room is left. */
  main?: 'start' | 'center' | 'end' | 'between';
}

export const row = (children: readonly Node[], options: LineOptions = {}): Node => ({
  layout(room) {
    const blocks = arrange(children, options, room, true);
    // The 0 covers an empty row, for which `Math.max` would give -Infinity.
    const h = clamp(Math.max(0, ...blocks.map((block) => block.h)), room.minH, room.maxH);
    return rowOf(blocks, options, clamp(lengthOf(blocks, options, 'w'), room.minW, room.maxW), h);
  },
});
export const column = (children: readonly Node[], options: LineOptions = {}): Node => ({
  layout(room) {
    const blocks = arrange(children, options, room, false);
    const w = clamp(Math.max(0, ...blocks.map((block) => block.w)), room.minW, room.maxW);
    return columnOf(blocks, options, w, clamp(lengthOf(blocks, options, 'h'), room.minH, room.maxH));
  },
});

/**
 * Gaps stand only between blocks: three of 10 with a gap of 5 make 40, and no blocks make 0.
 */
const lengthOf = (blocks: readonly Laid[], { gap = 0 }: LineOptions, side: 'w' | 'h') =>
  blocks.reduce((sum, block) => sum + block[side], gap * Math.max(0, blocks.length - 1));

/** Fixed blocks first, then the others share what is left. */
function arrange(children: readonly Node[], options: LineOptions, room: Room, horizontal: boolean): Laid[] {
  const { gap = 0, cross } = options;
  const [fill, main] = horizontal ? [room.minW, room.maxW] : [room.minH, room.maxH];
  // Shares of an endless length cannot be reckoned. Both calls below leave this case, one with a
  // least length of 0 and the other with a finite greatest length, so the recursion goes one level
  // deep.
  if (main === Infinity && fill > 0 && children.some((child) => child.flex)) {
    // As long as needed, but at least this long: then the room left is that up to the least length.
    const natural = arrange(children, options, { ...room, [horizontal ? 'minW' : 'minH']: 0 }, horizontal);
    if (lengthOf(natural, options, horizontal ? 'w' : 'h') > fill) return natural;
    return arrange(children, options, { ...room, [horizontal ? 'maxW' : 'maxH']: fill }, horizontal);
  }
  const [least, most] = horizontal ? [room.minH, room.maxH] : [room.minW, room.maxW];
  const limits = (minMain: number, maxMain: number, minCross: number): Room =>
    horizontal
      ? { minW: minMain, maxW: maxMain, minH: minCross, maxH: most }
      : { minW: minCross, maxW: most, minH: minMain, maxH: maxMain };
  const lay = (minCross: number) => {
    // Kept by index, so that the blocks stay in the order of the children although the flexible
    // ones are laid out last.
    const blocks: Laid[] = Array.from({ length: children.length });
    let left = main - gap * Math.max(0, children.length - 1);
    let shares = 0;
    children.forEach((child, index) => {
      // In an endless length a flexible child is laid out like a fixed one, at the size that it
      // asks for.
      if (child.flex && main < Infinity) {
        shares += child.flex;
        return;
      }
      // Each fixed child is offered only what the earlier ones left, and never less than 0.
      const block = (blocks[index] = child.layout(limits(0, Math.max(0, left), minCross)));
      left -= horizontal ? block.w : block.h;
    });
    children.forEach((child, index) => {
      if (blocks[index]) return;
      // With 90 left, shares of 1 and 2 get 30 and 60, as least and greatest length at once.
      const share = Math.max(0, (left * child.flex!) / shares);
      blocks[index] = child.layout(limits(share, share, minCross));
    });
    return blocks;
  };
  if (cross !== 'stretch') return lay(0);
  if (least === most) return lay(most);
  // The common size is not known yet, so a first pass finds it and a second makes it the least for
  // all: heights of 20 and 35 in a row lead to a least height of 35.
  const blocks = lay(0);
  const widest = clamp(Math.max(0, ...blocks.map((block) => (horizontal ? block.h : block.w))), least, most);
  return lay(widest);
}

const offset = (cross: LineOptions['cross'], free: number) =>
  cross === 'center' ? free / 2 : cross === 'end' ? free : 0;
/**
 * 'between' widens the steps: 60 free among three blocks with a gap of 10 gives steps of 40. A
 * single block stays at the start, which also avoids dividing by 0.
 */
const startAndStep = ({ main, gap = 0 }: LineOptions, free: number, count: number): [number, number] => [
  main === 'center' ? free / 2 : main === 'end' ? free : 0,
  gap + (main === 'between' && count > 1 ? free / (count - 1) : 0),
];

function rowOf(blocks: readonly Laid[], options: LineOptions, w: number, h: number): Laid {
  return {
    w,
    h,
    keys: keysOf(blocks),
    paint(surface, x, y) {
      let [at, step] = startAndStep(options, w - lengthOf(blocks, options, 'w'), blocks.length);
      for (const block of blocks) {
        block.paint(surface, x + at, y + offset(options.cross, h - block.h));
        at += block.w + step;
      }
    },
    cut(height, page) {
      if (h <= page) return;
      // A block that ends above the cut leaves an empty one of its width below, so that its
      // neighbours keep their places. The others are asked with a page of 0, since the row as a
      // whole has already proved higher than the page.
      const parts = blocks.map((block) =>
        block.h <= height + tolerance ? ([block, { ...nothing, w: block.w }] as const) : block.cut?.(height, 0),
      );
      // One block that cannot be divided keeps the whole row together.
      if (!parts.every((part) => part !== undefined)) return;
      const side = (index: 0 | 1) => {
        const some = parts.map((part) => part[index]);
        const high = Math.max(...some.map((block) => block.h));
        // Halves can differ in height, so those that can stretch are made to end together. 'start'
        // then keeps each at the top of its part.
        const ended = options.cross === 'stretch' ? some.map((block) => block.stretch?.(high) ?? block) : some;
        return rowOf(ended, { ...options, cross: 'start' }, w, high);
      };
      return [side(0), side(1)];
    },
  };
}

function columnOf(blocks: readonly Laid[], options: LineOptions, w: number, h: number): Laid {
  const { gap = 0 } = options;
  return {
    w,
    h,
    keys: keysOf(blocks),
    paint(surface, x, y) {
      let [at, step] = startAndStep(options, h - lengthOf(blocks, options, 'h'), blocks.length);
      for (const block of blocks) {
        block.paint(surface, x + offset(options.cross, w - block.w), y + at);
        at += block.h + step;
      }
    },
    cut(height, page) {
      if (h <= page) return;
      let end = 0;
      let used = 0;
      // Counts the blocks that fit whole, each with the gap after it: at a height of 100, blocks
      // of 40 with a gap of 10 end at 40 and 90, and the third crosses.
      for (; end < blocks.length && used + blocks[end]!.h <= height + tolerance; end++) used += blocks[end]!.h + gap;
      const crossing = blocks[end];
      // All blocks fit, so only the room left under them is divided; the second part is an empty
      // column.
      if (!crossing)
        return h > height ? [columnOf(blocks, options, w, height), columnOf([], {}, w, h - height)] : undefined;
      const parts = crossing.cut?.(height - used, page);
      // Cutting here would leave the first part empty.
      if (!parts && end === 0) return;
      const part = (some: readonly Laid[]) => columnOf(some, options, w, lengthOf(some, options, 'h'));
      // A crossing block that cannot be divided goes whole to the second part.
      return parts
        ? [part([...blocks.slice(0, end), parts[0]]), part([parts[1], ...blocks.slice(end + 1)])]
        : [part(blocks.slice(0, end)), part(blocks.slice(end))];
    },
  };
}
