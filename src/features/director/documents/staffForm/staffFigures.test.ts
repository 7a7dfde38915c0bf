/*
 * Checks that typed figures survive a reload from storage and reach the right person, and that
 * unreadable or unwritable storage is handled without silent loss. Both tests run on a simulated
 * phone whose network calls fail.
 */
import { expect, test } from 'vitest';
import { keptObject } from '../../../../data/keptObject';
import { simulatedPhone } from '../../../../platform/simulated/simulatedPhone';
import { TypedFigures } from './staffFigures';

const key = 'directeur_fiche4_saisie_v1';

test('figures are kept by person, where two bear one name too, and a cleared one stays empty', async () => {
  const phone = simulatedPhone(() => Promise.reject(new Error('offline')));
  // A new instance for each step, so that every figure has to come back from the preferences and
  // not from memory.
  const figures = () => new TypedFigures(keptObject(phone.preferences, key));
  const one = { ref: 'a', numero: 4, nom: 'KONE Ali', matricule: '345120K' };
  const other = { ref: 'b', numero: 5, nom: 'KONE Ali', matricule: '' };
  await phone.preferences.setText(key, '{"345120K": {"malade_sans": "1"}}'); // of the first version
  await figures().type(one, 'rpl', ' 2 ');
  await figures().type(one, 'vacation', '');
  // The old entry under "345120K" reaches only the first person, through the matricule; the
  // other's is empty and is skipped as a key. The cleared `vacation` stays empty instead of
  // falling back to "1".
  expect(figures().staffFormSaisie([one, other])).toEqual({
    4: { type_cours: '1', vacation: '', malade_avec: '', malade_sans: '1', rpl: '2' },
    5: { type_cours: '1', vacation: '1', malade_avec: '', malade_sans: '', rpl: '' },
  });
});

test('what cannot be read is set aside, and what cannot be written is told', async () => {
  const phone = simulatedPhone(() => Promise.reject(new Error('offline')));
  // JSON cut off in the middle: the next save must put this text aside before it writes over it.
  await phone.preferences.setText(key, '{"345120K": {"rpl": ');
  const kept = keptObject(phone.preferences, key);
  await kept.save({ a: 1 });
  expect(phone.preferences.getText(`${key}_illisible`)).toBe('{"345120K": {"rpl": ');
  phone.full = true;
  await expect(kept.save({ a: 2 })).rejects.toThrow("n'ont pas pu être enregistrés");
});
