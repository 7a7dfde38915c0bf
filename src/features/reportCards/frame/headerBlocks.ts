/*
 * Makes the pieces that stand at the head of a document of results, and the round icon used beside
 * other blocks. Each function builds its `Node` from its arguments and `palette` alone and keeps
 * no state. `schoolHeaderBlock` joins several of them in one row, where the school's lines take
 * the width that the badge and the year leave. Optional lines are spread in from an array that may
 * be empty, so a blank locality or sector takes no height.
 */
import { box, column, fit, flex, pdfIconFromSvgPath, row, space, type Node } from '../../../documents/pdf';
import { spacedYear, type ResultsHead } from '../resultsHead';
import { palette } from './palette';
import type { Typeset } from './typesetting';

/** The school on the left, the school year on the right. */
export const schoolHeaderBlock = (set: Typeset, { schoolName, locality, sector, schoolYear }: ResultsHead): Node =>
  row([
    space(6),
    bookBadge(36),
    space(12),
    flex(
      1,
      column([
        set(schoolName, 17, { bold: true, colour: palette.green, wrap: true, maxLines: 4 }),
        ...(locality.trim() ? [set(locality.trim(), 10.5, { colour: palette.muted })] : []),
        ...pedagogicalSectorLine(set, sector),
      ]),
    ),
    space(10),
    schoolYearBlock(set, schoolYear),
  ]);

/**
 * `note` goes in brackets under the year; missing or empty, it adds no line.
 */
export const schoolYearBlock = (set: Typeset, schoolYear: string, note?: string): Node =>
  row(
    [
      pdfIconFromSvgPath('calendar_month', palette.midGreen, 26),
      space(6),
      column([
        set('Année scolaire', 9.5, { colour: palette.muted }),
        set(spacedYear(schoolYear), 12.5, { bold: true, colour: palette.green }),
        ...(note ? [set(`(${note})`, 7.5, { colour: palette.muted })] : []),
      ]),
    ],
    { cross: 'center' },
  );

/** Nothing where there is no sector. */
export const pedagogicalSectorLine = (set: Typeset, sector: string): Node[] =>
  sector.trim()
    ? [
        fit(
          row([set('Secteur pédagogique : ', 9.5, { colour: palette.muted }), set(sector.trim(), 9.5, { bold: true })]),
        ),
      ]
    : [];

/**
 * The gold rule under the icon follows its size, 28.8 wide for an icon of 36, but is 2 high at any
 * size.
 */
export const bookBadge = (size: number): Node =>
  column([pdfIconFromSvgPath('auto_stories', palette.green, size), box({ w: size * 0.8, h: 2, fill: palette.gold })], {
    cross: 'center',
  });

/** The document's title on a green band, what it is about on a smaller one. */
export const titleStamp = (set: Typeset, title: string, subtitle: string, size: number): Node =>
  column(
    [
      box(
        { fill: palette.green, radius: 16, pad: [6, 28, 4, 28] },
        set(title, size, { bold: true, colour: palette.white, align: 'center' }),
      ),
      space(4),
      box(
        { fill: palette.midGreen, radius: 10, pad: [3, 16] },
        set(subtitle, 11.5, { bold: true, colour: palette.white, align: 'center' }),
      ),
    ],
    { cross: 'center' },
  );

/**
 * A radius of half the side makes the square a circle. The icon must stay under about 0.7 of the
 * side for its corners to remain inside; 0.58 leaves a margin.
 */
export const circledIcon = (icon: string, size: number): Node =>
  box(
    { w: size, h: size, fill: palette.green, radius: size / 2, align: [0, 0] },
    pdfIconFromSvgPath(icon, palette.white, size * 0.58),
  );
