import { expect, test } from 'vitest';
import { classLevelOf } from './levels';

test.each([
  [{ niveau: ' cm2 ', nom: 'CE1 B' }, 'CM2'],
  [{ niveau: '', nom: 'ce1 b' }, 'CE1'],
  [{ nom: 'CE1B' }, undefined],
  [{ niveau: 'CM3', nom: null }, undefined],
])('the level of %j is %s', (record, level) => expect(classLevelOf(record)).toBe(level));
