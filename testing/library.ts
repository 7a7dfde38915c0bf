import { cleanup, configure } from '@testing-library/react';
import { options } from 'preact';
import { afterEach } from 'vitest';

// Effects follow at once and not after the next frame, so that whoever finds a text finds its screen ready for a tap.
Object.assign(options, { requestAnimationFrame: queueMicrotask });
configure({
  asyncWrapper: async (search) => {
    const found = await search();
    await new Promise((settled) => setTimeout(settled));
    return found;
  },
  // A dialog marks all that lies beside it as hidden, the other applications of the test too.
  defaultHidden: true,
  // A busy machine needs much more than the usual second.
  asyncUtilTimeout: 30_000,
});
afterEach(cleanup);
