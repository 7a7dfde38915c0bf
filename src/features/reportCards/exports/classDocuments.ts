import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { showFileCreatedSheet } from '../../documents';
import { chooseClassDocument, chooseFormat, chooseOrder } from './choosers';
import { exportReportCards } from './exportReportCards';
import { exportResults } from './exportResults';

/** The report cards of the whole class, from the first question to the finished file. */
export async function printReportCards(app: App, schoolClass: ActiveClass): Promise<void> {
  const made = await exportReportCards(app, schoolClass);
  if (made) await showFileCreatedSheet(app, made.file, made.after);
}

/** A table of the whole class: one composition or the year, in the order and format that the teacher chooses. */
export async function exportClassDocument(app: App, schoolClass: ActiveClass): Promise<void> {
  const { navigator } = app;
  const wanted = await chooseClassDocument(navigator, schoolClass.level ?? '');
  const order = wanted && (await chooseOrder(navigator));
  const format = order && (await chooseFormat(navigator, 'Exporter le tableau de la classe'));
  const made = format && (await exportResults(app, schoolClass, { ...wanted, order }, format));
  if (made) await showFileCreatedSheet(app, made.file, made.after);
}
