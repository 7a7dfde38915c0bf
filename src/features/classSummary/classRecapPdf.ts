/*
 * Lays out the table of one class as landscape PDF pages, two for each sheet that recapSheets
 * returns. The builder loads the fonts, makes the box functions from them and hands these to
 * firstPage and secondPage, which return flat lists of nodes at fixed millimetre positions. Boys,
 * the start of the alphabetical list and the statistics go on the first page; girls, the rest of
 * that list, totals, songs, poems and signatures go on the second. Blocks do not push one another
 * down, so a changed height has to be carried into the tops below it and into the frames.
 */
import type { PdfContent, Workshop } from '../../documents/builder';
import { A4_LANDSCAPE, box, mm, singlePage, stack, type Node } from '../../documents/pdf';
import { documentTitleStamp, textOrDots } from '../../documents/printedText';
import type { ClassRecap, RecapRow } from './classRecap';
import {
  alphabeticalGrid,
  countCellText,
  grandTotalLabel,
  lineHeight,
  pupilGrid,
  recapSheets,
  schoolingColour,
  schoolingHeading,
  sexColour,
  sexHeading,
  signatureBoxes,
  statisticsGrid,
  yearsInClassColour,
  type ListLines,
  type RecapDocument,
  type RecapSheet,
} from './recapContent';
import { banner } from './recapBanner';
import { colours, recapBoxes, type RecapBoxes, type TextBox } from './recapBoxes';

/** The recapitulative table: two landscape pages, to be glued one below the other; four for a very large class. */
export async function buildClassRecapPdf(document: RecapDocument, { face }: Workshop): Promise<PdfContent> {
  const [regular, bold] = await Promise.all([face('Poppins-Regular'), face('Poppins-Bold')]);
  const boxes = recapBoxes({ regular, bold });
  // The box of 287 by 200 mm is an A4 sheet less 5 mm on every side, and its top left corner is
  // the origin of the coordinates below. Clipping cuts off what would reach past it.
  const page = (content: readonly Node[]) =>
    singlePage({
      format: { ...A4_LANDSCAPE, margin: mm(5) },
      content: box({ w: mm(287), h: mm(200), clip: true }, stack(content)),
      shrink: false,
    });
  // flatMap keeps the two pages of a sheet next to each other. Banner, statistics and totals are
  // those of the whole class and come again on every sheet; the lines of pupils are what changes.
  return {
    layouts: recapSheets(document.recap).flatMap((sheet) => [
      page([...banner(document, { regular, bold }), ...firstPage(document.recap, sheet, boxes)]),
      page(secondPage(document, sheet, boxes)),
    ]),
    info: {
      title: `TABLEAU RÉCAPITULATIF ${document.recap.levelLabel}`.trim(),
      keywords: documentTitleStamp('tableau-recapitulatif'),
    },
  };
}

/** Where each column begins, in millimetres. */
function columnLefts(widths: readonly number[], start: number): number[] {
  let left = start;
  // Adding the width and taking it off again gives the edge before the column while moving on to
  // the next: 7, 61 and 20 from 124 give 124, 131 and 192.
  return widths.map((width) => (left += width) - width);
}
/**
 * The grids are 120, 88 and 71 mm wide, so starts at 0, 124 and 216 leave 4 mm between them and
 * end at 287, the right edge of the page box.
 */
const pupilLefts = columnLefts(pupilGrid, 0);
const alphabeticalLefts = columnLefts(alphabeticalGrid, 124);
const statisticsLefts = columnLefts(statisticsGrid, 216);
/**
 * Leaves 2.1 mm below the banner, which is 19.4 mm high.
 */
const top = 21.5;
const titleHeight = 7.2;

/**
 * The three columns end level at 199.312 mm. For the boys that is 28.7 below the title, 11.492 of
 * headings and 36 lines of 4.42; for the alphabetical list it is 28.7, 7.072 and 37 lines. The
 * frames come last so that the fills of the cells do not cover them.
 */
const firstPage = (recap: ClassRecap, sheet: RecapSheet, boxes: RecapBoxes): Node[] => [
  boxes.pdfSectionHeading('TABLEAU DE SCOLARITÉ', { left: 0, top, width: 120, height: titleHeight }),
  boxes.pdfSectionHeading('TABLEAU ALPHABÉTIQUE', { left: 124, top, width: 88, height: titleHeight }),
  ...sexTable(recap, sheet, 'boys', top + titleHeight, boxes),
  ...alphabeticalHeadings(top + titleHeight, boxes),
  ...alphabeticalRows(sheet.alphabetical[0], top + titleHeight + 7.072, boxes),
  ...statistics(recap, boxes),
  boxes.pdfFrame({ left: 0, top, width: 120, height: 177.812 }),
  boxes.pdfFrame({ left: 124, top, width: 88, height: 177.812 }),
  boxes.pdfFrame({ left: 216, top, width: 71, height: 79.7 }),
  boxes.pdfFrame({ left: 216, top: 105.2, width: 71, height: 94.112 }),
];

