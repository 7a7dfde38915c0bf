/*
 * Plays a teacher's way through the subject proposals: choosing lessons, composing, changing,
 * printing and coming back later. Each test starts an application of its own on a simulated phone
 * with a test backend; a restart is played by a second start with the storage and backend of the
 * first. Delays and failures are set through backend.trouble, and time passes by advancing
 * phone.clock, so the order of these calls and the taps is part of what is tested.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { forLevel } from '../../../testing/forLevel';
import { page, silent } from '../../../backend/http/trouble';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import type { Level } from '../../core/levels';
import { myDocuments } from '../../documents/myDocuments';
import type { PhoneStorage } from '../../platform/simulated/simulatedPhone';
import { routes } from '../../routes';

async function start(level: Level = 'CE1', storage?: PhoneStorage, backend = testBackend()) {
  const started = await startApplication(backend, { ...(storage && { storage }) });
  // Not awaited: the tests wait for what appears on the screen instead.
  void started.app.navigator.open(routes.subjectProposals, forLevel(level));
  const { screen } = started;
  /** Nothing can be tapped while the last thing is still being done. */
  const tap = async (name: string) => {
    // Looked up again at each call, as a redraw may have replaced the button. getByText throws
    // while the name is missing, and waitFor then retries, so tap also waits for a button that is
    // yet to appear.
    const button = () => screen.getByText(name).closest('button')!;
    await waitFor(() => expect(button().disabled).toBe(false));
    fireEvent.click(button());
  };
  return { ...started, backend, tap };
}

// The longest way through: selection, changes, a print that is given up, a second one, and the
// files afterwards.
test('a test is composed, changed and printed; its files lie in « Mes documents »', async () => {
  const { app, phone, screen, tap, backend } = await start();
  fireEvent.click(await screen.findByTestId('rubrique_Mathématiques'));
  fireEvent.click(await screen.findByText('Depuis la rentrée'));
  fireEvent.click(await screen.findByText("S10 · L'addition avec retenue de nombres à trois chiffres"));
  await app.navigator.back();
  await screen.findByText('1 sélectionnée sur 64');
  // what is still to be taught is never taken with all else
  fireEvent.click(await screen.findByTestId('rubrique_Mathématiques'));
  // Adds the 8 lessons due so far and keeps the later one that was chosen by hand: 8 + 1 = 9.
  fireEvent.click(await screen.findByText('Tout sélectionner'));
  await app.navigator.back();
  await screen.findByText('9 sélectionnées sur 64');
  fireEvent.click(await screen.findByTestId('rubrique_Mathématiques'));
  // Clears the selection, so that the next tap leaves the S10 lesson as the one chosen.
  fireEvent.click(await screen.findByText('Tout désélectionner'));
  fireEvent.click(await screen.findByText("S10 · L'addition avec retenue de nombres à trois chiffres"));
  await app.navigator.back();

  await tap('Générer le sujet');
  // This same element is typed into again after the abandoned print, so the editor must stay
  // mounted all the while.
  const field = await screen.findByDisplayValue<HTMLInputElement>('Mathématiques');
  fireEvent.change(field, { target: { value: 'Calcul' } });
  fireEvent.click(screen.getAllByText('Ajouter une question')[0]!);
  await screen.findByText('Question ajoutée.');
  fireEvent.click(screen.getByTestId('annuler_modification'));
  // « Annuler » in the message would now take back the title
  await waitFor(() => expect(screen.queryByText('Question ajoutée.')).toBeNull());
  // One step was undone, the added question; the title typed before it stays.
  expect(screen.getByDisplayValue('Calcul')).toBeTruthy();

  // the network is silent: the teacher goes on changing it
  backend.trouble.once(silent, 'POST /sujets/rendre');
  fireEvent.click(screen.getByTestId('imprimer_sujet'));
  await screen.findByText('Impression en cours…');
  // The way out of the waiting is looked for once five seconds have passed on the simulated clock.
  await phone.clock.advance(5000);
  fireEvent.click(await screen.findByText('Ne plus attendre'));
  fireEvent.change(field, { target: { value: 'Opérations' } });
  await tap('Imprimer le sujet');
  // The title typed last is the one printed: the second try sends the document as it is then, not
  // that of the first.
  await screen.findByText('Opérations : noté sur 30');
  // Asks the service anew at each try, as the files may arrive after the result is shown. Sorting
  // puts .docx before .pdf, whichever was stored first.
  const documents = async () => (await app.service(myDocuments).listMyDocuments()).map(({ fichier }) => fichier);
  await waitFor(async () =>
    expect((await documents()).toSorted()).toEqual([
      expect.stringMatching(/^Sujet_CE1_Opérations_.*\.docx$/),
      expect.stringMatching(/^Sujet_CE1_Opérations_.*\.pdf$/),
    ]),
  );

  // whoever went back before opening it has it all the same, without a network too
  phone.back();
  // Waits until every screen is closed, so that the next opening is a real one.
  await expect.poll(() => app.navigator.routes.value).toEqual([]);
  // From here on every download fails, so the PDF that opens has to come from the phone.
  backend.trouble.begin(page(500), 'GET /sujets/fichier');
  void app.navigator.open(routes.subjectProposals, forLevel('CE1'));
  await tap('Ouvrir le PDF');
  await waitFor(() => expect(phone.opened).toHaveLength(1));
  // Still two: opening the PDF stored no further copy.
  expect(await documents()).toHaveLength(2);

  await tap('Modifier le sujet');
  fireEvent.change(await screen.findByDisplayValue('Opérations'), { target: { value: 'Calcul' } });
  await app.navigator.back();
  await screen.findByText("Il n'est pas encore imprimé. Il reste ici, avec vos modifications.");
});

