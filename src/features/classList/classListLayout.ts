/*
 * Measures a class list before it is drawn: page orientation, column widths, font sizes, row
 * heights and the pupils of each page. The presets are tried from the roomiest to the tightest,
 * and each try lays out the whole document again. Within a try the columns come first, since font
 * sizes depend on their widths, row heights on the font sizes and page breaks on the heights. The
 * result is plain data that the writers of the PDF and of the Word file both follow, so a length
 * changed here must stay true to what they draw.
 */
import { countWrappedLines, estimateTextWidth, pointsToMm, textOrDots } from '../../documents/printedText';
import { headcountText, type ClassListDocument, type ClassListRow } from './classListDocument';
import { printColumns, type PrintColumn } from './printColumns';

/** Where everything of a printed class list stands. Lengths in millimetres, font sizes in points. */
export interface ClassListLayout {
  readonly document: ClassListDocument;
  readonly preset: LayoutPreset;
  readonly landscape: boolean;
  /** 41 pupils and more. */
  readonly compact: boolean;
  /** 71 pupils and more on landscape pages. */
  readonly dense: boolean;
  /**
   * In printed order, with the number and the name among the chosen columns. The sizes of a laid
   * row follow the same order.
   */
  readonly columns: readonly TableColumn[];
  readonly headerItems: readonly HeaderItem[];
  readonly headerItemHeight: number;
  readonly title: { readonly size: number; readonly gap: number };
  readonly headerRow: { readonly size: number; readonly height: number };
  /**
   * One for each row of the document, at the same index.
   */
  readonly rows: readonly LaidRow[];
  /** Indices of the rows of each page; the signatures stand on the last one. */
  readonly pages: readonly (readonly number[])[];
  readonly signature: { readonly before: number; readonly after: number };
}
export interface LayoutPreset {
  readonly margin: number;
  /** Above and below the text of a cell. */
  readonly spacing: number;
  readonly size: number;
}
export interface TableColumn {
  readonly title: string;
  readonly width: number;
  readonly left: boolean;
  /**
   * Takes the cell's text out of a row, so that measuring and drawing work on the same string.
   */
  text(row: ClassListRow): string;
}
export interface HeaderItem {
  readonly label: string;
  readonly value: string;
  readonly size: number;
}
export interface LaidRow {
  readonly height: number;
  /** Of each cell. */
  readonly sizes: readonly number[];
}

/**
 * The order matters, as the first that fits is taken: margins shrink first, then the spacing in
 * the cells, and the font only at the end.
 */
const presets: readonly LayoutPreset[] = [
  { margin: 12, spacing: 1.2, size: 9 },
  { margin: 8, spacing: 1.2, size: 9 },
  { margin: 6, spacing: 1.2, size: 9 },
  { margin: 6, spacing: 0.8, size: 9 },
  { margin: 6, spacing: 0.4, size: 9 },
  { margin: 6, spacing: 0.2, size: 9 },
  { margin: 6, spacing: 0.2, size: 8 },
  { margin: 6, spacing: 0.2, size: 7 },
];
/**
 * In millimetres for a font size in points: 9 points give about 4.6 mm.
 */
export const lineHeight = (size: number): number => size * 1.45 * pointsToMm;
/** Title and name of one signatory, with the gap between them. */
export const signatureTextHeight = 11.7312;

/** The roomiest layout that holds on two pages; the tightest where none does. */
export function chooseClassListLayout(document: ClassListDocument): ClassListLayout {
  let layout: ClassListLayout | undefined;
  for (const preset of presets) {
    layout = layOut(document, preset);
    if (layout.pages.length <= 2) break;
  }
  // The list of presets is not empty, so a layout has been set by now; if no preset fitted, it is
  // the last one tried.
  return layout!;
}

