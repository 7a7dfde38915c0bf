import { expect, test } from 'vitest';
import { keptObject } from '../../../../data/keptObject';
import { simulatedPhone } from '../../../../platform/simulated/simulatedPhone';
import { TypedFigures } from './staffFigures';

const key = 'directeur_fiche4_saisie_v1';

test('figures are kept by person, also once the person has a number, and a cleared one stays empty', async () => {
  const phone = simulatedPhone(() => Promise.reject(new Error('offline')));
  const figures = () => new TypedFigures(keptObject(phone.preferences, key));
  const unnumbered = { numero: 1, nom: 'KONE Ali', matricule: ' ' };
  await figures().type(unnumbered, 'rpl', ' 2 ');
  await figures().type(unnumbered, 'vacation', '');
  const numbered = { ...unnumbered, numero: 4, matricule: '345120K' };
  const again = figures();
  await again.type(numbered, 'malade_sans', '1');
  expect(figures().staffFormSaisie([numbered, { numero: 5, nom: 'BAMBA Awa' }])).toEqual({
    4: { type_cours: '1', vacation: '', malade_avec: '', malade_sans: '1', rpl: '2' },
    5: { type_cours: '1', vacation: '1', malade_avec: '', malade_sans: '', rpl: '' },
  });
});

test('what cannot be read is set aside, and what cannot be written is told', async () => {
  const phone = simulatedPhone(() => Promise.reject(new Error('offline')));
  await phone.preferences.setText(key, '{"345120K": {"rpl": ');
  const kept = keptObject(phone.preferences, key);
  await kept.save({ a: 1 });
  expect(phone.preferences.getText(`${key}_illisible`)).toBe('{"345120K": {"rpl": ');
  phone.full = true;
  await expect(kept.save({ a: 2 })).rejects.toThrow("n'ont pas pu être enregistrés");
});