// Two ways of losing the screen: first a restart on the same storage, then going back until no
// route is left.
test('a test that was begun is there again: after the phone ended the application, and after going back', async () => {
  const ended = await start();
  fireEvent.click(await ended.screen.findByTestId('rubrique_Mathématiques'));
  fireEvent.click(await ended.screen.findByText('Tout sélectionner'));
  await ended.app.navigator.back();
  // Read from the screen and not fixed, so the restart is compared with whatever was selected
  // before.
  const chosen = (await ended.screen.findByText(/sélectionnées? sur 64/)).textContent;
  await ended.tap('Générer le sujet');
  const title = await ended.screen.findByLabelText("Titre de l'épreuve");
  fireEvent.change(title, { target: { value: 'Dictée du lundi' } });
  // Gives the typed title half a second of simulated time to reach the storage that the second
  // start reads.
  await ended.phone.clock.advance(500);

  const { app, phone, screen, tap } = await start('CE1', ended.phone.storage, ended.backend);
  await screen.findByText(chosen!);
  await tap('Modifier le sujet');
  await screen.findByDisplayValue('Dictée du lundi');
  phone.back();
  await screen.findByText("Il n'est pas encore imprimé. Il reste ici, avec vos modifications.");
  phone.back();
  await expect.poll(() => app.navigator.routes.value).toEqual([]);
  void app.navigator.open(routes.subjectProposals, forLevel('CE1'));
  await tap('Modifier le sujet');
  await screen.findByDisplayValue('Dictée du lundi');
});

test('a new draw can be taken back, also after going back', async () => {
  const { phone, screen, tap } = await start();
  await screen.findByTestId('rubrique_Mathématiques');
  await tap('Générer le sujet');
  fireEvent.change(await screen.findByLabelText("Titre de l'épreuve"), { target: { value: 'Dictée du lundi' } });
  phone.back();
  await screen.findByText("Il n'est pas encore imprimé. Il reste ici, avec vos modifications.");
  await tap('Générer le sujet');
  // An unprinted subject is there, so composing asks first; the draw follows this answer.
  fireEvent.click(await screen.findByRole('button', { name: 'Nouveau tirage' }));
  await screen.findByText('Ce sujet remplace le précédent.');
  // Nothing was changed since the draw, so the editor gets replaced again when it is reopened, and
  // its message with the undo comes back.
  phone.back();
  await tap('Modifier le sujet');
  await screen.findByText('Ce sujet remplace le précédent.');
  fireEvent.click(screen.getByRole('button', { name: 'Annuler' }));
  expect(await screen.findByDisplayValue('Dictée du lundi')).toBeTruthy();
});

test('a composition that is being written stays beside a dictation that is drawn, printed and changed', async () => {
  const ended = await start();
  await ended.screen.findByTestId('rubrique_Mathématiques');
  fireEvent.click(ended.screen.getByTestId('composition_du_mois'));
  fireEvent.click(await ended.screen.findByText('Dixième composition mensuelle'));
  // Takes the application as an argument, since a title is typed once into the composition and
  // once into the dictation. The first title field is enough, even if a subject shows several.
  const typeTitle = async ({ screen }: typeof ended, value: string) =>
    fireEvent.change((await screen.findAllByLabelText("Titre de l'épreuve"))[0]!, { target: { value } });
  await typeTitle(ended, 'Ma composition');
  ended.phone.back();
  await ended.tap('Générer le sujet');
  fireEvent.click(await ended.screen.findByRole('button', { name: 'Nouveau tirage' }));
  fireEvent.click(await ended.screen.findByTestId('imprimer_sujet'));
  await ended.screen.findByText('Sujet prêt · CE1');
  await ended.tap('Modifier le sujet');
  await typeTitle(ended, 'Dictée du lundi');
  await ended.phone.clock.advance(500);

  // Both subjects must have survived the restart. Resuming the previous one makes the current one
  // the previous, so the first tap leads to « Ma composition » and the second back to « Dictée du
  // lundi ».
  const { phone, screen, tap } = await start('CE1', ended.phone.storage, ended.backend);
  await tap('Reprendre le sujet précédent');
  await screen.findByDisplayValue('Ma composition');
  phone.back();
  await tap('Reprendre le sujet précédent');
  expect(await screen.findByDisplayValue('Dictée du lundi')).toBeTruthy();
});

