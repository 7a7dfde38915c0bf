import type { Layout } from '../../../documents/pdf';

/** How one arrangement of the register is made. */
export interface Arrangement {
  /** Of the rows' height; letters grow less. */
  readonly scale: number;
  /** Less room around what closes the register. */
  readonly compact: boolean;
  /** The last rows that begin a new page together, so that what closes the register does not stand alone. */
  readonly carried: number;
}
interface Fit {
  readonly layout: Layout;
  readonly pages: number;
  /** What closes the register stands on the page of the last row. */
  readonly together: boolean;
  readonly lastRows: number;
}

const scales = [2.6, 2.3, 2, 1.8, 1.65, 1.5, 1.4, 1.3, 1.2, 1.1];

/**
 * The register as large as it can be on as few pages as it needs, with its end in one piece: what closes it stands with
 * the last pupils, and no page holds but one or two of them. Rows are probed as `row-0`…, the end as `closing`.
 */
export function fitRegister(rows: number, arrange: (arrangement: Arrangement) => Layout): Layout {
  const attempt = (arrangement: Arrangement): Fit => {
    const layout = arrange(arrangement);
    const closing = layout.pageOf('closing') ?? 1;
    const pageOfRow = Array.from({ length: rows }, (_, row) => layout.pageOf(`row-${row}`) ?? 1);
    const last = rows === 0 ? closing : Math.max(...pageOfRow);
    const lastRows = pageOfRow.filter((page) => page === last).length;
    return { layout, pages: Math.max(last, closing), together: closing === last, lastRows };
  };
  const normal = bestAt(1, rows, attempt);
  if (rows === 0) return normal.layout;
  for (const scale of scales) {
    const larger = bestAt(scale, rows, attempt);
    if (larger.pages <= normal.pages && larger.together && larger.lastRows >= Math.min(rows, 4)) return larger.layout;
  }
  return normal.layout;
}

function bestAt(scale: number, rows: number, attempt: (arrangement: Arrangement) => Fit): Fit {
  const first = attempt({ scale, compact: false, carried: 0 });
  const most = Math.min(rows - 1, 4);
  if (first.together && (rows === 0 || first.lastRows >= Math.max(most, 1))) return first;
  const down = Array.from({ length: Math.max(0, most - 1) }, (_, index) => most - index); // to 2
  const trials = [
    ...down.map((carried) => ({ compact: false, carried })),
    ...down.map((carried) => ({ compact: true, carried })),
    { compact: false, carried: 1 },
    { compact: true, carried: 1 },
  ];
  for (const trial of trials) {
    if (trial.carried >= rows) continue;
    const fit = attempt({ scale, ...trial });
    if (fit.together && fit.pages <= first.pages && fit.lastRows >= trial.carried) return fit;
  }
  return first.together ? first : attempt({ scale, compact: true, carried: 0 });
}
