import { sumOf } from '../../core/numbers';
import { element, flag, shading, valued } from './wordXml';

export interface Border {
  readonly line?: 'single' | 'dotted' | 'none';
  /** In eighths of a point. */
  readonly size: number;
  readonly colour: string;
}
/** `nil`: certainly none, whatever the table says. */
export type Borders = Readonly<Partial<Record<(typeof borderOrder)[number], Border | 'nil'>>>;
const borderOrder = ['top', 'left', 'bottom', 'right', 'insideH', 'insideV'] as const;

export const boxBorders = (border: Border | 'nil'): Borders => ({
  top: border,
  left: border,
  bottom: border,
  right: border,
});
/** Around the table and between its cells. */
export const gridBorders = (border: Border | 'nil'): Borders => ({
  ...boxBorders(border),
  insideH: border,
  insideV: border,
});

/** The space between a cell's edge and its content. */
export type CellMargins = Readonly<Partial<Record<(typeof marginOrder)[number], number>>>;
const marginOrder = ['top', 'left', 'bottom', 'right'] as const;

export interface CellStyle {
  /** How many columns of the grid it takes. */
  readonly span?: number;
  readonly borders?: Borders;
  readonly fill?: string;
  readonly margins?: CellMargins;
  readonly vertical?: 'top' | 'center' | 'bottom';
}

/** `content`: one paragraph at least, and one at its end. */
export function cell(width: number, content: string, style: CellStyle = {}): string {
  const { span = 1 } = style;
  const properties = [
    element('tcW', { w: width, type: 'dxa' }),
    span > 1 ? valued('gridSpan', span) : '',
    written('tcBorders', style.borders),
    shading(style.fill),
    spaces('tcMar', style.margins),
    valued('vAlign', style.vertical),
  ];
  return `<w:tc><w:tcPr>${properties.join('')}</w:tcPr>${content}</w:tc>`;
}

export interface RowStyle {
  readonly height?: number;
  /** `exact`: never higher, what is longer is cut. */
  readonly heightRule?: 'exact' | 'atLeast';
  /** Stays on one page. */
  readonly whole?: boolean;
  /** Repeated at the top of every page that the table reaches. */
  readonly header?: boolean;
}

export function row(cells: readonly string[], style: RowStyle = {}): string {
  const { height, heightRule = 'exact' } = style;
  const properties = [
    flag('cantSplit', style.whole),
    height === undefined ? '' : element('trHeight', { val: height, hRule: heightRule }),
    flag('tblHeader', style.header),
  ];
  return `<w:tr><w:trPr>${properties.join('')}</w:trPr>${cells.join('')}</w:tr>`;
}

export interface TableStyle {
  readonly align?: 'left' | 'center';
  readonly indent?: number;
  readonly borders?: Borders;
  /** Of every cell that has none of its own. */
  readonly margins?: CellMargins;
}

/** A table whose columns keep the given widths. */
export function table(columns: readonly number[], rows: readonly string[], style: TableStyle = {}): string {
  const properties = [
    element('tblW', { w: sumOf(columns), type: 'dxa' }),
    valued('jc', style.align),
    style.indent === undefined ? '' : element('tblInd', { w: style.indent, type: 'dxa' }),
    written('tblBorders', style.borders),
    element('tblLayout', { type: 'fixed' }),
    spaces('tblCellMar', style.margins),
  ];
  const grid = columns.map((width) => element('gridCol', { w: width })).join('');
  return `<w:tbl><w:tblPr>${properties.join('')}</w:tblPr><w:tblGrid>${grid}</w:tblGrid>${rows.join('')}</w:tbl>`;
}

function written(name: string, borders: Borders | undefined): string {
  if (!borders) return '';
  const sides = borderOrder.map((side) => {
    const border = borders[side];
    if (!border) return '';
    if (border === 'nil') return valued(side, 'nil');
    const { line = 'single', size, colour } = border;
    return element(side, { val: line, sz: size, space: 0, color: colour });
  });
  return element(name, {}, sides.join(''));
}

const spaces = (name: string, margins: CellMargins | undefined): string =>
  margins
    ? element(
        name,
        {},
        marginOrder
          .map((side) => (margins[side] === undefined ? '' : element(side, { w: margins[side], type: 'dxa' })))
          .join(''),
      )
    : '';
