import type { Workshop } from '../../../documents/builder';
import { buildDocxPackage } from '../../../documents/docx/docxPackage';
import { cell, gridBorders, row, table } from '../../../documents/docx/wordTable';
import { paragraph, run, wordDocument, type ParagraphStyle } from '../../../documents/docx/wordXml';
import { layHeader, type HeaderFaces, type Pair } from '../../../documents/pdf/labelledPairs';
import { frenchSpaces } from '../../../ui/texts/frenchSpaces';
import { printedSheet, type PrintedRow, type PrintedSheet } from './printedSheet';
import type { SheetDocument } from './sheetPdf';

const width = 10_772;
const columns = {
  lesson: [1928, 3851, 1474, 3519],
  remediation: [1474, 4100, 1300, 3898],
} as const;
const grey = 'D9D9D9';
const pale = 'F2F2F2';
const twips = (points: number): number => Math.round(points * 20);

/** The sheet as a Word file: the same as the PDF, to be corrected by hand. */
export async function sheetDocx({ sheet, mark }: SheetDocument, { face }: Workshop): Promise<Uint8Array<ArrayBuffer>> {
  const [regular, bold] = await Promise.all([face('LiberationSerif-Regular'), face('LiberationSerif-Bold')]);
  const printed = printedSheet(sheet);
  const [school, schoolYear, teacher] = mark;
  const foot = [[school, schoolYear].filter(Boolean).join(' · '), teacher.toUpperCase()]
    .filter(Boolean)
    .join('   —   ');
  const section = (title: string, lines: readonly string[], size = 22) =>
    lines.length > 0 ? [heading(title, size), ...lines] : [];
  return buildDocxPackage(
    wordDocument(
      [
        line(words(printed.title, 26, true), { align: 'center' }),
        ...header(printed, { regular, bold }),
        ...section(printed.contentsTitle, printed.contents.map(contentLine(printed))),
        ...section("SITUATION D'APPRENTISSAGE", printed.situation ? paragraphs(printed.situation) : []),
        heading('DÉROULEMENT'),
        procedure(printed),
        ...section(
          'PROVENANCE ET VALIDATION',
          printed.provenance.map((mention) => line(words(`• ${mention}`, 18))),
          19,
        ),
        line(words(foot, 16), { align: 'center' }),
      ],
      { margin: 454 },
    ),
    { size: 22 },
  );
}

const words = (text: string, size = 22, bold = false) =>
  run(frenchSpaces(text), { size, bold, font: 'Times New Roman' });
const line = (content: string, style: ParagraphStyle = {}) =>
  paragraph(content, { before: 0, after: 0, align: 'left', ...style });
const heading = (text: string, size = 22) => line(words(text, size, true), { align: 'center', keepWithNext: true });

/** A paragraph for each line of a text; an empty text has one too. */
const paragraphs = (text: string, size = 22, bold = false, style: ParagraphStyle = {}): string[] =>
  text.split('\n').map((each) => line(each && words(each, size, bold), style));

const contentLine =
  ({ isRemediation }: PrintedSheet) =>
  ([skill, content]: Pair): string =>
    isRemediation
      ? line(words(`- ${[skill, content].filter(Boolean).join(' : ')} ;`))
      : line(words(skill + (skill && content ? ' : ' : ''), 22, true) + words(content));

function header({ header: left, trailing }: PrintedSheet, faces: HeaderFaces): string[] {
  const laid = layHeader(left, trailing, faces, width / 20, 11);
  const pair =
    (label: number) =>
    ([name, value]: Pair): string => {
      const [colon, text] = [twips(label), twips(label + 8)];
      return line(`${words(name.toUpperCase(), 22, true)}${words('\t:\t', 22, true)}${words(value)}`, {
        tabs: [colon, text],
        indent: text,
        hanging: text,
      });
    };
  const widths = [twips(laid.leftWidth), 227, width - twips(laid.leftWidth) - 227];
  const margins = { top: 0, left: 0, bottom: 0, right: 0 };
  const side = (index: number, content: string) => cell(widths[index]!, content, { margins, vertical: 'top' });
  const cells = [
    side(0, laid.beside.map(pair(laid.leftLabel)).join('') || line('')),
    side(1, line('')),
    side(2, trailing.map(pair(laid.rightLabel)).join('')),
  ];
  const beside = table(widths, [row(cells)], {
    indent: 0,
    borders: gridBorders('nil'),
    margins: { left: 0, right: 0 },
  });
  return [beside, ...laid.below.map(pair(laid.leftLabel))];
}

function procedure(sheet: PrintedSheet): string {
  const widths = columns[sheet.isRemediation ? 'remediation' : 'lesson'];
  const heads = sheet.columns.map((title, index) =>
    cell(widths[index]!, line(words(title, index === 2 ? 19 : 20, true), { align: 'center' }), { fill: grey }),
  );
  const rowOf = (printed: PrintedRow): string => {
    if (printed.kind === 'cells') {
      const sizes = [20, 22, 18, 22];
      return row(
        printed.cells.map((text, index) => cell(widths[index]!, paragraphs(text, sizes[index], index === 0).join(''))),
      );
    }
    const isPart = printed.kind === 'part';
    const style = { align: isPart ? 'center' : 'left', keepWithNext: printed.kind !== 'written' } as const;
    const content = paragraphs(printed.text, 20, true, style).join('');
    return row([cell(width, content, { span: 4, fill: isPart ? grey : pale })]);
  };
  return table(widths, [row(heads, { header: true }), ...sheet.rows.map(rowOf)], {
    indent: 0,
    borders: gridBorders({ size: 4, colour: '000000' }),
    margins: { left: 65, right: 65 },
  });
}
