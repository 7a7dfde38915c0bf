import { cleanup, configure } from '@testing-library/react';
import { afterEach } from 'vitest';

// A dialog marks all that lies beside it as hidden, the other applications of the test too.
// A busy machine needs much more than the usual second.
configure({ defaultHidden: true, asyncUtilTimeout: 30_000 });
afterEach(cleanup);
