import { makeDocument } from '../../src/documents/builder';
import type { SheetFormat } from '../../src/data/client/sheets';
import type { LessonSheet } from '../../src/features/sheets';
import { sheetDocx } from '../../src/features/sheets/documents/sheetDocx';
import { sheetPdf } from '../../src/features/sheets/documents/sheetPdf';
import { face } from '../documentFonts';

/** A lesson sheet as a document, and how many pages it takes. */
export async function makeSheetFile(
  sheet: LessonSheet,
  format: SheetFormat,
  teacher = '',
): Promise<{ bytes: Uint8Array<ArrayBuffer>; pages?: number }> {
  const workshop = { face, progress: () => {} };
  const document = { sheet, mark: ['', '', teacher] } as const;
  if (format === 'DOCX') return { bytes: await sheetDocx(document, workshop) };
  const content = await sheetPdf(document, workshop);
  return { bytes: await makeDocument(() => content, undefined, workshop), pages: content.layouts[0]!.pages };
}
