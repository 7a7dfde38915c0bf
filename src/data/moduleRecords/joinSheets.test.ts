/*
 * Joins two copies of one sheet that differ only in their modifications, and compares the whole
 * resulting record, or undefined where both copies fill one cell differently.
 */
import { expect, test } from 'vitest';
import { joinSheets } from './joinSheets';

const sheet = { niveau: 'GS', contenu: { modele: 'MATERNELLE' }, validee: true };
const deroulement = (row: string, text: string) => ({ deroulement: { [row]: { maitre: text } } });

test.each([
  [
    'different cells',
    { ...deroulement('1', 'Chante'), lignes_supprimees: [4] },
    { ...deroulement('2', 'Danse'), lignes_supprimees: [3] },
    {
      modifications: { deroulement: { 1: { maitre: 'Chante' }, 2: { maitre: 'Danse' } }, lignes_supprimees: [3, 4] },
      validee: false,
    },
  ],
  ['one of them knows the other', deroulement('1', 'Chante'), {}, { modifications: deroulement('1', 'Chante') }],
  ['one cell in two ways', deroulement('1', 'Chante'), deroulement('1', 'Danse'), undefined],
])('a sheet corrected in two places: %s', (_, here, there, expected) => {
  const joined = joinSheets({ ...sheet, modifications: here }, { ...sheet, modifications: there });
  // A row that names no validee expects the sheet's true to survive, as the union equals one
  // side's corrections; in the first row it equals neither, hence false.
  expect(joined).toEqual(expected && { ...sheet, ...expected });
});
