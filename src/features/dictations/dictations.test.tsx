/*
 * Runs the whole application against the test backend, without network, to follow a dictation text
 * from the list to its editor and back. The first test checks three things together: which texts
 * may be saved, what is then written to the preferences, and how the proposed text is restored.
 * Its steps depend on one another, since the restored text is compared with the one read before
 * any typing. The second opens the same route for a level that has no dictations.
 */
import { fireEvent, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { forLevel } from '../../../testing/forLevel';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';

const key = 'textes_dictee_modifies_v1';

test('a dictation is rewritten, kept beside what could not be read, and restored', async () => {
  const { app, phone, screen } = await startApplication(testBackend(), { offline: true });
  // JSON that breaks off can't be parsed. The first save must therefore start from no versions at
  // all, and move this string under the key ending in `_illisible` instead of overwriting it.
  await phone.preferences.setText(key, '{"dictee_CE2_sem');
  void app.navigator.open(routes.dictations, forLevel('CM1'));
  const card = await screen.findByTestId('dictee_CM1_semaine_03');
  within(screen.getByTestId('dictee_CM1_semaine_04')).getByText('Cette semaine');
  fireEvent.click(card);
  const field = await screen.findByTestId<HTMLTextAreaElement>('texte_dictee');
  const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name });
  const type = (value: string) => fireEvent.change(field, { target: { value } });
  // Read before any typing, as the text that the restore must bring back.
  const proposed = field.value;
  screen.getByText('CM1 · semaine 3 · texte n° 3');
  expect(button('Texte proposé').dataset['unavailable']).toBe('true');

  type('  ');
  expect(button('Enregistrer').dataset['unavailable']).toBe('true');
  type('a'.repeat(1501));
  screen.getByText('Ce texte est trop long.');
  expect(button('Enregistrer').dataset['unavailable']).toBe('true');
  // Spaces and the line break become single spaces, and the dash that stands alone is not counted,
  // which leaves « Une », « valise » and « arrive »: 3 words.
  type(` Une  valise\n– arrive ! `);
  screen.getByText(/^3 mots\./);
  fireEvent.click(button('Enregistrer'));
  await screen.findByText('Texte enregistré. Il sera repris sur vos prochaines fiches.');
  expect(field.value).toBe('Une valise – arrive !');
  expect(JSON.parse(phone.preferences.getText(key)!)).toEqual({ dictee_CM1_semaine_03: 'Une valise – arrive !' });
  expect(phone.preferences.getText(`${key}_illisible`)).toBe('{"dictee_CE2_sem');
  await app.navigator.back();
  // The card found before the editor was opened is used again, so the list must stay mounted
  // beneath it.
  await within(card).findByText('Modifié');

  fireEvent.click(card);
  expect((await screen.findByTestId<HTMLTextAreaElement>('texte_dictee')).value).toBe('Une valise – arrive !');
  fireEvent.click(button('Texte proposé'));
  fireEvent.click(await screen.findByText('Rétablir'));
  await screen.findByDisplayValue(proposed);
  // A version equal to the proposed text is deleted rather than stored, so the object is empty
  // again.
  expect(phone.preferences.getText(key)).toBe('{}');
});

test('a kindergarten class has no dictations', async () => {
  const { app, screen } = await startApplication(testBackend(), { offline: true });
  void app.navigator.open(routes.dictations, forLevel('GS'));
  expect(await screen.findByText(/La classe .*GS.* n'en fait pas partie/)).toBeTruthy();
});
