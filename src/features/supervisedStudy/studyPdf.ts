/*
 * Lays the lines of a study sheet out on A4 pages with « page / pages » at the foot. Both faces
 * are loaded first, since the layout of a line needs its face at once.
 */
import type { PdfContent, Workshop } from '../../documents/builder';
import { A4, column, flow, space, text, withNext } from '../../documents/pdf';
import { studyLines, studyTitle, type StudyDocument } from './studyDocument';

export async function buildStudyPdf(document: StudyDocument, { face }: Workshop): Promise<PdfContent> {
  const [regular, strong] = await Promise.all([face('DejaVuSans-Etudes'), face('Poppins-Bold')]);
  const body = studyLines(document).map((line) => {
    const paragraph = text(line.text, { face: line.bold ? strong : regular, size: 10 }, { wrap: true });
    // The gap belongs to the same block as its line, so what is bound to the next line is the text
    // together with its gap.
    const spaced = column([paragraph, space(8)]);
    return line.withNext ? withNext(spaced) : spaced;
  });
  const layout = flow({
    format: { ...A4, margin: 36 },
    footer: ({ page, pages }) => text(`${page} / ${pages}`, { face: regular, size: 8 }, { wrap: true, align: 'right' }),
    body,
  });
  return { layouts: [layout], info: { title: studyTitle(document) } };
}
