/*
 * Builds the portrait Word file of one pupil's result: a table of marks, then a table of label and
 * value pairs, then the line on the class. The wording comes from shared text helpers, and this
 * code only chooses the order and the widths.
 */
import type { PupilResultDocument } from '../documentData';
import { monthlyNote } from '../frame/classStatistics';
import { signaturesWithVisa } from '../frame/signatures';
import { fullNameOf } from '../pupilIdentity';
import { pupilMarkRows, pupilResultOf, pupilResultTexts } from '../pupilResultTexts';
import { classStatisticsLine, compositionTitle, isMonthlyComposition } from '../resultTexts';
import { documentHead } from './documentHead';
import { docxParagraph, docxTable, portraitWidth, signatureTables, wordFile } from './wordBlocks';

/** One pupil in one evaluation, as a Word file. */
export function pupilResultDocx(data: PupilResultDocument): Uint8Array<ArrayBuffer> {
  const { head, results } = data;
  // Found once and handed on, so both tables speak of the same pupil.
  const pupil = pupilResultOf(data);
  // The second table has no header, so its first row is set like the others.
  return wordFile([
    ...documentHead(`Résultat — ${compositionTitle(results)}`, head),
    docxParagraph(`Élève : ${fullNameOf(pupil)}`, { bold: true, size: 22 }),
    docxTable([['Matière', 'Note', 'Sur'], ...pupilMarkRows(data, pupil)], portraitWidth, {
      shares: [5, 2, 2],
      left: [0],
    }),
    docxTable(pupilResultTexts(data, pupil), portraitWidth, { header: false, shares: [1, 2], left: [0, 1] }),
    docxParagraph(classStatisticsLine(results, head.base)),
    ...(isMonthlyComposition(results) ? [docxParagraph(monthlyNote)] : []),
    ...signatureTables(signaturesWithVisa(head), portraitWidth),
  ]);
}
