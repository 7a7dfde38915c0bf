/*
 * Draws the recapitulative table as a landscape A4 Word document. Each sheet from recapSheets
 * becomes two pages, and each page is an outer table of one row holding three inner tables with
 * gaps between them. Text passes through line, then framed, then exactRow, which fix its size,
 * cell and height. The heights are exact so that the two printed pages can be glued together, so a
 * change to one row must be balanced elsewhere in its column.
 */
import { sumOf } from '../../core/numbers';
import { buildDocxPackage } from '../../documents/docx/docxPackage';
import { boxBorders, cell, row, table, type CellStyle } from '../../documents/docx/wordTable';
import {
  exactLine,
  hairParagraph,
  halfPoints,
  mmToTwips,
  paragraph,
  run,
  wordDocument,
} from '../../documents/docx/wordXml';
import { estimateTextWidth, pointsToMm, textOrDots } from '../../documents/printedText';
import type { ClassRecap, RecapPupil, RecapRow } from './classRecap';
import {
  alphabeticalGrid,
  black,
  countCellText,
  entryGap,
  fitFontSize,
  fitLine,
  recapHeaderEntries,
  headerSize,
  grandTotalLabel,
  lineHeight,
  pupilGrid,
  recapSheets,
  red,
  schoolingColour,
  schoolingHeading,
  sexColour,
  sexHeading,
  signatureBoxes,
  statisticsGrid,
  yearsInClassColour,
  type FittedLine,
  type RecapHeaderEntry,
  type ListLines,
  type RecapDocument,
  type RecapSheet,
  type SignatureBox,
} from './recapContent';

/** The recapitulative table as a Word file: two pages, to be glued one below the other; four for a very large class. */
export function classRecapDocx(document: RecapDocument): Uint8Array<ArrayBuffer> {
  // Only sheets after the first start with a page break; one before the first title would leave a
  // blank page.
  const pages = recapSheets(document.recap).flatMap((sheet, index) => twoPages(document, sheet, index > 0));
  // Word expects a paragraph after a table that ends the body, so a very thin one closes it.
  const body = [...pages, hairParagraph];
  return buildDocxPackage(wordDocument(body, { landscape: true, margin: mmToTwips(5) }), { size: 17 });
}

function twoPages({ recap, input }: RecapDocument, sheet: RecapSheet, goesOn: boolean): string[] {
  // With margins of 5 mm a page offers 200 mm. The first one uses 14 for the title, 6 for the
  // header, 1.5 for the gap and 177.812 + 0.5 for the tables, 199.812 in all; a little more would
  // spill onto another page.
  return [
    titleLine('TABLEAU RÉCAPITULATIF', goesOn),
    headerLine(recapHeaderEntries(input, recap.levelLabel)),
    paragraph('', centred(1.5)),
    sideBySide([boysTable(recap, sheet), alphabeticalTable(sheet), statisticsTable(recap)], 177.812),
    paragraph('', { ...centred(0.35), pageBreakBefore: true }),
    sideBySide(
      [
        girlsTable(recap, sheet),
        alphabeticalEnd(recap, sheet),
        table(
          lyricsWidths,
          [
            ...lyrics('CHANTS', 'F9B233', input.songs),
            ...lyrics('POÉSIE', '92D050', input.poems),
            ...signatureBoxes(input).flatMap(signature),
          ],
          tableStyle,
        ),
      ],
      185.64,
    ),
  ];
}

/** Rounded together, so that the columns add up to the whole width. */
function twips(widths: readonly number[]): number[] {
  // Each width is the difference between two rounded running totals. With rounding to the nearest
  // twip, three columns of 4 mm (226.77 twips) give 227, 227 and 226, or 680, which is 12 mm
  // rounded; rounded one by one they would give 681.
  let before = 0;
  return widths.map((width) => {
    const start = before;
    before += width;
    return mmToTwips(before) - mmToTwips(start);
  });
}
const pupilWidths = twips(pupilGrid);
const alphabeticalWidths = twips(alphabeticalGrid);
const statisticsWidths = twips(statisticsGrid);
/**
 * Three columns and two gaps add up to 287 mm, the width of A4 landscape less two margins of 5 mm.
 */
const pageWidths = twips([120, 4, 88, 4, 71]);
const lyricsWidths = [mmToTwips(71)];

const tableStyle = { align: 'left', margins: { left: 0, right: 0 } } as const;
const grey = 'D9D9D9';
const darkGreen = '2A4419';
const paleGreen = 'C5E0B4';

const centred = (height: number) => ({ ...exactLine(height), align: 'center' }) as const;
/**
 * Line height in millimetres for a size in points: 11 points give 11 × 1.45 = 15.95 points, about
 * 5.6 mm.
 */
