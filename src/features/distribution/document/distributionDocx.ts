/*
 * Writes the month as a Word package by nesting strings of XML: runs go into paragraphs, then into
 * cells, rows and tables. Sizes and column widths are worked out first from the whole month and
 * handed down, so that each row follows one grid. The body holds a head, the table of disciplines
 * by week, and the signatures, either as the last row of that table or in a table of their own.
 */
import { sumOf } from '../../../core/numbers';
import { buildDocxPackage } from '../../../documents/docx/docxPackage';
import { boxBorders, cell, gridBorders, row, table, type CellStyle } from '../../../documents/docx/wordTable';
import {
  hairLine,
  hairParagraph,
  paragraph,
  run,
  wordDocument,
  type ParagraphStyle,
} from '../../../documents/docx/wordXml';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import {
  emptyCell,
  namedLine,
  weekRangeLabel,
  type MonthlyDistributionModel,
  type DistributionRow,
  type Signature,
} from './printedMonth';
import { columnWidths, fittingSizes, type DocxCellMetrics } from './docxCellMetrics';

const dark = '1f3864';
const frame = { size: 4, colour: '000000' };
const tableFrame = { borders: gridBorders({ size: 4, colour: 'auto' }) };
const usual = { borders: boxBorders(frame), margins: { top: 20, left: 60, bottom: 20, right: 60 } } as const;
const unframed = { borders: boxBorders('nil') };

/**
 * The type leaves out `font` so that no caller changes it: label sizes are reckoned for the widths
 * of this face in bold.
 */
const write = (text: string, style: Omit<Parameters<typeof run>[1], 'font'>) =>
  run(text, { font: 'Times New Roman', ...style });
/**
 * The id must stay the one given to `buildDocxPackage` below, or paragraphs would point to a style
 * that is not theirs.
 */
const line = (content: string, style: ParagraphStyle = {}) => paragraph(content, { style: 'style0', ...style });

/** The month on one page of a Word file, to be corrected by hand. */
export function buildMonthlyDistributionDocx(document: MonthlyDistributionModel): Uint8Array<ArrayBuffer> {
  const sizes = fittingSizes(document);
  const { discipline, week } = columnWidths(document);
  const columns = [discipline, ...document.weeks.map(() => week)];
  const rows = [
    weekNames(document, sizes, columns),
    ...document.rows.map((own, index) => disciplineRow(document, own, index, sizes, columns)),
  ];
  const { signatures } = document;
  // Four weeks make five columns, so three people still fit in the last row; one week makes two
  // columns, so three people sign apart.
  const apart = signatures.length > Math.min(3, columns.length);
  // Word joins tables that touch, so a paragraph stands between them. The one before separate
  // signatures is kept with what follows, which carries on the chain begun in the last discipline
  // row.
  const body = [
    docxHeaderBlock(document),
    line('', { after: 20 }),
    table(columns, apart || signatures.length === 0 ? rows : [...rows, signatureRow(signatures, columns)], tableFrame),
    // Four people, or more than there are columns, sign in a table of their own.
    ...(apart ? [hairLine({ keepWithNext: true }), ownSignatures(signatures)] : []),
    hairParagraph,
  ];
  // `printable` in the cell metrics takes the same 280 off the page's height twice; change both
  // together, or the fitted sizes no longer match the page.
  return buildDocxPackage(wordDocument(body, { margin: 280 }), { size: 21, justified: true, id: 'style0' });
}

function docxHeaderBlock({ iepp, sector, school, className, month, schoolYear }: MonthlyDistributionModel): string {
  const label = (text: string) => write(text, { size: 26, bold: true, underlined: true, colour: dark });
  // A blank sector drops its line, whereas the other three stay, with dots to write on when empty.
  const identity = [
    ['IEP : ', iepp || '………………………'],
    ...(sector.trim() ? [['Secteur pédagogique : ', sector.trim()]] : []),
    ['ÉCOLE : ', school || '………………………'],
    ['Classe : ', className || '………………………'],
  ] as [string, string][];
  const centred = { align: 'center' } as const;
  const title = write('RÉPARTITION MENSUELLE', { size: 38, bold: true, colour: dark });
  const ofMonth = write('Mois de : ', { size: 26, colour: dark }) + write(month || '……………………', { size: 26 });
  // They add up to 11346, as do 2950 + 4 × 2099 in the table below. `headHeight` repeats 3403 to
  // estimate how the identity lines wrap.
  const widths = [3403, 4765, 3178] as const;
  const middle = { vertical: 'center' } as const;
  return table(
    widths,
    [
      row([
        cell(widths[0], identity.map(([name, value]) => line(label(name) + write(value, { size: 26 }), { after: 20, align: 'left' })).join(''), { ...unframed, ...middle }), // prettier-ignore
        cell(widths[1], line(title, { ...centred, after: 60 }) + line(ofMonth, centred), {
          ...middle,
          borders: boxBorders({ size: 10, colour: '2e5395' }),
          fill: 'dce6f1',
        }),
        cell(
          widths[2],
          line(label('Année Scolaire : ') + write((schoolYear || '202…-202…').replace('-', '\u2011'), { size: 26 }), {
            align: 'left',
          }),
          {
            ...unframed,
            ...middle,
          },
        ),
      ]),
    ],
    tableFrame,
  );
}

function weekNames(
  { weeks }: MonthlyDistributionModel,
  { label }: DocxCellMetrics,
  columns: readonly number[],
): string {
  const blue = { fill: '8eaadb', vertical: 'center' } as const;
  // Column 0 belongs to the disciplines, so week 0 takes its width from `columns[1]`.
  const cells = weeks.map((week, index) =>
    cell(
      columns[index + 1]!,
      line(write(weekRangeLabel(week), { size: label, bold: true, colour: 'ffffff' }), { align: 'center' }),
      { ...usual, ...blue },
    ),
  );
  return row([cell(columns[0]!, line(''), { borders: usual.borders, ...blue }), ...cells], {
    whole: true,
    header: true,
  });
}

