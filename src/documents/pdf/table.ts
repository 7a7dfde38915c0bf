import { sumOf } from '../../core/numbers';
import { keysOf, loose, nothing, tight, tolerance, wide, type Laid, type Node } from './node';
import { scaled } from './placing';
import type { Colour, Stroke, Surface } from './surface';

export interface TableRow {
  cells: readonly (Node | { span: number; node: Node })[];
  /** Exact; without it a row is as high as its highest cell, and at least `minH`. */
  h?: number;
  minH?: number;
  fill?: Colour;
  /** Tells on which page the row landed. */
  key?: string;
  /** A heading: never the last row of a page. */
  withNext?: boolean;
}
export interface TableOptions {
  /** Points, a share of what is left, or as wide as the widest cell. */
  columns: readonly (number | { flex: number } | 'content')[];
  /** Printed again at the top of each page that the table goes on to. */
  header?: TableRow;
  rows: readonly TableRow[];
  /** `outer` and `inner` stand for the sides that are not named. */
  lines?: Partial<Record<'outer' | 'inner' | 'top' | 'right' | 'bottom' | 'left' | 'rows' | 'columns', Stroke | null>>;
  /** Rows may be divided between two pages, and not only those higher than a page. */
  breakableRows?: boolean;
}

/** Less of a row than this is not worth a piece of its own at the foot of a page. */
const leastPiece = 30;

interface LaidRow {
  cells: readonly Laid[];
  widths: readonly number[];
  h: number;
  row: TableRow;
}

export const table = (options: TableOptions): Node => ({
  layout(room) {
    const widths = widthsOf(options, room.maxW);
    const header = options.header && layRow(options.header, widths);
    const rows = options.rows.map((row) => layRow(row, widths));
    return tableOf(options, header, rows, sumOf(widths));
  },
});

function widthsOf({ columns, header, rows }: TableOptions, total: number): readonly number[] {
  const known = columns.map((column, index) => {
    if (column !== 'content') return typeof column === 'number' ? column : 0;
    const cells = (header ? [header, ...rows] : rows).map((row) => cellAt(row, index));
    return Math.max(0, ...cells.map((cell) => cell?.layout(loose(Infinity)).w ?? 0));
  });
  const left = Math.max(0, total - sumOf(known));
  const shareOf = (column: TableOptions['columns'][number]) => (typeof column === 'object' ? column.flex : 0);
  const shares = columns.reduce<number>((sum, column) => sum + shareOf(column), 0);
  return columns.map((column, index) => (shareOf(column) ? (left * shareOf(column)) / shares : known[index]!));
}

/** The cell that stands in this column alone. */
function cellAt({ cells }: TableRow, column: number): Node | undefined {
  let index = 0;
  for (const cell of cells) {
    if (index === column) return 'span' in cell ? undefined : cell;
    index += 'span' in cell ? cell.span : 1;
  }
  return undefined;
}

function layRow(row: TableRow, columns: readonly number[]): LaidRow {
  let index = 0;
  const cells = row.cells.map((cell) => {
    const [span, node] = 'span' in cell ? [cell.span, cell.node] : [1, cell];
    const w = sumOf(columns.slice(index, (index += span)));
    return { node, w };
  });
  const natural = row.h === undefined ? cells.map(({ node, w }) => node.layout(wide(w))) : [];
  const h = row.h ?? Math.max(row.minH ?? 0, ...natural.map((cell) => cell.h));
  return {
    h,
    row,
    widths: cells.map(({ w }) => w),
    cells: cells.map(({ node, w }, cell) => (natural[cell]?.h === h ? natural[cell] : node.layout(tight(w, h)))),
  };
}

