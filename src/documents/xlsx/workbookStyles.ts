/*
 * Turns lists of fonts, fills, borders and cell formats into the style sheet of a workbook. A cell
 * holds the rank of a cell format, which in turn holds the ranks of a font, a fill and a border,
 * so the order of each list is part of its meaning: inserting an item in the middle changes the
 * look of cells that use later ones. Fixed first entries are put before the caller's fills and
 * borders, and texts of number formats are escaped on the way.
 */
import { escapeXml, standaloneXmlDeclaration } from '../xml';
import { spreadsheetNamespace } from './sheetBuilder';

/** Lists that the cell formats refer to by rank. */
export interface WorkbookStyles {
  /** Own number formats by identifier, from 164 on; those below are built in. */
  readonly numberFormats?: Readonly<Record<number, string>>;
  /**
   * The first font serves the formats that name none, and the base style "Normal"; the list
   * therefore needs at least one.
   */
  readonly fonts: readonly { readonly size: number; readonly bold?: boolean; readonly italic?: boolean }[];
  /** Colours (`FFE7E6E6`) from rank 2 on: 0 is none, 1 a fixed pattern. */
  readonly fills?: readonly string[];
  /** Colours of thin lines on the four sides, from rank 1 on: 0 is none. */
  readonly borders?: readonly string[];
  /**
   * The rank here is the `style` that cells are written with, from 0 on.
   */
  readonly cellFormats: readonly CellFormat[];
}
/**
 * Whatever is left out falls back to rank 0: the general number format, the first font, no fill,
 * no border. Ranks are not checked against the lists.
 */
export interface CellFormat {
  readonly numberFormat?: number;
  readonly font?: number;
  readonly fill?: number;
  readonly border?: number;
  readonly horizontal?: 'center';
  readonly vertical?: 'center';
  readonly wrap?: boolean;
  /** Smaller letters where the text is wider than its cell. */
  readonly shrink?: boolean;
}

export function stylesXml({
  numberFormats = {},
  fonts,
  fills = [],
  borders = [],
  cellFormats,
}: WorkbookStyles): string {
  // Number formats are found by their identifier, not by their rank, so `numberFormat: 164` refers
  // to the key 164.
  const formats = Object.entries(numberFormats).map(
    ([id, code]) => `<numFmt numFmtId="${id}" formatCode="${escapeXml(code)}"/>`,
  );
  // The schema of the style sheet fixes the order of these lists. Number formats, the one list
  // that can be dropped, are left out when there are none.
  const lists = [
    formats.length ? list('numFmts', formats) : '',
    list(
      'fonts',
      fonts.map(
        ({ size, bold, italic }) =>
          `<font>${bold ? '<b/>' : ''}${italic ? '<i/>' : ''}<sz val="${size}"/><name val="Arial"/></font>`,
      ),
    ),
    list('fills', [
      '<fill><patternFill patternType="none"/></fill>',
      '<fill><patternFill patternType="gray125"/></fill>',
      ...fills.map(
        (colour) =>
          `<fill><patternFill patternType="solid"><fgColor rgb="${colour}"/><bgColor indexed="64"/></patternFill></fill>`,
      ),
    ]),
    list('borders', [
      '<border><left/><right/><top/><bottom/><diagonal/></border>',
      ...borders.map((colour) => {
        // The schema wants the sides in this order, with the diagonal after them.
        const sides = ['left', 'right', 'top', 'bottom'].map(
          (side) => `<${side} style="thin"><color rgb="${colour}"/></${side}>`,
        );
        return `<border>${sides.join('')}<diagonal/></border>`;
      }),
    ]),
    list('cellStyleXfs', ['<xf numFmtId="0" fontId="0" fillId="0" borderId="0"/>']),
    list('cellXfs', cellFormats.map(cellFormat)),
    list('cellStyles', ['<cellStyle name="Normal" xfId="0" builtinId="0"/>']),
  ];
  return `${standaloneXmlDeclaration}<styleSheet xmlns="${spreadsheetNamespace}">${lists.join('')}</styleSheet>`;
}

/**
 * The count is taken from the items themselves, so it includes the fixed entries: one own fill
 * gives a count of 3.
 */
const list = (name: string, items: readonly string[]) => `<${name} count="${items.length}">${items.join('')}</${name}>`;

function cellFormat(format: CellFormat): string {
  const { numberFormat = 0, font = 0, fill = 0, border = 0, horizontal, vertical, wrap, shrink } = format;
  const alignment = [
    horizontal ? ` horizontal="${horizontal}"` : '',
    vertical ? ` vertical="${vertical}"` : '',
    wrap ? ' wrapText="1"' : '',
    shrink ? ' shrinkToFit="1"' : '',
  ].join('');
  // `xfId="0"` ties the format to the single base style; the `apply` attributes say that its own
  // number format, font, fill and border count rather than those of that style.
  const start =
    `<xf numFmtId="${numberFormat}" fontId="${font}" fillId="${fill}" borderId="${border}" xfId="0" ` +
    'applyNumberFormat="1" applyFont="1" applyFill="1" applyBorder="1"';
  // The alignment element is written when at least one of its four settings is; otherwise the tag
  // closes itself.
  return alignment ? `${start} applyAlignment="1"><alignment${alignment}/></xf>` : `${start}/>`;
}
