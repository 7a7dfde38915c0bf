/*
 * Runs the form that prepares a sheet inside the whole application, with a simulated backend and
 * phone whose clock and connection the tests control. The cases follow a teacher from a lesson of
 * the programme to the result and back, through an account that is open on another phone, to the
 * choice of a class for remediation and to lessons of the timetable. Sheets, preferences and the
 * clock carry over from step to step within a test, so the order of the taps matters. `screen`
 * comes from the started application, while `whole` searches the entire document, dialogs
 * included.
 */
import { fireEvent, screen as whole, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { openWithClass } from '../../../testing/openWithClass';
import { secondPhone } from '../../../testing/secondPhone';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { seededRandom } from '../../platform/simulated/seededRandom';
import { routes } from '../../routes';
import type { LessonReference } from '../programme';
import { classHub } from '../schools';
import { sheetCopies } from '../sheetCopies';
import { readClassTimetable } from '../timetable';
import { openPnapasForLesson } from './form/openPnapasForLesson';

const lesson: LessonReference = {
  ...{ level: 'CM1', discipline: 'EDHC', lesson: "L'enregistrement des naissances" },
  ...{ week: 4, references: [] },
};

test('from a lesson of the programme to its sheet: what is missing is told, and the conditions are accepted once', async () => {
  const backend = testBackend();
  const { app, phone, screen } = await startApplication(backend);
  await app.service(classHub).load();
  keepSchool(backend.data, firstAccount(backend.data), sampleSchool({ classes: { CM1: 1 } }));
  // Loaded once more, since the school was put into the backend's data behind the application's
  // back.
  await app.service(classHub).load();
  // The exported sheet can't be had here, and « Résultat » has to open all the same.
  vi.spyOn(app.service(sheetCopies), 'exported').mockRejectedValue(new Error('not here'));
  void app.navigator.open(routes.sheetPreparation, { lesson });

  await screen.findByText(/Vérifiez les choix et complétez les champs restants/);
  // Several buttons in the document may match; the last one is tapped.
  const tap = async (name: string | RegExp) => fireEvent.click((await whole.findAllByRole('button', { name })).at(-1)!);
  await tap('Générer la fiche');
  // Generating without a session makes no sheet: the focus goes to the field that is still to be
  // filled in.
  expect(document.activeElement!.getAttribute('aria-label')).toBe('Séance : Choisir une séance');
  await phone.clock.advance(4000); // the message has gone
  await tap('Séance : Choisir une séance');
  // The dot stands for any one character, so a no-break space between the word and the number fits
  // too.
  fireEvent.click(await whole.findByRole('radio', { name: /Séance.1\/2/ }));
  await whole.findByRole('button', { name: /^Date : 05\/10\/2026/ }); // the next day with this lesson

  await tap('Générer la fiche');
  const conditions = within(await whole.findByRole('dialog', { name: 'Avant de générer votre première fiche' }));
  const accept = conditions.getByRole('button', { name: "J'accepte et je continue" });
  // Tapped before the box is ticked, the button only asks for it; the same button goes on once it
  // is.
  fireEvent.click(accept);
  await whole.findByText("Cochez d'abord la case au-dessus.");
  fireEvent.click(conditions.getByLabelText("J'ai lu et j'accepte ces conditions."));
  fireEvent.click(accept);
  await screen.findByText('Résultat');

  await app.navigator.back();
  // The sheet just made keeps its own day when the form comes back.
  await whole.findByRole('button', { name: /^Date : 05\/10\/2026/ });
  // A sheet that was not used goes on to the next lesson of its subject, and that of this lesson to the one after it.
  await tap(/^Séance : Séance 1/);
  fireEvent.click(await whole.findByRole('radio', { name: /Séance.2\/2/ }));
  await whole.findByRole('button', { name: /^Date : 09\/10\/2026/ });
  // No dialog is answered this time: the conditions were accepted with the first sheet.
  await tap('Générer la fiche');
  await screen.findByText('Résultat');
  await app.navigator.back();
  await tap(/^Séance : Séance 2/);
  fireEvent.click(await whole.findByRole('radio', { name: /Séance.1\/2/ }));
  await screen.findByText(/Si vous la reprenez, la fiche suivante est décalée d'un cours/);
  await tap('La reprendre le 09/10/26');
  const dates = () => backend.data.sheets.all().map(({ record }) => record.date);
  // Session 1 moves from the 5th to the 9th, which pushes session 2 from the 9th to the 12th. Two
  // dates, not three, show that the sheets were moved and none was added.
  await waitFor(() => expect(dates()).toEqual(['09/10/26', '12/10/26']));
  await screen.findByText('Résultat');

  // Leaves the form first, so that it is opened anew under the later clock.
  await app.navigator.backTo('home');
  phone.clock.now = () => new Date('2027-08-25T10:00'); // the class of the new year is still to be added
  void app.navigator.open(routes.sheetPreparation, { lesson });
  await whole.findByRole('button', { name: /^Date : 13\/09\/2027/ });
}, 60_000);

test('a form that opens while the account is on the other phone goes on once it is back', async () => {
  const { app, backend, screen } = await openWithClass({ level: 'CE2' });
  await secondPhone(backend, app);
  void app.navigator.open(routes.sheetPreparation, {});
  await screen.findByText('Votre compte est ouvert sur votre autre appareil.');
  fireEvent.click(await screen.findByTestId('bandeau_utiliser_ici'));
  // Appears without a second call of `open`: the form that was waiting goes on by itself, and no «
  // Réessayer » is left behind.
  await screen.findByText('Choisissez une discipline.');
  expect(screen.queryByText('Réessayer')).toBeNull();
});

test('remediation asks which class of the level; a phone that knows no class never says that there is none', async () => {
  const backend = testBackend();
  const { app, phone, screen } = await startApplication(backend, { offline: true });
  // Offline the list of classes is unknown, not empty, so the missing connection is told and not a
  // missing class.
  await openPnapasForLesson(app, 'lecture_ecriture', 'CP1');
  await screen.findAllByText(/^Pas de connexion, et ces informations/);

  phone.offline = false;
  await phone.clock.advance(30_000);
  await app.service(classHub).load();
  // Kept and awaited only after « Plus tard », so that the test can answer the message while the
  // call is still under way.
  const opening = openPnapasForLesson(app, 'lecture_ecriture', 'CP1');
  await whole.findByText(/^Le module PNAPAS se rattache à une classe et vous n'avez pas encore de classe de CP1/);
  fireEvent.click(whole.getByText('Plus tard'));
  await opening;

  const account = firstAccount(backend.data);
  // Two seeds give two schools with one CP1 each; with a single class there would be nothing to
  // choose.
  for (const seed of [1, 2])
    keepSchool(backend.data, account, sampleSchool({ classes: { CP1: 1 }, random: seededRandom(seed) }));
  await app.service(classHub).load();
  void openPnapasForLesson(app, 'lecture_ecriture', 'CP1');
  const classes = within(await whole.findByRole('dialog', { name: 'Soutien PNAPAS : choisissez la classe' }));
  const both = classes.getAllByText(/^CP1 A · EPP Cocody 3/);
  // Both labels begin alike, so the count shows that neither class hides the other; the second is
  // tapped to choose one that isn't simply the first.
  expect(both).toHaveLength(2);
  fireEvent.click(both[1]!);
  await screen.findByText(/^Parcours CP1–CP2/);
});

test('beside a lesson of the day its session is chosen, in CE2 once the model is told; what was begun stays', async () => {
  const { app, phone, screen, tap } = await openWithClass({ level: 'CE2' });
  vi.spyOn(app.service(sheetCopies), 'exported').mockRejectedValue(new Error('not here'));
  // Set beforehand, so that generating leads straight to the result without the dialog of the
  // conditions.
  await phone.preferences.setText('conditions_generation_acceptees_v1', '');
  const timetable = await readClassTimetable(app, { classId: '', level: 'CE2', schoolYear: '2026-2027' });
  const prepare = (day: string) => {
    // Both days used below must have a lesson of this name, or the assertion lets an undefined one
    // through to the form.
    const taughtIn = timetable.on(day).find(({ name: activity }) => activity === 'Mathématiques')!;
    const ofLesson = { niveau: 'CE2', discipline: 'Mathematiques' };
    void app.navigator.open(routes.sheetPreparation, { taughtIn, begun: ofLesson });
  };
  prepare('2026-10-05');
  // In CE2 the session is settled only after a model is chosen, so this tap has to come before the
  // wait for « Séance 1 ».
  await tap(/PNAPAS/, 'radio');
  await screen.findByRole('button', { name: /^Séance : Séance.1/ });
  // The sheet of 5 October is what makes the lesson of the 6th open at session 2.
  await tap('Générer la fiche');
  await screen.findByText('Résultat');
  await app.navigator.backTo('home');

  // Another preparation, in EDHC, is already under way; opening the form from a lesson of
  // mathematics must neither take it up nor overwrite it, so the stored text is compared as a
  // whole at the end.
  const begun = JSON.stringify({ niveau: 'CE2', discipline: 'EDHC' });
  await phone.preferences.setText('preparation_en_cours', begun);
  prepare('2026-10-06');
  await screen.findByRole('button', { name: /^Séance : Séance.2/ });
  await screen.findByRole('button', { name: /^Date : 06\/10\/2026/ });
  expect(phone.preferences.getText('preparation_en_cours')).toBe(begun);
}, 60_000);
