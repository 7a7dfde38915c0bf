/*
 * Runs the timetable page and its services against a test backend, from the official grid to the
 * teacher's own version and back. The page tests press the same buttons as a teacher and read the
 * names of Monday's lines, while others call the services directly. Between them they cover
 * undoing, resetting, the part of the year that is shown, stored text that can't be read, and own
 * hours whose weeks no longer match the published ones.
 */
import { fireEvent, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { forLevel } from '../../../testing/forLevel';
import { startServices } from '../../../testing/startServices';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
import { reorderLines } from './editLines';
import { readTimetable } from './timetable';
import { timetables } from './timetables';

/**
 * The preference that holds the teacher's own version for this grid; as long as it is undefined,
 * the official one applies.
 */
const key = 'edt_perso_CE1_unique';

const line = (debut: string, fin: string, activite: string) => ({ debut, fin, activite, duree_min: 60 });
const lines = [line('08H00', '09H00', 'Lecture'), { section: 'RÉCRÉATION' }, line('09H30', '10H30', 'EPS')];
const grid = { niveau: 'CE1', variante: null, methode: null, jours: { LUNDI: lines } };

/** The timetable of the CE1, and what is done with its Monday. */
async function openTimetable() {
  const phone = await startApplication(testBackend());
  // Whatever asset is asked for, the answer is this one grid. It has to be in place before the
  // route is opened, which needs the timetable.
  Object.assign(phone.phone, { readAsset: () => Promise.resolve(JSON.stringify([grid])) });
  void phone.app.navigator.open(routes.timetable, forLevel('CE1'));
  // Keeps the queries below to Monday, so that an index counts its lines only. The element is
  // looked up once and has to stay on the page through the changes.
  const monday = within((await phone.screen.findByText('Lundi', { selector: 'h2' })).parentElement!);
  const names = () =>
    monday.getAllByLabelText(/^Appui long/).map((handle) => handle.getAttribute('aria-label')!.split(' : ')[1]);
  // Where a text is on the page several times, the last one in the document is pressed.
  const tap = async (name: string) => fireEvent.click((await phone.screen.findAllByText(name)).at(-1)!);
  const act = async (index: number, action: string) => {
    fireEvent.click(monday.getAllByTitle('Actions')[index]!);
    await tap(action);
  };
  return { ...phone, names, tap, act };
}

test('a change makes a version of the teacher’s own, up to the way back to the official one', async () => {
  const { phone, screen, names, tap, act } = await openTimetable();
  const official = names();
  expect(phone.preferences.getText(key)).toBeUndefined();

  await act(0, 'Descendre');
  // The break stays in the middle: the two lessons trade their hours instead of the first one
  // trading places with its neighbour.
  await expect.poll(names).toEqual(['EPS', 'Récréation', 'Lecture']);
  screen.getAllByText(/^Version personnalisée/);
  await tap('Annuler');
  await expect.poll(names).toEqual(official);
  await screen.findByText('Ligne remise à sa place.');
  // Undoing the very first change must remove the version, not store a copy of the official one:
  // putBack finds the two equal and resets.
  expect(phone.preferences.getText(key)).toBeUndefined();
  await act(0, 'Supprimer');
  await expect.poll(names).toHaveLength(official.length - 1);
  await tap('Annuler');
  await expect.poll(names).toEqual(official);
  expect(phone.preferences.getText(key)).toBeUndefined();

  await tap('Ajouter une ligne');
  fireEvent.change(await screen.findByLabelText('Heure de début'), { target: { value: '17h00' } });
  fireEvent.change(screen.getByLabelText('Heure de fin'), { target: { value: '17h30' } });
  fireEvent.change(screen.getByLabelText('Activité'), { target: { value: 'Chorale' } });
  await tap('Enregistrer');
  await expect.poll(names).toContain('Chorale');
  const stored = JSON.parse(phone.preferences.getText(key)!) as { jours: { LUNDI: unknown[] } };
  // The times typed with `h` are stored with `H`, and the 30 minutes come from them, as no
  // duration was typed.
  expect(stored.jours.LUNDI.at(-1)).toEqual({ debut: '17H00', fin: '17H30', activite: 'Chorale', duree_min: 30 });

  // An own version exists by now, so undoing this deletion brings the line back but keeps the
  // version, Chorale included.
  await act(0, 'Supprimer');
  await expect.poll(names).not.toContain(official[0]);
  await tap('Annuler');
  await expect.poll(names).toContain(official[0]);

  await act(1, 'Supprimer');
  fireEvent.click(screen.getByTitle('Revenir à la grille officielle'));
  await tap('Réinitialiser');
  await expect.poll(names).toEqual(official);
  await tap('Annuler'); // of the deletion: the line is there again already
  expect(names()).toEqual(official);
  // Had the undo put the line in a second time, changeDay would have stored a new version here.
  expect(phone.preferences.getText(key)).toBeUndefined();
});

test('a move that is taken back leaves what was changed on another day meanwhile', async () => {
  const { app } = startServices(testBackend());
  const service = app.service(timetables);
  const official = readTimetable({ ...grid, jours: { LUNDI: lines, MARDI: lines } })!;
  const takeBack = app.navigator.messages.act;
  reorderLines(app, official, 'LUNDI', 0, 2);
  const { jours } = service.own(official)!;
  // Spreading `jours` passes on the same Monday array. The undo compares it by identity and
  // refuses with a RuleError when it is another one, even with equal lines.
  await service.savePersonalTimetable({ ...official, jours: { ...jours, MARDI: [] } });
  await takeBack();
  // Tuesday still differs from the official timetable, so the undo of Monday must not drop the
  // whole version.
  expect(service.own(official)!.jours).toEqual({ ...official.jours, MARDI: [] });

  await service.resetPersonalTimetable(official);
  for (const day of ['LUNDI', 'MARDI'] as const) reorderLines(app, official, day, 0, 2);
  // One call takes back both moves, and the newest has to go first. Only Monday's move found no
  // own version before it, so only its undo can remove the version, and only once Tuesday is
  // official again.
  await takeBack();
  expect(service.own(official)).toBeUndefined();
});

test('once a week is over, the next one is shown, with its part of the year', async () => {
  const { app, phone, screen } = await startApplication(testBackend());
  const part = (variante: string) => ({ ...grid, niveau: 'CP1', variante });
  const grids = [part('Semaines 1 - 8'), part('Semaines 9 - 32')];
  Object.assign(phone, { readAsset: () => Promise.resolve(JSON.stringify(grids)) });
  phone.hide(); // else each minute is drawn
  await phone.clock.advance(40 * 86_400_000); // Saturday 14 November, between the eighth and the ninth
  phone.resume();
  void app.navigator.open(routes.timetable, forLevel('CP1'));
  expect((await screen.findByText('Lundi', { selector: 'h2' })).textContent).toBe('Lundi16/11/26');
  // Both parts have begun by the ninth week, and timetableOfWeek takes the one that begins last.
  screen.getAllByText(/^Semaines 9/);
});

test('a version that can’t be read gives way to the official one, and is kept beside the next', async () => {
  const { phone, names, act } = await openTimetable();
  // The closing brace is left out, so the text is not valid JSON.
  void phone.preferences.setText(key, '{"niveau":"CE1"');
  const official = names();
  await act(0, 'Descendre');
  await expect.poll(names).not.toEqual(official);
  // The move writes a new version under the same key, so the old text survives only if it is set
  // aside first.
  expect(phone.preferences.getText(`${key}_illisible`)).toBe('{"niveau":"CE1"');
});

/**
 * The weeks in common decide. Weeks 9 - 32 share 2 with 1 - 10 but 22 with 11 - 32, so they go to
 * the second part, and the first gets nothing in the third case. A grid without weeks counts as
 * the whole year, where 24 weeks win over 8.
 */
const [start, rest] = ['Semaines 1 - 8', 'Semaines 9 - 32'];
test.each([
  [{ [start]: 'Début', [rest]: 'Suite' }, ['Semaines 1 - 10', 'Semaines 11 - 32'], ['Début', 'Suite']],
  [{ [start]: 'Début', [rest]: 'Suite' }, [null], ['Suite']],
  [{ [rest]: 'Suite' }, ['Semaines 1 - 10', 'Semaines 11 - 32'], [undefined, 'Suite']],
  [{ [start]: 'Début' }, [null], ['Début']],
])('the teacher’s own hours %j follow their weeks where %j is published now', async (typed, published, taken) => {
  const { app, phone } = startServices(testBackend());
  const grids = published.map((variante) => ({ ...grid, niveau: 'CP1', variante }));
  Object.assign(phone, { readAsset: async () => JSON.stringify(grids) });
  const hours = (activity: string, variante: string) => ({
    ...{ niveau: 'CP1', variante, methode: null },
    jours: { LUNDI: [line('07H00', '08H00', activity)] },
  });
  const service = app.service(timetables);
  for (const [variante, activity] of Object.entries(typed))
    await service.savePersonalTimetable(hours(activity, variante));
  // Gives, for each published grid in turn, the first Monday activity of the version that applies
  // to it, or undefined where there is none.
  const own = async () =>
    (await service.loadOfficialTimetables('CP1')).map((one) => {
      const [first] = service.own(one)?.jours['LUNDI'] ?? [];
      return first && 'activite' in first && first.activite;
    });
  expect(await own()).toEqual(taken);
  // back to the official one, for good
  await service.resetPersonalTimetable(grids[0]!);
  // Only the first grid loses its version. Hours stored for other weeks that overlap it, such as
  // `Début` in the second case, must not step in afterwards.
  expect(await own()).toEqual([undefined, ...taken.slice(1)]);
});
