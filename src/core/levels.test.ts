/*
 * Checks how a class level is read from a record or from free text.
 */
import { expect, test } from 'vitest';
import { classLevelOf, levelsNamed, parseLevelFromClassName } from './levels';

// A name counts only if the level is all of it or a space follows, so `CE1B` gives nothing.
test.each([
  [{ niveau: ' cm2 ', nom: 'CE1 B' }, 'CM2'],
  [{ niveau: '', nom: 'ce1 b' }, 'CE1'],
  [{ nom: 'CE1B' }, undefined],
  [{ niveau: 'CM3', nom: null }, undefined],
])('the level of %j is %s', (record, level) => expect(classLevelOf(record)).toBe(level));

test.each([
  ['cm2 b', 'CM2'],
  ['Classe CE 1', 'CE1'],
  ['GS/CP1', 'GS'],
  ['CP3', undefined],
  ['GSM', undefined],
  ['', undefined],
])('the level named in %j is %s', (name, level) => expect(parseLevelFromClassName(name)).toBe(level));

// In `CM1 - 12` the 1 runs on into another digit, so no second level is joined.
test.each([
  ['CE1/CE2', 'CE1 CE2'],
  ['CM 1-2 B', 'CM1 CM2'],
  ['ce1 et ce2', 'CE1 CE2'],
  ['PS/MS', 'PS MS'],
  ['CM1 A', 'CM1'],
  ['CM1 - 12', 'CM1'],
  ['Les lions', ''],
])('« %s » names %s', (name, named) => expect(levelsNamed(name).join(' ')).toBe(named));
