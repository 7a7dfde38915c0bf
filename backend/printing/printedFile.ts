import { readFile } from 'node:fs/promises';
import { frenchSpaces } from '../../src/ui/texts/frenchSpaces';
import { makeDocument } from '../../src/documents/builder';
import { fontReader } from '../../src/documents/pdf/fonts';
import { printedDocx } from './docx';
import { printedPdf } from './pdf';
import type { PrintedBlock, PrintedFile, PrintedFormat } from './printed';

export const makePrintedFile = (given: PrintedFile, format: PrintedFormat): Promise<Uint8Array<ArrayBuffer>> => {
  const file = { ...given, blocks: given.blocks.map(withFrenchSpaces) };
  if (format === 'DOCX') return Promise.resolve(printedDocx(file));
  const face = fontReader((name) => readFile(`assets/fonts/${name}.ttf`));
  return makeDocument(printedPdf, file, { face, progress: () => {} });
};

/** No line begins with a question mark, nor ends within a number. */
function withFrenchSpaces(block: PrintedBlock): PrintedBlock {
  const all = (rows: readonly (readonly string[])[]) => rows.map((texts) => texts.map(frenchSpaces));
  if ('text' in block) return { ...block, text: frenchSpaces(block.text) };
  if (block.kind === 'table') return { ...block, rows: all(block.rows) };
  return block.kind === 'columns' ? { ...block, columns: all(block.columns) } : block;
}
