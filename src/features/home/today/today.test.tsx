/*
 * Draws the welcome screen over a simulated phone and backend and follows the card of the day as
 * calls are taken, undone or missing. The active class is set and the class lists are loaded
 * before the screen is drawn. The texts arrive after asynchronous reads, so most checks poll or
 * wait rather than look once.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../../testing/library';
import { firstAccount, keepSchool, sampleSchool } from '../../../../backend/sample/sampleSchool';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { appView } from '../../../app';
import { dataConsent } from '../../conditions';
import { seededRandom } from '../../../platform/simulated/seededRandom';
import { callOfDay } from '../../register';
import { openedRegisters } from '../../register/registerEntry';
import { activeClass, classHub } from '../../schools';
import { WelcomeScreen } from '../WelcomeScreen';

test('once the call is taken, the card of the day tells it', async () => {
  const { app, phone, schoolClass } = await phoneWithClass();
  await app.service(dataConsent).recordDataConsent();
  await app.service(activeClass).setActiveClass(schoolClass);
  await app.service(classHub).load(); // the card comes after the lists
  render(appView(app, WelcomeScreen));
  // A function, so that each poll reads the page anew instead of comparing one old text.
  const figure = () => screen.getByTestId('aujourdhui_chiffre_appel').textContent;
  await expect.poll(figure).toBe('3élèves · appel à faire');
  fireEvent.click(screen.getByRole('button', { name: "Faire l'appel" }));
  fireEvent.click(await screen.findByTestId('valider_appel_barre'));
  await screen.findByTestId('appel_valide');
  // The call was taken on another page; coming back home is what makes the card read the register
  // again.
  phone.back();
  await expect.poll(figure).toBe('✓ 3élèves · appel fait');
  screen.getByRole('button', { name: 'Appel fait' });
  // Undoing must reach the card as well, with no further return from another page.
  fireEvent.click(screen.getByRole('button', { name: 'Annuler' })); // the message still stands there
  await expect.poll(figure).toBe('3élèves · appel à faire');
  expect(await callOfDay(app, schoolClass, '2026-09-14')).toBe('aucun'); // the register begins in October
  const register = app.service(openedRegisters)(schoolClass);
  // A weekday within the register's time, but marked as a holiday: there is no call to take on it
  // either.
  await register.applyDayType('2026-11-16', 'ferie');
  expect(await callOfDay(app, schoolClass, '2026-11-16')).toBe('aucun');
});

test('a class without pupils has no call to take', async () => {
  const { app, schoolClass } = await phoneWithClass({ pupils: 0 });
  await app.service(activeClass).setActiveClass(schoolClass);
  await app.service(classHub).load();
  render(appView(app, WelcomeScreen));
  // With no pupil the figure stops at the count; neither « appel à faire » nor « appel fait »
  // follows it.
  await expect.poll(() => screen.getByTestId('aujourdhui_chiffre_appel').textContent).toBe('0élève');
});

test("the card names the other class whose call waits, and a new year's class that is missing", async () => {
  const { app, phone, backend, schoolClass } = await phoneWithClass();
  await app.service(dataConsent).recordDataConsent();
  const second = sampleSchool({ classes: { CE2: 2 }, random: seededRandom(2) });
  // The second school goes to the same account before the lists are loaded, so that `load` brings
  // both classes.
  keepSchool(backend.data, firstAccount(backend.data), second);
  await app.service(classHub).load();
  await app.service(activeClass).setActiveClass(schoolClass);
  render(appView(app, WelcomeScreen));
  // A tap on the waiting class does two things: it makes that class the active one and opens its
  // register.
  fireEvent.click(await screen.findByText('CE2 A : appel à faire'));
  await expect.poll(() => app.service(activeClass).activeClassNotifier.value?.name).toBe('CE2 A');
  await expect.poll(() => app.navigator.routes.value).toHaveLength(1); // the register of that class
  fireEvent.click(await screen.findByTestId('valider_appel_barre'));
  await screen.findByText(/^CE2 A : appel du .* validé/); // it will stand over the first one's call
  phone.back();
  // The clock still stands in the school year of the classes, so nothing is missing yet.
  expect(screen.queryByTestId('aujourdhui_nouvelle_annee')).toBeNull();
  // Replacing the clock tells nobody. `resume` makes the application look at the time again, and
  // then the year 2027-2028 is found to have no class.
  phone.clock.now = () => new Date('2027-09-14T08:00');
  phone.resume();
  await screen.findByText('Ajouter ma classe 2027-2028');
});
