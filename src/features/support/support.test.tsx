/*
 * Plays the support form against a test backend: a message that is corrected, sent and answered, a
 * form left during a sending, a phone that is refused, and the small rules on addresses and dates.
 * Network trouble is set for one request just before the sending that meets it. The first two
 * tests are one story each, where a step relies on the text, address or subject left by those
 * before it.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { answerLost, refusing, silent } from '../../../backend/http/trouble';
import { replyToSupportMessage } from '../../../backend/routes/support';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
import { homeNotices } from '../notifications';
import { isValidContactEmail } from './sendSupportMessage';
import { formatSupportDate } from './SupportMessageCard';

/**
 * Opens the form with a subject that does not exist, so that the fallback to AIDE is tried as
 * well. Fields are looked up anew at each use, because the tests close and reopen the form.
 */
async function openSupport() {
  const backend = testBackend();
  const { app, phone, screen } = await startApplication(backend);
  const open = () => void app.navigator.open(routes.support, { category: 'INCONNU' });
  const field = (name: string) => screen.findByTestId<HTMLInputElement>(`contact_${name}`);
  const type = async (name: string, value: string) => fireEvent.change(await field(name), { target: { value } });
  const send = async () => fireEvent.click(await field('envoyer'));
  open();
  return { backend, app, phone, screen, open, field, type, send };
}

test('a message is sent once it can be answered; the reply comes to the form and to the bell', async () => {
  const { backend, app, phone, screen, open, field, type, send } = await openSupport();
  // No dot after the @, so the address is refused; the message is too short as well, but the
  // address is checked first.
  await type('email', ' awa@ecole ');
  await type('message', '  Bonjour !  ');
  await send();
  await screen.findByText('Indiquez votre adresse e-mail : elle sert à vous répondre.');
  await type('email', ' awa@ecole.ci ');
  await send();
  await screen.findByText('Écrivez votre message (10 caractères au moins).');
  // Trimmed, this has exactly 10 characters, the least that is accepted; « Bonjour ! » has 9.
  await type('message', ' Bonjour !!\n');
  // The message reaches the backend and its answer is lost, so the form reports no connection. The
  // next sending repeats the same text, and there must still be one message.
  backend.trouble.once(answerLost, 'POST /support/messages');
  await send();
  await screen.findByText(/^Pas de connexion au serveur/);
  // The field keeps the text as typed, blanks and line break included; trimming concerns what is
  // sent.
  expect((await field('message')).value).toBe(' Bonjour !!\n');
  await send();
  await screen.findByText('Message envoyé.');

  const [message, ...others] = backend.data.supportMessages.all();
  expect(others, 'what had arrived does not arrive twice').toEqual([]);
  expect(message).toMatchObject({ email: 'awa@ecole.ci', record: { categorie: 'AIDE', texte: 'Bonjour !!' } });
  // The begun work was forgotten with the sending, so the address found here is the one remembered
  // from the message that arrived.
  open();
  await screen.findByText('En attente de réponse');
  expect((await field('email')).value).toBe('awa@ecole.ci');
  // The form is closed before the reply is added, since earlier messages are fetched when it
  // opens.
  phone.back();
  await expect.poll(() => app.navigator.routes.value).toEqual([]);
  replyToSupportMessage(backend.data, message!.record.id, 'Bonjour Awa.', phone.clock.now());
  open();
  await screen.findByText('Bonjour Awa.');
  await app.service(homeNotices).buildHomeNotices();
  expect(app.service(homeNotices).notices.value[0]).toMatchObject({ text: 'Bonjour Awa.', read: false });
});

