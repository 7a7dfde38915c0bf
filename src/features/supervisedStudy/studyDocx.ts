/*
 * Turns the lines of a study sheet into the bytes of a Word file, one paragraph for each line.
 * Wording, bold and page-keeping come from studyLines.
 */
import { buildDocxPackage } from '../../documents/docx/docxPackage';
import { paragraph, run, wordDocument } from '../../documents/docx/wordXml';
import { studyLines, type StudyDocument } from './studyDocument';

/** The same lines as the PDF, to be changed by hand. */
export function buildStudyDocx(document: StudyDocument): Uint8Array<ArrayBuffer> {
  const size = 22;
  const paragraphs = studyLines(document).map(({ text, bold, withNext }) =>
    paragraph(run(text, { size, bold, font: null }), { after: 160, keepWithNext: withNext }),
  );
  return buildDocxPackage(wordDocument(paragraphs, { margin: 1134 }), { size });
}
