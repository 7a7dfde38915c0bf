import type { App } from '../../../app';
import { RuleError } from '../../../core/errors';
import { networkErrorMessage } from '../../../core/failureMessages';

/** Makes a document and hands it to the printer; nothing of it is kept. */
export async function printPdf(
  { platform }: App,
  fileName: string,
  make: () => Promise<Uint8Array<ArrayBuffer>>,
): Promise<void> {
  try {
    await platform.outside.print(fileName, await make());
  } catch (failure) {
    throw new RuleError(`PDF impossible. ${networkErrorMessage(failure)}`);
  }
}
