/*
 * Renders the programme section of a class against simulated services and reads what a teacher
 * would see. The first test follows one chosen week through the three views, the second moves the
 * phone's clock before rendering to see which week opens, and the last covers a class without a
 * level and a kindergarten one.
 */
import { fireEvent, render, screen, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { forLevel } from '../../../../testing/forLevel';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import '../../../../testing/library';
import { appView } from '../../../app';
import type { Level } from '../../../core/levels';
import { ProgrammeSection } from './ProgrammeSection';

function showProgramme(level: Level | undefined) {
  const { app } = startServices(testBackend());
  render(appView(app, () => <ProgrammeSection {...forLevel(level)} />));
}

test('the programme opens on this week, and follows the teacher through week, month and year', async () => {
  showProgramme('CM1');
  // The simulated phone starts on 5 October 2026, in the fourth week of classes.
  await screen.findByText('Semaine 04');
  screen.getByText('du 05/10 au 09/10 · cette semaine');
  screen.getByText('Voir les 13 disciplines de la semaine');

  fireEvent.click(screen.getByRole('radio', { name: 'Année' }));
  const cell = screen.getByTestId('annee_semaine_9');
  // Nothing has been chosen yet, so the highlighted cell is the current week, 4, and not a stored
  // choice.
  expect(screen.getByTestId('annee_semaine_4').dataset['fill']).toBe('affichee');
  fireEvent.click(cell);
  screen.getByText('Semaine 09');

  fireEvent.click(screen.getByRole('radio', { name: 'Mois' }));
  // No month was chosen either: the month view opens on November because week 9, tapped in the
  // year view, falls there.
  screen.getByText('Novembre');
  fireEvent.click(screen.getByTitle('Période précédente'));
  screen.getByText('Octobre');
  within(screen.getByTestId('mois_semaine_4')).getByText('du 05/10 au 09/10 · cette semaine');
  fireEvent.click(screen.getByTestId('mois_semaine_5'));
  screen.getByText('Semaine 05');
});

test.each([
  ['on Friday evening', 4 * 24 + 10, 'Semaine 05', 'du 12/10 au 16/10 · semaine prochaine'],
  ['in the holidays', 21 * 24, 'Semaine 07', 'du 02/11 au 06/11'],
])('%s the programme opens on the next week of classes', async (_, hours, week, dates) => {
  const { app, phone } = startServices(testBackend());
  // The clock must move before the render, as the opening week is worked out from it: 4 × 24 + 10
  // hours after Monday 5 October is Friday evening, and 21 × 24 hours is Monday 26 October.
  await phone.clock.advance(hours * 3_600_000);
  render(appView(app, () => <ProgrammeSection {...forLevel('CM1')} />));
  await screen.findByText(week);
  expect(screen.getByText(dates)).toBeTruthy();
});

test('a class without a level has no programme; that of the kindergarten opens elsewhere', () => {
  showProgramme(undefined);
  screen.getByText("Le niveau de cette classe n'est pas renseigné.");
  showProgramme('GS');
  expect(screen.getByRole('button', { name: /^Programme de l'année/ })).toBeTruthy();
});
