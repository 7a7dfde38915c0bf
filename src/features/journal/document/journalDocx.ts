/*
 * Turns a week into one Word table: a row of titles, a row of labels, then a row for each day. The
 * font size is settled first, the row heights are estimated from it, and only then are the cells
 * written. Widths are in twips and follow one grid, which the title cells span, so a change to a
 * column's width must reach the grid, the cells and the titles alike.
 */
import { buildDocxPackage } from '../../../documents/docx/docxPackage';
import { boxBorders, cell, row, table, type CellStyle } from '../../../documents/docx/wordTable';
import { hairParagraph, halfPoints, mmToTwips, paragraph, run, wordDocument } from '../../../documents/docx/wordXml';
import { journalPeriodText, journalDayDateText, type JournalLine, type JournalWeekDocument } from '../journalWeek';
import {
  colours,
  dayHeights,
  estimatedDays,
  fitJournalFontSize,
  isTinted,
  lineGap,
  lineHeight,
  page,
  printed,
} from './page';

const { dark } = colours;
const dayWidth = mmToTwips(page.dayWidth);
const wholeWidth = mmToTwips(page.dayWidth + page.subjectsWidth);

const allSides = (space: number) => ({ top: space, left: space, bottom: space, right: space });
/**
 * The given style comes last and replaces whole entries: `margins` passed here takes the place of
 * all four sides.
 */
const framed = (style: CellStyle = {}): CellStyle => ({
  borders: boxBorders({ size: 6, colour: colours.border }),
  margins: allSides(mmToTwips(page.cellMargin)),
  vertical: 'center',
  ...style,
});
/**
 * `size` is in half-points, so 14 prints at 7 pt; `after` is in twips, so 40 leaves 2 pt.
 */
const centred = (text: string, size: number, colour?: string, after = 0): string =>
  paragraph(run(text, { size, bold: true, ...(colour && { colour }) }), {
    ...{ before: 0, after, line: 240, lineRule: 'auto', align: 'center' },
  });

/** The week as a Word file, to be corrected by hand: one page, unless its lessons need more. */
export function buildJournalDocx(week: JournalWeekDocument): Uint8Array<ArrayBuffer> {
  const { columns, days } = week;
  // The width below divides by the number of columns.
  if (columns.length === 0) throw new Error(`no columns for ${week.level}`);
  // Rounded down, so that the columns together never pass the width of the page.
  const width = Math.floor((wholeWidth - dayWidth) / columns.length);
  // Narrower than the factors for the PDF, so the same week may get larger letters here.
  const letters = { regular: 0.53, bold: 0.58 };
  const points = fitJournalFontSize(week, letters);
  const size = halfPoints(points);
  // The estimate needs the size in points, and the same letter widths that the size was fitted
  // with.
  const heights = dayHeights(estimatedDays(week, points, letters));
  // Heights are only estimated here. Once a day passes 42.25 mm, all day rows take `atLeast`, also
  // those that gave up room, so Word can stretch them where the estimate was short.
  const isLong = heights.some((height) => height > page.dayHeight);
  const label = (text: string, w: number) =>
    cell(w, centred(text, 14, 'FFFFFF'), framed({ fill: dark, margins: allSides(30) }));
  const rows = [
    titleRow(week, width),
    row([label('JOUR', dayWidth), ...columns.map((column) => label(column.label, width))], {
      ...{ height: mmToTwips(page.labelHeight), whole: true, header: true },
    }),
    ...days.map(({ name, cells }, day) =>
      row(
        [
          cell(
            dayWidth,
            centred(name, 18, dark, 40) + centred(journalDayDateText(week, day), 15),
            framed(isTinted(day) ? { fill: colours.day } : {}),
          ),
          ...columns.map(({ key }) => cell(width, lessons(cells[key] ?? [], size), framed({ vertical: 'top' }))),
        ],
        { height: mmToTwips(heights[day]!), whole: true, ...(isLong && { heightRule: 'atLeast' }) },
      ),
    ),
  ];
  const content = table([dayWidth, ...columns.map(() => width)], rows, { align: 'center' });
  // Word wants a paragraph after a table that ends the document. With four usual days the rows
  // take 194 of the 196 mm between the margins, so there is little room for it.
  return buildDocxPackage(wordDocument([content, hairParagraph], { landscape: true, margin: mmToTwips(page.margin) }), {
    size: 16,
  });
}

function titleRow(week: JournalWeekDocument, width: number): string {
  const { revision, columns } = week;
  // Counted in grid columns, the day's included. The last title takes the remainder: seven
  // subjects make 8, split 2, 2 and 4.
  const third = Math.floor((columns.length + 1) / 3);
  const course = `COURS : ${week.level}${revision ? ' – SEMAINE DE RÉVISION' : ''}`;
  const titles = [
    { span: third, text: `SEMAINE N° ${week.week}`, colour: dark },
    { span: third, text: course, colour: revision ? colours.revision : dark },
    { span: columns.length + 1 - 2 * third, text: journalPeriodText(week), colour: dark },
  ];
  const height = mmToTwips(page.titleHeight);
  // Too few columns for three titles: they share one cell.
  if (third === 0) {
    const all = titles.map(({ text }) => text).join('  –  ');
    // Only a week of one subject comes here, so the span is the day and that subject.
    return row([cell(dayWidth + width, centred(all, 20, dark), framed({ span: 2 }))], {
      height,
      whole: true,
      header: true,
    });
  }
  // The first title lies over the narrower day column: with five subjects it is 1191 + 2970 twips
  // wide, the others 5940.
  const cells = titles.map(({ span, text, colour }, index) =>
    cell(index === 0 ? dayWidth + (span - 1) * width : span * width, centred(text, 20, colour), framed({ span })),
  );
  return row(cells, { height, whole: true, header: true });
}

function lessons(lines: readonly JournalLine[], size: number): string {
  // A table cell in Word must hold a paragraph, even when nothing is planned.
  if (lines.length === 0) return paragraph('', { before: 0, after: 0, line: 240, lineRule: 'auto', align: 'left' });
  // The gap of 1.3 pt becomes 26 twips and is left out after the last line, just as the height
  // estimate counts it.
  return lines
    .map(({ label, text }, index) =>
      paragraph(
        run('• ', { size, bold: true, colour: dark }) +
          (label && run(printed(label), { size, bold: true })) +
          (text && run(` ${printed(text)}`, { size })),
        {
          ...{ before: 0, after: index === lines.length - 1 ? 0 : lineGap * 20 },
          ...{ line: Math.round(240 * lineHeight), lineRule: 'auto', align: 'left' },
        },
      ),
    )
    .join('');
}