const heightOf = (size: number) => size * 1.45 * pointsToMm;

interface TextLook extends Partial<FittedLine> {
  /**
   * In points; line converts it to the half-points that Word stores.
   */
  readonly size: number;
  readonly bold?: boolean;
  readonly colour?: string;
  readonly left?: boolean;
  /** The height of a low row, in millimetres. */
  readonly room?: number;
}
function line(text: string, look: TextLook): string {
  // Defaults leave a text centred, black and unsqueezed, with no limit on its height.
  const { size, left, widthScale = 100, tightening, colour = black, bold, room = Infinity } = look;
  // Narrowing is written only where it differs from the normal look. Tightening is in points and
  // Word counts in twentieths, so 0.46 becomes -9.
  const narrowed = {
    ...(widthScale !== 100 && { widthScale }),
    ...(tightening && { letterSpacing: -Math.round(tightening * 20) }),
  };
  // An empty text still gives a paragraph, as a Word cell must hold one. Its exact height is
  // capped by the room of the row, so that a low row is not given a line taller than itself.
  return paragraph(text && run(text, { size: halfPoints(size), bold, colour, ...narrowed }), {
    ...exactLine(Math.min(heightOf(size), room)),
    align: left ? 'left' : 'center',
  });
}

const frame = { size: 4, colour: black };
/**
 * The style comes last, so a caller can replace the borders, margins or alignment set here.
 */
const framed = (width: number, content: string, style: CellStyle = {}): string =>
  cell(width, content, {
    borders: boxBorders(frame),
    margins: { top: 0, left: 57, bottom: 0, right: 57 },
    vertical: 'center',
    ...style,
  });
const exactRow = (height: number, cells: readonly string[]) => row(cells, { height: mmToTwips(height), whole: true });

/**
 * A row of one cell across all the given columns; without a text it is a plain coloured stripe.
 */
const band = (widths: readonly number[], fill: string, height: number, text = '', look: Partial<TextLook> = {}) =>
  exactRow(height, [framed(sumOf(widths), line(text, { size: 11, ...look }), { span: widths.length, fill })]);

/** Three tables beside each other, with two gaps. */
function sideBySide([left, middle, right]: readonly [string, string, string], height: number): string {
  // Word needs a paragraph after a table nested in a cell, and the two gaps would otherwise hold
  // nothing.
  const cells = [left, '', middle, '', right].map((content, index) =>
    cell(pageWidths[index]!, content + hairParagraph, {
      borders: boxBorders('nil'),
      margins: { top: 0, left: 0, bottom: 0, right: 0 },
      vertical: 'top',
    }),
  );
  // The extra half millimetre leaves space for that closing paragraph, since the row cannot grow.
  return table(pageWidths, [exactRow(height + 0.5, cells)], tableStyle);
}

/** Drawn out over the width of the page, with wider gaps between the words. */
function titleLine(title: string, pageBreakBefore: boolean): string {
  const [first, ...others] = title.split(' ');
  // What 279 mm leave once the letters are set, by estimate.
  const free = 279 - estimateTextWidth(title.replaceAll(' ', ''), 26, true);
  // The free width is cut into 23 shares: each of the 20 letters is followed by one and the space
  // by four, 24 in all, the last of which falls after the final letter. The count belongs to this
  // title. If the letters were wider than the page, the spacing would be 0 and not negative.
  const spacing = Math.max(0, free) / 23 / pointsToMm;
  const piece = (text: string, points: number) =>
    run(text, { size: halfPoints(26), bold: true, colour: 'C25A00', letterSpacing: Math.round(points * 20) });
  return paragraph(piece(first!, spacing) + piece(' ', spacing * 4) + piece(others.join(' '), spacing), {
    ...centred(14),
    pageBreakBefore,
  });
}

function headerLine(entries: readonly RecapHeaderEntry[]): string {
  // One size for the whole line, chosen so that the entries fit together in 285 mm.
  const size = halfPoints(headerSize(entries, 285));
  // An empty label or value gives no run at all.
  const piece = (text: string, colour: string) => text && run(text, { size, bold: true, colour });
  const pieces = entries.map(
    ({ label, value }, index) => piece(index ? entryGap : '', black) + piece(label, red) + piece(value, black),
  );
  return paragraph(pieces.join(''), centred(6));
}

const boysTable = (recap: ClassRecap, sheet: RecapSheet) =>
  table(
    pupilWidths,
    [band(pupilWidths, paleGreen, 7.2, 'TABLEAU DE SCOLARITÉ', { bold: true }), ...sexRows(recap, sheet, 'boys')],
    tableStyle,
  );

