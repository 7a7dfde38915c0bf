/*
 * Turns the month's report into a file, a print or a short text, and tells the teacher how it
 * went. Files and prints share `make`, which picks the builder by format; the copy and WhatsApp
 * share the summary text. Where `isShown` is given, it is asked after the waiting, so a screen
 * that was left gets no sheet and no message.
 */
import type { App } from '../../../app';
import { printDocument, showFileCreatedSheet } from '../../documents';
import type { CanteenMonthlyReport } from '../report/canteenReport';
import { buildCanteenReportExport } from '../report/reportExport';
import { canteenReportSummaryText } from '../report/summary';

/**
 * The keys are the formats that can be asked for and serve as file extensions too; a new format
 * needs its builder here and its button in the sharing section.
 */
const builders = { docx: 'canteenReportDocx', xlsx: 'canteenReportXlsx', pdf: 'canteenReportPdf' } as const;
export type ReportFormat = keyof typeof builders;

const canteenReportFileBase = ({ current }: CanteenMonthlyReport) => `Rapport_Stocks_${current}`;
const make = ({ documents }: App, report: CanteenMonthlyReport, format: ReportFormat) =>
  documents.build(builders[format], buildCanteenReportExport(report));

/** Makes the month's report and offers what to do with it; nothing where the screen was left meanwhile. */
export async function exportCanteenReport(
  app: App,
  report: CanteenMonthlyReport,
  format: ReportFormat,
  isShown: () => boolean,
): Promise<void> {
  try {
    const bytes = await make(app, report, format);
    // The document is dropped here if the screen was left while it was being built.
    if (!isShown()) return;
    const name = `${canteenReportFileBase(report)}.${format}`;
    await showFileCreatedSheet(app, { name, bytes }, { subFolder: 'cantine' });
  } catch (failure) {
    // The failure ends here, so the caller's promise is still fulfilled and its buttons are freed
    // in the usual way.
    console.warn(failure);
    if (isShown()) app.navigator.showTimedMessage("Le fichier n'a pas pu être créé. Réessayez.");
  }
}

export async function printCanteenReport(
  app: App,
  report: CanteenMonthlyReport,
  isShown: () => boolean,
): Promise<void> {
  // Covers the building as well as the printing: either failure leads to the same message, which
  // points to the PDF export.
  try {
    const bytes = await make(app, report, 'pdf');
    if (isShown()) await printDocument(app, { name: `${canteenReportFileBase(report)}.pdf`, bytes });
  } catch (failure) {
    console.warn(failure);
    if (isShown())
      app.navigator.showTimedMessage(
        "Impression impossible sur cet appareil. Utilisez l'export PDF puis « Partager ».",
      );
  }
}

export async function copyCanteenSummary(
  { platform, navigator }: App,
  report: CanteenMonthlyReport,
  isShown: () => boolean,
): Promise<void> {
  const copied = await platform.clipboard.copy(canteenReportSummaryText(report));
  if (isShown()) navigator.showTimedMessage(copied ? 'Résumé copié.' : 'Copie impossible. Réessayez.');
}

/** Where WhatsApp does not open, the phone's own way of sharing takes the same text. */
export async function sendCanteenSummaryWhatsApp(
  { platform: { outside }, navigator }: App,
  report: CanteenMonthlyReport,
): Promise<void> {
  const text = canteenReportSummaryText(report);
  // The summary is encoded because its line breaks, spaces and « & » would otherwise break the
  // link. A rejected opening counts as « not opened » and leads on to sharing.
  const opened = await outside.openLink(`https://wa.me/?text=${encodeURIComponent(text)}`).catch(() => false);
  if (opened) return;
  const shared = await outside.share({ text });
  // Other outcomes, such as a share that went through, need no message.
  if (shared === 'needsTap' || shared === 'unavailable')
    navigator.showTimedMessage('Partage impossible. Utilisez « Copier », puis collez le résumé.');
}