/** The rows of one page. */
function tableOf(options: TableOptions, header: LaidRow | undefined, rows: readonly LaidRow[], w: number): Laid {
  const all = header ? [header, ...rows] : rows;
  const headH = header?.h ?? 0;
  return {
    w,
    h: all.reduce((sum, { h }) => sum + h, 0),
    keys: all.flatMap(({ row, cells }) => [...(row.key ? [row.key] : []), ...(keysOf(cells) ?? [])]),
    lead: headH + (rows[0]?.h ?? 0),
    paint(surface, x, y) {
      let top = y;
      for (const { row, cells, widths, h } of all) {
        if (row.fill) surface.rect(x, top, w, h, row.fill);
        let left = x;
        cells.forEach((cell, index) => {
          cell.paint(surface, left, top);
          left += widths[index]!;
        });
        top += h;
      }
      paintLines(surface, options.lines ?? {}, all, x, y, w);
    },
    cut(height, page) {
      let count = 0;
      let used = headH;
      while (count < rows.length && used + rows[count]!.h <= height + tolerance) used += rows[count++]!.h;
      const crossing = rows[count];
      if (!crossing) return;
      const tooHigh = headH + crossing.h > page;
      const alone = tooHigh && count === 0 && page > 0 && height >= page - tolerance;
      const divided =
        ((tooHigh || (options.breakableRows && height - used >= leastPiece)) && cutRow(crossing, height - used)) ||
        (alone && [shrunkRow(options, crossing, w, height - used)]);
      if (!divided) {
        const whole = rows.findLastIndex(({ row }, index) => index < count && !row.withNext) + 1;
        // On an empty page a heading stays: there is no better place for it
        if (whole > 0 || height < page - tolerance) count = whole;
      }
      if (!divided && count === 0) return;
      const part = (some: readonly LaidRow[]) => tableOf(options, header, some, w);
      return divided
        ? [
            part([...rows.slice(0, count), divided[0]]),
            part([...(divided[1] ? [divided[1]] : []), ...rows.slice(count + 1)]),
          ]
        : [part(rows.slice(0, count)), part(rows.slice(count))];
    },
  };
}

function cutRow(row: LaidRow, height: number): readonly [LaidRow, LaidRow] | undefined {
  const parts = row.cells.map((cell) =>
    cell.h <= height + tolerance ? ([cell, nothing] as const) : cell.cut?.(height, 0),
  );
  if (!parts.every((part) => part !== undefined)) return;
  const side = (index: 0 | 1): LaidRow => {
    const h = Math.max(...parts.map((part) => part[index].h));
    const cells = parts.map((part) => part[index].stretch?.(h) ?? part[index]);
    return { ...row, h, cells, row: index === 0 ? row.row : { ...row.row, key: undefined } };
  };
  return [side(0), side(1)];
}

/** A row that is higher than a page and cannot be divided. */
const shrunkRow = (options: TableOptions, row: LaidRow, w: number, h: number): LaidRow => ({
  h,
  row: row.row,
  widths: [w],
  cells: [scaled(tableOf(options, undefined, [row], w), h / row.h, w, h, [0, 0])],
});

/** All lines after all fills, or the next row would cover half of a line. */
function paintLines(
  surface: Surface,
  lines: NonNullable<TableOptions['lines']>,
  rows: readonly LaidRow[],
  x: number,
  y: number,
  w: number,
): void {
  const { outer, inner } = lines;
  const { top = outer, right = outer, bottom = outer, left = outer, rows: between = inner, columns = inner } = lines;
  let at = y;
  const begun = new Map<number, number>(); // lines between columns go on over all the rows that have them
  const end = (edge: number) => {
    if (columns) surface.line(edge, begun.get(edge)!, edge, at, columns);
    begun.delete(edge);
  };
  rows.forEach(({ widths, h }, index) => {
    let edge = x;
    const edges = new Set(widths.slice(0, -1).map((width) => (edge += width)));
    for (const open of [...begun.keys()]) if (!edges.has(open)) end(open);
    for (const own of edges) if (!begun.has(own)) begun.set(own, at);
    if (between && index > 0) surface.line(x, at, x + w, at, between);
    at += h;
  });
  for (const open of [...begun.keys()]) end(open);
  if (left) surface.line(x, y, x, at, left);
  if (right) surface.line(x + w, y, x + w, at, right);
  if (top) surface.line(x, y, x + w, y, top);
  if (bottom) surface.line(x, at, x + w, at, bottom);
}
