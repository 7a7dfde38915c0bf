/*
 * Runs the welcome screen against a test backend and a phone whose clock, storage and visibility
 * the tests control. `welcome` sets the active class, draws the screen and records the path of
 * each request, so that a test can count what was asked. The tests cover what follows the clock,
 * what outlives a restart, the menu, and the routes accepted from outside.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { refusing } from '../../../backend/http/trouble';
import '../../../testing/library';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { appView } from '../../app';
import { activeClass } from '../schools';
import { openPageByRoute, WelcomeScreen } from '.';

const cm2 = {
  schoolId: 'SCH-1',
  classId: 'CLS-1',
  name: 'CM2 A',
  level: 'CM2',
  schoolName: 'EPP 1',
  schoolYear: '2026-2027',
} as const;

/** On the home screen; the clock stands at 8 o'clock on Monday 5 October 2026. */
async function welcome() {
  const backend = testBackend();
  const asked: string[] = [];
  const { app, phone } = startServices({
    fetch(request) {
      asked.push(new URL(request.url).pathname);
      return backend.fetch(request);
    },
  });
  await app.service(activeClass).setActiveClass(cm2);
  const { unmount } = render(appView(app, WelcomeScreen));
  return { app, backend, phone, asked, unmount };
}
/**
 * Waits for the button, since menus and pages may be drawn some time after the tap before.
 */
const tap = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));

test('the greeting, the date and the activity under way follow the clock', async () => {
  const { phone } = await welcome();
  const greeting = () => screen.getByTestId('salutation_accueil').textContent;
  // Finds the mark « En cours » and reads the element just before it, which holds the name of the
  // activity.
  const status = async () => (await screen.findByText('En cours')).previousSibling?.textContent;
  expect([greeting(), await status()]).toEqual(['Bonjour !', 'Mathématiques']);
  // From 8:00 to 8:46, by which time the first activity has given way to the next.
  await phone.clock.advance(46 * 60_000);
  await expect.poll(status).toBe('Lecture');
  // Hiding stops the minute timer of the welcome day; resuming reads the clock at once and starts
  // the timer again.
  const later = async (minutes: number) => {
    phone.hide(); // else each minute is drawn
    await phone.clock.advance(minutes * 60_000);
    phone.resume();
  };
  // 8:46 and 9 h 13 make 17:59, the last minute of « Bonjour ! ».
  await later(9 * 60 + 13);
  expect(greeting()).toBe('Bonjour !');
  // The timer is set for 20 ms after the next full minute, so a step of exactly 60,000 ms would
  // stop just short of it.
  await phone.clock.advance(60_020);
  await expect.poll(greeting).toBe('Bonsoir !');
  screen.getByText(/^Journée terminée · \d+ séances prévues$/);
  // Fourteen hours after 18:00 is 8:00 on the Tuesday: greeting and date must both have changed.
  await later(14 * 60);
  await expect.poll(greeting).toBe('Bonjour !');
  screen.getByText(/^mardi 6 octobre/);
});

test('a folded card stays folded at the next start', async () => {
  const { phone, unmount } = await welcome();
  await tap("Replier la carte Ma classe aujourd'hui");
  await screen.findByTestId('carte_aujourdhui_repliee');
  unmount();
  // Of the first phone the storage alone is handed on, so the fold can come from nowhere else.
  const again = startServices(testBackend(), { storage: phone.storage, databases: {} as never });
  render(appView(again.app, WelcomeScreen));
  // Looked for without waiting: the card must be folded at the first drawing, not fold itself
  // afterwards.
  expect(screen.queryByTestId('carte_aujourdhui_repliee')).not.toBeNull();
});

test('the menu asks for the director’s space once in ten minutes, and leads back home', async () => {
  const { app, backend, phone, asked } = await welcome();
  backend.trouble.begin(refusing(400, 'FONCTION_INACTIVE'), 'GET /directeur/etat');
  // The kept flag shows the entry as soon as the menu opens; the refused request then takes it
  // away.
  await phone.preferences.setFlag('directeur_disponible', true);
  await tap('Menu');
  await screen.findByText('Espace Directeur');
  await expect.poll(() => screen.queryByText('Espace Directeur')).toBeNull();
  await tap('Mes documents');
  await screen.findByRole('heading', { name: 'Mes documents' });
  phone.back();
  await tap('Menu');
  // The menu was opened twice while the clock stood still, so the second opening falls within the
  // ten minutes and asks nothing.
  expect(asked.filter((path) => path === '/directeur/etat')).toHaveLength(1);
  await tap(/^Planification/);
  await tap(/^Calendrier scolaire/);
  await expect.poll(() => app.navigator.routes.value.filter(({ page }) => page)).toHaveLength(2);
});

test('from outside only the pages of the list can be opened', async () => {
  const { app } = await welcome();
  // Near misses of a real route, and `constructor`, which every plain object inherits: looking the
  // route up as a bare key would find something there.
  for (const route of ['', '/mes-documents/', 'mes-documents', 'constructor', 'https://marelune.example/mes-documents'])
    await openPageByRoute(app, route);
  expect(app.navigator.routes.value).toEqual([]);
  void openPageByRoute(app, '/mes-documents');
  await screen.findByRole('heading', { name: 'Mes documents' });
});
