/*
 * Builds the landscape Word file of a class's year from rows and columns prepared by the synthesis
 * texts.
 */
import type { SynthesisDocument } from '../documentData';
import { missingForAll, orderText, synthesisColumns, synthesisRows, synthesisTitle } from '../synthesisTexts';
import { documentHead } from './documentHead';
import { docxParagraph, docxTable, landscapeWidth, signatureTables, wordFile } from './wordBlocks';

/** The averages and ranks of a class over the year, as a Word file. */
export function synthesisDocx(data: SynthesisDocument): Uint8Array<ArrayBuffer> {
  const { head, order } = data;
  const signatories = head.signatories ?? [];
  // The notice gets a paragraph above the table only when there is something to tell.
  const missing = missingForAll(data);
  // Two last rows are held back for the signatures; without signatories nothing needs them, so
  // none are kept.
  return wordFile(
    [
      ...documentHead(synthesisTitle, head),
      docxParagraph(orderText(order)),
      ...(missing ? [docxParagraph(missing)] : []),
      docxTable([synthesisColumns, ...synthesisRows(data)], landscapeWidth, {
        shares: [2, 6, 6, 4.5, 5, 3],
        left: [1, 2],
        keptRows: signatories.length > 0 ? 2 : 0,
      }),
      ...signatureTables(signatories, landscapeWidth),
    ],
    { landscape: true },
  );
}
