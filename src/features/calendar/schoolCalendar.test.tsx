/*
 * Follows a calendar from the test backend to the screen and to the phone's preferences. The
 * built-in years answer first, and the received ones replace them later without a reload, so the
 * tests wait for the new theme to appear.
 */
import { expect, test } from 'vitest';
import { forLevel } from '../../../testing/forLevel';
import { startServices } from '../../../testing/startServices';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
import { schoolCalendar } from './calendarService';
import { defaultCalendar } from './defaultCalendar';

test('an open calendar takes over the one that the backend sends, and the phone keeps it', async () => {
  const backend = testBackend();
  const year = { ...defaultCalendar['2026-2027']!, theme: 'Lire chaque jour' };
  backend.content = { ...backend.content, calendar: { '2026-2027': year } };
  const { app, phone, screen } = await startApplication(backend);
  void app.navigator.open(routes.schoolCalendar, forLevel('CM2'));
  await screen.findByText(/Lire chaque jour/);
  expect(screen.getByTestId('evaluation_CM2_CEPE').textContent).toContain('date à venir');
  expect(phone.preferences.getText('calendrier_scolaire_v1')).toContain('Lire chaque jour');
});

test('years that were received before stay, and a new one comes as soon as there is a network', async () => {
  const backend = testBackend();
  // Publishes one year in place of all others, so an earlier year can only come from what the
  // phone has kept.
  const publish = (annee: string, theme: string) =>
    (backend.content = {
      ...backend.content,
      calendar: { [annee]: { ...defaultCalendar['2026-2027']!, annee, theme } },
    });
  publish('2026-2027', 'Lire');
  const first = startServices(backend);
  const themes = ({ app }: typeof first) =>
    Object.values(app.service(schoolCalendar).current()).map(({ annee, theme }) => `${annee} ${theme}`);
  // This first call to current() answers without waiting and sends the request, whose result is
  // polled for below.
  expect(themes(first)).toHaveLength(1);
  await expect.poll(() => themes(first)).toEqual(['2026-2027 Lire']);

  publish('2027-2028', 'Écrire');
  const second = startServices(backend, first.kept);
  // Has to come before themes(second), whose call to current() sends the request. Its failure
  // clears the pending refresh, which lets the returning network ask again.
  second.phone.offline = true;
  expect(themes(second)).toEqual(['2026-2027 Lire']);
  second.phone.offline = false;
  await expect.poll(() => themes(second)).toEqual(['2026-2027 Lire', '2027-2028 Écrire']);
});