/**
 * Opens with the boys' total because this page is glued below the one that lists them. The totals
 * count the class, even when a sheet lists only some of its pupils.
 */
const girlsTable = (recap: ClassRecap, sheet: RecapSheet) =>
  table(
    pupilWidths,
    [
      headcount('EFFECTIF TOTAL MASCULIN', recap.boys.length, 'F9B233'),
      band(pupilWidths, grey, 1.768),
      ...sexRows(recap, sheet, 'girls'),
      headcount('EFFECTIF TOTAL FÉMININ', recap.girls.length, 'A9D18E'),
      headcount(grandTotalLabel(recap), recap.pupils.length, 'F9B233'),
    ],
    tableStyle,
  );

/** The figure stands under each column. */
function headcount(label: string, count: number, fill: string): string {
  // The label covers number, matricule and name. The figure is then repeated in the four columns
  // left, as in « 36 36 36 36 ».
  const title = framed(sumOf(pupilWidths.slice(0, 3)), line(label, { size: 9, bold: true, left: true }), { span: 3 });
  const figures = pupilWidths
    .slice(3)
    .map((width) => framed(width, line(String(count), { size: 8.5, bold: true }), { fill }));
  return exactRow(lineHeight, [title, ...figures]);
}

function sexRows(recap: ClassRecap, sheet: RecapSheet, sex: 'boys' | 'girls'): string[] {
  // The widths are in twips. The fourth column exists for the headcount rows; in the lists it is
  // merged with the name.
  const [number, matricule, name, more, ...years] = pupilWidths as [number, number, number, number, ...number[]];
  const heading = (width: number, text: string, size = 7, span = 1) =>
    framed(width, line(text, { size, bold: true }), { span, fill: grey });
  const headings = exactRow(11.492, [
    heading(number, 'N°'),
    heading(matricule, 'N° MATRIC'),
    heading(name + more, sexHeading[sex], 9, 2),
    ...['Âge', 'SCO EN CL', schoolingHeading(recap)].map((text, index) => heading(years[index]!, text)),
  ]);
  // Without a pupil the values and the last two colours are undefined, which prints empty cells.
  const figures = (pupil: RecapPupil | undefined) => [
    { value: pupil?.age, colour: black },
    { value: pupil?.yearsInClass, colour: pupil && yearsInClassColour(pupil) },
    { value: pupil?.yearsOfSchooling, colour: pupil && schoolingColour(pupil, recap) },
  ];
  const { lines, height, size } = sheet[sex];
  // A sheet can hold more lines than pupils; the spare ones keep their number and can be filled in
  // by hand.
  const rows = lines.map(({ number: rank, pupil }) => {
    const { matricule: code = '' } = pupil ?? {};
    return exactRow(height, [
      framed(number, line(String(rank), { size, room: height })),
      framed(matricule, line(code, { size: fitFontSize(code, 16, size), room: height })),
      nameCell(name + more, pupil, 66, sheet[sex], 2),
      ...figures(pupil).map(({ value, colour }, index) =>
        framed(years[index]!, line(String(value ?? ''), { size, room: height, ...(colour && { colour }) })),
      ),
    ]);
  });
  return [headings, ...rows];
}

/** `column`: its width in millimetres. */
function nameCell(
  width: number,
  pupil: RecapPupil | undefined,
  column: number,
  { height, size }: Pick<ListLines, 'height' | 'size'>,
  span = 1,
): string {
  const { name = '' } = pupil ?? {};
  // fitLine works in millimetres, so it gets column and not width, which is in twips and serves
  // for the cell. An empty name is fitted like any other.
  const look = { ...fitLine(name, column, size), left: true, room: height };
  return framed(width, line(name, { ...look, ...(pupil && { colour: sexColour(pupil) }) }), { span });
}

function alphabeticalTable({ alphabetical }: RecapSheet): string {
  const headings = ['N°', 'NOMS ET PRÉNOMS', 'Date de Nais'].map((text, index) =>
    framed(alphabeticalWidths[index]!, line(text, { size: index === 1 ? 9 : 7, bold: true }), { fill: grey }),
  );
  // Takes the first half of the sheet's alphabetical list; alphabeticalEnd draws the second on the
  // next page.
  return table(
    alphabeticalWidths,
    [
      band(alphabeticalWidths, paleGreen, 7.2, 'TABLEAU ALPHABÉTIQUE', { bold: true }),
      exactRow(7.072, headings),
      ...alphabeticalRows(alphabetical[0]),
    ],
    tableStyle,
  );
}

