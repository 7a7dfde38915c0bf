import { spacedYear, type ResultsHead } from '../resultsHead';
import { docxParagraph } from './wordBlocks';

/** The title, and where the document comes from. */
export const documentHead = (title: string, { schoolName, className, schoolYear, sector, notice }: ResultsHead) => [
  docxParagraph(title, { bold: true, centred: true, size: 28 }),
  docxParagraph(`${schoolName} — ${className} — Année scolaire ${spacedYear(schoolYear)}`, { centred: true }),
  ...(sector ? [docxParagraph(`Secteur pédagogique : ${sector}`, { centred: true })] : []),
  ...(notice ? [docxParagraph(notice)] : []),
];
