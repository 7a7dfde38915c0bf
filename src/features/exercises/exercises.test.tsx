/*
 * Runs the exercise bank through the whole application against the test backend: choosing a
 * lesson, reading and renewing exercises, exporting them, and meeting refusals or failures.
 * `start` opens the bank for a class of a given level and returns helpers that wait for the screen
 * to settle. Tests make single requests fail or wait through `backend.trouble`, and check what was
 * sent through `asked`.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { answering, page } from '../../../backend/http/trouble';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import type { Level } from '../../core/levels';
import { routes } from '../../routes';
import { activeClass } from '../schools';

/**
 * Starts the application with an active class of this level and opens the exercise bank. The
 * backend answers as usual; bank requests are recorded on the way, in the order they were sent.
 */
async function start(level: Level) {
  const backend = testBackend();
  const asked: Record<string, any>[] = [];
  const started = await startApplication({
    async fetch(request) {
      // The body can be read only once, so a clone is read here and the request goes on to the
      // backend intact. The export address ends differently and is not recorded.
      if (request.url.endsWith('/exercices/banque')) asked.push(await request.clone().json());
      return backend.fetch(request);
    },
  });
  const { app, screen } = started;
  await screen.findByText(/^Aucune école enregistrée/); // which leaves no class active
  const place = { schoolId: 'ECO-1', classId: 'CLS-1', schoolName: 'EPP', schoolYear: '2026-2027' };
  // Done before the bank is opened, so that the screen finds the class and its level from the
  // start.
  await app.service(activeClass).setActiveClass({ ...place, name: `${level} A`, level });
  void app.navigator.open(routes.exerciseBank);
  // Opens a field, picks the option and waits until the field shows it. The same name may stand
  // elsewhere on the page, so only a text inside an option or radio counts, and the last one is
  // taken.
  const choose = async (field: string, name: string) => {
    fireEvent.click(await screen.findByTestId(field));
    const option = await waitFor(() =>
      screen.getAllByText(name).findLast((each) => each.closest('[role=option], [role=radio]'))!,
    );
    fireEvent.pointerDown(option);
    fireEvent.click(option);
    await waitFor(() => expect(screen.getByTestId(field).textContent).toBe(name));
  };
  /** Nothing can be tapped while the last thing is still being done. */
  const tap = async (name: string) => {
    // Looked up again at each call, so the check and the click see the button as it is now rather
    // than an element that a render has replaced.
    const button = () => screen.getByText(name).closest('button')!;
    await waitFor(() => expect(button().disabled).toBe(false));
    fireEvent.click(button());
  };
  return { ...started, backend, asked, choose, tap };
}

// Follows one lesson through three rounds of exercises, then a failed, a successful and a late
// export.
test('from a level to the exercises of a lesson, others after them, and their sheet', async () => {
  const { app, phone, screen, choose, tap, asked, backend } = await start('CM1');
  fireEvent.click(await screen.findByText('Mathématiques'));
  await choose('lecon_exercices', 'Les formules de périmètre');
  fireEvent.click(screen.getByTestId('afficher_exercices'));
  await screen.findByText(/5 exercices affichés sur/);
  // Read from the page, so the test does not fix how many exercises the bank holds. It does need
  // more than 5 and at most 10 of them, for the second round to show the whole rest.
  const available = Number(/sur (\d+) dans/.exec(screen.getByText(/5 exercices affichés sur/).textContent!)![1]);
  const first = screen.getByTestId('exercice_1').textContent;
  await tap('Voir les corrigés');
  await waitFor(() => expect(screen.getAllByText('Masquer le corrigé')).toHaveLength(5));

  await tap('Autres exercices');
  // With 8 available, for instance, 5 were seen and the second round shows the other 3.
  await screen.findByText(new RegExp(`${available - 5} exercices? affichés? sur`));
  // Answers were all open before; the new exercises must come with theirs hidden.
  expect(screen.queryByText('Masquer le corrigé')).toBeNull();
  expect(screen.getByTestId('exercice_1').textContent).not.toBe(first);
  // The first request is round 0 with nothing seen, the second is round 1 and names the 5
  // exercises already shown.
  expect(asked.map(({ graine, deja_vus }) => [graine, deja_vus.length])).toEqual([
    [0, 0],
    [1, 5],
  ]);
  await tap('Autres exercices');
  await screen.findByText(/5 exercices affichés sur/);
  // Everything has been seen by now, so the list starts again empty while the round goes on
  // counting. The bank can then give exercises a second time.
  expect(asked[2]).toMatchObject({ graine: 2, deja_vus: [] });

  // Exports fail from here until `whole` is called. The same button must work again afterwards,
  // which shows that a failure does not leave it disabled.
  const whole = backend.trouble.begin(page(500), 'POST /exercices/banque/export');
  await tap('Word');
  await screen.findByText('Téléchargement impossible. Réessayez.');
  whole();
  await tap('Word');
  await waitFor(() => expect(phone.opened[0]?.name).toMatch(/^Exercices_CM1_\p{L}.*\.docx$/u));

  // what comes once the teacher does something else is kept, and opens over nothing
  let answer = () => {};
  // Holds the PDF export back until `answer` is called, which leaves time to go away from the
  // results first.
  const awaited = new Promise<void>((resolve) => (answer = resolve));
  backend.trouble.once((handle) => awaited.then(handle), 'POST /exercices/banque/export');
  await tap('PDF');
  phone.back();
  await waitFor(() => expect(app.navigator.routes.value).toHaveLength(1));
  await phone.clock.advance(5000); // the message before is gone
  answer();
  await screen.findByText(/Exercices_CM1.*est prêt/);
  // Still only the Word file from before: the late PDF is announced but not opened.
  expect(phone.opened).toHaveLength(1);
});