function layOut(document: ClassListDocument, preset: LayoutPreset): ClassListLayout {
  // Only the chosen columns count here, not the number and the name that are added to them.
  const landscape = document.columns.length >= 6;
  const compact = document.rows.length >= 41;
  const dense = landscape && document.rows.length >= 71;
  const [pageWidth, pageHeight] = landscape ? [297, 210] : [210, 297];
  const width = pageWidth - 2 * preset.margin;

  const columns = tableColumns(document.columns, dense, width);
  const headerItems = itemsOf(document).map(([label, value]) => ({
    label,
    value,
    size: smaller(compact ? 8 : 9, (size) => estimateTextWidth(`${label} : ${value}`, size, true) > width / 2 - 2),
  }));
  // One point below the pupils' font but never under 7: 9 gives 8, while 8 and 7 both give 7.
  const headerSize = Math.max(7, preset.size - 1);
  // The title that wraps onto the most lines sets the height of the whole heading row.
  const titleLines = Math.max(
    ...columns.map((column) => countWrappedLines(column.title, column.width - 2, headerSize)),
  );
  const headerRow = { size: headerSize, height: titleLines * lineHeight(headerSize) + 1.6 };
  const rows = document.rows.map((row) => layRow(row, columns, preset));

  const headerItemHeight = lineHeight(compact ? 8 : 9) + (compact ? 0.3 : 0.6);
  const title = { size: compact ? 11 : 14, gap: compact ? 1.5 : 3 };
  const blockHeight = 3 * headerItemHeight + lineHeight(title.size) + 2 * title.gap;
  // Portrait with margins of 12 mm: 297 - 24 - 3 = 270 mm for content.
  const usable = pageHeight - 2 * preset.margin - 3;
  // One page exists from the start, so an empty class still gets its head and signatures.
  const pages: number[][] = [[]];
  // The first page also carries the head and the title. Each table row costs 0.2 mm beyond its own
  // height, the heading row included.
  let used = blockHeight + (rows.length ? headerRow.height + 0.2 : 0);
  rows.forEach(({ height }, index) => {
    // A page takes at least one row before another is opened, so a row higher than the page cannot
    // leave an empty page behind it.
    if (used + height + 0.2 > usable && pages.at(-1)!.length > 0) {
      pages.push([]);
      // A further page repeats the heading row but not the head or the title.
      used = headerRow.height + 0.4 + 0.2;
    }
    pages.at(-1)!.push(index);
    used += height + 0.2;
  });
  const signature = { before: dense ? 1.5 : compact ? 3 : 5, after: dense ? 20 : 30 };
  // With the usual spaces the signatures need 5 + 11.7312 + 30 mm below the last row. If that is
  // too much, a last page of rows 0 to 39 keeps 0 to 36, and 37 to 39 go to a new page.
  const signed = used + signature.before + signatureTextHeight + signature.after;
  // they take the last pupils with them: alone on a sheet they would not say what was signed
  if (signed > usable) pages.push(pages.at(-1)!.splice(-3));
  return {
    ...{ document, preset, landscape, compact, dense, columns, headerItems, headerItemHeight, title, headerRow, rows },
    ...{ pages, signature },
  };
}

/** The largest size, in steps of half a point and not below 7, that is not too wide. */
function smaller(size: number, tooWide: (size: number) => boolean): number {
  let fitting = size;
  // From 9 it tries 8.5, 8, 7.5 and 7. At 7 it stops even if the text is still too wide, so
  // callers have to cope with that.
  while (fitting > 7 && tooWide(fitting)) fitting = Math.max(7, fitting - 0.5);
  return fitting;
}

const leftAligned: readonly PrintColumn[] = ['lieuNaissance', 'groupeEps'];
function tableColumns(chosen: readonly PrintColumn[], dense: boolean, width: number): readonly TableColumn[] {
  const optional = chosen.map((name): TableColumn & { name: PrintColumn } => {
    const column: { title: string; short?: string; width: number } = printColumns[name];
    return {
      name,
      title: (dense && column.short) || column.title,
      width: column.width,
      left: leftAligned.includes(name),
      text: (row) => row.texts[name] ?? '',
    };
  });
  // The name column gets what the others leave; the sum starts at 9 for the number column. With
  // 186 mm, a birth date of 22 and a sex of 12, it gets 186 - 43 = 143 mm.
  const taken = optional.reduce((sum, column) => sum + column.width, 9);
  // The matricule stands before the name, and the other chosen columns follow it in their given
  // order.
  return [
    { title: 'N°', width: 9, left: false, text: (row) => String(row.number) },
    ...optional.filter(({ name }) => name === 'matricule'),
    { title: 'Nom et prénoms', width: width - taken, left: true, text: (row) => row.name },
    ...optional.filter(({ name }) => name !== 'matricule'),
  ];
}

/** The three of the left side, then those of the right side. */
const itemsOf = (document: ClassListDocument): (readonly [label: string, value: string])[] => [
  ['DRENAET', textOrDots(document.header.drena)],
  ['IEPP', textOrDots(document.header.iepp)],
  ['ÉCOLE', textOrDots(document.header.school)],
  ['ANNÉE SCOLAIRE', textOrDots(document.header.schoolYear)],
  ['CLASSE', textOrDots(document.header.className)],
  ['EFFECTIF', headcountText(document)],
];

/**
 * Shrinks each cell on its own, then counts lines for those that are too wide even at 7: a text of
 * 50 mm in a column of 22 has 20 mm of room and counts 3 lines. The cell with the most lines sets
 * the height of the row, always at the preset's font size.
 */
function layRow(row: ClassListRow, columns: readonly TableColumn[], preset: LayoutPreset): LaidRow {
  let lines = 1;
  const sizes = columns.map((column) => {
    const tooWide = (size: number) => estimateTextWidth(column.text(row), size) > column.width - 2;
    const size = smaller(preset.size, tooWide);
    const room = column.width - 2;
    if (tooWide(size)) lines = Math.max(lines, 2, Math.ceil(estimateTextWidth(column.text(row), size) / room));
    return size;
  });
  return { sizes, height: lineHeight(preset.size) * lines + 2 * preset.spacing };
}