function alphabeticalEnd({ pupils }: ClassRecap, { alphabetical }: RecapSheet): string {
  const [number, name, date] = alphabeticalWidths as [number, number, number];
  // Counts the pupils of the class, not the lines above, some of which may be empty.
  const total = exactRow(2 * lineHeight, [
    framed(number + name, line('EFFECTIF TOTAL', { size: 11, bold: true }), { span: 2 }),
    framed(date, line(String(pupils.length), { size: 11, bold: true }), { fill: grey }),
  ]);
  return table(alphabeticalWidths, [...alphabeticalRows(alphabetical[1]), total], tableStyle);
}

/**
 * The number column is narrow, so its figures are fitted to 4.8 mm and may come out smaller than
 * the rest of the row.
 */
const alphabeticalRows = ({ lines, height, size }: ListLines): string[] =>
  lines.map(({ number, pupil }) =>
    exactRow(height, [
      framed(
        alphabeticalWidths[0]!,
        line(String(number), { size: fitFontSize(String(number), 4.8, size), room: height }),
      ),
      nameCell(alphabeticalWidths[1]!, pupil, alphabeticalGrid[1], { height, size }),
      framed(alphabeticalWidths[2]!, line(pupil?.birthDate ?? '', { size, room: height })),
    ]),
  );

function statisticsTable({ headcountRows, ageRows }: ClassRecap): string {
  // Stripes without text that separate the blocks.
  const dark = (height: number, fill = darkGreen) => band(statisticsWidths, fill, height);
  // The first five rows, on years and nationality, go above the stripe and the two on the
  // certificate below it. This rests on the order that recapOf gives.
  const status = headcountRows.map((one) => figures(one, false, 7.5, 7, 12.5));
  // The age rows without the total share 73.112 mm, so 12 of them get about 6.09 mm each. The
  // column therefore stays 177.812 mm high, the height given to sideBySide, whatever the number of
  // ages.
  const ages = ageRows.slice(0, -1);
  return table(
    statisticsWidths,
    [
      dark(7.2),
      ...heading('TABLEAU DES EFFECTIFS', 'DÉSIGNATION'),
      ...status.slice(0, 5),
      dark(3),
      ...status.slice(5),
      dark(3),
      dark(4, paleGreen),
      ...heading('TABLEAU DES ÂGES', 'Âge'),
      ...ages.map((one) => figures(one, true, 73.112 / ages.length, 8.5, 8.5)),
      figures(ageRows.at(-1)!, true, 7, 7, 12.5),
    ],
    tableStyle,
  );
}

const heading = (title: string, first: string): string[] => [
  band(statisticsWidths, grey, 9, title, { size: 10, bold: true, colour: red }),
  exactRow(
    5,
    [first, 'Masculin', 'Féminin', 'Total'].map((text, index) =>
      framed(statisticsWidths[index]!, line(text, { size: 7, bold: true }), { fill: grey }),
    ),
  ),
];

function figures(one: RecapRow, isAge: boolean, height: number, labelSize: number, size: number): string {
  const { label, boys, girls, total, isTotal } = one;
  // countCellText gets the whole row, since its isPart and isUnknown marks can replace the number.
  const texts = [label, ...[boys, girls, total].map((value) => countCellText(value, isAge, one))];
  const cells = texts.map((text, index) =>
    framed(
      statisticsWidths[index]!,
      line(text, { size: index ? size : labelSize, bold: true }),
      isTotal ? { fill: grey } : {},
    ),
  );
  return exactRow(height, cells);
}

const lyrics = (title: string, fill: string, texts: readonly string[]): string[] => [
  band(lyricsWidths, fill, 9, title, { bold: true, colour: red }),
  ...texts.map((text, index) => {
    // Dotted lines to write on between the texts, closed by a solid one under the last.
    const bottom = index === texts.length - 1 ? frame : ({ ...frame, line: 'dotted' } as const);
    // The dash is measured together with the text, and is printed for an empty one too. No top
    // border is drawn, as the row above already provides that line.
    return exactRow(7, [
      framed(lyricsWidths[0]!, line(`-  ${text}`, { ...fitLine(`-  ${text}`, 71, 10), left: true }), {
        borders: { top: 'nil', left: frame, bottom, right: frame },
        vertical: 'bottom',
      }),
    ]);
  }),
];

/**
 * The name sits at the foot of the box, with the space above it free for signing. Songs and poems
 * take 2 × (9 + 6 × 7) = 102 mm; two boxes of 25 and 46.64 mm with their bands of 6 add 83.64,
 * which gives the 185.64 mm of the second page.
 */
const signature = ({ label, name, height }: SignatureBox): string[] => [
  band(lyricsWidths, '7F7F7F', 6, label, { size: 9, bold: true }),
  exactRow(height, [framed(lyricsWidths[0]!, line(textOrDots(name), { size: 9, bold: true }), { vertical: 'bottom' })]),
];
