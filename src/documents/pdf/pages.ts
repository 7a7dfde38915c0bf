import { nothing, sides, tight, tolerance, wide, type Insets, type Laid, type Node } from './node';
import { scaled } from './placing';
import type { Surface } from './surface';

export interface PageFormat {
  w: number;
  h: number;
  margin: Insets;
}
export const A4 = { w: 595.28, h: 841.89 };
export const A4_LANDSCAPE = { w: 841.89, h: 595.28 };

export interface PageInfo {
  /** From 1. */
  page: number;
  pages: number;
}
type OnPage = (info: PageInfo) => Node | undefined;

/** A finished document: what is on which page is known, nothing is written yet. */
export interface Layout {
  format: PageFormat;
  pages: number;
  /** Page, from 1, of a probed block or of a row with a key. */
  pageOf: (key: string) => number | undefined;
  /** A block did not fit, not even on a page of its own, and was made smaller. */
  overflows: boolean;
  paint(surface: Surface, page: number, info: PageInfo): void;
}

export const pageBreak: Node = { layout: () => nothing };

interface Layers {
  /** Under and over the whole page, margins included. */
  background?: OnPage;
  overlay?: OnPage;
}
export interface FlowOptions extends Layers {
  format: PageFormat;
  /** Blocks are kept whole; tables, what is `breakable`, and what is higher than a page go on to the next page. */
  body: readonly Node[];
  header?: OnPage;
  footer?: OnPage;
}

/** As many pages as the blocks need. */
export function flow({ format, body, header, footer, background, overlay }: FlowOptions): Layout {
  const [marginTop, marginRight, marginBottom, marginLeft] = sides(format.margin);
  const width = format.w - marginLeft - marginRight;
  const pages: { block: Laid; y: number; node: Node | undefined }[][] = [];
  let placed: Node | undefined;
  const landed = new Map<string, number>();
  let overflows = false;
  let y = 0;
  let bottom = 0;
  let room = 0; // of the current page when it was empty
  const begin = () => {
    pages.push([]);
    const info = { page: pages.length, pages: 99 }; // how many there will be is known only at the end
    y = marginTop + (header?.(info)?.layout(wide(width)).h ?? 0);
    bottom = format.h - marginBottom - (footer?.(info)?.layout(wide(width)).h ?? 0);
    room = bottom - y;
  };
  const put = (block: Laid) => {
    pages.at(-1)!.push({ block, y, node: placed });
    y += block.h;
    for (const key of block.keys ?? []) if (!landed.has(key)) landed.set(key, pages.length);
  };
  const fits = (h: number) => y + h <= bottom + tolerance;
  const isEmpty = () => pages.at(-1)!.length === 0;

  const place = (whole: Laid) => {
    for (let rest: Laid | undefined = whole; rest;) {
      if (fits(rest.h)) return put(rest);
      const parts: readonly [Laid, Laid] | undefined = rest.cut?.(bottom - y, room);
      if (parts) {
        put(parts[0]);
        rest = parts[1];
      } else if (isEmpty()) {
        overflows = true;
        put(scaled(rest, (bottom - y) / rest.h, width, bottom - y, [0, 0]));
        rest = undefined;
      }
      if (rest) begin();
    }
  };

  /** About three rows: what is written below them needs no more. A table that is too short for that comes whole. */
  const takeRows = () => {
    const page = pages.at(-1)!;
    let first = page.findLastIndex(({ block }) => block.cut);
    const table = page[first];
    const parts = table?.block.cut!(table.block.h - 45, room);
    const leadsOn = (one: (typeof page)[number] | undefined) => one?.node?.withNext || one?.node?.blank;
    if (!parts) while (leadsOn(page[first - 1])) first--;
    if (!table || (!parts && first === 0)) return;
    const taken = page.splice(first);
    if (parts) page.push({ ...table, block: parts[0] });
    begin();
    for (const { block, node } of taken) {
      placed = node;
      if (!node?.blank || !isEmpty()) put(parts && node === table.node ? parts[1] : block);
    }
  };

  begin();
  const blocks = body.map((node) => ({ node, block: node === pageBreak ? nothing : node.layout(wide(width)) }));
  let forced = true;
  blocks.forEach(({ node, block }, index) => {
    if (node === pageBreak) {
      begin();
      forced = true;
      return;
    }
    if (node.withNext && !isEmpty() && !fits(keptTogether(blocks, index, room))) {
      begin();
      forced = false;
    }
    if (node.withRows && !isEmpty() && !fits(block.h)) takeRows();
    if (node.blank && (isEmpty() ? !forced : !fits(block.h))) return;
    const before = pages.length;
    placed = node;
    place(block);
    if (pages.length > before) forced = false;
  });

  return {
    format,
    pages: pages.length,
    overflows,
    pageOf: (key) => landed.get(key),
    paint(surface, page, info) {
      const layer = (node: Node | undefined) => node?.layout(tight(format.w, format.h)).paint(surface, 0, 0);
      layer(background?.(info));
      header?.(info)?.layout(wide(width)).paint(surface, marginLeft, marginTop);
      for (const { block, y: top } of pages[page - 1]!) block.paint(surface, marginLeft, top);
      const foot = footer?.(info)?.layout(wide(width));
      foot?.paint(surface, marginLeft, format.h - marginBottom - foot.h);
      layer(overlay?.(info));
    },
  };
}

/** How high a block is with those that it is kept with: as many of them as a page has room for. */
function keptTogether(blocks: readonly { node: Node; block: Laid }[], first: number, room: number): number {
  let needed = 0;
  let above = 0;
  for (let index = first; index < blocks.length; index++) {
    const { node, block } = blocks[index]!;
    if (index > first) {
      const height = above + (block.lead ?? block.h);
      if (height > room + tolerance) break;
      needed = height;
    }
    if (!node.withNext && !node.blank) break;
    above += block.h;
  }
  return needed;
}

export interface SinglePageOptions extends Layers {
  format: PageFormat;
  /** Gets exactly the room between the margins. */
  content: Node;
  /** Made smaller as a whole where it is higher. Off where a part of it, in a `fit`, does so by itself. */
  shrink?: boolean;
}
/** One page that is filled, whatever its content. */
export function singlePage({ format, content, shrink = true, background, overlay }: SinglePageOptions): Layout {
  const [marginTop, marginRight, marginBottom, marginLeft] = sides(format.margin);
  const [w, h] = [format.w - marginLeft - marginRight, format.h - marginTop - marginBottom];
  const natural = shrink ? content.layout({ ...tight(w, h), maxH: Infinity }) : undefined;
  const overflows = !!natural && natural.h > h + tolerance;
  const laid = overflows ? scaled(natural, h / natural.h, w, h, [0, 1]) : content.layout(tight(w, h));
  return {
    format,
    pages: 1,
    overflows,
    pageOf: (key) => (laid.keys?.includes(key) ? 1 : undefined),
    paint(surface, _, info) {
      const layer = (node: Node | undefined) => node?.layout(tight(format.w, format.h)).paint(surface, 0, 0);
      layer(background?.(info));
      laid.paint(surface, marginLeft, marginTop);
      layer(overlay?.(info));
    },
  };
}

/** The first page of a finished layout as a block: `fit` draws it small. */
export const drawnPage = (layout: Layout): Node => ({
  layout: () => ({
    w: layout.format.w,
    h: layout.format.h,
    paint(surface, x, y) {
      surface.save();
      surface.transform(1, 0, 0, 1, x, y);
      layout.paint(surface, 1, { page: 1, pages: layout.pages });
      surface.restore();
    },
  }),
});
