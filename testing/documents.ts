import { documentBuilders } from '../src/documentBuilders';
import type { Builder } from '../src/documents/builder';
import type { BuilderList, Documents } from '../src/documents/documents';

/** Makes every document of the application as its worker does, but within the test itself. */
export const documents: Documents<typeof documentBuilders> = {
  prepare() {},
  async build(name, data, { signal, onProgress = () => {} } = {}) {
    const [{ makeDocument }, { face }, builder] = await Promise.all([
      import('../src/documents/builder'),
      import('./fonts'),
      (documentBuilders as BuilderList)[name]!() as Promise<Builder<unknown>>,
    ]);
    signal?.throwIfAborted();
    return makeDocument(builder, data, { face, progress: onProgress });
  },
};
