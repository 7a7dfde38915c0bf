import type { Day } from '../../core/clock';
import { escapeXml, standaloneXmlDeclaration } from '../xml';

export const spreadsheetNamespace = 'http://schemas.openxmlformats.org/spreadsheetml/2006/main';

export interface SheetLayout {
  /** From column A on, in characters. */
  readonly columnWidths: readonly number[];
  /** In points, by row number, for the rows that are not as high as their text. */
  readonly rowHeights?: Readonly<Record<number, number>>;
  /** A printed form: without grid lines, on one landscape A4 page. */
  readonly printed?: boolean;
  /** A long table, printed on as many pages as it needs: this row stands on top of each. */
  readonly repeatedRow?: number;
}

/** One sheet, filled cell by cell. Columns and rows count from 1; `style` is the rank of a format of the workbook. */
export class XlsxSheetBuilder {
  readonly #rows = new Map<number, Map<number, string>>();
  readonly #merges: string[] = [];

  constructor(
    readonly name: string,
    readonly layout: SheetLayout,
  ) {}

  /**
   * Writes a cell, over what was there. With a formula, `value` is what it gave on the phone: shown until the
   * spreadsheet counts again.
   */
  putCell(column: number, row: number, value: string | number | undefined, style: number, formula?: string): void {
    const cells = this.#rows.get(row) ?? new Map<number, string>();
    // NaN or an infinity in one cell, and Excel refuses the workbook
    const known = typeof value === 'number' && !Number.isFinite(value) ? undefined : value;
    this.#rows.set(row, cells.set(column, cellXml(reference(column, row), known, style, formula)));
  }

  /** Makes one cell of a rectangle; its content is that of the first cell. */
  mergeRange(firstColumn: number, firstRow: number, lastColumn: number, lastRow: number, style: number): void {
    for (let row = firstRow; row <= lastRow; row++)
      for (let column = firstColumn; column <= lastColumn; column++)
        if (!this.#rows.get(row)?.has(column)) this.putCell(column, row, undefined, style);
    this.#merges.push(`${reference(firstColumn, firstRow)}:${reference(lastColumn, lastRow)}`);
  }

  /** The sheet's part of the package. */
  toXml(): string {
    const { columnWidths, rowHeights = {}, printed, repeatedRow } = this.layout;
    const columns = columnWidths.map(
      (width, index) => `<col min="${index + 1}" max="${index + 1}" width="${width}" customWidth="1"/>`,
    );
    const rows = inOrder(this.#rows).map(([number, cells]) => {
      const height = rowHeights[number];
      const attributes = height === undefined ? '' : ` ht="${height}" customHeight="1"`;
      const written = inOrder(cells).map(([, cell]) => cell);
      return `<row r="${number}"${attributes}>${written.join('')}</row>`;
    });
    const merges = this.#merges.map((range) => `<mergeCell ref="${range}"/>`);
    return [
      `${standaloneXmlDeclaration}<worksheet xmlns="${spreadsheetNamespace}">`,
      printed ? '<sheetPr><pageSetUpPr fitToPage="1"/></sheetPr>' : '',
      printed ? '<sheetViews><sheetView showGridLines="0" workbookViewId="0"/></sheetViews>' : '',
      printed ? '<sheetFormatPr defaultRowHeight="14"/>' : '',
      `<cols>${columns.join('')}</cols><sheetData>${rows.join('')}</sheetData>`,
      merges.length ? `<mergeCells count="${merges.length}">${merges.join('')}</mergeCells>` : '',
      printed ? '<pageMargins left="0.4" right="0.4" top="0.5" bottom="0.5" header="0.3" footer="0.3"/>' : '',
      printed
        ? `<pageSetup paperSize="9" orientation="landscape" fitToWidth="1" fitToHeight="${repeatedRow ? 0 : 1}"/>`
        : '',
      '</worksheet>',
    ].join('');
  }
}

/** A day as spreadsheets count it: 1 January 1900 is 2. */
export function excelSerialDate(day: Day): number {
  const moment = /^\d{4}-\d{2}-\d{2}$/.test(day) ? Date.parse(day) : NaN;
  if (Number.isNaN(moment)) throw new Error(`No day: ${day}`);
  return (moment - Date.UTC(1899, 11, 30)) / 86_400_000;
}

const inOrder = <T>(map: Map<number, T>) => [...map].sort(([first], [second]) => first - second);

/** Columns A to Z. */
const reference = (column: number, row: number) => `${String.fromCharCode(64 + column)}${row}`;

function cellXml(ref: string, value: string | number | undefined, style: number, formula: string | undefined): string {
  const start = `<c r="${ref}" s="${style}"`;
  if (formula !== undefined) {
    const type = typeof value === 'number' ? '' : ' t="str"';
    return `${start}${type}><f>${escapeXml(formula)}</f><v>${escapeXml(String(value ?? ''))}</v></c>`;
  }
  if (value === undefined || value === '') return `${start}/>`;
  if (typeof value === 'number') return `${start}><v>${value}</v></c>`;
  return `${start} t="inlineStr"><is><t xml:space="preserve">${escapeXml(value)}</t></is></c>`;
}
