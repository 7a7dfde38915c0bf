/*
 * Answers orders inside a worker: the named builder is loaded on demand, run over the data, and
 * its bytes are posted back. Progress and failures carry the same id, so the sender can match them
 * to its order.
 */
import { AppError } from '../core/errors';
import { makeDocument, type Builder } from './builder';
import type { BuilderList, Order, Report } from './documents';
import { fontReader, fontUrls } from './pdf/fonts';

/** The worker's side of `workerDocuments`. */
export function serveDocuments(builders: BuilderList): void {
  const face = fontReader(async (name) => {
    // `fetch` does not reject on an HTTP error status, hence the check below.
    const answer = await fetch(fontUrls[name]);
    if (!answer.ok) throw new Error(`${name}: ${answer.status}`);
    return new Uint8Array(await answer.arrayBuffer());
  });
  const report = (content: Report, transfer: Transferable[] = []) => postMessage(content, { transfer });

  addEventListener('message', ({ data: { id, name, data } }: MessageEvent<Order>) => {
    const build = async () => {
      const builder = (await builders[name]!()) as Builder<unknown>;
      // An order without an id only loads the builder; nothing is reported, not even a failure.
      if (id === undefined) return;
      const progress = (done: number, total: number) => report({ id, progress: [done, total] });
      const bytes = await makeDocument(builder, data, { face, progress });
      // The buffer is transferred, not copied, and is unusable here afterwards.
      report({ id, bytes }, [bytes.buffer]);
    };
    build().catch((error: unknown) => {
      if (id !== undefined) report({ id, error: describe(error) });
    });
  });
}

const describe = (error: unknown): Report['error'] => ({
  message: error instanceof Error ? error.message : String(error),
  ready: error instanceof AppError,
  ...(error instanceof AppError && error.code !== undefined && { code: error.code }),
});
