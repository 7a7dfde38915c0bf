/*
 * Runs the application against a test backend and follows a teacher through the programme: finding
 * lessons, the week that is open at first, and the sheets that a lesson has. Only the test of
 * saved sheets starts with a network, since it makes, corrects and deletes a sheet on the backend.
 * Its steps build on each other: the same sheet is opened without a network, then while a
 * correction is leaving, then after its deletion.
 */
import { fireEvent, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { forLevel } from '../../../testing/forLevel';
import { startApplication } from '../../../testing/startApplication';
import { generateSheet } from '../../../testing/sampleSheet';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
import { sheetCopies } from '../sheetCopies';
import { keptCorrections, sendAndNameSheets, storedSheet } from '../sheets';
import { lessonKey } from './lessons';

test('a week is opened, and lessons are found by their words and their discipline', async () => {
  const { app, screen } = await startApplication(testBackend(), { offline: true });
  void app.navigator.open(routes.programme, forLevel('CM1'));
  const week = await screen.findByTestId('semaine_Semaine 03');
  // Entries of a closed week aren't rendered, so this shows that it is the click below that opens
  // the week.
  expect(screen.queryByTestId('entree_Semaine 03_0')).toBeNull();
  fireEvent.click(within(week).getByText('Semaine 03'));
  within(week).getByText('Exploitation de texte 1');
  screen.getByText('Semaine 33 : contenu non fourni dans le document officiel.');

  fireEvent.click(screen.getByTestId('filtre_discipline'));
  // Names of disciplines may also stand inside elements with a test id; ignoring those leaves the
  // choice that the filter offers.
  fireEvent.click(await screen.findByText('Mathématiques', { ignore: '[data-testid] *' }));
  await screen.findByText('Résultats');
  expect(screen.queryByText('Exploitation de texte 1')).toBeNull();
  fireEvent.change(screen.getByLabelText('Leçon ou discipline…'), { target: { value: 'poésie' } });
  await screen.findByText('Aucune leçon ne correspond à votre recherche.');
  // The searched word stays: without the discipline, week 02 matches it again, which shows that
  // filter and search narrow the list together.
  fireEvent.click(screen.getByTestId('filtre_discipline_actif'));
  await screen.findByTestId('semaine_Semaine 02');
});

// The week asked for decides what is opened, not what is marked as current: on 5 October week 03
// opens while the mark stays on week 04. In the June and August cases a week is opened though none
// is current.
test.each<[string, number | undefined, string, string | undefined]>([
  ['2026-10-05T08:00', 3, 'Semaine 03', 'Semaine 04'],
  ['2027-01-06T08:00', undefined, 'Semaine 14', 'Semaine 14'],
  ['2027-06-16T08:00', undefined, 'Semaine 32', undefined], // the last one that has lessons
  ['2027-08-25T08:00', undefined, 'Semaine 01', undefined], // the next year is prepared
])('on %s, asked for week %s, the programme opens at « %s »', async (moment, week, opened, current) => {
  const { app, phone, screen } = await startApplication(testBackend(), { offline: true });
  // Set before the route is opened, because the week to open and the mark depend on the clock.
  phone.clock.now = () => new Date(moment);
  void app.navigator.open(routes.programme, { ...forLevel('CM1'), week });
  const open = await screen.findAllByRole('button', { expanded: true });
  expect(open.map((button) => within(button).getByText(/^Semaine/).textContent)).toEqual([opened]);
  const chip = screen.queryByText('Cette semaine');
  // The button's text begins with its week, and `Semaine 04` has 10 characters. Without the mark
  // the result is undefined, as the table expects.
  expect(chip?.closest('button')?.textContent.slice(0, 10)).toBe(current);
});

test('without a class the programme tells how to choose one', async () => {
  const { app, screen } = await startApplication(testBackend(), { offline: true });
  void app.navigator.open(routes.programme);
  expect(await screen.findByText(/^Aucune classe active\./)).toBeTruthy();
});

test('a lesson tells how many of its sessions have a sheet, wherever that was made, and offers to open them', async () => {
  const backend = testBackend();
  const { app, phone, screen } = await startApplication(backend);
  const id = await generateSheet(app, 'EDHC');
  void app.navigator.open(routes.programme, forLevel('CM1'));
  fireEvent.click(await screen.findByText('Semaine 01'));
  await screen.findByText('1 fiche sur 2');
  const lesson = { level: 'CM1', week: 1, discipline: 'EDHC', lesson: 'La vie démocratique dans la classe' } as const;
  // References have no part in the key, so an empty list finds the same button.
  const button = screen.getByTestId(`preparer_${lessonKey({ ...lesson, references: [] })}`);
  const open = async () => {
    fireEvent.click(button);
    fireEvent.click(await screen.findByTestId('ouvrir_fiche_existante'));
  };
  phone.offline = true; // « Mes fiches » opens the copy that the phone has
  const bytes = new TextEncoder().encode('%PDF-1.7 a small page %%EOF');
  // Kept before the tap: without a network the sheet can't be loaded, and this copy is all that
  // can be opened.
  await app.service(sheetCopies).keep({ id, generated: phone.clock.now() }, 'PDF', bytes);
  await open();
  await waitFor(() => expect(phone.opened).toHaveLength(1));
  phone.offline = false;

  // opened while what was corrected in it is leaving by itself
  await keptCorrections(app.platform, id).keep(JSON.stringify({ en_tete: { Theme: 'Le marché' } }));
  let arrive = () => {};
  const awaited = new Promise<void>((resolve) => (arrive = resolve));
  const asked = vi.fn<() => void>();
  // Holds the request that sends the corrections until `arrive` is called; `asked` tells that it
  // is under way.
  backend.trouble.once((handle) => (asked(), awaited.then(handle)), `POST /fiches/${id}/modifications`);
  void sendAndNameSheets(app);
  await waitFor(() => expect(asked).toHaveBeenCalled());
  await open();
  await storedSheet(app, id).load({}); // time enough to open it
  // Released only after the tap, so the corrected theme appears only if the opening waited for the
  // corrections.
  arrive();
  await screen.findByText('Le marché');
  await app.navigator.backTo(routes.programme);

  // Deleted on the backend alone: the phone still lists the sheet, and so the dialog still offers
  // it.
  backend.data.transaction(() => backend.data.sheets.delete(id));
  await open();
  await screen.findByText(/^Cette fiche n'existe plus\./);
  await waitFor(() => expect(screen.queryByText('1 fiche sur 2')).toBeNull());
  // The list has been loaded again and knows no sheet, so the same button now leads straight to
  // the preparation.
  fireEvent.click(button);
  await screen.findByText('Préparer une fiche');
});

test('the programme of the kindergarten is that of its own module', async () => {
  const { app, screen } = await startApplication(testBackend(), { offline: true });
  void app.navigator.open(routes.programme, forLevel('GS'));
  expect(await screen.findByText('Maternelle · GS')).toBeTruthy();
});
