/*
 * Plays a teacher's taps through the welcome screen, the page of all tools and the chooser, and
 * reads the stored list after the steps that matter. Each step builds on the list left by the one
 * before, so their order can't be changed.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../testing/library';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { appView } from '../../app';
import { WelcomeScreen } from '../home';
import { showHomeTools } from '.';

test('the teacher chooses the tools of the welcome screen; at least one stays, and the choice is kept', async () => {
  const { app, phone } = startServices(testBackend());
  const { preferences } = phone;
  // Stored before the first render, so that the screen starts from a known choice.
  await preferences.setList('outils_accueil_v1', ['Dictionnaire', 'Conversions']);
  render(appView(app, WelcomeScreen));
  showHomeTools(app);
  const tap = async (id: string) => fireEvent.click(await screen.findByTestId(id));
  const kept = () => preferences.getList('outils_accueil_v1');

  await screen.findByTestId('coin_outil_Conversions');
  fireEvent.click(screen.getByRole('button', { name: 'Voir tout' }));
  await tap('accueil_outil_Dictionnaire');
  expect(kept()).toEqual(['Conversions']);
  await tap('accueil_outil_Conversions');
  await screen.findByText("Gardez au moins un outil sur l'accueil.");
  await tap('accueil_outil_Conjugueur');
  // Conversions is still there: the tap that would have emptied the list changed nothing. New
  // tools go to the end.
  expect(kept()).toEqual(['Conversions', 'Conjugueur']);

  await tap('personnaliser_outils');
  await tap('choix_outil_Conversions');
  await tap('choix_outil_Dictionnaire');
  // Taps in the chooser aren't stored until `enregistrer_outils` is tapped.
  expect(kept()).toEqual(['Conversions', 'Conjugueur']);
  await tap('enregistrer_outils');
  expect(kept()).toEqual(['Conjugueur', 'Dictionnaire']);
  await expect.poll(() => screen.queryByTestId('coin_outil_Conversions')).toBeNull();
  fireEvent.click(screen.getByTestId('personnaliser_outils'));
  await tap('outils_par_defaut');
  // The default is the absence of a list, not a stored copy of the usual tools.
  expect(kept()).toBeUndefined();
});
