import { buildDocxPackage } from '../../src/documents/docx/docxPackage';
import { cell, gridBorders, row, table } from '../../src/documents/docx/wordTable';
import { paragraph, run, wordDocument } from '../../src/documents/docx/wordXml';
import type { Pair, PrintedSheet } from './printedSheet';

const width = 10_772;
const columns = [1928, 3851, 1474, 3519] as const;
const grey = 'D9D9D9';
const style = { borders: gridBorders({ size: 4, colour: '000000' }), margins: { left: 70, right: 70 } };

export function sheetDocx(sheet: PrintedSheet): Uint8Array<ArrayBuffer> {
  const { skills, situation } = sheet;
  const pairs = (of: readonly Pair[]) =>
    of.map(([label, value]) => line(words(`${label} : `, 22, true) + words(value))).join('');
  const body = [
    line(words(sheet.title, 26, true), 'center'),
    table([7372, 3400], [row([cell(7372, pairs(sheet.left)), cell(3400, pairs(sheet.right))])], style),
    ...(skills.length > 0 ? [heading('HABILETÉS ET CONTENUS'), pairs(skills)] : []),
    ...(situation ? [heading("SITUATION D'APPRENTISSAGE"), line(words(situation))] : []),
    heading('DÉROULEMENT'),
    table(columns, [titles(sheet), ...sheet.parts.flatMap(rowsOf)], style),
    line(words(sheet.foot, 16), 'center'),
  ];
  return buildDocxPackage(wordDocument(body, { margin: 454 }), { size: 22 });
}

const words = (text: string, size = 22, bold = false) => run(text, { size, bold, font: 'Times New Roman' });
const line = (content: string, align: 'left' | 'center' = 'left', keepWithNext = false) =>
  paragraph(content, { before: keepWithNext ? 120 : 0, after: 0, align, keepWithNext });
const heading = (text: string) => line(words(text, 22, true), 'center', true);

const titles = (sheet: PrintedSheet) =>
  row(
    sheet.columns.map((title, at) => cell(columns[at]!, line(words(title, 20, true), 'center'), { fill: grey })),
    { header: true },
  );

const rowsOf = ({ title, lines }: PrintedSheet['parts'][number]) => [
  across(title, grey, 'center'),
  ...lines.flatMap(({ cells, written }) => [
    row(cells.map((text, at) => cell(columns[at]!, line(words(text, at === 2 ? 18 : 20, at === 0))))),
    ...(written ? [across(`TRACE ÉCRITE : ${written}`, 'F2F2F2', 'left')] : []),
  ]),
];
const across = (text: string, fill: string, align: 'left' | 'center') =>
  row([cell(width, line(words(text, 20, true), align), { span: 4, fill })]);
