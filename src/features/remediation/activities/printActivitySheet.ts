/*
 * Prints a sheet under a name made from its title, where each run of other characters becomes one
 * `_`: `Le tableau à pointer` gives `Activite_Le_tableau_à_pointer`.
 */
import type { App } from '../../../app';
import { documentMark } from '../../sheets';
import type { ModuleContext } from '../module/moduleContext';
import { printPdf } from '../module/printPdf';
import type { PrintableActivity } from './activitySheet';

export const printActivitySheet = (app: App, context: ModuleContext, sheet: PrintableActivity): Promise<void> =>
  printPdf(app, `Activite_${sheet.title.replace(/[^A-Za-z0-9À-ÿ]+/g, '_')}`, async () =>
    app.documents.build('activityPdf', { sheet, mark: await documentMark(app, context.place.classroom_id) }),
  );
