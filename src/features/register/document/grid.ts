/*
 * Lays out the table of the printed register: a header of weeks and days, then one row per pupil
 * with a cell per day and four figures. `columnsOf` first shares the page width between the names
 * and the days, and its result must go to both `gridHeader` and `gridRow`, or their columns would
 * not line up. `dayStyle` chooses sign and colours of a day cell, `cell` draws it. Header and rows
 * are wrapped in `sized`, so that their size is known before their content is built.
 */
import { shortDayMonth, weekday } from '../../../core/days';
import { A4_LANDSCAPE, box, column, row, text, type Node } from '../../../documents/pdf';
import type { MonthGridCell } from '../monthGrid';
import { weeksOf, type RegisterPrintDay, type RegisterPrintModel, type RegisterPrintRow } from './printModel';
import { cleanText, colours, printedRate, type Fonts } from './registerDocument';

interface Columns {
  readonly name: number;
  readonly nameSize: number;
  readonly day: number;
  /** Of the heights, and of the letters. */
  readonly rows: number;
  readonly letters: number;
}
const number = 24;
const sex = 20;
/**
 * The order is fixed: `gridRow` fills these by position with dues, absences, justified ones and
 * the rate, which it finds at index 3.
 */
const figures = [
  { label: 'Dues\n(½ j.)', w: 36 },
  { label: 'Absences\n(½ j.)', w: 46 },
  { label: 'dont\njustifiées', w: 44 },
  { label: 'Assiduité', w: 50 },
];
/**
 * 24 + 20 + 176 = 220, the width that is the same on each page whatever the names and days.
 */
const fixed = number + sex + figures.reduce((sum, { w }) => sum + w, 0);
const usable = A4_LANDSCAPE.w - 40 - 0.5;

/** `nameWidth`: what the widest name takes for each point of its size. */
export function columnsOf({ days }: RegisterPrintModel, scale: number, nameWidth: number): Columns {
  // Rows may grow further than letters: at scale 2 a pupil's row is 32 high, but letters stop at
  // 1.35 times their size.
  const letters = Math.min(scale, 1.35);
  // Reserves 18 for each day before the names get their share, at most 300. The 10 is the cell's
  // side padding, added again to `name`. With 20 days about 211 stays for the text; a `nameWidth`
  // of 20 at scale 2 then gives size 10.6 instead of 11.3, and days 18 wide.
  const room = Math.min(usable - fixed - 18 * days.length, 300) - 10;
  const nameSize = nameWidth > 0 ? Math.min(8.4 * letters, room / nameWidth) : 8.4 * letters;
  const name = Math.max(120, nameWidth * nameSize + 10);
  // The days share what the names leave over; `|| 1` avoids dividing by zero in a month without
  // days.
  return { name, nameSize, day: (usable - name - fixed) / (days.length || 1), rows: scale, letters };
}

interface CellStyle {
  w: number;
  h: number;
  size: number;
  fill: string;
  colour?: string;
  plain?: boolean;
  left?: boolean;
}
function cell(content: string, fonts: Fonts, { w, h, size, fill, colour, plain, left }: CellStyle): Node {
  const style = { face: plain ? fonts.regular : fonts.bold, size, colour: colour ?? colours.text };
  return box(
    { w, h, fill, border: { width: 0.6, colour: colours.line }, pad: [0, 2], align: [left ? -1 : 0, 0] },
    content ? text(content, style, { align: left ? 'left' : 'center' }) : undefined,
  );
}

/** The fitting tries a hundred arrangements of blocks whose size is known: only those that are painted are composed. */
const sized = (w: number, h: number, compose: () => Node): Node => ({
  layout: () => ({
    w,
    h,
    // Least and greatest size are equal, so the content is forced into the size already announced
    // to the layout.
    paint: (surface, x, y) => compose().layout({ minW: w, maxW: w, minH: h, maxH: h }).paint(surface, x, y),
  }),
});

