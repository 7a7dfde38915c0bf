/*
 * Checks how entries of one name are grouped when only some have a birth date.
 */
import { expect, test } from 'vitest';
import { standingTwice } from './samePupils';

test('two children of one name, typed on one phone and imported on the other, are two pairs', () => {
  const aya = (id: string, date_naissance = '') => ({ id, nom: 'KOUASSI', prenoms: 'Aya', date_naissance });
  // Dated entries each open a group; `typed 1` joins January, then `typed 2` the shorter May.
  const pupils = [aya('typed 1'), aya('typed 2'), aya('January', '01/01/2018'), aya('May', '05/05/2018')];
  const pairs = standingTwice(pupils).map((group) => group.map(({ id }) => id));
  expect(pairs).toEqual([
    ['January', 'typed 1'],
    ['May', 'typed 2'],
  ]);
});
