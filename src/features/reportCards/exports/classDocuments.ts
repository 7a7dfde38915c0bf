import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { sendDocumentToDirection, showFileCreatedSheet } from '../../documents';
import { chooseClassDocument, chooseExportFormat, chooseOrder } from './choosers';
import { exportReportCards } from './exportReportCards';
import { exportResults } from './exportResults';
import type { ExportedResults, ResultsFormat } from './wantedResults';

/** The report cards of the whole class, from the first question to the finished file. */
export async function printClassReportCards(app: App, schoolClass: ActiveClass): Promise<void> {
  const made = await exportReportCards(app, schoolClass);
  if (made) await showFileCreatedSheet(app, made.file, made.after);
}

interface ClassDocumentWish {
  /** Asked for where none is given. */
  readonly format?: ResultsFormat;
  readonly toDirection?: boolean;
}
/** A table of the whole class: one composition or the year, in the order that the teacher chooses. */
export async function exportClassDocument(
  app: App,
  schoolClass: ActiveClass,
  { format: given, toDirection = false }: ClassDocumentWish = {},
): Promise<void> {
  const { navigator } = app;
  const wanted = await chooseClassDocument(navigator, schoolClass.level ?? '');
  const order = wanted && (await chooseOrder(navigator));
  const format = order && (given ?? (await chooseExportFormat(navigator, 'Exporter le tableau de la classe')));
  const made = format && (await exportResults(app, schoolClass, { ...wanted, order }, format));
  if (made) await (toDirection ? sendMadeToDirection(app, made) : showFileCreatedSheet(app, made.file, made.after));
}

/** What should be known of a document's content, where no sheet says it. */
export const tellNote = ({ navigator }: App, { after }: ExportedResults): unknown =>
  after.note && navigator.showTimedMessage(after.note);

export async function sendMadeToDirection(app: App, made: ExportedResults): Promise<void> {
  const { file, after } = made;
  tellNote(app, made);
  if (after.direction) await sendDocumentToDirection(app, after.direction, file);
}
