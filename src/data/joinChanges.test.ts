/*
 * Runs `joinChanges` on small versions of a record, one row per case, and compares both the joined
 * record and the names left in dispute.
 */
import { expect, test } from 'vitest';
import { joinChanges } from './joinChanges';

// In the third row `a` went from 1 to 2 here and to 3 there, so it stays 3 and is disputed.
test.each([
  ['one here, another there', { a: '1', b: '2' }, { a: 'ici', b: '2' }, { a: '1', b: 'là' }, { a: 'ici', b: 'là' }, []],
  ['both the same', { a: '1' }, { a: '2' }, { a: '2' }, { a: '2' }, []],
  ['both, each otherwise', { a: '1', b: '' }, { a: '2', b: 'ici' }, { a: '3' }, { a: '3', b: 'ici' }, ['a']],
  ['emptied here, changed there', { a: '1' }, { a: null }, { a: '3' }, { a: '3' }, ['a']],
  ['nothing is like an empty text', { a: null }, { a: 'ici' }, { a: '' }, { a: 'ici' }, []],
  ['a name that every object has', {}, { constructor: 'ici' }, {}, { constructor: 'ici' }, []],
])('%s', (_, before, here, there, joined, disputed) => {
  expect(joinChanges({ before, here, there })).toEqual({ joined, disputed });
});
