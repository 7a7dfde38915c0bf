import type { App } from '../../../app';
import { printedMark } from '../../sheets';
import { documentMarkOf } from '../module/documentMark';
import type { ModuleContext } from '../module/moduleContext';
import { printPdf } from '../module/printPdf';
import type { PrintableActivity } from './activitySheet';

export const printActivitySheet = (app: App, context: ModuleContext, sheet: PrintableActivity): Promise<void> =>
  printPdf(app, `Activite_${sheet.title.replace(/[^A-Za-z0-9À-ÿ]+/g, '_')}`, () =>
    app.documents.build('activityPdf', { sheet, mark: printedMark(app, documentMarkOf(app, context)) }),
  );
