/*
 * Runs the training screens end to end in a rendered application, with a test backend and a
 * simulated phone behind it. `openTraining` starts the application on the training page and hands
 * out tap helpers that wait for what they touch. One test reads a whole course, answers its
 * questions from the same JSON files as `bank` reads, then goes offline; the other lets the clock
 * end a test. The steps of a test build on the screen that the step before has left, so their
 * order matters.
 */
import { fireEvent, within } from '@testing-library/react';
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { refusing } from '../../../backend/http/trouble';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';

interface BankQuestion {
  readonly enonce: string;
  readonly choix: readonly string[];
  readonly bonnes: readonly number[];
}
/**
 * The path is relative to the working directory, so the tests must run from the folder that holds
 * `assets`.
 */
const bank = (course: string) =>
  JSON.parse(readFileSync(`assets/data/formation/questions/${course}.json`, 'utf8')) as readonly BankQuestion[];
/**
 * Only U+00A0 becomes an ordinary space, so that texts typed here with plain spaces, such as '100
 * %', match what is shown.
 */
const plain = (text: string | null | undefined) => text?.replaceAll('\u00A0', ' ');

async function openTraining() {
  const backend = testBackend();
  const started = await startApplication(backend);
  const { screen } = started;
  const tap = async (id: string) => fireEvent.click(await screen.findByTestId(id));
  const tapNamed = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
  // Not awaited: the first tap of each test waits for its element anyway.
  void started.app.navigator.open(routes.training);
  return { ...started, backend, tap, tapNamed };
}

test('a course is read page by page up to its test, whose medal shows in the profile; offline it is read again', async () => {
  const { app, phone, screen, tap, tapNamed } = await openTraining();
  await tap('formation_module_enseigner-lecture');
  await tap('formation_commencer_lecture');
  // Eleven taps lead from page 1 to page 12.
  for (let page = 1; page < 12; page++) await tap('formation_page_suivante');
  await screen.findByText(/ · PAGE 12\/12$/);
  await tap('formation_page_test');
  await tap('formation_commencer_test');

  const questions = bank('enseigner-lecture');
  for (let number = 1; number <= 20; number++) {
    await screen.findByText(`QUESTION ${number} / 20`);
    // The question is recognised by its heading, so the test holds in whatever order the questions
    // are asked.
    const shown = screen.getAllByRole('heading', { level: 2 }).map(({ textContent }) => plain(textContent));
    const { bonnes } = questions.find(({ enonce }) => shown.includes(enonce))!;
    // `bonnes` holds the numbers that end the test ids of the right choices; a question with
    // several gets them all tapped.
    for (const choice of bonnes) await tap(`formation_choix_${choice}`);
    if (number < 20) await tap('formation_question_suivante');
  }
  await tap('formation_terminer_test');
  expect(plain((await screen.findByTestId('formation_pourcentage')).textContent)).toBe('100 %');
  screen.getByText(/Vous gagnez la médaille du passeur de mots\.$/);

  // From here the course opened above comes from the phone's copy, while `securite-ecole`, not
  // opened before, can only show the missing connection.
  phone.offline = true;
  await tapNamed('Retour au module');
  // The result has to be gone before the back key is pressed, or the key could act on the screen
  // that is being left.
  await expect.poll(() => screen.queryByTestId('formation_pourcentage')).toBeNull();
  phone.back();
  await screen.findByText(/les cours déjà ouverts se relisent/);
  expect(screen.getByTestId('formation_nb_medailles').textContent).toBe('1 / 4');
  await tap('formation_module_enseigner-lecture');
  await screen.findByText(/copie gardée sur ce téléphone/);
  phone.back();
  await tap('formation_module_securite-ecole');
  await screen.findByText(/^Pas de connexion Internet/);
  phone.back();
  phone.back();
  void app.navigator.open(routes.profile);
  within(await screen.findByTestId('medailles_formation')).getByRole('img', { name: 'médaille du passeur de mots' });
});

test('a timed test ends by itself, whatever is being asked; its correction leads back to the pages', async () => {
  const { backend, phone, screen, tap, tapNamed } = await openTraining();
  await tap('formation_module_securite-ecole');
  await tap('formation_passer_test');
  // The refusal is meant for one start only: the first attempt shows the backend's message, the
  // second one starts the clock.
  backend.trouble.once(refusing(403, undefined, 'Les tests sont fermés.'), 'POST /formation/test/debut');
  await tap('formation_commencer_test');
  expect((await screen.findByTestId('formation_erreur_test')).textContent).toBe('Les tests sont fermés.');
  await tapNamed('Recommencer le test');
  expect((await screen.findByTestId('formation_chrono')).textContent).toBe('15:00');

  phone.back();
  await tapNamed('Continuer le test');
  // Nineteen taps reach question 20 without a single answer, hence the 20 unanswered questions in
  // the dialog.
  for (let number = 1; number < 20; number++) await tap('formation_question_suivante');
  await tap('formation_terminer_test');
  await screen.findByText(/^20 questions n'ont pas de réponse/);
  // 900,000 ms are the 15:00 on the clock. The dialog is still open, and the end of the test must
  // close it too.
  await phone.clock.advance(900_000);
  await screen.findByText(/^Pas encore la médaille/);
  await expect.poll(() => screen.queryByRole('dialog')).toBeNull();

  fireEvent.click((await screen.findAllByRole('button', { name: /^À revoir/ }))[0]!);
  await screen.findByText(/ · PAGE \d+\/12$/);
  phone.back();
  await tap('formation_refaire_test');
  await screen.findByText('QUESTION 1 / 20');
  phone.back();
  await tapNamed('Quitter');
  await screen.findByTestId('formation_commencer_lecture');
});
