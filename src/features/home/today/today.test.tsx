import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../../testing/library';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { appView } from '../../../app';
import { dataConsent } from '../../conditions';
import { activeClass, classHub } from '../../schools';
import { WelcomeScreen } from '../WelcomeScreen';

test('once the call is taken, the card of the day tells it', async () => {
  const { app, phone, schoolClass } = await phoneWithClass();
  await app.service(dataConsent).accept();
  await app.service(activeClass).save(schoolClass);
  render(appView(app, WelcomeScreen));
  await app.service(classHub).load();
  const figure = () => screen.getByTestId('aujourdhui_chiffre_appel').textContent;
  await expect.poll(figure).toBe('3élèves · appel à faire');
  fireEvent.click(screen.getByRole('button', { name: "Faire l'appel" }));
  fireEvent.click(await screen.findByTestId('valider_appel_barre'));
  await screen.findByTestId('appel_valide');
  phone.back();
  await expect.poll(figure).toBe('✓ 3élèves · appel fait');
  screen.getByRole('button', { name: 'Appel fait' });
});