/**
 * The left column opens with the total of the boys from the page above. That line of 4.42, a strip
 * of 1.768, headings of 11.492 and 36 lines reach 176.8 mm, and two more totals reach 185.64. In
 * the middle, 40 lines also reach 176.8, and a total two lines high ends level with the left.
 */
function secondPage({ recap, input }: RecapDocument, sheet: RecapSheet, boxes: RecapBoxes): Node[] {
  const total = { ...boldOf(11, colours.green), top: 176.8, height: 2 * lineHeight };
  return [
    ...headcount('EFFECTIF TOTAL MASCULIN', recap.boys.length, colours.gold, 0, boxes),
    boxes.pdfTextBox('', { left: 0, top: lineHeight, width: 120, height: 1.768, fill: colours.soft }),
    ...sexTable(recap, sheet, 'girls', 6.188, boxes),
    ...headcount('EFFECTIF TOTAL FÉMININ', recap.girls.length, colours.mint, 176.8, boxes),
    ...headcount(grandTotalLabel(recap), recap.pupils.length, colours.gold, 181.22, boxes),
    ...alphabeticalRows(sheet.alphabetical[1], 0, boxes),
    boxes.pdfTextBox('EFFECTIF TOTAL', { ...total, left: 124, width: 68, fill: colours.pale }),
    boxes.pdfTextBox(String(recap.pupils.length), { ...total, left: 192, width: 20, fill: colours.mint }),
    ...lyricsAndSignatures(input, boxes),
    boxes.pdfFrame({ left: 0, top: 0, width: 120, height: 185.64 }),
    boxes.pdfFrame({ left: 124, top: 0, width: 88, height: 185.64 }),
  ];
}

const boldOf = (size: number, colour: string) => ({ size, bold: true, colour }) as const;
/** Every other line is shaded, by its number. */
const shade = (number: number) => (number % 2 === 0 ? { fill: colours.shade } : {});

/**
 * The rows fill the room of 36 usual lines however many there are, because listLines lowers them
 * as their number grows: 48 lines get 3.315 mm each. What stands below can therefore keep a fixed
 * top.
 */
function sexTable(recap: ClassRecap, sheet: RecapSheet, sex: 'boys' | 'girls', y: number, boxes: RecapBoxes): Node[] {
  // The gap in the pattern skips the edge at index 3: a name spans two grid columns, 50 + 16 = 66
  // mm, of which headcount uses the second for a figure. The rest holds the edges at indexes 4 to
  // 6, hence the offset of 4 when the headings look up their widths.
  const [number, matricule, name, , ...years] = pupilLefts as [number, number, number, number, ...number[]];
  const nameWidth = pupilGrid[2] + pupilGrid[3];
  const heading = (text: string, left: number, width: number, size = 7) =>
    boxes.pdfTextBox(text, {
      ...{ left, top: y, width, height: 11.492, wrap: true, fill: colours.pale },
      ...boldOf(size, colours.green),
    });
  const headings = [
    heading('N°', number, pupilGrid[0]),
    heading('N° MATRIC', matricule, pupilGrid[1]),
    heading(sexHeading[sex], name, nameWidth, 9),
    ...['Âge', 'SCO EN CL', schoolingHeading(recap)].map((text, index) =>
      heading(text, years[index]!, pupilGrid[4 + index]!),
    ),
  ];
  const { lines, height, size } = sheet[sex];
  // A line without a pupil still gets its number and its empty boxes, so the grid runs down to the
  // bottom of the frame.
  const rows = lines.flatMap(({ number: rank, pupil }, index) => {
    const place = { top: y + 11.492 + height * index, height, size, ...shade(rank) };
    // An unknown figure leaves the cell empty, but 0 is printed, since ?? replaces undefined and
    // not zero.
    const figure = (column: number, value: number | undefined, colour?: string) =>
      boxes.pdfTextBox(String(value ?? ''), { ...place, left: pupilLefts[column]!, width: pupilGrid[column]!, colour });
    return [
      boxes.pdfTextBox(String(rank), { ...place, left: number, width: pupilGrid[0] }),
      boxes.pdfTextBox(pupil?.matricule ?? '', { ...place, left: matricule, width: pupilGrid[1] }),
      boxes.pdfNameBox(pupil?.name ?? '', {
        ...place,
        left: name,
        width: nameWidth,
        colour: pupil && sexColour(pupil),
      }),
      figure(4, pupil?.age),
      figure(5, pupil?.yearsInClass, pupil && yearsInClassColour(pupil)),
      figure(6, pupil?.yearsOfSchooling, pupil && schoolingColour(pupil, recap)),
    ];
  });
  return [...headings, ...rows];
}

