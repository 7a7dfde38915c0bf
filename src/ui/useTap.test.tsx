/*
 * Follows a tapped button through work that is pending, slow or failing, inside a simulated
 * application. The tests hold the `resolve` or `reject` of a promise, so that they decide when the
 * work ends. Time passes only as far as `phone.clock.advance` moves it for the waits on the
 * phone's clock.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { showInApplication } from '../../testing/showInApplication';
import { RuleError } from '../core/errors';
import { useRoute } from './navigator';
import { TextButton } from './TextButton';

test('a tap waits for the one before; its failure is told, and it can be tried again', async () => {
  // One `reject` for each time the work began: the length counts the taps that were let through.
  const attempts: ((reason: Error) => void)[] = [];
  const save = () => new Promise((_, reject) => attempts.push(reject));
  const { screen } = showInApplication(<TextButton label="Enregistrer" onTap={save} />);
  const tap = () => fireEvent.click(screen.getByText('Enregistrer'));
  tap();
  tap();
  expect(attempts).toHaveLength(1);
  attempts[0]!(new RuleError('Donnez un nom à la classe.'));
  await screen.findByText('Donnez un nom à la classe.');
  // The failure is told before the button is freed, so the tap is repeated until it counts. The
  // second attempt then stays pending, and further taps can't add a third.
  await waitFor(() => {
    tap();
    expect(attempts).toHaveLength(2);
  });
});

test('work that takes long shows on what was tapped, but not below what it has opened', async () => {
  let end = () => {};
  const work = new Promise<void>((over) => (end = over));
  const save = async () => {
    await navigator.show(<Question />);
    await work;
  };
  const { screen, phone, navigator } = showInApplication(<TextButton label="Enregistrer" onTap={() => save()} />);
  const shown = () => screen.getByText('Enregistrer').hasAttribute('data-working');
  fireEvent.click(screen.getByText('Enregistrer'));
  // The sign is due after 300 ms, but the question on top has stopped that timer.
  await phone.clock.advance(400);
  expect(shown()).toBe(false);
  fireEvent.click(await screen.findByText('Oui'));
  await waitFor(() => expect(navigator.top).toBe(0));
  // The 300 ms begin anew once the question is closed, so 400 are enough.
  await phone.clock.advance(400);
  expect(shown()).toBe(true);
  phone.hide(); // in the camera, say
  // The message is due 4700 ms after the sign. It falls due while the phone is hidden, so it is
  // put off by another 4700 ms instead of being shown.
  await phone.clock.advance(5000);
  expect(screen.queryByText(/^Toujours en cours/)).toBeNull();
  phone.resume();
  await phone.clock.advance(5000);
  await screen.findByText(/^Toujours en cours/);
  end();
  await waitFor(() => expect(shown()).toBe(false));
});

test('who leaves before the work is over learns how it went', async () => {
  let fail: (reason: Error) => void = () => {};
  const work = new Promise((_, reject) => (fail = reject));
  const { screen, navigator } = showInApplication(null);
  void navigator.show(<TextButton label="Envoyer" onTap={() => work} />);
  fireEvent.click(await screen.findByText('Envoyer'));
  await navigator.back();
  // The button must be gone before the work fails, or the failure could still be told as that of
  // an open screen.
  await waitFor(() => expect(screen.queryByText('Envoyer')).toBeNull());
  fail(new RuleError('Donnez un nom à la classe.'));
  // The first sentence is put before the reason because the screen it belongs to is closed.
  await screen.findByText("Ce que vous aviez demandé n'a pas abouti. Donnez un nom à la classe.");
});

test('what « Annuler » fails at is told also once its screen is closed', async () => {
  const { screen, navigator } = showInApplication(null);
  void navigator.show(<Removal />);
  fireEvent.click(await screen.findByText('Retirer'));
  await navigator.back();
  await waitFor(() => expect(screen.queryByText('Retirer')).toBeNull());
  // Runs `run` of the message, which has outlived the screen that showed it.
  await navigator.messages.act();
  await screen.findByText(/Pas de connexion\.$/);
  expect(screen.queryByText(/^Annulé/)).toBeNull();
});

/**
 * Its `showFailure` belongs to its own route, which the test closes before « Annuler » calls it.
 */
function Removal() {
  const { showTimedMessage, showFailure } = useRoute();
  const run = async () => showFailure('Pas de connexion.');
  return <TextButton label="Retirer" onTap={() => showTimedMessage('Retiré.', { label: 'Annuler', run })} />;
}

function Question() {
  const { close } = useRoute();
  return <TextButton label="Oui" onTap={() => close()} />;
}
