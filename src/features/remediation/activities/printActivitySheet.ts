import type { App } from '../../../app';
import { RuleError } from '../../../core/errors';
import { networkErrorMessage } from '../../../core/failureMessages';
import { documentMarkOf } from '../module/documentMark';
import type { ModuleContext } from '../module/moduleContext';
import type { ActivitySheet } from './activitySheet';

/** Hands the sheet to the printer; nothing of it is kept. */
export async function printActivitySheet(app: App, context: ModuleContext, sheet: ActivitySheet): Promise<void> {
  try {
    const pdf = await app.documents.build('activityPdf', { sheet, mark: documentMarkOf(app, context) });
    await app.platform.outside.print(`Activite_${sheet.title.replace(/[^A-Za-z0-9À-ÿ]+/g, '_')}.pdf`, pdf);
  } catch (failure) {
    throw new RuleError(`PDF impossible. ${networkErrorMessage(failure)}`);
  }
}
