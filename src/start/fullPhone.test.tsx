/*
 * Takes one banner through both reasons for it and checks that its text names just those that hold
 * at each step.
 */
import { expect, test } from 'vitest';
import { startApplication } from '../../testing/startApplication';
import { testBackend } from '../../testing/testBackend';
import { watchRoom } from './fullPhone';

test('one banner says what a phone has no room for, as long as it has none', async () => {
  const { app, phone, screen } = await startApplication(testBackend());
  app.api.missing.note('magasin');
  watchRoom(app);
  // The watch has already begun to fetch the banner's code, so it must look again once that code
  // has come.
  app.api.missing.found('magasin'); // the store opens before the banner is there
  const data = "La mémoire du téléphone est pleine : classes et notes ont besoin d'Internet.";
  const application =
    "L'application n'est pas encore sur ce téléphone et ne s'ouvre pas sans Internet : il lui faut 14 Mo libres.";
  // `\s` also matches no-break spaces, so the text can be compared with plain ones.
  const shown = () => screen.queryByTestId('bandeau_telephone_plein')?.textContent.replace(/\s/g, ' ');
  const advice = "Libérez de l'espace (photos, vidéos, WhatsApp).";
  await import('./FullPhoneBanner');
  await Promise.resolve();
  expect(shown()).toBeUndefined();
  phone.lackRoom({ what: 'application', bytes: 14_000_000 });
  await expect.poll(shown).toBe(`${application} ${advice}`);
  app.api.missing.note('registre');
  await expect.poll(shown).toBe(`${data} ${application} ${advice}`);
  // Of the two kinds only `application` counts: `next` replaces it, so its sentence goes and the
  // one on data stays.
  phone.lackRoom({ what: 'next', bytes: 14_000_000 });
  await expect.poll(shown).toBe(`${data} ${advice}`);
  app.api.missing.found('registre');
  await expect.poll(shown).toBeUndefined();
});