function disciplineRow(
  document: MonthlyDistributionModel,
  own: DistributionRow,
  index: number,
  sizes: DocxCellMetrics,
  columns: readonly number[],
): string {
  const label = { size: sizes.label, bold: true, underlined: true, colour: dark };
  // nobody signs an empty page
  const keepWithNext = document.signatures.length > 0 && index === document.rows.length - 1;
  // Word holds table rows together through their paragraphs, so the flag goes to the name's lines
  // and, below, to those of the week cells.
  const name = own.lines.map((text) => line(write(text, label), { align: 'center', keepWithNext })).join('');
  const fill = index % 2 ? 'edf3fc' : 'ffffff';
  const cells = own.texts.map((text, at) =>
    cell(columns[at + 1]!, weekCellParagraphs(document, own.key, text, sizes, keepWithNext), { ...usual, fill }),
  );
  // Outside the preparatory levels `rowHeight` is 0 and the spread of `false` adds nothing, so the
  // text decides the height. With `atLeast`, a row given a share of the page can still grow for a
  // long text.
  return row([cell(columns[0]!, name, { ...usual, fill: 'dce6f1', vertical: 'center' }), ...cells], {
    whole: true,
    ...(sizes.rowHeight > 0 && { height: sizes.rowHeight, heightRule: 'atLeast' }),
  });
}

/** What the teacher planned, or lines to fill in by hand. */
function weekCellParagraphs(
  document: MonthlyDistributionModel,
  key: string,
  text: string,
  sizes: DocxCellMetrics,
  keepWithNext: boolean,
): string {
  const plain = (content: string) => write(content, { size: sizes.text });
  const named = (content: string) => write(content, { size: sizes.text, bold: true, underlined: true });
  const style = { after: 0, line: sizes.line, lineRule: 'atLeast', align: 'left', keepWithNext } as const;
  const lines = (contents: readonly string[]) => contents.map((content) => line(content, style)).join('');
  if (text.trim()) {
    // `estimateDocxHeight` skips blank lines in the same way; the two must agree, or the estimated
    // height is wrong for what is written.
    const written = text.split('\n').filter((content) => content.trim());
    return lines(
      written.map((content) => {
        // Without a match the name is empty and the whole line is written plain. Cutting by the
        // match's length supposes that it starts the line, and is done before `frenchSpaces`
        // touches the text.
        const [name = ''] = namedLine.exec(content) ?? [];
        return (name && named(name)) + plain(withWholeSuffixes(frenchSpaces(content.slice(name.length))));
      }),
    );
  }
  const dots = (count: number) => Array.from({ length: count }, () => plain('…'.repeat(sizes.dots)));
  // Preparatory levels have at least 2 here, so their dots fill the row's share of the page and
  // `emptyCell` is not asked.
  if (sizes.emptyLines > 0) return lines(dots(sizes.emptyLines));
  const empty = emptyCell(document.level, key);
  if (empty.names.length === 0) return lines(dots(empty.lines));
  // Two names with 2 lines each give 6 paragraphs, which is the `names.length * (lines + 1)`
  // counted in the height estimate.
  return lines(empty.names.flatMap((name) => [named(`${name} : `) + plain('…………'), ...dots(empty.lines)]));
}

/**
 * `top` comes after the spread so that it replaces the missing border on that side.
 */
const signatureStyle: CellStyle = {
  borders: { ...boxBorders('nil'), top: { size: 6, colour: '2e5395' } },
  fill: 'f2f2f2',
};
function signatureCell({ caption, name }: Signature, width: number, margin: number, span?: number): string {
  const style = { size: 26, bold: true, colour: dark };
  const left = { align: 'left' } as const;
  // The empty line leaves room to sign between caption and name; without a name nothing follows
  // the caption.
  const named = name ? line('') + line(write(name, style), left) : '';
  return cell(width, line(write(caption, { ...style, underlined: true }), left) + named, {
    ...signatureStyle,
    ...(span && { span }),
    margins: { top: 120, left: margin, bottom: 80, right: 0 },
  });
}

/** Shares out the columns among those who sign. */
function signatureRow(signatures: readonly Signature[], columns: readonly number[]): string {
  const pair = signatures.length === 2 && columns.length > 3;
  // Each end is the column after a person's last. Three people over 5 columns give ends 2, 3, 5,
  // so spans 2, 1, 2; a pair gets 3 and 2. As there are never more people than columns here,
  // nobody is left with none, and the last end closes the row.
  const ends = signatures.map((_, index) =>
    pair && index === 0 ? 3 : Math.round((columns.length * (index + 1)) / signatures.length),
  );
  const cells = signatures.map((signature, index) => {
    // For the first person `ends[-1]` is undefined, so the slice starts at 0.
    const taken = columns.slice(ends[index - 1] ?? 0, ends[index]);
    const left = index > 0 ? 0 : pair ? 200 : 400;
    return signatureCell(signature, sumOf(taken), left, taken.length);
  });
  return row(cells, { whole: true });
}

function ownSignatures(signatures: readonly Signature[]): string {
  // Rounded down so that the cells never exceed the page: four people get 2836 each, 11344 in all.
  const width = Math.floor(11346 / signatures.length);
  const cells = signatures.map((signature) => signatureCell(signature, width, 60));
  return table(signatures.map(() => width), [row(cells, { whole: true })]); // prettier-ignore
}

/** Word would end a line between « - » and « eur ». */
const withWholeSuffixes = (content: string): string => content.replace(/(?<=\s)-(?=\p{L})/gu, '\u2011');
