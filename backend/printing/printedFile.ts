import { readFile } from 'node:fs/promises';
import { frenchSpaces } from '../../src/ui/texts/frenchSpaces';
import { makeDocument, type Workshop } from '../../src/documents/builder';
import { fontReader } from '../../src/documents/pdf/fonts';
import { printedDocx } from './docx';
import { printedPdf } from './pdf';
import type { PrintedBlock, PrintedFile, PrintedFormat } from './printed';

export const makePrintedFile = (given: PrintedFile, format: PrintedFormat): Promise<Uint8Array<ArrayBuffer>> =>
  format === 'DOCX'
    ? Promise.resolve(printedDocx(withFrenchSpaces(given)))
    : makeDocument(printedPdf, withFrenchSpaces(given), workshop());

/** How many pages each of its papers has in the PDF. */
export const pagesOfPapers = async (given: PrintedFile): Promise<readonly number[]> =>
  (await printedPdf(withFrenchSpaces(given), workshop())).layouts.map(({ pages }) => pages);

const workshop = (): Workshop => ({
  face: fontReader((name) => readFile(`assets/fonts/${name}.ttf`)),
  progress: () => {},
});

/** No line begins with a question mark, nor ends within a number. */
const withFrenchSpaces = (file: PrintedFile): PrintedFile => ({ ...file, blocks: file.blocks.map(spaced) });
function spaced(block: PrintedBlock): PrintedBlock {
  const all = (rows: readonly (readonly string[])[]) => rows.map((texts) => texts.map(frenchSpaces));
  if ('text' in block) return { ...block, text: frenchSpaces(block.text) };
  if (block.kind === 'table') return { ...block, rows: all(block.rows) };
  return block.kind === 'columns' ? { ...block, columns: all(block.columns) } : block;
}
