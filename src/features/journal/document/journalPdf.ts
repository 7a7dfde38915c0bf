/*
 * Lays the week out as a PDF table whose title and label rows form the header and whose days form
 * the body. The letter size comes from estimated widths, but the height of each day is measured
 * with the real fonts. Measuring and drawing share `lessons`, `subjectWidth` and the cell margin:
 * they must stay in step, because a day's cells clip what goes beyond their box.
 */
import type { PdfContent, Workshop } from '../../../documents/builder';
import {
  A4_LANDSCAPE,
  at,
  box,
  column,
  flex,
  flow,
  measure,
  mm,
  row,
  space,
  stack,
  text,
  type Face,
  type Node,
} from '../../../documents/pdf';
import { documentTitleStamp } from '../../../documents/printedText';
import { journalPeriodText, journalDayDateText, type JournalLine, type JournalWeekDocument } from '../journalWeek';
import { colours, dayHeights, fitJournalFontSize, isTinted, lineGap, lineHeight, page, printed } from './page';

export interface PrintedJournal {
  readonly week: JournalWeekDocument;
  /** Who gave the visa and when; only where nothing has changed since. */
  readonly visa?: string | undefined;
}
interface Fonts {
  readonly regular: Face;
  readonly bold: Face;
}

/**
 * The shared colours have no `#`, as Word wants them; here each needs one.
 */
const dark = `#${colours.dark}`;
const border = { width: 0.6, colour: `#${colours.border}` };

/** The week on one page, unless its lessons need more: a row for each day, a column for each subject. */
export async function buildJournalPdf({ week, visa }: PrintedJournal, { face }: Workshop): Promise<PdfContent> {
  // Both fonts must be there before anything can be measured.
  const [regular, bold] = await Promise.all([face('Poppins-Regular'), face('Poppins-Bold')]);
  const fonts = { regular, bold };
  const size = fitJournalFontSize(week, { regular: 0.6, bold: 0.65 });
  // The width left for text once the margin is off both sides, the same that `dayRow` leaves when
  // it draws.
  const inner = subjectWidth(week) - 2 * mm(page.cellMargin);
  // Measured in points and turned back into millimetres, the unit of `dayHeights`. The 0 covers a
  // day without any cell, which then needs its two margins alone.
  const needed = week.days.map(({ cells }) => {
    const heights = Object.values(cells).map((lines) => measure(lessons(lines, fonts, size), inner).h);
    return Math.max(0, ...heights) / mm(1) + 2 * page.cellMargin;
  });
  // Shared out over the whole week at once, since a long day takes its extra room from the others.
  const heights = dayHeights(needed);
  // Without a visa, or with an empty one, the page gets no overlay.
  const signed = visa && visaLine(visa, bold);
  return {
    layouts: [
      flow({
        format: { ...A4_LANDSCAPE, margin: mm(page.margin) },
        header: () => column([titleRow(week, bold), labelRow(week, bold)], { cross: 'stretch' }),
        body: week.days.map((_, day) => dayRow(week, day, fonts, size, mm(heights[day]!))),
        ...(signed && { overlay: () => signed }),
      }),
    ],
    info: {
      title: `Journal de classe ${week.level} – semaine ${week.week}`,
      keywords: documentTitleStamp('journal-de-classe'),
    },
  };
}

/**
 * Text stays on one line and may shrink to fit its box; the column labels alone ask to wrap as
 * well.
 */
const centred = (content: string, face: Face, size: number, colour: string, wrap = false): Node =>
  text(content, { face, size, colour }, { align: 'center', lineHeight, wrap, shrink: true });

function titleRow(week: JournalWeekDocument, bold: Face): Node {
  const revision = week.revision ? '  –  SEMAINE DE RÉVISION' : '';
  const titles = [
    [10, `SEMAINE N° ${week.week}`, dark],
    [13, `COURS : ${week.level}${revision}`, week.revision ? `#${colours.revision}` : dark],
    [17, journalPeriodText(week), dark],
  ] as const;
  // The titles share the width 10 to 13 to 17 and need not end on a column's border, as they do in
  // Word. The middle one has to hold the mention of a revision too.
  return row(
    titles.map(([share, title, colour]) =>
      flex(
        share,
        box({ h: mm(page.titleHeight), border, align: [0, 0], pad: [0, 3] }, centred(title, bold, 9.5, colour)),
      ),
    ),
  );
}

/**
 * In points: five subjects get 52.4 mm each. Measuring, labels and days all take it from here, so
 * the columns line up.
 */
const subjectWidth = ({ columns }: JournalWeekDocument) => mm(page.subjectsWidth / columns.length);

function labelRow(week: JournalWeekDocument, bold: Face): Node {
  const label = (title: string, w: number) =>
    box(
      { w, h: mm(page.labelHeight), fill: dark, border, align: [0, 0], pad: [1, 1.5] },
      centred(title, bold, 7, '#FFFFFF', true),
    );
  return row([label('JOUR', mm(page.dayWidth)), ...week.columns.map((own) => label(own.label, subjectWidth(week)))]);
}

/**
 * `index` is the day's place in the week: it gives the date and the tint as well as the cells. `h`
 * is in points and already includes the cell margins.
 */
function dayRow(week: JournalWeekDocument, index: number, fonts: Fonts, size: number, h: number): Node {
  const { name, cells } = week.days[index]!;
  const day = column(
    [
      centred(name, fonts.bold, 9, dark),
      space(2),
      centred(journalDayDateText(week, index), fonts.bold, 7.5, '#000000'),
    ],
    { cross: 'center' },
  );
  return row([
    box({ w: mm(page.dayWidth), h, fill: isTinted(index) ? `#${colours.day}` : '#FFFFFF', border, align: [0, 0] }, day),
    ...week.columns.map(({ key }) =>
      box(
        { w: subjectWidth(week), h, border, pad: mm(page.cellMargin), clip: true, align: [-1, 1] },
        lessons(cells[key] ?? [], fonts, size),
      ),
    ),
  ]);
}

/**
 * Serves the measuring as well as the drawing, so whatever changes here changes the row heights
 * with it. No lines give an empty column.
 */
const lessons = (lines: readonly JournalLine[], fonts: Fonts, size: number): Node =>
  column(
    lines.map((line) => lesson(line, fonts, size)),
    { gap: lineGap },
  );

/**
 * The bullet and the label carry their own bold face; the text falls back on the regular black
 * style. An empty label or text adds no piece.
 */
const lesson = ({ label, text: content }: JournalLine, { regular, bold }: Fonts, size: number): Node =>
  text(
    [
      { text: '• ', face: bold, colour: dark },
      ...(label ? [{ text: printed(label), face: bold }] : []),
      ...(content ? [{ text: ` ${printed(content)}` }] : []),
    ],
    { face: regular, size, colour: '#000000' },
    { wrap: true, lineHeight },
  );

/**
 * The filling box gives the stack the size of the page, from whose edges the text is then placed.
 * At 1.5 mm from the bottom, a line of about 3.3 mm stays within the 7 mm margin, below the table.
 */
const visaLine = (visa: string, bold: Face): Node =>
  stack([
    box({ w: 'fill', h: 'fill' }),
    at({ right: mm(page.margin), bottom: mm(1.5) }, text(visa, { face: bold, size: 8, colour: dark }, { lineHeight })),
  ]);
