/*
 * Makes the PDF content of a single transcript. The typeset must be loaded first, as the layout is
 * measured with it; with no level given, the page starts from the loosest.
 */
import type { PdfContent, Workshop } from '../../documents/builder';
import { documentTitleStamp } from '../../documents/printedText';
import { loadTypeset } from './frame/typesetting';
import type { TranscriptDocument } from './documentData';
import { transcriptPages } from './transcriptLayout';

/** "RELEVÉ DE NOTES": the year of one pupil on one page. */
export async function transcriptPdf({ head, ...card }: TranscriptDocument, workshop: Workshop): Promise<PdfContent> {
  const set = await loadTypeset(workshop);
  return { layouts: [transcriptPages(set, head).page(card)], info: { title: documentTitleStamp('releve-de-notes') } };
}
