import type { App } from '../../../app';
import { RuleError } from '../../../core/errors';
import { networkErrorMessage } from '../../../core/failureMessages';

/** Makes a document and hands it to the printer; where the phone has none, it is opened to be printed from there. */
export async function printPdf(
  { platform: { outside } }: App,
  name: string,
  make: () => Promise<Uint8Array<ArrayBuffer>>,
): Promise<void> {
  try {
    const pdf = await make();
    await outside.print(name, pdf).catch(async (failure: unknown) => {
      if (!(await outside.openFile(`${name}.pdf`, pdf))) throw failure;
    });
  } catch (failure) {
    throw new RuleError(`PDF impossible. ${networkErrorMessage(failure)}`);
  }
}
