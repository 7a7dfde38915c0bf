/** The rooms and heights of a table that ends with a closing block, in points. */
export interface TableRooms {
  readonly rows: number;
  /** Of a row and of the table's header at a scale. */
  readonly rowHeight: (scale: number) => number;
  readonly headerHeight: (scale: number) => number;
  readonly firstPage: number;
  readonly otherPages: number;
  /** Never divided, and never alone on a page. */
  readonly closing: number;
}
export interface TableFit {
  readonly scale: number;
  /** The last rows, which stand on the page of the closing block. */
  readonly keptRows: number;
  readonly pages: number;
}

const scales = [2.2, 2, 1.8, 1.65, 1.5, 1.4, 1.3, 1.2, 1.1];
const company = 3;

/** The largest rows that need no more pages than those of the usual size. */
export function fitTable(rooms: TableRooms): TableFit {
  const usual = fitAt(rooms, 1);
  for (const scale of scales) {
    const fit = fitAt(rooms, scale);
    if (fit.pages <= usual.pages && fit.keptRows >= Math.min(company, usual.keptRows)) return fit;
  }
  return usual;
}

function fitAt({ rows, rowHeight, headerHeight, firstPage, otherPages, closing }: TableRooms, scale: number): TableFit {
  const holds = (room: number) => Math.max(0, Math.floor((room - headerHeight(scale) + 0.01) / rowHeight(scale)));
  if (rows <= holds(firstPage - closing)) return { scale, keptRows: rows, pages: 1 };
  const last = holds(otherPages - closing);
  const least = Math.min(company, last, rows);
  const [first, other] = [holds(firstPage), Math.max(1, holds(otherPages))];
  const between = Math.max(0, Math.ceil((rows - last - first) / other));
  const keptRows = Math.min(last, Math.max(least, rows - first - between * other));
  return { scale, keptRows, pages: 2 + between };
}
