import type { PdfContent, Workshop } from '../../documents/builder';
import { documentTitleStamp } from '../../documents/printedText';
import type { EvaluationDocument } from './documentData';
import { buildCompositionResultsPage } from './compositionResultsPage';
import { loadTypeset } from './frame/typesetting';

/** "RÉSULTATS DES COMPOSITIONS": the marks, totals and averages of a class in one evaluation. */
export async function evaluationPdf(data: EvaluationDocument, workshop: Workshop): Promise<PdfContent> {
  const set = await loadTypeset(workshop);
  return {
    layouts: [buildCompositionResultsPage(set, data)],
    info: { title: documentTitleStamp('resultats-composition') },
  };
}
