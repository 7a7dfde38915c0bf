/*
 * Starts with an impossible date, then checks that the banner goes once the date is right.
 */
import { expect, test } from 'vitest';
import { showInApplication } from '../../testing/showInApplication';
import { watchPhoneDate } from './phoneDate';

test('a phone that began again years ago says so, until its date is put right', async () => {
  const { navigator, phone, screen } = showInApplication(<p>Accueil</p>);
  const { today } = phone.clock;
  phone.clock.today = () => '2015-01-01';
  await watchPhoneDate({ navigator, platform: phone });
  await screen.findByText(/^La date de ce téléphone est fausse : jeudi 1er janvier 2015\./);

  phone.clock.today = today;
  // The clock announces no change: the date is looked at again when the phone resumes.
  phone.resume();
  await expect.poll(() => navigator.banners.value).toEqual([]);
});
