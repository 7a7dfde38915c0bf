/*
 * Runs the screen of subjects and totals inside the application, on a simulated phone that holds a
 * class, and checks what saving does to marks, results and unsaved changes. The tests open the
 * screen through the navigator, tap as a teacher would and await its answer, which is true after a
 * save. Then they read the results or the marks on the phone, or open the screen again. Steps
 * within a test build on one another, so their order matters.
 */
import { fireEvent, render, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../../testing/library';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { startServices } from '../../../../testing/startServices';
import { appView } from '../../../app';
import { eraseMark, saveMark } from '../../../data/client/markEdits';
import { loadSchool, refreshClassMarks } from '../../../data/client/schoolData';
import { readClassMarks } from '../../../data/mainStore/reading';
import { routes } from '../../../routes';
import { resultsOnPhone } from '../results/loadResults';

test('a subject taken out stays where the class was marked in it, until its marks are erased', async () => {
  const { app, phone, place, pupils } = await phoneWithClass();
  await refreshClassMarks(app.api, place.schoolId, place.classId, place.schoolYear);
  // The marks have to be fetched before this line; the rest of the test, its saves included, runs
  // without a network.
  phone.offline = true;
  const screen = within(render(appView(app, () => <p>Accueil</p>)).container as HTMLElement);
  const tap = async (text: string) => fireEvent.click(await screen.findByText(text));
  // Loads the class anew, so that the screen starts from what the last save left. The answer comes
  // back inside an object because an async function that returned the bare promise would wait for
  // it, and `open` would not end before the screen closes.
  const open = async (totals: string) => {
    const [schoolClass] = (await loadSchool(app.api, place.schoolId)).value.classes;
    const answer = app.navigator.open(routes.subjectTotals, { schoolId: place.schoolId, schoolClass: schoolClass! });
    await screen.findByText(totals);
    return { answer };
  };
  const type_evaluation = 'Composition de passage';
  // Asks for the results anew on each call, so that the same question can be put before and after
  // a change.
  const firstPupil = async () =>
    (await resultsOnPhone(app, place, { kind: 'resultatsEvaluation', type_evaluation }))!.value.eleves[0]!;
  const before = await firstPupil();

  // The dictation counts for 20 points: 170 less 20 gives the 150 awaited after it is taken out.
  const first = await open('Total : 170 points · 4 matières');
  fireEvent.click(screen.getByTestId('retirer_Dictee'));
  await tap('Retirer');
  await screen.findByText('Total : 150 points · 3 matières');
  // Going back with an unsaved change brings up the question; staying must leave the change in
  // place for the save that follows.
  phone.back();
  await screen.findByText('Quitter sans enregistrer ?');
  await tap('Rester');
  await tap('Enregistrer');
  expect(await first.answer).toBe(true);
  expect(await firstPupil()).toEqual(before); // its report cards are out

  // Holds the fields that point to one pupil's dictation mark, so that the same mark can be erased
  // and then saved again.
  const dictationOf = ({ student_id }: { student_id: string }) => ({
    ...{ school_id: place.schoolId, classroom_id: place.classId, annee_scolaire: place.schoolYear },
    ...{ niveau: 'CM1', type_evaluation, student_id, discipline: 'Dictee', bareme: 20 },
  });
  const { Dictee, ...others } = before.notes;
  // Takes away this pupil's mark alone, as the classmates still have theirs. Saved again two lines
  // on, it must give back the very results of the start.
  await eraseMark(app.api, dictationOf(before));
  expect((await firstPupil()).notes).toEqual(others);
  await saveMark(app.api, { ...dictationOf(before), note_obtenue: Dictee! });
  expect(await firstPupil()).toEqual(before);
  const classmates = pupils.filter(({ student_id }) => student_id !== before.student_id);
  // The first pupil's own mark is still there, yet once the classmates' are gone the dictation
  // leaves the results and the average is out of 150. If the other marks add up to 120, it is 120
  // / 150 × 20 = 16.
  for (const pupil of classmates) await eraseMark(app.api, dictationOf(pupil));
  const total = Object.values(others).reduce((sum, mark) => sum + mark);
  expect(await firstPupil()).toMatchObject({ notes: others, total, moyenne: { valeur: (total / 150) * 20 } });

  // With the level's subjects back, the dictation returns with the mark it had: leaving the
  // subject out had not erased it.
  const second = await open('Total : 150 points · 3 matières');
  await tap('Revenir aux matières du CM1');
  await tap('Rétablir');
  await tap('Enregistrer');
  expect(await second.answer).toBe(true);
  expect((await firstPupil()).notes).toEqual(before.notes);
});

test('what was changed as the phone ended the application is there again, until it is saved', async () => {
  const { app, backend, phone, kept, place } = await phoneWithClass();
  // Mounts an application and opens the screen in it. `open` is handed back as well, so that the
  // test can return to the screen after the first answer.
  const start = async (started: typeof app) => {
    const { container, unmount } = render(appView(started, () => <p>Accueil</p>));
    const [schoolClass] = (await loadSchool(started.api, place.schoolId)).value.classes;
    const open = () =>
      started.navigator.open(routes.subjectTotals, { schoolId: place.schoolId, schoolClass: schoolClass! });
    const answer = open();
    const screen = within(container as HTMLElement);
    await screen.findByText('Moyenne de la classe');
    return { screen, unmount, open, answer };
  };
  const before = await start(app);
  fireEvent.click(before.screen.getByRole('radio', { name: 'Sur 10' }));
  // Lifts the last subject by one place. CM1 ends in Dictee, Mathematiques, so Dictee now comes
  // last, which is what the test looks for after the restart.
  fireEvent.click(before.screen.getAllByRole('button', { name: /^Monter/ }).at(-1)!);
  // The clock moves on while the screen is still up; then the view goes away without a save or an
  // answer.
  await phone.clock.advance(500);
  before.unmount();

  // A second application on the same `backend`, `kept` and clock plays the phone starting again.
  const { screen, open, answer } = await start(startServices(backend, kept, phone.clock).app);
  screen.getByText(/ont été repris/);
  screen.getByRole('radio', { name: 'Sur 10', checked: true });
  expect(screen.getAllByTestId(/^matiere_/).at(-1)!.dataset['testid']).toBe('matiere_Dictee');
  fireEvent.click(screen.getByText('Enregistrer'));
  expect(await answer).toBe(true);
  // This answer is not awaited, as nothing closes the screen again; what counts is that the notice
  // is gone after the save.
  void open();
  await screen.findByText('Moyenne de la classe');
  expect(screen.queryByText(/ont été repris/)).toBeNull();
});

test('a total that was wrong all along is corrected in the last composition, where the marks allow it and the teacher says so', async () => {
  const { app, place, pupils } = await phoneWithClass({
    // Lets through the marks of Composition 1 and 2, which makes the second the last one marked.
    keeps: ({ type_evaluation }) => /^Composition [12]$/.test(type_evaluation),
  });
  await refreshClassMarks(app.api, place.schoolId, place.classId, place.schoolYear);
  const screen = within(render(appView(app, () => <p>Accueil</p>)).container as HTMLElement);
  const [schoolClass] = (await loadSchool(app.api, place.schoolId)).value.classes;
  // Ends at the tap on the save button, not at the answer: a question may come first, and the test
  // has to reply to it while the answer is still open.
  const changeTotal = async (total: string) => {
    const answer = app.navigator.open(routes.subjectTotals, { schoolId: place.schoolId, schoolClass: schoolClass! });
    fireEvent.click(await screen.findByTestId('bareme_Dictee'));
    const field = await screen.findByTestId('champ_bareme');
    fireEvent.change(field, { target: { value: total } });
    fireEvent.click(await screen.findByRole('button', { name: 'Valider' }));
    fireEvent.click(await screen.findByText('Enregistrer'));
    return { answer };
  };
  const dictations = async (evaluation: string) => {
    const { notes } = await readClassMarks(
      (await app.api.getMainStore())!,
      place.classId,
      place.schoolId,
      place.schoolYear,
    );
    return notes.filter((mark) => mark.type_evaluation === evaluation && mark.discipline === 'Dictee');
  };
  // The distinct totals of the dictation marks; a single value means that the marks agree on it.
  const totals = async (evaluation: string) => [...new Set((await dictations(evaluation)).map(({ bareme }) => bareme))];
  // Asked and agreed to, the correction takes Composition 2 from 20 to 30, while Composition 1
  // stays on 20.
  const { answer } = await changeTotal('30');
  await screen.findByText('« Composition 2 » est déjà notée');
  fireEvent.click(screen.getByRole('button', { name: 'Oui, corriger' }));
  expect(await answer).toBe(true);
  expect([await totals('Composition 1'), await totals('Composition 2'), pupils.length]).toEqual([[20], [30], 3]);

  // on 30 they were marked: one of them has more than the new total
  const most = Math.max(...(await dictations('Composition 2')).map(({ note_obtenue }) => note_obtenue!));
  // With a best mark of 18 the typed total would be 17, too low for that mark. The save then ends
  // without the test replying to a question, and the marks stay on 30.
  const { answer: lowered } = await changeTotal(String(most - 1));
  expect(await lowered).toBe(true);
  expect(await totals('Composition 2')).toEqual([30]);
});
