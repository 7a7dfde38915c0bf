import { readFile } from 'node:fs/promises';
import { makeDocument } from '../../src/documents/builder';
import { fontReader } from '../../src/documents/pdf/fonts';
import { printedDocx } from './docx';
import { printedPdf } from './pdf';
import type { PrintedFile, PrintedFormat } from './printed';

export type MakePrintedFile = (file: PrintedFile, format: PrintedFormat) => Promise<Uint8Array<ArrayBuffer>>;

export const makePrintedFile: MakePrintedFile = (file, format) => {
  if (format === 'DOCX') return Promise.resolve(printedDocx(file));
  const face = fontReader((name) => readFile(`assets/fonts/${name}.ttf`));
  return makeDocument(printedPdf, file, { face, progress: () => {} });
};
