/*
 * Drives the evening study through the started application: exercises are chosen, saved, printed
 * and opened again from the history. A second test calls the history service directly, for stored
 * texts and selections that must be refused. Both go through `start`, which sets a CM2 class, may
 * put a history in place and waits for the screen.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
import { activeClass } from '../schools';
import { studyHistory } from './studyHistory';

const key = 'etudes_surveillees_cm2_historique_v1';

async function start(stored?: string) {
  const started = await startApplication(testBackend(), { offline: true });
  const place = { schoolId: 'ECO-1', classId: 'CLS-1', schoolName: 'EPP', schoolYear: '2026-2027' };
  await started.app.service(activeClass).setActiveClass({ ...place, name: 'CM2 A', level: 'CM2' });
  // Written before the screen is opened, so that its first reading of the history already finds
  // this text.
  if (stored !== undefined) await started.phone.texts.write(key, stored);
  void started.app.navigator.open(routes.supervisedStudy);
  // The number is part of the awaited text: a bank with more or fewer exercises changes this line.
  await started.screen.findByText('CM2 · 492 exercices à choisir');
  const { screen } = started;
  const choose = async (field: string, name: string) => {
    fireEvent.click(screen.getByTestId(field));
    // the last one with these words: the field itself may show them too
    const option = await waitFor(() => screen.getAllByText(name).findLast((each) => each.closest('[role=option]'))!);
    // The option is given a pointer press and then a click, as a finger would do; the wait that
    // follows keeps the next choice from starting before this one shows.
    fireEvent.pointerDown(option);
    fireEvent.click(option);
    await waitFor(() => expect(screen.getByTestId(field).textContent).toBe(name));
  };
  const button = (name: string) => screen.getByText(name).closest('button')!;
  /** Nothing can be tapped while the last thing is still being done. */
  const tap = async (name: string) => {
    await waitFor(() => expect(button(name).disabled).toBe(false));
    fireEvent.click(button(name));
  };
  return { ...started, choose, button, tap };
}

test('exercises are chosen over several lessons, kept for the day, printed and found again', async () => {
  const { app, phone, screen, choose, button, tap } = await start();
  // With nothing chosen the button carries a data attribute, and it is this mark that is looked
  // at, not `disabled`.
  expect(button('Mes choix (0)').dataset['unavailable']).toBe('true');
  expect(screen.getByTestId('semaine_etude').textContent).toBe('Semaine 4'); // that of the calendar
  await choose('semaine_etude', 'Semaine 1');
  await choose('discipline_etude', 'Français');
  await choose('lecon_etude', 'Révision des classes de mots');
  fireEvent.click(await screen.findByTestId('cm2_s01_gra_2'));
  screen.getByText('1 exercice choisi');
  await choose('semaine_etude', 'Semaine 2');
  // Another week empties the lesson field, while the exercise chosen in week 1 stays: the count
  // reaches 2 further down.
  expect(screen.getByTestId('lecon_etude').textContent).toBe('Choisir');
  await choose('discipline_etude', 'Mathématiques');
  await choose('lecon_etude', 'La classe des milliards');
  fireEvent.click(await screen.findByTestId('cm2_s02_ma1_1'));
  screen.getByText('2 exercices choisis');

  await tap('Enregistrer les choix du jour');
  await screen.findByText('Sélection du jour enregistrée.');
  await tap('PDF du corrigé');
  await screen.findByText(/^Etudes_CM2_.*_corrige_.*\.pdf$/);
  await app.navigator.back();

  // One exercise is taken out after the saving. The history must still show 2, and opening the
  // saved day must bring both back, which proves that the saved selection does not follow the
  // current one.
  await tap('Mes choix (2)');
  fireEvent.click((await screen.findAllByText('Retirer des choix'))[0]!);
  await screen.findByText('1 exercice');
  await app.navigator.back();

  await waitFor(() => expect(screen.getByTitle<HTMLButtonElement>('Historique').disabled).toBe(false));
  fireEvent.click(screen.getByTitle('Historique'));
  fireEvent.click(await screen.findByText('2 exercices'));
  fireEvent.click(await screen.findByText('Ouvrir'));
  await screen.findByText('2 exercices choisis');
  // The stored text itself is read, to see that the first exercise chosen comes first and is kept
  // with its fields, not just by its id.
  const stored = JSON.parse((await phone.texts.read(key))!);
  expect(stored.selections[0].exercices[0]).toMatchObject({ id: 'cm2_s01_gra_2', type: expect.any(String) });
});

test('a history that cannot be read is told, and never written over', async () => {
  // The list is well formed and empty: the version alone makes this history unreadable.
  const { app, phone, screen } = await start('{"schema_version":2,"selections":[]}');
  await screen.findByText('Historique illisible. Les données existantes sont conservées.');
  const { loadHistory, saveSelection } = app.service(studyHistory);
  const exercise = {
    ...{ id: 'a', niveau: 'CM2' as const, discipline: 'Français', lecon_id: 'l', lecon: 'L', semaine_reference: 1 },
    ...{ enonce: 'E', consigne: 'C', corrige: 'R', difficulte: 'facile', type: 'écrire' },
  };
  // Day and exercise are valid here, so the refusal comes from the stored text, which must then be
  // found unchanged.
  await expect(saveSelection('2026-10-05', [exercise], '1')).rejects.toThrow('Historique non reconnu.');
  expect(await phone.texts.read(key)).toBe('{"schema_version":2,"selections":[]}');

  // With the unreadable text gone, the next two refusals can come from nothing but the selection:
  // a day without its zeros, then the same exercise twice.
  await phone.texts.remove(key);
  await expect(saveSelection('2026-1-5', [exercise], '1')).rejects.toThrow('Sélection quotidienne invalide.');
  await expect(saveSelection('2026-10-05', [exercise, exercise], '1')).rejects.toThrow(
    'Sélection quotidienne invalide.',
  );
  // Neither save waits for the other. Both must be in the history, in the order of the calls and
  // under different ids; the loading turns that order round.
  const both = await Promise.all([
    saveSelection('2026-10-05', [exercise], '1'),
    saveSelection('2026-10-05', [exercise], '1'),
  ]);
  expect((await loadHistory()).map(({ id }) => id)).toEqual([both[1].id, both[0].id]);
  const [first] = JSON.parse((await phone.texts.read(key))!).selections;
  // A sound selection written twice makes a history whose parts are valid one by one and whose ids
  // repeat.
  await phone.texts.write(key, JSON.stringify({ schema_version: 1, selections: [first, first] }));
  await expect(loadHistory()).rejects.toThrow('identifiants répétés');
});
