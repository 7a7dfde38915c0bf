/*
 * Plays the verb tool as a user does, on a simulated phone. The first test visits a group, then
 * searches, opens and copies; the second goes back one step at a time. Within a test the steps
 * share one screen, so each starts where the last one ended. The phone's clipboard and stored
 * lists are read directly to check what was left there.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../testing/library';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { appView } from '../../app';
import ConjugationScreen from './ConjugationScreen';

test('a verb is found and its tenses copied, with the auxiliary that was chosen', async () => {
  const { app, phone } = startServices(testBackend());
  // Set before the screen is rendered, so the engine too must load without network.
  phone.offline = true;
  // « verbe disparu » is not in the data: it must be left out, as opening it would throw.
  await phone.preferences.setList('conjugueur_recents', ['verbe disparu', 'finir']);
  render(appView(app, ConjugationScreen));
  const field = await screen.findByTestId<HTMLInputElement>('recherche_verbe');
  screen.getByText('Verbe du jour');
  expect(screen.queryByText('verbe disparu')).toBeNull();

  fireEvent.click(screen.getByText('2e groupe'));
  screen.getByText(/^Verbes du 2e groupe \(\d+\)$/);
  // The group is entered twice because there are two ways out: the phone's own back, then the
  // arrow in the header.
  phone.back();
  await screen.findByText('Verbe du jour');
  fireEvent.click(screen.getByText('2e groupe'));
  fireEvent.click(screen.getByLabelText('Retour'));
  await screen.findByText('Verbe du jour');

  fireEvent.change(field, { target: { value: ' Descen' } });
  // Enter opens the first result; the field then takes its full name, and the verb goes before «
  // finir » in the stored list.
  fireEvent.keyDown(field, { key: 'Enter' });
  expect(field.value).toBe('descendre');
  expect(phone.preferences.getList('conjugueur_recents')![0]).toBe('descendre');
  screen.getByText('Verbe du 3e groupe • Auxiliaire être ou avoir');
  // Each card has its own « Copier », so the button is looked for inside the section of this
  // tense. The two lines kept are the heading and the form for « je ».
  const copyPast = async () => {
    const card = screen.getByText('Passé composé').closest('section')!;
    fireEvent.click([...card.querySelectorAll('button')].find(({ textContent }) => textContent === 'Copier')!);
    await screen.findByText('Passé composé copié.');
    return phone.copied.at(-1)!.split('\n').slice(0, 2);
  };
  // Nothing is chosen yet, so the first auxiliary applies and the participle shows its agreement;
  // with « avoir » it stays bare.
  expect(await copyPast()).toEqual(['descendre — Indicatif, Passé composé', 'je suis descendu(e)']);
  fireEvent.click(screen.getByText('avoir'));
  expect(await copyPast()).toEqual(['descendre — Indicatif, Passé composé', "j'ai descendu"]);

  // Only infinitives are searched, so a conjugated form finds nothing.
  fireEvent.change(field, { target: { value: 'mangeons' } });
  screen.getByText(/^Aucun verbe trouvé pour « mangeons »/);
  fireEvent.change(field, { target: { value: 'se souvenir' } });
  screen.getByText(/^Aucun verbe trouvé pour « se souvenir ». Les verbes qui n'existent qu'avec « se »/);
  // The field loses the pronoun once the verb opens, but the note must remain.
  fireEvent.change(field, { target: { value: 'se laver' } });
  fireEvent.keyDown(field, { key: 'Enter' });
  screen.getByText(/^Le verbe est montré sans son pronom/);
  fireEvent.change(field, { target: { value: '' } });
  await screen.findByText('Verbe du jour');
});

test('back leads from a verb to the list of its group, and from there to the home of the tool', async () => {
  const { app, phone } = startServices(testBackend());
  render(appView(app, ConjugationScreen));
  fireEvent.click(await screen.findByText('2e groupe'));
  fireEvent.click((await screen.findAllByRole('listitem'))[0]!.querySelector('button')!);
  await screen.findByText(/^Verbe du 2e groupe/);
  phone.back();
  await screen.findByText(/^Verbes du 2e groupe/);
  phone.back();
  await screen.findByText('Verbe du jour');
  // Both steps back happened within the screen, and the navigator holds no route.
  expect(app.navigator.routes.value).toEqual([]);
});
