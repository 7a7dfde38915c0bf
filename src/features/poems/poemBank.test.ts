/*
 * Checks the reading of the bank's file, from defaults and order to refusal, and the wording of
 * weeks.
 */
import { expect, test } from 'vitest';
import { formatSlotWeeks, readPoemBank } from './poemBank';

test('slots come in the order of the guide, with what the file leaves out', () => {
  const file = {
    creneaux: [{ numero: 3 }, { numero: 1, choix: [{ position_id: 'a', texte: null }] }, { numero: 2.0 }],
  };
  const slots = readPoemBank(file);
  expect(slots.map(({ numero }) => numero)).toEqual([1, 2, 3]);
  expect(slots[0]!.choix[0]).toMatchObject({ titre: '', nb_seances: 4, texte: null });
  expect(readPoemBank({})).toEqual([]);
});

// In turn: no number, a number given as text, a choice that is no object, and a choice without its
// `position_id`, for which there is no default.
test.each([
  { theme: 'Sans numéro' },
  { numero: '1' },
  { numero: 1, choix: ['a'] },
  { numero: 1, choix: [{ titre: 'a' }] },
])('a damaged slot is refused: %j', (slot) => {
  expect(() => readPoemBank({ creneaux: [slot] })).toThrow(/Invalid/);
});

test.each([
  [[], ''],
  [[7], 'Semaine 7'],
  [[12, 13], 'Semaines 12 et 13'],
  [[3, 4, 5], 'Semaines 3, 4 et 5'],
])('the weeks %j', (semaines, shown) => expect(formatSlotWeeks({ semaines })).toBe(shown));
