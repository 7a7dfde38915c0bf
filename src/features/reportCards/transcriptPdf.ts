import type { PdfContent, Workshop } from '../../documents/builder';
import { documentTitleStamp } from '../../documents/printedText';
import { loadTypeset } from './frame/typesetting';
import type { TranscriptDocument } from './documentData';
import { transcriptPage } from './transcriptLayout';

/** "RELEVÉ DE NOTES": the year of one pupil on one page. */
export async function transcriptPdf(data: TranscriptDocument, workshop: Workshop): Promise<PdfContent> {
  const set = await loadTypeset(workshop);
  return { layouts: [transcriptPage(set, data)], info: { title: documentTitleStamp('releve-de-notes') } };
}
