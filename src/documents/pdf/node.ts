import type { Surface } from './surface';

/**
 * A block of a document. It never changes: `layout` measures it for the room given and answers a laid-out block that
 * can be painted anywhere, any number of times. Nothing is written meanwhile, so that a search may lay out the same
 * document many times and write only the one it keeps.
 */
export interface Node {
  layout(room: Room): Laid;
  /** Share of the room left in a row or a column. */
  flex?: number;
  /** Place in a stack. */
  at?: Place;
  /** Stays on the page of the block that follows it. */
  withNext?: boolean;
  /** Takes the last rows of the table above along to a new page. */
  withRows?: boolean;
  /** Left out at the top of a page that the flow has begun by itself. */
  blank?: boolean;
}
/** What a block must fill at least and may fill at most, in points. */
export interface Room {
  minW: number;
  maxW: number;
  minH: number;
  maxH: number;
}
export interface Laid {
  w: number;
  h: number;
  /** The probed blocks within. */
  keys?: readonly string[];
  paint(surface: Surface, x: number, y: number): void;
  /**
   * Divides the block for two pages, the first part at most `height` high; nothing where that cannot be. What fits on a
   * `page` of its own is kept whole: with 0 nothing is.
   */
  cut?: (height: number, page: number) => readonly [Laid, Laid] | undefined;
  /** The same block, higher: cells of a divided row end together. */
  stretch?(height: number): Laid;
  /** Height of the smallest first part, where it is less than the whole. */
  lead?: number;
}
export interface Place {
  left?: number;
  top?: number;
  right?: number;
  bottom?: number;
}
export type Insets =
  | number
  | readonly [vertical: number, horizontal: number]
  | readonly [top: number, right: number, bottom: number, left: number];

export const clamp = (value: number, least: number, most: number): number => Math.max(least, Math.min(value, most));
export const loose = (maxW: number): Room => ({ minW: 0, maxW, minH: 0, maxH: Infinity });
export const tight = (w: number, h: number): Room => ({ minW: w, maxW: w, minH: h, maxH: h });
/** Exactly so wide, as high as needed. */
export const wide = (w: number): Room => ({ minW: w, maxW: w, minH: 0, maxH: Infinity });
export const sides = (insets: Insets = 0): readonly [number, number, number, number] =>
  typeof insets === 'number'
    ? [insets, insets, insets, insets]
    : insets.length === 2
      ? [insets[0], insets[1], insets[0], insets[1]]
      : insets;
export const mm = (length: number): number => length * (72 / 25.4);

/** Lengths are sums of rounded numbers: this much over the edge still fits. */
export const tolerance = 0.01;

export const nothing: Laid = { w: 0, h: 0, paint() {} };
export function keysOf(blocks: readonly Laid[]): readonly string[] | undefined {
  const keys = blocks.flatMap((block) => block.keys ?? []);
  return keys.length > 0 ? keys : undefined;
}

/** How large a block is when it may take all the room it wants. */
export const measure = (node: Node, width = Infinity): { w: number; h: number } => node.layout(loose(width));

/** Names a block, so that the finished layout tells the page on which it landed. */
export const probe = (key: string, node: Node): Node => ({
  ...node,
  layout: (room) => named(key, node.layout(room)),
});
function named(key: string, block: Laid): Laid {
  const { cut } = block;
  return {
    ...block,
    keys: [key, ...(block.keys ?? [])],
    ...(cut && {
      cut(height: number, page: number) {
        const parts = cut(height, page);
        return parts && [named(key, parts[0]), parts[1]];
      },
    }),
  };
}

/** Keeps the last measurement: for blocks that the many layouts of a search use unchanged. */
export function memo(node: Node): Node {
  let last: Room | undefined;
  let laid: Laid | undefined;
  return {
    ...node,
    layout(room) {
      const same =
        last?.minW === room.minW && last.maxW === room.maxW && last.minH === room.minH && last.maxH === room.maxH;
      if (!same || !laid) {
        last = room;
        laid = node.layout(room);
      }
      return laid;
    },
  };
}
