import { expect, test } from 'vitest';
import { forLevel } from '../../../testing/forLevel';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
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