// The first sending meets silence, the second an answer that comes late. In both the form is left
// before the end, and the text must come back on reopening until the message is known to have
// arrived.
test('whoever does not wait for a silent network finds the message again', async () => {
  const { backend, app, phone, screen, open, field, type, send } = await openSupport();
  await type('email', 'awa@ecole.ci');
  fireEvent.click(await field('sujet'));
  const other = await screen.findByRole('option', { name: 'Autre' });
  fireEvent.pointerDown(other);
  fireEvent.click(other);
  await waitFor(async () => expect((await field('sujet')).textContent).toContain('Autre'));
  await type('message', 'Ma fiche ne vient pas.');
  backend.trouble.once(silent, 'POST /support/messages');
  await send();
  await screen.findByText('Envoi…');
  // Leaving while a sending is under way asks nothing: the guard is off during that time.
  phone.back();
  await expect.poll(() => app.navigator.routes.value).toEqual([]);
  // The test clock brings the silent request to its end. The form is gone by then, so the failure
  // must be told outside it.
  await phone.clock.advance(15_000);
  await screen.findByText(/^Ce que vous aviez demandé n'a pas abouti/);
  open();
  expect([(await field('message')).value, (await field('email')).value]).toEqual([
    'Ma fiche ne vient pas.',
    'awa@ecole.ci',
  ]);
  expect((await field('sujet')).textContent).toContain('Autre');

  // left again, and opened before the answer comes: it is told as sent, and stands there no more
  let arrive = () => {};
  // Holds the request back until `arrive` is called, which gives time to leave the form and open
  // another one.
  backend.trouble.once(async (handle) => {
    await new Promise<void>((resolve) => (arrive = resolve));
    return handle();
  }, 'POST /support/messages');
  await send();
  await screen.findByText('Envoi…');
  phone.back();
  await expect.poll(() => app.navigator.routes.value).toEqual([]);
  open();
  expect((await field('message')).value).toBe('Ma fiche ne vient pas.');
  // The form now open did not send anything itself. It is emptied because it hears that a message
  // with its very text has arrived.
  arrive();
  await expect.poll(async () => (await field('message')).value).toBe('');

  await type('message', 'Le réseau manque ce soir.');
  phone.back(); // nothing is asked: the text stays
  await expect.poll(() => app.navigator.routes.value).toEqual([]);
  open();
  expect((await field('message')).value).toBe('Le réseau manque ce soir.');
  phone.back();
  await expect.poll(() => app.navigator.routes.value).toEqual([]);
  // The ordinary text is still kept at this point. The request named by `about` must show its
  // given message and not that one.
  void app.navigator.open(routes.support, { message: 'Je souhaite devenir parrain.', about: 'parrainage' });
  expect((await field('message')).value, 'another request').toBe('Je souhaite devenir parrain.');
});

test('a phone that the backend refuses can still write an ordinary e-mail', async () => {
  const { backend, phone, screen, type, send } = await openSupport();
  await type('email', 'awa@ecole.ci');
  await type('message', 'Je ne peux plus entrer.');
  // The refusal carries a code that begins with AUTH, which is what brings up the button for an
  // ordinary e-mail.
  backend.trouble.once(refusing(401, 'AUTH_REQUISE'), 'POST /support/messages');
  await send();
  fireEvent.click(await screen.findByText('Écrire avec ma messagerie'));
  await expect.poll(() => phone.openedLinks).toHaveLength(1);
  // What follows « body= » is still encoded, and is decoded before the text and the identity in
  // brackets are compared.
  const [, body] = phone.openedLinks[0]!.split('body=');
  expect(decodeURIComponent(body!)).toMatch(/^Je ne peux plus entrer\.\n\n\(.*ANDROID-.*\)$/); // by which the keeper finds it
});

test('addresses and dates', () => {
  // 64 + 1 + 186 + 3 makes 254 characters, the longest address accepted; one more letter makes 255
  // and is refused.
  const long = `${'a'.repeat(64)}@${'b'.repeat(186)}.ci`;
  expect(['a@b.ci', 'a@b.c', 'a b@c.ci', long, `${long}i`].map(isValidContactEmail)).toEqual([
    true,
    false,
    false,
    true,
    false,
  ]);
  // The expected text is taken from the function itself, as the hour shown depends on the time
  // zone of the machine. The pattern at the end therefore leaves the hour open and fixes the
  // minutes.
  const local = formatSupportDate('2026-03-01T08:05:00.000Z');
  expect([formatSupportDate('2026-03-01T08:05:00'), formatSupportDate(null), formatSupportDate('hier')]).toEqual([
    local,
    '',
    '',
  ]);
  expect(local).toMatch(/^01\/03\/26 à \d{1,2}\sh\s05$/);
});
