/*
 * Turns a document built on demand into a print job, with one kind of error for its callers.
 */
import type { App } from '../../../app';
import { RuleError } from '../../../core/errors';
import { networkErrorMessage } from '../../../core/failureMessages';
import { printDocument } from '../../documents';

/** Makes a document and hands it to the printer. */
export async function printPdf(app: App, name: string, make: () => Promise<Uint8Array<ArrayBuffer>>): Promise<void> {
  try {
    // Awaited inside the try, so a failure in making gets the same message.
    await printDocument(app, { name: `${name}.pdf`, bytes: await make() });
  } catch (failure) {
    throw new RuleError(`PDF impossible. ${networkErrorMessage(failure)}`);
  }
}
