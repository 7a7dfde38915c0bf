/*
 * Plays whole scenarios on the entry screen for a class of three: typing offline, undoing,
 * scrolling, leaving, failed storage and a computer keyboard. `openEntry` prepares the class,
 * opens the screen and returns helpers that press keys and read rows. What a step stores is
 * checked in the rows, in the messages and, in the first test, in the results on the phone and at
 * the backend.
 */
import { fireEvent, render, waitFor, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../../testing/library';
import { phoneWithClass } from '../../../../testing/phoneWithClass';
import { appView } from '../../../app';
import { routes } from '../../../routes';
import { dataConsent } from '../../conditions';
import { loadResults, resultsOnPhone } from '../results/loadResults';

/** A class of three whose first composition nobody has marked yet, and the entry screen opened for it. */
async function openEntry(mode = 'matiere') {
  // With the marks of this composition left out, those found later were typed by the test.
  const known = await phoneWithClass({ keeps: ({ type_evaluation }) => type_evaluation !== 'Composition 1' });
  const { app, schoolClass } = known;
  await app.service(dataConsent).recordDataConsent();
  // Stored before the screen opens, so that it starts in this mode.
  await app.platform.preferences.setText('saisie_notes_classe_mode', mode);
  const screen = within(render(appView(app, () => <p>Accueil</p>)).container as HTMLElement);
  // By pupil, the second one is asked for; by subject no pupil is passed on, and entry starts at
  // the first one.
  const pupilId = mode === 'eleve' ? known.pupils[1]!.student_id : undefined;
  const answer = app.navigator.open(routes.marksEntry, {
    schoolClass,
    evaluation: 'Composition 1',
    ...(pupilId && { pupilId }),
  });
  // The helpers below look up keys at once and would fail before the panel is there.
  await screen.findByTestId('note_tapee');
  const type = (...keys: string[]) => {
    for (const key of keys) fireEvent.click(screen.getByTestId(`touche_${key}`));
  };
  const line = (testId: string) => screen.getByTestId(testId).textContent;
  // The test id of the current row, such as `e1` for the second pupil or `m0` for the first
  // subject.
  const current = () => screen.getByRole('button', { current: true }).getAttribute('data-testid');
  return { ...known, screen, answer, type, line, current };
}

test('marks typed offline give the same results here and, once sent, at the backend', async () => {
  const { app, backend, phone, place, screen, answer, type, line, current } = await openEntry();
  phone.offline = true;
  fireEvent.click(screen.getByRole('radio', { name: 'Dictée /20' }));
  type('1', '5', 'suivant');
  await waitFor(() => expect(current()).toBe('e1'));
  // 2 fits a total of 20 but 21 does not, and the message comes without « Suivant ».
  type('2', '1');
  screen.getByText('La note ne peut pas dépasser 20.');
  type('effacer', 'effacer', '1', '2', ',5');
  // Moving to another row stores the 12,5 just as « Suivant » would.
  fireEvent.click(screen.getByTestId('e2')); // in place of « Suivant »
  await waitFor(() => expect(current()).toBe('e2'));
  expect([line('e0'), line('e1'), line('e2')]).toEqual([
    expect.stringMatching(/15$/),
    expect.stringMatching(/12,5$/),
    expect.not.stringMatching(/\d$/),
  ]);
  screen.getByText('Dictée · 2 / 3 notés');
  // With nothing typed the key stores nothing, so the third pupil stays without a mark. It was the
  // last row, hence the move to the next subject.
  type('suivant'); // absent
  screen.getByText('Dictée : fin de la liste. Matière suivante : Mathématiques.');
  // Belongs to the first pupil in Mathématiques, and is stored by leaving the screen.
  type('7');
  phone.back(); // in place of « Suivant »
  expect(await answer).toBe(true);

  const request = { kind: 'resultatsEvaluation', type_evaluation: 'Composition 1' } as const;
  const here = await resultsOnPhone(app, place, request);
  // The first pupil has 15 + 7 = 22 out of 70, the second 12.5 out of 20. Out of 20 that makes
  // about 6.29 and 12.5, and their mean is about 9.39: the factor 10 is 20 divided by two pupils.
  // The third has no mark and is left out of `effectif_classe`, though not out of `effectif`.
  expect(here!.value.statistiques).toMatchObject({
    effectif: 3,
    effectif_classe: 2,
    moyenne_classe: expect.closeTo((22 / 70 + 12.5 / 20) * 10),
  });
  phone.offline = false;
  await phone.clock.advance(20_000);
  await app.sync.requestSync();
  // Two marks in Dictée and one in Mathématiques.
  expect(backend.data.marks.where(({ record }) => record?.type_evaluation === 'Composition 1')).toHaveLength(3);
  const there = await loadResults(app, place, request);
  // The same figures, this time not computed on the phone.
  expect([there.computedOnPhone, there.value]).toEqual([false, here!.value]);
});

test('an erased mark comes back with « Annuler », and what is typed meanwhile stays; not where another was typed', async () => {
  const { screen, type, current, line, pupils } = await openEntry();
  const erase = async () => {
    fireEvent.click(screen.getByTestId('e0'));
    // The button can be in the page while hidden, so finding it is not enough.
    await waitFor(() => expect(screen.getByTestId('effacer_note').hidden).toBe(false));
    fireEvent.click(screen.getByTestId('effacer_note'));
    const { nom, prenoms } = pupils[0]!;
    await screen.findByText(`Note effacée : 12 / 50 (${nom!.toUpperCase()} ${prenoms}).`);
    await waitFor(() => expect(line('e0')).not.toMatch(/12$/));
  };
  const takeBack = () => fireEvent.click(screen.getByRole('button', { name: 'Annuler' }));
  type('1', '2', 'suivant');
  await waitFor(() => expect(current()).toBe('e1'));
  await erase();
  // « Suivant » passes over the erased row and 3 is typed on the next one. Taking back the erasure
  // must then change neither the cursor nor the typed 3.
  type('suivant', '3');
  takeBack();
  await waitFor(() => expect(line('e0')).toMatch(/12$/));
  expect([current(), line('note_tapee')]).toEqual(['e1', '3 / 50']);

  await erase();
  // Here a 9 is stored in the erased place first, so « Annuler » must not put the 12 over it.
  type('9', 'suivant');
  await waitFor(() => expect(line('e0')).toMatch(/9$/));
  takeBack();
  await screen.findByText('Une autre note a été saisie depuis : elle reste.');
  expect(line('e0')).toMatch(/9$/);
});

test('a touch that turns into a scroll or a gesture types nothing; a mark stored by leaving is told and can be taken back', async () => {
  const { screen, answer, phone, line, current } = await openEntry();
  const key = screen.getByTestId('touche_4');
  const typed = () => line('note_tapee');
  const finger = { pointerId: 7, clientX: 30, clientY: 500 };
  fireEvent.pointerDown(key, finger);
  // The digit is there as soon as the finger comes down, before it is lifted.
  expect(typed()).toBe('4 / 50');
  fireEvent.pointerMove(key, { ...finger, clientX: 40 }); // a thumb rolls
  expect(typed()).toBe('4 / 50');
  // A cancelled pointer means that the browser took the touch over, for a scroll for instance, so
  // the digit is withdrawn.
  fireEvent.pointerCancel(key, finger);
  expect(typed()).toBe('– / 50');
  fireEvent.pointerDown(key, finger);
  // 30 pixels upwards count as a scroll, where 10 sideways did not. The 4 is withdrawn, so leaving
  // the row stores nothing and offers no « Annuler ».
  fireEvent.pointerMove(key, { ...finger, clientY: 470 });
  fireEvent.click(screen.getByTestId('e1'));
  await waitFor(() => expect(current()).toBe('e1'));
  expect([line('e0'), screen.queryByRole('button', { name: 'Annuler' })]).toEqual([
    expect.not.stringMatching(/\d$/),
    null,
  ]);

  // a mouse stays over the key
  fireEvent.pointerDown(screen.getByTestId('touche_1'), finger);
  // Lifting the pointer ends the touch: the move of 40 pixels after it no longer withdraws the 1.
  fireEvent.pointerUp(screen.getByTestId('touche_1'), finger);
  fireEvent.pointerMove(screen.getByTestId('touche_1'), { ...finger, clientX: 70 });
  phone.back();
  expect(await answer).toBe(true);
  // The message comes although no mark was replaced, because the 1 was stored by leaving and not
  // confirmed with « Suivant ».
  await screen.findByText(/^Note enregistrée : 1 \/ 50 \(/);
  fireEvent.click(screen.getByRole('button', { name: 'Annuler' }));
  // There was no mark before this one, so undoing removes it instead of restoring a value.
  await screen.findByText('Note retirée.');
});

test('what was typed on the wrong line is stored as that line is left, and told with the mark that it replaced', async () => {
  const { screen, phone, answer, type, line, current, pupils } = await openEntry();
  type('1', '2', 'suivant');
  await waitFor(() => expect(current()).toBe('e1'));
  fireEvent.click(screen.getByTestId('e0'));
  // Replaces the 12 stored on that row; the tap on `e2` then stores 40 without « Suivant ».
  type('4', '0');
  fireEvent.click(screen.getByTestId('e2'));
  const { nom, prenoms } = pupils[0]!;
  await screen.findByText(`Note : 40 au lieu de 12 (${nom!.toUpperCase()} ${prenoms}).`);
  expect(line('e0')).toMatch(/40$/);
  fireEvent.click(screen.getByRole('button', { name: 'Annuler' }));
  await waitFor(() => expect(line('e0')).toMatch(/12$/));

  type('5', '5'); // of 50: the first digit alone is no mark
  fireEvent.click(screen.getByTestId('e1'));
  await screen.findByText(/^Note non enregistrée : effacez-la\./);
  phone.back();
  // The 55 cannot be stored, so going back asks first. The answer still tells of the marks changed
  // earlier.
  fireEvent.click(await screen.findByRole('button', { name: 'Quitter' }));
  expect(await answer).toBe(true);
});

test('a mark that the phone cannot keep stays typed; entry begins with the pupil asked for, in the mode chosen last', async () => {
  const { app, phone, pupils, screen, type, current, line } = await openEntry('eleve');
  screen.getByRole('heading', { name: `${pupils[1]!.nom!.toUpperCase()} ${pupils[1]!.prenoms}` });
  const store = (await app.api.getMainStore())!;
  // Without this table the next save fails in the phone's own store.
  await store.db.execute('DROP TABLE operations');
  type('1', '9', 'suivant');
  await screen.findByText(/^Note non enregistrée : Les données enregistrées sur le téléphone n'ont pas pu/);
  phone.back();
  fireEvent.click(await screen.findByRole('button', { name: 'Rester' }));
  // « Rester » keeps both the place and the typed 19, so nothing has to be typed again.
  expect([current(), line('note_tapee')]).toEqual(['m0', '19 / 50']);
});

test('at a computer, Enter presses the button that has the focus, and goes on to the next pupil from a row', async () => {
  const { screen, current, line, type } = await openEntry();
  type('1', '3');
  const goesToButton = (name: string) => fireEvent.keyDown(screen.getByRole('button', { name }), { key: 'Enter' });
  // `fireEvent` returns false where a handler prevented the default. True therefore means that the
  // screen left Enter to the focused button.
  expect(['Effacer le dernier chiffre', 'Retour'].map(goesToButton)).toEqual([true, true]);
  expect([current(), line('note_tapee')]).toEqual(['e0', '13 / 50']);
  const row = screen.getByTestId('e1');
  fireEvent.click(row);
  await waitFor(() => expect([current(), line('e0')]).toEqual(['e1', expect.stringMatching(/13$/)]));
  // `fireEvent.click` does not move the focus as a real click does.
  row.focus();
  // The focused element is looked up again for each key, since handling one may move the focus.
  for (const key of ['1', '2', 'Enter']) fireEvent.keyDown(document.activeElement!, { key });
  await waitFor(() => expect(current()).toBe('e2'));
  // The focus has left the old row, so a further Enter is not tied to it.
  expect([line('e1'), document.activeElement]).toEqual([expect.stringMatching(/12$/), document.body]);
});
