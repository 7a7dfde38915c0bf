/*
 * Follows a teacher through the started application, from the list of poems to the copied text.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
import { activeClass } from '../schools';

test('a poem is chosen, read and copied as it was written', async () => {
  const { app, phone, screen } = await startApplication(testBackend(), { offline: true });
  const place = { schoolId: 'ECO-1', classId: 'CLS-1', schoolName: 'EPP', schoolYear: '2026-2027' };
  // The bank is for CM1 only, so a class of that level must be active first.
  await app.service(activeClass).setActiveClass({ ...place, name: 'CM1 A', level: 'CM1' });
  void app.navigator.open(routes.poems);
  fireEvent.click(await screen.findByTestId('poeme_poesie_CM1_01_1'));
  await screen.findByText('Poème 1 · CM1 · 3 séances');
  fireEvent.click(screen.getByText('Copier le poème'));
  await screen.findByText('Poème copié.');
  // A dot stops at a line break, so this pins one title line, a blank line, a stanza of four
  // lines, and another blank line.
  expect(phone.copied.at(-1)).toMatch(/^.+\n\nQuand je ne savais pas mes lettres,\n.*\n.*\n.*\n\nUn mot/);
});