export function gridHeader({ days }: RegisterPrintModel, columns: Columns, fonts: Fonts): Node {
  const { rows, letters } = columns;
  // 15 and 17 make 32: the band of weeks and the row of days together are as high as the heads
  // beside them.
  const [whole, band, dayRow] = [32 * rows, 15 * rows, 17 * rows];
  const dark = { fill: colours.ink, colour: '#FFFFFF' };
  const head = (label: string, w: number, left = false) =>
    cell(label, fonts, { ...dark, w, h: whole, size: 7.8 * letters, left });
  // As wide as its days together, so it stands exactly above them. One or two days are too narrow
  // for the words, and show the date alone. A week must hold at least one day.
  const week = (some: readonly RegisterPrintDay[]) =>
    cell(`${some.length > 2 ? 'Semaine du ' : ''}${shortDayMonth(some[0]!.date)}`, fonts, {
      ...dark,
      w: columns.day * some.length,
      h: band,
      size: 7.6,
    });
  const dayHead = ({ date, state }: RegisterPrintDay) => {
    const closed = state === 'ferie' || state === 'vacances';
    // The leading space fills index 0, as weekdays count from 1: '2024-10-07', a Monday, gives
    // "L07". The letters cover Monday to Friday only.
    return cell(`${' LMMJV'[weekday(date)]}${date.slice(8)}`, fonts, {
      w: columns.day,
      h: dayRow,
      size: 7.6,
      fill: closed ? colours.closed : colours.label,
      colour: closed ? colours.text : '#FFFFFF',
    });
  };
  return sized(usable, whole, () =>
    row([
      head('N°', number),
      head('Nom et prénoms', columns.name, true),
      head('S.', sex),
      column([row(weeksOf(days).map(week)), row(days.map(dayHead))]),
      ...figures.map(({ label, w }) => head(label, w)),
    ]),
  );
}

export function gridRow(
  { days, threshold }: RegisterPrintModel,
  { name, sex: letter, cells, figures: own }: RegisterPrintRow,
  index: number,
  columns: Columns,
  fonts: Fonts,
): Node {
  const h = 16 * columns.rows;
  const [side, plain] = index % 2 ? ['#E1EEE8', '#F4F2EA'] : ['#EEF6F2', '#FFFFFF'];
  const { letters } = columns;
  // Strictly below the threshold; a pupil without figures or without a rate is not marked.
  const low = own?.assiduite !== undefined && own.assiduite !== null && own.assiduite < threshold;
  // Only a missing figure becomes a dash; a real 0 is printed as 0.
  const values = [own?.dues, own?.absences, own?.justifiees].map((value) => String(value ?? '—'));
  return sized(usable, h, () =>
    row([
      cell(String(index + 1), fonts, { w: number, h, size: 8.6 * letters, fill: side }),
      nameCell(cleanText(name), fonts, columns, h, side),
      cell(letter, fonts, { w: sex, h, size: 8.8 * letters, fill: side }),
      ...days.map((day, at) => {
        // `cells` runs parallel to `days`, one entry for each. The row's own fill comes first in
        // the spread, so a fill from `dayStyle` wins over it.
        const { content, size, ...style } = dayStyle(day, cells[at]!);
        return cell(content, fonts, { fill: plain, ...style, w: columns.day, h, size: size * letters });
      }),
      ...[...values, printedRate(own?.assiduite)].map((value, at) =>
        cell(value, fonts, {
          w: figures[at]!.w,
          h,
          size: 8.8 * letters,
          ...(low && at === 3 ? { fill: colours.highlight, colour: colours.low } : { fill: plain }),
        }),
      ),
    ]),
  );
}

const nameCell = (name: string, fonts: Fonts, { name: w, nameSize }: Columns, h: number, fill: string): Node =>
  box(
    { w, h, fill, border: { width: 0.6, colour: colours.line }, pad: [0, 5], align: [-1, 0] },
    text(name, { face: fonts.bold, size: nameSize, colour: colours.text }, { wrap: true, maxLines: 2, shrink: true }),
  );

type DayStyle = { content: string; size: number } & Partial<Pick<CellStyle, 'fill' | 'colour' | 'plain'>>;
/**
 * The order of the tests decides: a closed day hides whatever the cell holds, then comes a pupil
 * not in the class, then the absence.
 */
function dayStyle({ state }: RegisterPrintDay, shown: MonthGridCell): DayStyle {
  if (state === 'ferie' || state === 'vacances')
    return { content: state === 'ferie' ? 'F' : 'V', size: 7.6, colour: colours.note, fill: colours.closed };
  if (shown.etat === 'hors_classe') return { content: '/', size: 8, colour: colours.note, plain: true };
  // False on a recorded day, and spreading false adds nothing, so the same line serves both cases.
  const unrecorded = state !== 'renseigne' && { fill: colours.unrecorded };
  if (shown.etat !== 'absent')
    return unrecorded ? { content: '·', size: 9, colour: colours.dot, ...unrecorded } : { content: '', size: 10 };
  // `valeur` 2 is tested before the period, so the period matters for other values only. A
  // justified one of value 1 with period 'A' prints "|j".
  const sign = shown.valeur === 2 ? '+' : shown.periode === 'A' ? '|' : '−';
  return {
    content: `${sign}${shown.justifiee ? 'j' : ''}`,
    size: 10,
    colour: colours.absence,
    ...(shown.justifiee && { fill: colours.highlight }),
    ...unrecorded, // noted for a day without call, it counts no more than that day
  };
}