const alphabeticalHeadings = (y: number, boxes: RecapBoxes): Node[] =>
  ['N°', 'NOMS ET PRÉNOMS', 'Date de Nais'].map((text, index) =>
    boxes.pdfTextBox(text, {
      ...{ left: alphabeticalLefts[index]!, top: y, width: alphabeticalGrid[index]!, height: 7.072 },
      ...{ wrap: true, fill: colours.pale, ...boldOf(index === 1 ? 9 : 7, colours.green) },
    }),
  );

const alphabeticalRows = ({ lines, height, size }: ListLines, y: number, boxes: RecapBoxes): Node[] =>
  lines.flatMap(({ number, pupil }, index) => {
    // Numbers run on from the first page, so shading by number keeps the stripes alternating
    // across the join: with the usual 37 lines above, the second page opens with 38, shaded.
    const column = (at: number) => ({
      ...{ left: alphabeticalLefts[at]!, width: alphabeticalGrid[at]! },
      ...{ top: y + height * index, height, size, ...shade(number) },
    });
    return [
      boxes.pdfTextBox(String(number), column(0)),
      boxes.pdfNameBox(pupil?.name ?? '', { ...column(1), colour: pupil && sexColour(pupil) }),
      boxes.pdfTextBox(pupil?.birthDate ?? '', column(2)),
    ];
  });

/** The figure stands under each column. */
function headcount(label: string, count: number, fill: string, y: number, boxes: RecapBoxes): Node[] {
  const place = { top: y, height: lineHeight };
  // The label covers the first three columns, 8 + 18 + 50 = 76 mm, and the same count is repeated
  // in the other four.
  return [
    boxes.pdfTextBox(label, { ...place, ...boldOf(9, colours.green), left: 0, width: 76, align: [-1, 0] }),
    ...[3, 4, 5, 6].map((column) =>
      boxes.pdfTextBox(String(count), {
        ...{ ...place, ...boldOf(8.5, colours.green), fill },
        ...{ left: pupilLefts[column]!, width: pupilGrid[column]! },
      }),
    ),
  ];
}

/**
 * Draws two tables down the right column. Each heading ends where its row of labels starts, 21.5 +
 * 16.2 = 37.7 and 105.2 + 9 = 114.2, and the labels take 5 mm.
 */
function statistics({ headcountRows, ageRows }: ClassRecap, boxes: RecapBoxes): Node[] {
  const band = (y: number, height: number, fill: string) =>
    boxes.pdfTextBox('', { left: 216, top: y, width: 71, height, fill });
  const labels = (first: string, y: number) =>
    [first, 'Masculin', 'Féminin', 'Total'].map((text, index) =>
      boxes.pdfTextBox(text, {
        ...{ left: statisticsLefts[index]!, top: y, width: statisticsGrid[index]!, height: 5 },
        ...{ ...boldOf(7, colours.green), fill: colours.pale },
      }),
    );
  const title = { left: 216, width: 71, size: 10, icon: 'groups' } as const;
  // The last age row is the total and has its own place at the bottom, so the list must hold at
  // least that row.
  const ages = ageRows.slice(0, -1);
  // The ages share the 73.112 mm from 119.2 to 192.312: eight of them get 9.139 mm each. Without
  // ages the quotient is Infinity, but then no row uses it.
  const ageHeight = 73.112 / ages.length;
  return [
    boxes.pdfSectionHeading('TABLEAU DES EFFECTIFS', { ...title, top, height: 16.2 }),
    ...labels('DÉSIGNATION', 37.7),
    ...headcountRows.flatMap((row, index) => {
      // Five rows end at 42.7 + 37.5 = 80.2, where a dark band of 3 mm lies, so the sixth starts
      // at 83.2. Seven rows end at 98.2, the top of the next band.
      const y = 42.7 + 7.5 * index + (index < 5 ? 0 : 3);
      return statisticsRow(row, false, { top: y, height: 7.5 }, 7, 12.5, boxes);
    }),
    band(80.2, 3, colours.dark),
    band(98.2, 3, colours.dark),
    band(101.2, 4, colours.pale),
    boxes.pdfSectionHeading('TABLEAU DES ÂGES', { ...title, top: 105.2, height: 9 }),
    ...labels('Âge', 114.2),
    ...ages.flatMap((row, index) =>
      statisticsRow(row, true, { top: 119.2 + ageHeight * index, height: ageHeight }, 8.5, 8.5, boxes),
    ),
    ...statisticsRow(ageRows.at(-1)!, true, { top: 192.312, height: 7 }, 7, 12.5, boxes),
  ];
}

