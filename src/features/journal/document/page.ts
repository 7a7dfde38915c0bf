import { sumOf } from '../../../core/numbers';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import type { JournalLine, JournalWeekDocument } from '../journalWeek';

/** The journal's page, the same in PDF and Word, in millimetres: A4 on its side. */
export const page = {
  margin: 7,
  dayWidth: 21,
  /** Shared by the columns of the subjects. */
  subjectsWidth: 262,
  titleHeight: 12,
  labelHeight: 13,
  dayHeight: 42.25,
  cellMargin: 1.3,
} as const;
/** Between two lines of a cell, in points. */
export const lineGap = 1.3;
export const lineHeight = 1.17;

export const colours = { dark: '203864', revision: 'b03a2e', day: 'fde9d6', border: '2b2b2b' } as const;
/** Monday and Thursday, for the eye to find its line. */
export const isTinted = (day: number): boolean => day % 2 === 0;

/** Nothing is torn apart in the narrow cells: « séance 1 » stays on one line. */
export const printed = (text: string): string => frenchSpaces(text).replace(/(?<=séance) (?=\d)/gi, '\u00A0');

/** How wide letters are, as a part of their size: Word's font and that of the PDF differ. */
export interface LetterWidths {
  readonly regular: number;
  readonly bold: number;
}

const toPoints = (millimetres: number) => (millimetres * 72) / 25.4;

/**
 * How high each day stands, given what its fullest cell needs, in millimetres. A long day takes room from the others;
 * where these need theirs too, the week goes on to another page: nothing that was planned is cut.
 */
export function dayHeights(needed: readonly number[]): readonly number[] {
  const long = needed.filter((height) => height > page.dayHeight);
  const left = (page.dayHeight * needed.length - sumOf(long)) / (needed.length - long.length);
  const others = needed.every((height) => height > page.dayHeight || height <= left) ? left : page.dayHeight;
  return needed.map((height) => (height > page.dayHeight ? height : others));
}

/** The largest size at which every cell holds its lines, from 8.5 pt down to 5.5. */
export function fitJournalFontSize({ columns, days }: JournalWeekDocument, widths: LetterWidths): number {
  const room = toPoints(page.dayHeight - 2 * page.cellMargin);
  const cells = days.flatMap((day) => Object.values(day.cells));
  const fits = (size: number) => cells.every((lines) => estimatedHeight(lines, columns.length, size, widths) <= room);
  for (let size = 8.5; size > 5.5; size -= 0.25) if (fits(size)) return size;
  return 5.5;
}

/** Of the lines of a cell, in points. */
function estimatedHeight(lines: readonly JournalLine[], columns: number, size: number, widths: LetterWidths): number {
  const width = toPoints(page.subjectsWidth / columns - 2 * page.cellMargin - 2.4) * 0.96;
  const heights = lines.map((line) => estimateWrappedLines(line, width, size, widths) * size * lineHeight);
  return sumOf(heights) + (lines.length - 1) * lineGap;
}

/** What the fullest cell of each day needs, in millimetres, as far as can be told without Word's own fonts. */
export const estimatedDays = (
  { columns, days }: JournalWeekDocument,
  size: number,
  widths: LetterWidths,
): readonly number[] =>
  days.map(({ cells }) => {
    const heights = Object.values(cells).map((lines) => estimatedHeight(lines, columns.length, size, widths));
    return (Math.max(0, ...heights) * 25.4) / 72 + 2 * page.cellMargin;
  });

function estimateWrappedLines(
  { label, text }: JournalLine,
  width: number,
  size: number,
  { regular, bold }: LetterWidths,
) {
  const words = (content: string, factor: number) =>
    content
      .split(/\s+/)
      .filter(Boolean)
      .map((word) => word.length * size * factor);
  const [first = 0, ...others] = [...words(label, bold), ...words(text, regular)];
  let lines = 1;
  let taken = first;
  for (const word of others) {
    taken += 0.28 * size + word;
    if (taken <= width) continue;
    lines++;
    taken = word;
  }
  return lines;
}
