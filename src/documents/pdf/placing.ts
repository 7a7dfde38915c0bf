import { clamp, keysOf, loose, tolerance, wide, type Laid, type Node, type Place } from './node';

/** A place in a `stack`, from its edges; between two opposite edges the block fills the room. */
export const at = (place: Place, child: Node): Node => ({ ...child, at: place });

/** Blocks over one another, later ones on top. Those with a place do not count for the size. */
export const stack = (children: readonly Node[]): Node => ({
  layout(room) {
    const plain = children.map((child) => (child.at ? undefined : child.layout(room)));
    const w = clamp(Math.max(0, ...plain.map((block) => block?.w ?? 0)), room.minW, room.maxW);
    const h = clamp(Math.max(0, ...plain.map((block) => block?.h ?? 0)), room.minH, room.maxH);
    const placed = children.map((child, index) => {
      const block = plain[index];
      if (block) return { block, x: 0, y: 0 };
      const { left, top, right, bottom } = child.at!;
      const fixedW = left !== undefined && right !== undefined ? w - left - right : undefined;
      const fixedH = top !== undefined && bottom !== undefined ? h - top - bottom : undefined;
      const own = child.layout({
        minW: fixedW ?? 0,
        maxW: fixedW ?? Infinity,
        minH: fixedH ?? 0,
        maxH: fixedH ?? Infinity,
      });
      return {
        block: own,
        x: left ?? (right === undefined ? 0 : w - right - own.w),
        y: top ?? (bottom === undefined ? 0 : h - bottom - own.h),
      };
    });
    return {
      w,
      h,
      keys: keysOf(placed.map(({ block }) => block)),
      paint: (surface, x, y) => placed.forEach((one) => one.block.paint(surface, x + one.x, y + one.y)),
    };
  },
});

/** Blocks side by side, as many on each line as fit. */
export const wrapped = (children: readonly Node[], gap: { x: number; y: number }): Node => ({
  layout(room) {
    const placed: { block: Laid; x: number; y: number }[] = [];
    let x = 0;
    let y = 0;
    let high = 0;
    for (const child of children) {
      const block = child.layout(loose(room.maxW));
      if (x > 0 && x + block.w > room.maxW + tolerance) {
        x = 0;
        y += high + gap.y;
        high = 0;
      }
      placed.push({ block, x, y });
      x += block.w + gap.x;
      high = Math.max(high, block.h);
    }
    return {
      w: clamp(Math.max(0, ...placed.map((one) => one.x + one.block.w)), room.minW, room.maxW),
      h: clamp(y + high, room.minH, room.maxH),
      keys: keysOf(placed.map(({ block }) => block)),
      paint: (surface, left, top) => placed.forEach((one) => one.block.paint(surface, left + one.x, top + one.y)),
    };
  },
});

export interface FitOptions {
  /** The width at which the block is composed; its own otherwise. */
  natural?: { w: number };
  enlarge?: boolean;
  /** As in a box; the centre otherwise. */
  align?: readonly [x: number, y: number];
}
/** Scales a whole block into the room given; its texts stay texts. */
export const fit = (child: Node, { natural, enlarge, align = [0, 0] }: FitOptions = {}): Node => ({
  layout(room) {
    const block = child.layout(natural ? wide(natural.w) : loose(Infinity));
    const fitting = Math.min(room.maxW / block.w, room.maxH / block.h);
    const scale = enlarge ? fitting : Math.min(1, fitting);
    return scaled(
      block,
      scale,
      clamp(block.w * scale, room.minW, room.maxW),
      clamp(block.h * scale, room.minH, room.maxH),
      align,
    );
  },
});

export function scaled(
  block: Laid,
  scale: number,
  w = block.w * scale,
  h = block.h * scale,
  [alignX, alignY]: readonly [number, number] = [-1, 1],
): Laid {
  return {
    w,
    h,
    keys: block.keys,
    paint(surface, x, y) {
      const left = x + ((w - block.w * scale) * (alignX + 1)) / 2;
      const top = y + ((h - block.h * scale) * (1 - alignY)) / 2;
      surface.save();
      surface.transform(scale, 0, 0, scale, left, top);
      block.paint(surface, 0, 0);
      surface.restore();
    },
  };
}

/**
 * Lays a block out once for all its uses, w wide; the file holds it once, whatever the number of pages that show it. No
 * photographs within.
 */
export function repeated(w: number, child: Node): Node & { readonly h: number } {
  const block = child.layout(wide(w));
  const laid: Laid = {
    w: block.w,
    h: block.h,
    keys: block.keys,
    paint(surface, x, y) {
      surface.save();
      surface.transform(1, 0, 0, 1, x, y);
      surface.repeat(block, block.w, block.h, () => block.paint(surface, 0, 0));
      surface.restore();
    },
  };
  return { layout: () => laid, h: block.h };
}
