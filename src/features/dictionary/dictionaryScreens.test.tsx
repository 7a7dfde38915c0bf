/*
 * Follows one teacher through the dictionary's page, offline and with the real word list: from the
 * home view to an entry, its neighbours and bookmark, then through a search, the filter by nature
 * and back home. The steps build on each other, as each starts from the view that the last one
 * left.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../testing/library';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { appView } from '../../app';
import DictionaryScreen from './DictionaryScreen';

test('a word is found, read, heard and marked; its neighbours are one tap away', async () => {
  const { app, phone } = startServices(testBackend());
  phone.offline = true;
  const { preferences } = phone;
  // « école » is last of eight, so that opening it must move it to the front without a second copy
  // and without losing another word.
  await preferences.setList('dictionnaire_recents', ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'école']);
  render(appView(app, DictionaryScreen));
  const field = await screen.findByTestId<HTMLInputElement>('recherche_dictionnaire');
  const search = (value: string) => fireEvent.change(field, { target: { value } });
  const tap = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
  await screen.findByText('Mot du jour');
  screen.getByText(/mots disponibles hors connexion/);

  tap('école');
  expect(field.value).toBe('école');
  expect(preferences.getList('dictionnaire_recents')).toEqual(['école', 'a', 'b', 'c', 'd', 'e', 'f', 'g']);
  await screen.findByText('Définitions');
  tap('Écouter');
  expect(phone.spoken).toEqual(['école']);
  tap('Ajouter aux favoris');
  expect(preferences.getList('dictionnaire_favoris')).toEqual(['école']);
  tap('Mot suivant');
  // The search field follows the open word, which makes it the simplest sign of a step to a
  // neighbour.
  expect(field.value).not.toBe('école');
  tap('Mot précédent');
  tap('Retirer des favoris');
  expect(preferences.getList('dictionnaire_favoris')).toEqual([]);

  search('abs');
  // Only the beginning is matched, because the row's button also holds the word's nature.
  tap(/^absolument/);
  expect(field.value).toBe('absolument');
  phone.back();
  await expect.poll(() => field.value).toBe('abs'); // the list that the word was chosen from
  search('');
  await screen.findByText('Explorer par nature');
  tap(/^Adverbes/);
  tap('Filtrer par nature');
  fireEvent.click(await screen.findByRole('button', { name: /^Autres/ }));
  await screen.findByText(/^Autres \(\d+\)$/);
  // The filter is still set, so its button must remain even when the search finds nothing.
  search('zzz');
  screen.getByText(/^Aucun mot trouvé pour/);
  tap('Retirer le filtre Autres');
  search('');
  await screen.findByText('Mot du jour');
});
