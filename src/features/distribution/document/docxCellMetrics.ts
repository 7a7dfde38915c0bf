import { sumOf } from '../../../core/numbers';
import { isPreparatoryLevel } from '../../../core/levels';
import { emptyCell, weekRangeLabel, type MonthlyDistributionModel } from './printedMonth';

/** Font sizes in half-points, heights in twentieths of a point, as Word counts them. */
export interface DocxCellMetrics {
  readonly text: number;
  readonly line: number;
  readonly label: number;
  /** In CP the rows share out the page, and empty ones are filled with lines; 0 elsewhere. */
  readonly rowHeight: number;
  readonly emptyLines: number;
  /** As many « … » fill a line. */
  readonly dots: number;
}

/** Of the discipline and of each week; all together as wide as the page. */
export function columnWidths({ weeks }: MonthlyDistributionModel): { discipline: number; week: number } {
  return weeks.length === 4
    ? { discipline: 2950, week: 2099 }
    : { discipline: 2350, week: Math.floor(8996 / weeks.length) };
}

const printable = 16838 - 2 * 280;

/** The largest letters with which the month fits its page, as far as can be told without Word's own fonts. */
export function fittingSizes(document: MonthlyDistributionModel): DocxCellMetrics {
  let scale = 1.3;
  while (scale > 0.5 && estimateDocxHeight(document, docxCellMetrics(document, scale)) > printable * 0.96)
    scale -= 0.025;
  return docxCellMetrics(document, scale);
}

/** « MATHÉMATIQUES » in bold, as so many times the height of its letters: no name is broken. */
const widestName = 9.3;

function docxCellMetrics(document: MonthlyDistributionModel, scale: number): DocxCellMetrics {
  const preparatory = isPreparatoryLevel(document.level);
  const text = Math.max(12, Math.round((preparatory ? 23 : 21) * scale));
  const line = Math.round((preparatory ? 270 : 235) * scale);
  const widths = columnWidths(document);
  const rowHeight = preparatory ? Math.floor((scale * 13000) / document.rows.length) : 0;
  return {
    text,
    line,
    label: Math.max(14, Math.min(Math.round(24 * scale), Math.floor((2 * innerWidth(widths.discipline)) / widestName))),
    rowHeight,
    emptyLines: preparatory ? Math.max(2, Math.trunc((rowHeight - 40) / line)) : 0,
    dots: Math.max(4, Math.floor(innerWidth(widths.week) / (text / 2)) - 1),
  };
}

/** In points, between the cell's margins. */
const innerWidth = (column: number) => (column - 120) / 20;
const lineHeight = (size: number) => (size / 2) * 20 * 1.17;

/** The head with the space below it; a long name of school makes it higher. */
function headHeight({ iepp, sector, school, className }: MonthlyDistributionModel): number {
  const identity = [`IEP : ${iepp}`, sector && `Secteur pédagogique : ${sector}`, `ECOLE : ${school}`, className];
  const lines = identity.filter(Boolean).map((text) => estimateLineCount(text, innerWidth(3403), 13, 0.5));
  return Math.max(1836.8, 300 + sumOf(lines) * lineHeight(26));
}
/** Titles, a line to sign on, names: long ones take more lines. */
function signatureHeight({ signatures }: MonthlyDistributionModel): number {
  const width = innerWidth(11346 / signatures.length);
  const lines = signatures.map(
    ({ caption, name }) => 1 + estimateLineCount(caption, width, 13, 0.72) + estimateLineCount(name, width, 13, 0.6),
  );
  return 200 + Math.max(3, ...lines) * lineHeight(26);
}

function estimateDocxHeight(document: MonthlyDistributionModel, sizes: DocxCellMetrics): number {
  const widths = columnWidths(document);
  const week = innerWidth(widths.week);
  const line = Math.max(sizes.line, lineHeight(sizes.text));
  const weekLines = document.weeks.map((range) =>
    estimateLineCount(weekRangeLabel(range), week, sizes.label / 2, 0.56),
  );
  const linesOf = (key: string, text: string) => {
    if (text.trim()) {
      const written = text.split('\n').filter((content) => content.trim());
      return written.reduce((sum, content) => sum + estimateLineCount(content, week, sizes.text / 2, 0.5), 0);
    }
    const { names, lines } = emptyCell(document.level, key);
    return sizes.emptyLines || (names.length > 0 ? names.length * (lines + 1) : lines);
  };
  const rows = document.rows.map(({ key, lines, texts }) => {
    const label = lines.reduce(
      (sum, text) => sum + estimateLineCount(text, innerWidth(widths.discipline), sizes.label / 2, 0.72),
      0,
    );
    const cells = texts.map((text) => linesOf(key, text) * line + 40);
    return Math.max(label * lineHeight(sizes.label) + 40, sizes.rowHeight, ...cells);
  });
  const weekNames = Math.max(1, ...weekLines) * lineHeight(sizes.label) + 40;
  return headHeight(document) + weekNames + sumOf(rows) + signatureHeight(document);
}

/** `factor`: how wide a letter is on average, as a part of its height. */
function estimateLineCount(text: string, width: number, size: number, factor: number): number {
  let lines = 1;
  let used = 0;
  for (const word of text.split(' ')) {
    const own = (word.length + 1) * factor * size;
    if (used > 0 && used + own > width) {
      lines++;
      for (used = own; used > width; used -= width) lines++;
    } else used += own;
  }
  return lines;
}
