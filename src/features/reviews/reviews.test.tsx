/*
 * Runs the application against a test backend whose clock is simulated, so that days pass at once.
 * `phoneOfAFewDays` brings a teacher to the first rating dialog, and both tests go on from there.
 * They compare what the screen tells with the review record that the backend holds.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { refusing, unreachable } from '../../../backend/http/trouble';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { SimulatedClock } from '../../platform/simulated/simulatedClock';
import { routes } from '../../routes';

/**
 * The hours add up: 1 away, then 71, make 72, when the backend does not invite yet; one more makes
 * 73, and opening the sheets shows the dialog.
 */
async function phoneOfAFewDays() {
  const clock = new SimulatedClock('2026-10-05T16:30:00Z');
  const backend = testBackend({ clock });
  const { app, phone, screen, tap } = await startApplication(backend);
  const openSheets = async () => {
    void app.navigator.open(routes.mySheets);
    await screen.findByRole('heading', { name: /^Mes fiches/ });
  };
  // Waits until no route is left before time moves, so that the next `openSheets` is a new
  // opening. Parts of a day are allowed: `1 / 24` is one hour.
  const leaveFor = async (days: number) => {
    phone.back();
    await expect.poll(() => app.navigator.routes.value).toEqual([]);
    await clock.advance(days * 24 * 3_600_000);
  };
  // Asks the backend directly, so the invitation can be checked without a dialog opening.
  const isAsked = async () => {
    const { proposer } = await app.requests.ask('GET', '/avis/invitation');
    return proposer;
  };
  const state = () => backend.data.reviews.all()[0];
  await openSheets();
  // The record appears some time after the sheets are seen; the clock must not move before it
  // exists.
  await expect.poll(state).toBeDefined();
  await leaveFor(1 / 24);
  expect(await isAsked()).toBe(false);
  await clock.advance(71 * 3_600_000);
  expect(await isAsked()).toBe(false); // the class may still be there
  await clock.advance(3_600_000);
  await openSheets();
  await screen.findByText('Votre avis compte');
  return { backend, phone, screen, openSheets, leaveFor, isAsked, tap, state };
}

test('a review is sent once it has a note; a failure keeps what was typed', async () => {
  const { backend, screen, tap, state } = await phoneOfAFewDays();
  expect((await screen.findByRole<HTMLButtonElement>('button', { name: 'Envoyer' })).dataset['unavailable']).toBe(
    'true',
  );
  await tap('4 étoiles');
  await screen.findByText('Très bien');
  fireEvent.change(screen.getByLabelText('Votre prénom (facultatif)'), { target: { value: ' Awa ' } });
  // Each trouble strikes once: the first sending finds no network, the second is refused, the
  // third goes through. Nothing is entered again between them, so the stored review proves that
  // the dialog kept it.
  backend.trouble.once(unreachable, 'POST /avis');
  await tap('Envoyer');
  await screen.findByText('Pas de connexion. Réessayez quand le réseau est revenu.');
  backend.trouble.once(refusing(400, 'X', 'Votre commentaire est trop long.'), 'POST /avis');
  await tap('Envoyer');
  await screen.findByText('Votre commentaire est trop long.');
  await tap('Envoyer');
  await screen.findByText('Merci pour votre note !');
  // "Awa" was typed with spaces around it, which are trimmed before sending.
  expect(state()?.review).toEqual({ note: 4, prenom: 'Awa', commentaire: '' });
});

test('who closes the dialog is asked again a month later, who refuses is not', async () => {
  const { phone, openSheets, leaveFor, isAsked, tap, state } = await phoneOfAFewDays();
  // Closing counts as `plus_tard` and renews `since`. The test waits for that change, else the
  // clock could move before the backend has the answer.
  const asked = state()!.since;
  phone.back();
  await expect.poll(() => state()!.since).not.toBe(asked);
  await leaveFor(29);
  expect(await isAsked()).toBe(false);
  // `leaveFor` starts by going back, so a page must be open first. The day that follows makes 30
  // in all, and the dialog returns.
  await openSheets();
  await leaveFor(1);
  await openSheets();
  await tap('Non merci');
  await expect.poll(() => state()!.refused).toBe(true);
  // Twice the time after which a postponed request came back.
  await leaveFor(60);
  expect(await isAsked()).toBe(false);
});
