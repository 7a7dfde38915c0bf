import { readFile } from 'node:fs/promises';
import { makeDocument } from '../../src/documents/builder';
import { fontReader } from '../../src/documents/pdf/fonts';
import type { LessonSheet, SheetFormat } from '../../src/features/sheets';
import { printedSheet } from './printedSheet';
import { sheetDocx } from './sheetDocx';
import { sheetPdf } from './sheetPdf';

export type MakeSheetFile = (
  sheet: LessonSheet,
  format: SheetFormat,
  teacher: string | undefined,
) => Promise<{ bytes: Uint8Array<ArrayBuffer>; pages?: number }>;

/** A lesson sheet as a document, and how many pages it takes. */
export const makeSheetFile: MakeSheetFile = async (sheet, format, teacher) => {
  const printed = printedSheet(sheet, teacher);
  if (format === 'DOCX') return { bytes: sheetDocx(printed) };
  const face = fontReader((name) => readFile(`assets/fonts/${name}.ttf`));
  const workshop = { face, progress: () => {} };
  const content = await sheetPdf(printed, workshop);
  return { bytes: await makeDocument(() => content, undefined, workshop), pages: content.layouts[0]!.pages };
};
