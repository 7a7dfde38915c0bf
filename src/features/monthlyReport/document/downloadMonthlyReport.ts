/*
 * Turns a version of the report into a file in the chosen format and hands it on for sharing. The
 * format picks both the builder and the file ending, and a failure ends as a message on the
 * current screen.
 */
import type { App } from '../../../app';
import type { RouteInside } from '../../../ui/navigation/useRoute';
import { shareMadeDocument } from '../../documents';
import { reportFileName, type MonthlyReportRecord } from '../content/reportRecord';
import { directorErrorText } from '../../../api/directorApi';

export const reportFormats = [
  { value: 'PDF', label: 'PDF' },
  { value: 'DOCX', label: 'Word' },
] as const;
export type ReportFormat = (typeof reportFormats)[number]['value'];

/**
 * Both maps are indexed by `ReportFormat`, so a format added to the list above does not compile
 * until it has a builder and an ending here.
 */
const builders = { PDF: 'monthlyReportPdf', DOCX: 'monthlyReportDocx' } as const;
const endings = { PDF: 'pdf', DOCX: 'docx' } as const;

/** Makes the document of a version, keeps it and offers to share it. */
export async function downloadMonthlyReport(
  app: App,
  route: RouteInside,
  record: MonthlyReportRecord,
  format: ReportFormat,
): Promise<void> {
  // Covers building as well as sharing: the caller's promise resolves in both cases, so it can't
  // tell from the result whether a document was made.
  try {
    const bytes = await app.documents.build(builders[format], record);
    const file = { name: reportFileName(record, endings[format]), bytes };
    await shareMadeDocument(app, route, file, 'Rapport mensuel du directeur');
  } catch (failure) {
    // The raw failure goes to the console, since the message shows just the text derived from it.
    console.warn(failure);
    route.showTimedMessage(`Document impossible : ${directorErrorText(failure)}`);
  }
}