test('exercises on squared paper show their figures, each another one', async () => {
  const { screen, choose } = await start('CM1');
  fireEvent.click(await screen.findByText('Mathématiques'));
  await choose('lecon_exercices', 'Construire une figure symétrique');
  fireEvent.click(screen.getByTestId('afficher_exercices'));
  const figures = await screen.findAllByRole('img', { name: 'figure sur quadrillage' });
  expect(figures.length).toBeGreaterThan(1);
  // A set drops equal drawings, so its size matches the count only if no two figures are the same.
  expect(new Set(figures.map(({ innerHTML }) => innerHTML)).size).toBe(figures.length);
  expect(screen.queryByText(/figure dans le Word/)).toBeNull();
});

test('a lesson without exercises leads to its neighbours; a refusal is told as it came', async () => {
  const { screen, choose, backend } = await start('CM1');
  fireEvent.click(await screen.findByText('Mathématiques'));
  // Goes on to a second search from a neighbour's button, which must change the chosen lesson as
  // well as ask for it.
  await choose('lecon_exercices', 'Les quadrilatères et leurs propriétés');
  // whatever the bank has for this lesson by now
  const voisines = [{ intitule: 'Le million et la classe des millions', nombre: 5 }];
  // A WARNING with data is what gives neighbours; the ERROR further down has only its message,
  // which must appear word for word.
  const none = () => Response.json({ status: 'WARNING', message: 'Aucun exercice.', data: { voisines } });
  backend.trouble.once(answering(none), 'POST /exercices/banque');
  fireEvent.click(screen.getByTestId('afficher_exercices'));
  await screen.findByText('Leçons voisines qui ont des exercices :');
  const refusal = () => Response.json({ status: 'ERROR', message: 'La banque est fermée ce soir.' });
  backend.trouble.once(answering(refusal), 'POST /exercices/banque');
  fireEvent.click(screen.getByText('Le million et la classe des millions').closest('button')!);
  expect(await screen.findByText('La banque est fermée ce soir.')).toBeTruthy();
  // The neighbour stays chosen although its search was refused.
  expect(screen.getByTestId('lecon_exercices').textContent).toBe('Le million et la classe des millions');
});

// Goes down to a sub-subject first, so that there is a lower choice to lose when the discipline
// changes.
test('another discipline ends the choices below; what the backend could not tell is asked for again', async () => {
  const { screen, choose, backend } = await start('CE2');
  fireEvent.click(await screen.findByText('Français'));
  fireEvent.click(await screen.findByText('Dispositif PNAPAS'));
  await choose('sous_matiere_exercices', 'Lecture');
  await screen.findByTestId('lecon_exercices');
  // Lesson lists fail from here on, so the change to Histoire ends in a failure with a retry
  // button.
  const whole = backend.trouble.begin(page(), 'GET /positions');
  fireEvent.click(screen.getByText('Histoire'));
  const retry = await screen.findByText('Réessayer');
  // The sub-subject belonged to Français; it must be gone even though the new list has not loaded.
  expect(screen.queryByTestId('sous_matiere_exercices')).toBeNull();
  whole();
  fireEvent.click(retry);
  expect(await screen.findByTestId('lecon_exercices')).toBeTruthy();
});
