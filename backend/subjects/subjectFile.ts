import { sumOf } from '../../src/core/numbers';
import type { JsonMap } from '../../src/data/json';
import type { PrintedFormat } from '../printing/printed';
import { makePrintedFile, pagesOfPapers } from '../printing/printedFile';
import { printedSubject } from './printedSubject';

/** A test on paper, read only here: whoever wrote it may have filled it with figures. */
export const makeSubjectFile = (subject: JsonMap, format: PrintedFormat): Promise<Uint8Array<ArrayBuffer>> =>
  makePrintedFile(printedSubject(subject), format);

/** Of the PDF: what is copied for the pupils comes first, what the teacher corrects with last. */
export async function countSubjectPages(
  subject: JsonMap,
): Promise<{ readonly pupils: number; readonly answers: number }> {
  const pages = await pagesOfPapers(printedSubject(subject));
  return { pupils: sumOf(pages.slice(0, -1)), answers: pages.at(-1)! };
}