/**
 * Serves both tables. With isAge, countCellText leaves a zero blank unless the row is a total; a
 * headcount of zero is printed.
 */
function statisticsRow(
  row: RecapRow,
  isAge: boolean,
  place: Pick<TextBox, 'top' | 'height'>,
  labelSize: number,
  size: number,
  boxes: RecapBoxes,
): Node[] {
  const { label, boys, girls, total, isTotal } = row;
  const column = (at: number) => ({ ...place, left: statisticsLefts[at]!, width: statisticsGrid[at]! });
  return [
    boxes.pdfTextBox(label, {
      ...{ ...column(0), ...boldOf(labelSize, colours.green), wrap: true },
      fill: isTotal ? colours.soft : colours.pale,
    }),
    ...[boys, girls, total].map((value, index) =>
      boxes.pdfTextBox(countCellText(value, isAge, row), {
        ...{ ...column(index + 1), size, bold: true },
        ...(isTotal && { fill: colours.soft }),
      }),
    ),
  ];
}

/**
 * Fills the right column downwards. The running top y is shared by lyrics and the loop over the
 * signatures, so the order of the calls is the order on the page. Songs and poems take 51 mm each,
 * and the signature boxes with their labels share 83.64 mm, which ends at 185.64 like the other
 * columns.
 */
function lyricsAndSignatures(input: RecapDocument['input'], boxes: RecapBoxes): Node[] {
  const blocks: Node[] = [];
  // Kept apart and returned after the blocks, so that no fill drawn later hides the line of a
  // frame.
  const frames: Node[] = [];
  const column = { left: 216, width: 71 };
  let y = 0;
  const lyrics = (
    title: string,
    texts: readonly string[],
    look: { fill: string; tab: string; icon: string; iconColour: string },
  ) => {
    blocks.push(boxes.pdfSectionHeading(title, { ...column, ...look, top: y, height: 9 }));
    // Below the heading of 9 mm, six texts of 6.7 mm end at 49.2, just inside the frame of 50.2.
    for (const [index, text] of texts.entries())
      blocks.push(
        boxes.pdfTextBox(`-  ${text}`, {
          ...{ left: 218, top: y + 9 + 6.7 * index, width: 67, height: 6.7, size: 10, align: [-1, -0.6] },
          border: { bottom: { width: 0.6, colour: colours.line, dash: [1, 1] } },
        }),
      );
    frames.push(boxes.pdfFrame({ ...column, top: y, height: 50.2, colour: colours.frame }));
    y += 51;
  };
  lyrics('CHANTS', input.songs, { fill: '#F2A93B', tab: '#E58A1F', icon: 'music_note', iconColour: colours.text });
  lyrics('POÉSIE', input.poems, { fill: '#3F7A22', tab: colours.dark, icon: 'menu_book', iconColour: '#FFFFFF' });
  for (const [index, { label, name, height }] of signatureBoxes(input).entries()) {
    const icon = index === 0 ? 'edit' : 'account_balance';
    const look = { size: 9, fill: colours.soft, icon, iconColour: colours.green, colour: colours.text };
    blocks.push(
      boxes.pdfSectionHeading(label, { ...column, ...look, top: y, height: 6 }),
      boxes.pdfTextBox(textOrDots(name), {
        ...{ ...column, top: y + 6, height, align: [0, -0.85], border: {} },
        ...boldOf(9, colours.green),
      }),
    );
    // The frame is 0.8 mm shorter than the step to the next block, which leaves the same gap as
    // below the songs and poems.
    frames.push(boxes.pdfFrame({ ...column, top: y, height: height + 5.2, colour: colours.frame }));
    y += 6 + height;
  }
  return [...blocks, ...frames];
}