test('the second test of the year begins with the last weeks, and lets go of the lessons of the first', async () => {
  const { app, phone, screen } = await start();
  const selectAll = async () => {
    fireEvent.click(await screen.findByTestId('rubrique_Mathématiques'));
    fireEvent.click(await screen.findByText('Tout sélectionner'));
    await app.navigator.back();
  };
  await selectAll();
  await screen.findByText('8 leçons sélectionnées.');
  await app.navigator.back();
  // 56 days in milliseconds, which is 8 weeks: enough for 8 more lessons to be due.
  await phone.clock.advance(56 * 24 * 3_600_000);

  void app.navigator.open(routes.subjectProposals, forLevel('CE1'));
  // The 8 lessons of the first visit are selected along with the 8 new ones, which gives the 16
  // below.
  await selectAll();
  await screen.findByText("16 leçons sélectionnées, dont 8 d'avant la semaine 8.");
  fireEvent.click(screen.getByText('Retirer 8 anciennes leçons'));
  await screen.findByText('8 leçons sélectionnées.');
  // Taking back the removal brings the old lessons into the selection again, 8 + 8.
  fireEvent.click(screen.getByRole('button', { name: 'Annuler' }));
  expect(await screen.findByText("16 leçons sélectionnées, dont 8 d'avant la semaine 8.")).toBeTruthy();
});

test('a test that was composed after its teacher went elsewhere waits for the next opening', async () => {
  const { app, phone, screen, tap, backend } = await start();
  await screen.findByTestId('rubrique_Mathématiques');
  let answer = () => {};
  // A promise runs its function at once, so answer already is resolve when the handler below waits
  // for it.
  const awaited = new Promise<void>((resolve) => (answer = resolve));
  // Holds this one request until answer() is called and then lets the backend handle it as usual.
  backend.trouble.once((handle) => awaited.then(handle), 'POST /sujets/composer');
  await tap('Générer le sujet');
  await screen.findByText('Composition en cours…');
  phone.back();
  await expect.poll(() => app.navigator.routes.value).toEqual([]);
  answer();
  await screen.findByText(/^Votre sujet est composé/);
  void app.navigator.open(routes.subjectProposals, forLevel('CE1'));
  expect(await screen.findByText('Modifier le sujet')).toBeTruthy();

  // or for the screen that was opened again meanwhile; the question is answered inside a discipline
  fireEvent.click(await screen.findByTestId('rubrique_Mathématiques'));
  await tap('Générer le sujet');
  let next = () => {};
  const late = new Promise<void>((resolve) => (next = resolve));
  backend.trouble.once((handle) => late.then(handle), 'POST /sujets/composer');
  fireEvent.click(await screen.findByRole('button', { name: 'Nouveau tirage' }));
  await screen.findByText('Composition en cours…');
  phone.back();
  await expect.poll(() => app.navigator.routes.value).toEqual([]);
  // Reopened while the request still hangs: the new screen has to show it as running and receive
  // its result.
  void app.navigator.open(routes.subjectProposals, forLevel('CE1'));
  await screen.findByText('Composition en cours…');
  next();
  await screen.findByText('Modifier le sujet');
});

test('a backend that composes no subjects to change gives one as files', async () => {
  const { screen, tap, backend } = await start();
  await screen.findByText('Ajoutée automatiquement, sans leçon à sélectionner.');
  // The 404 stands for a backend without this request, and the result then comes from the request
  // for files.
  backend.trouble.begin(page(404), 'POST /sujets/composer');
  await tap('Générer le sujet');
  await screen.findByText('Sujet prêt · CE1');
  // Checked after the result is on the screen, as an absence would also be found while it is still
  // loading.
  expect(screen.queryByText('Modifier le sujet')).toBeNull();
  backend.trouble.begin(page(404), 'POST /sujets/composition-mensuelle');
  fireEvent.click(screen.getByTestId('composition_du_mois'));
  fireEvent.click(await screen.findByText('Dixième composition mensuelle'));
  await screen.findByText(/^Les compositions du mois ne sont pas encore disponibles/);
});

test('without the list of lessons nothing can be composed, until it is asked for again', async () => {
  const backend = testBackend();
  const { app, screen } = await startApplication(backend);
  // begin gives back the function that ends the trouble. It is called before the retry is tapped,
  // so the second request succeeds.
  const answers = backend.trouble.begin(page(), 'GET /sujets/lecons');
  void app.navigator.open(routes.subjectProposals, forLevel('CP1'));
  const retry = await screen.findByText('Réessayer');
  answers();
  fireEvent.click(retry);
  expect(await screen.findByTestId('rubrique_Lecture')).toBeTruthy();
});

// The level GS gets an explanation in place of the lesson list.
test('a kindergarten class has no tests', async () => {
  const { screen } = await start('GS');
  expect(
    await screen.findByText(/^La proposition de sujets concerne .* La classe .*GS.* n'en fait pas partie/),
  ).toBeTruthy();
});
