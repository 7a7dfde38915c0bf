/*
 * Shows the tips in the rendered application and follows them through its screens: opening one,
 * finding it again among those read, folding the card, and the news at first use. `welcome`
 * prepares the phone, renders the welcome screen and waits for the tip of the day before a test
 * goes on. The last tests leave the service aside and give blocks directly to `ContentBlocks`.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../testing/library';
import { showInApplication } from '../../../testing/showInApplication';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { appView } from '../../app';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { routes } from '../../routes';
import { WelcomeScreen } from '../home';
import { showTipOfTheDay } from '.';
import { ContentBlocks } from '../../ui/articles/ContentBlocks';
import { openTip } from './openTip';
import { tips } from './tips';

async function welcome({ firstUse = false } = {}) {
  const { app, phone } = startServices(testBackend());
  // Set before rendering, as though the news had been seen on an earlier run; otherwise its page
  // would stand in front of the card.
  if (!firstUse) await phone.preferences.setFlag('bienvenue_vue_2_0', true);
  render(appView(app, WelcomeScreen));
  await showTipOfTheDay(app);
  const service = app.service(tips);
  // Both helpers look at the state anew at each call, so they can be polled. They need the tips to
  // be loaded, hence the wait above.
  const entry = (id: string) => service.state.value!.entries.find((tip) => tip.id === id)!;
  const read = () => service.state.value!.read.map(({ id }) => id);
  return { app, phone, entry, read };
}
/**
 * Waits for the button to appear; a text must match its whole name, a pattern any part of it.
 */
const tap = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));

test('a tip opens the screen that it speaks of, its own page, or a sheet; it is then among those read', async () => {
  const { app, phone, entry, read } = await welcome();
  const page = entry('expression_er_ou_e');
  const screenTip = entry('application_conjugueur');
  void openTip(app, page);
  await screen.findByRole('heading', { name: frenchSpaces(page.title) });
  // Polled, because `openTip` is not awaited and the reading may be noted after the heading
  // appears.
  await expect.poll(read).toEqual([page.id]);
  phone.back();
  void openTip(app, screenTip);
  await screen.findByRole('heading', { name: /Conjug/ });
  phone.back();
  // With an unknown destination and no sections there is neither a screen nor a page to go to, so
  // the sheet is left. Its id is in no entry, yet it counts as read: `markTipRead` does not look
  // the id up.
  void openTip(app, { ...page, id: 'court', destination: '/inconnu', sections: [], text: 'Un **mot** court' });
  await screen.findByText(/^BON À SAVOIR · EXPRESSION FRANÇAISE$/);
  expect(read()).toEqual([page.id, screenTip.id, 'court']);
  phone.back();

  void app.navigator.open(routes.readTips);
  await tap(new RegExp(screenTip.title));
  await screen.findByRole('heading', { name: /Conjug/ });
  phone.back();
  // None of the tips read so far is of this category, so the list gives way to the message and a
  // button to the tip of the day.
  fireEvent.click(await screen.findByText('Conseil professionnel'));
  await screen.findByText("Aucun conseil lu pour l'instant");
  await tap('Lire le conseil du jour');
  await screen.findByText('Le conseil du jour');
});

test('the card of the welcome screen folds to one line', async () => {
  await welcome();
  // Gives null where there is no card instead of throwing, so its absence can be checked and its
  // return polled.
  const card = () => screen.queryByTestId('carte_bon_a_savoir');
  await tap('Masquer Bon à savoir');
  await screen.findByTestId('bon_a_savoir_replie');
  expect(card()).toBeNull();
  await tap('Déplier la carte Bon à savoir');
  await expect.poll(card).not.toBeNull();
});

test('what is new is told once, also where the phone ends the application behind it', async () => {
  const { app, phone } = await welcome({ firstUse: true });
  await screen.findByRole('heading', { name: /^Bienvenue dans Le/ });
  const seen = () => phone.preferences.getFlag('bienvenue_vue_2_0');
  // Must hold while the news is still open: if it were stored on closing, an application ended by
  // the phone would tell it again.
  await expect.poll(seen).toBe(true);
  phone.back();
  void app.navigator.open(routes.tips);
  await screen.findByText('Le conseil du jour');
  phone.back();
  await expect.poll(() => app.navigator.routes.value).toEqual([]);
});

// The texts of a block run together without spaces: « ABx— » is the headings A and B, the cell x,
// and a dash for the cell that the row lacks. `constructor` is a name that every plain object
// inherits, so a careless lookup by type would find something for it. Lists given as a text show
// nothing, and an unclosed `**` stays as typed.
test.for<[block: Record<string, unknown>, shown: string]>([
  [{ type: 'texte', texte: '   ' }, ''],
  [{ type: 'texte', texte: 'un **oubli' }, 'un **oubli'],
  [{ type: 'texte', texte: 'Le **sujet** du verbe' }, 'Le sujet du verbe'],
  [{ type: 'video', texte: 'Un film' }, ''],
  [{ type: 'constructor' }, ''],
  [{ type: 'a_retenir', items: 'Un texte' }, ''],
  [{ type: 'tableau', entetes: ['A', 'B'], lignes: [['x']] }, 'ABx—'],
  [{ type: 'tableau', entetes: ['A'], lignes: ['x'] }, ''],
  [{ type: 'paires', items: [{ soigne: 'Bonjour' }] }, '—Bonjour'],
  [{ type: 'erreurs', items: [{ faux: 'si j’aurais', correct: 'si j’avais' }] }, 'si j’auraissi j’avais'],
])('the block %o shows « %s »', ([block, shown]) => {
  const { container } = render(<ContentBlocks blocks={[block]} />);
  expect(container.textContent).toBe(shown);
});

test('an answer is shown when it is asked for', () => {
  const questions = [{ enonce: 'Deux et deux ?', reponse: 'Quatre' }, { enonce: 'Et sans réponse ?' }];
  showInApplication(<ContentBlocks blocks={[{ type: 'test', questions }]} />);
  // The answer must be absent from the page, not merely closed to the eye.
  expect(screen.queryByText('Quatre')).toBeNull();
  for (const button of screen.getAllByRole('button', { name: 'Voir la réponse' })) fireEvent.click(button);
  // A question without an answer shows a dash; `getByText` throws unless exactly one element
  // matches.
  for (const answer of ['Quatre', '—']) screen.getByText(answer);
});
