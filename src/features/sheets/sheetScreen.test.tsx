/*
 * Plays whole visits to a sheet through the application's own screens: opening, correcting,
 * validating, leaving and coming back. Two helpers prepare the ground: one opens a sheet from a
 * record on the phone while offline, the other a sheet generated on the test backend. Tests then
 * act through buttons and test ids and check the screen as well as what was stored. Many waits are
 * part of the order of calls, since dialogs, saving and closing are asynchronous and the next tap
 * must not come too early.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { generateSheet } from '../../../testing/sampleSheet';
import { secondPhone } from '../../../testing/secondPhone';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { remediationRecords } from '../../data/moduleRecords/moduleRecords';
import { routes } from '../../routes';
import { findOfflineCopy, sheetCopies } from '../sheetCopies';
import { phoneSheet, readPhoneSheet, sendAndNameSheets, storedSheet } from '.';

/**
 * Lines differ in phase and instruction alone; the shared 'TC' lets a test see that a changed
 * `modalite` was stored.
 */
const row = (phase: string, consigne: string) => ({ phase, consigne, modalite: 'TC', production: 'Écoutent.' });
const contenu = {
  discipline: 'Francais',
  niveau: 'CM1',
  en_tete: { Theme: 'La ville' },
  deroulement: [row('I. Présentation : Rappel', 'Interroge.'), row('II. Développement : Lecture', 'Lit le texte.')],
};

async function openSheet() {
  // Started offline, so all that the tests built on this find again comes from the phone.
  const known = await startApplication(testBackend(), { offline: true });
  const store = await known.app.service(remediationRecords).open();
  const place = { school_id: 'S', classroom_id: 'C' };
  const record = await store.edit((records) => records.createRecord({ ...place, type: 'fiche', donnees: { contenu } }));
  const source = phoneSheet(known.app, { store, recordId: record.id });
  const open = () => void known.app.navigator.open(routes.sheet, { source });
  open();
  // The heading shows that the sheet is loaded; before that there are no cells to tap.
  await known.screen.findByText('FRANÇAIS CM1');
  // `getByRole` throws where two buttons match, so a name must be unique on the screen at that
  // moment.
  const tap = (name: string | RegExp) => fireEvent.click(known.screen.getByRole('button', { name }));
  const tapId = async (id: string) => fireEvent.click(await known.screen.findByTestId(id));
  return { ...known, store, record, open, tap, tapId };
}
const teacherCell = (line: number) => new RegExp(`^Activités-maître · ligne ${line} :`);

test('a sheet kept on the phone is corrected, validated, saved and found again without network', async () => {
  const { app, phone, screen, store, record, open, tap, tapId } = await openSheet();
  tap(teacherCell(2)); // chooses the line
  tap(teacherCell(2)); // opens the cell
  const field = await screen.findByTestId('saisie_texte_der.1.consigne');
  fireEvent.change(field, { target: { value: 'Lit deux fois.' } });
  // Goes on to the next cell without closing the editor; the choice of TI there is what the stored
  // `modalite` shows below.
  fireEvent.click(screen.getByTestId('saisie_suivante'));
  fireEvent.click(await screen.findByTestId('saisie_sp_TI'));
  await tapId('saisie_terminee');
  await waitFor(() => expect(screen.queryByTestId('saisie_titre')).toBeNull());

  await tapId('valider_fiche');
  await screen.findByText('Fiche validée. Le PDF est enregistré.');
  expect(screen.queryByText(/avant validation/)).toBeNull();
  // `toMatchObject` compares just the named fields, and the empty object merely says that a first
  // line exists.
  expect(await readPhoneSheet(store, record.id)).toMatchObject({
    deroulement: [{}, { consigne: 'Lit deux fois.', modalite: 'TI' }],
  });
  tap('Partager');
  await waitFor(() => expect(phone.shared).toHaveLength(1));
  expect(phone.shared[0]!.files![0]!.name).toMatch(/^Français_CM1_\d{4}-\d\d-\d\d_\d{4}\.pdf$/);

  // One more correction takes the validation back, also where the text is then as before
  fireEvent.click(screen.getByRole('button', { name: /^Thème :/ }));
  const theme = await screen.findByTestId('saisie_texte_en_tete.Theme');
  // Two changes that end at the text of before: the button to validate must come back although
  // nothing differs any more.
  fireEvent.change(theme, { target: { value: 'Le village' } });
  fireEvent.change(theme, { target: { value: 'La ville' } });
  await screen.findByTestId('valider_fiche');
  screen.getByText(/avant validation/);
  // Leaves a real difference behind, which the question on leaving and the reopened sheet below
  // depend on.
  fireEvent.change(theme, { target: { value: 'Le village' } });
  await tapId('saisie_terminee');
  await waitFor(() => expect(screen.queryByTestId('saisie_titre')).toBeNull());

  tap('Retour');
  await screen.findByText('Modifications non enregistrées');
  tap('Rester');
  // The dialog must be gone before the next tap, otherwise the text found afterwards could still
  // be that of the first question.
  await waitFor(() => expect(screen.queryByText('Modifications non enregistrées')).toBeNull());
  tap('Retour');
  await screen.findByText('Modifications non enregistrées');
  // another phone has withdrawn the sheet meanwhile
  const { donnees } = (await store.getRecord(record.id))!;
  // Done while the question is open, so the answer « Enregistrer » meets a record that has changed
  // since it was read.
  await store.edit((records) => records.updateRecord(record.id, donnees, true));
  tap('Enregistrer');
  await waitFor(() => expect(app.navigator.routes.value).toHaveLength(0));
  open();
  await screen.findByText('Le village');
});

test('lines are added, deleted and taken back; nothing is lost by restoring without a question', async () => {
  const { screen, tap, tapId } = await openSheet();
  tap(teacherCell(1));
  await tapId('action_ajouter');
  // The new line gets index 2, as 0 and 1 are taken, yet it is shown second: index and place are
  // different things.
  fireEvent.change(await screen.findByTestId('saisie_texte_der.2.consigne'), { target: { value: 'Encourage.' } });
  await tapId('saisie_terminee');
  await waitFor(() => expect(screen.queryByTestId('saisie_titre')).toBeNull());
  // It also takes over the phase of the line it was added after.
  screen.getByText('Ligne 2 · I. Présentation');

  // No line is tapped first: adding has left the new one chosen, so that is the one deleted.
  await tapId('action_supprimer');
  await screen.findByText('Ligne 2 supprimée.');
  expect(screen.queryByText('Encourage.')).toBeNull();
  tap('Annuler');
  await screen.findByText('Encourage.');

  tap("Rétablir le texte d'origine");
  await screen.findByText("Rétablir le texte d'origine ?");
  // The added line is still there until this second button is tapped, since the first one merely
  // asks.
  tap('Rétablir');
  await waitFor(() => expect(screen.queryByText('Encourage.')).toBeNull());
});

test('what was typed when the phone ended the application is there again, until the teacher leaves without it', async () => {
  const { app, phone, screen, open, tap, tapId } = await openSheet();
  tap(/^Thème :/);
  fireEvent.change(await screen.findByTestId('saisie_texte_en_tete.Theme'), { target: { value: 'Le marché' } });
  // Typed corrections are written after a pause of 500 ms; with a shorter advance nothing would be
  // on the phone yet.
  await phone.clock.advance(500);
  // Closes the route directly instead of tapping « Retour », so no question is answered and
  // nothing is saved with the sheet.
  app.navigator.close(app.navigator.routes.value[0]!.id);
  await waitFor(() => expect(app.navigator.routes.value).toHaveLength(0));

  open();
  await screen.findByText(/ont été reprises/);
  screen.getByText('Le marché');
  tap('Retour');
  // This answer also forgets what the phone kept, which is why the next opening shows the original
  // theme.
  fireEvent.click(await screen.findByRole('button', { name: 'Quitter sans enregistrer' }));
  await waitFor(() => expect(app.navigator.routes.value).toHaveLength(0));
  open();
  await screen.findByText('La ville');
  await tapId('valider_fiche');
  await screen.findByText('Fiche validée. Le PDF est enregistré.');
});

async function openStoredSheet() {
  const backend = testBackend();
  const known = await startApplication(backend);
  const { app, phone, screen } = known;
  const id = await generateSheet(app);
  const open = () => void app.navigator.open(routes.sheet, { source: storedSheet(app, id) });
  // Takes the last match, as buttons of the same name can be in the document at once.
  const tap = (name: string | RegExp) => fireEvent.click(screen.getAllByRole('button', { name }).at(-1)!);
  // Unlike `tap` it waits for the button, because a dialog appears some time after the action that
  // calls for it.
  const answer = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));
  /** Changes the theme in the editor of one cell. */
  const correct = async (theme: string) => {
    // Waits until the sheet can be validated, so this helper suits a sheet that is just being
    // opened as well as one already open.
    await screen.findByTestId('valider_fiche');
    tap(/^Thème :/);
    fireEvent.change(await screen.findByTestId('saisie_texte_en_tete.Theme'), { target: { value: theme } });
    fireEvent.click(screen.getByTestId('saisie_terminee'));
    await waitFor(() => expect(screen.queryByTestId('saisie_titre')).toBeNull());
  };
  const closed = () => waitFor(() => expect(app.navigator.routes.value).toHaveLength(0));
  /** Its corrections stay on the phone. */
  const leaveOffline = async (theme: string) => {
    await correct(theme);
    // Cut off before leaving, so that saving fails and the second question, about keeping the
    // corrections, follows the first. The phone stays offline afterwards; a test that needs the
    // network has to turn it on again.
    phone.offline = true;
    tap('Retour');
    await answer('Enregistrer');
    await answer('Garder et quitter');
    await closed();
  };
  open();
  return { ...known, backend, id, open, tap, answer, correct, closed, leaveOffline };
}

test('without network a sheet of the backend is left with its corrections on the phone', async () => {
  const { backend, id, phone, screen, open, tap, leaveOffline } = await openStoredSheet();
  await leaveOffline('Le marché');

  phone.offline = false;
  open();
  await screen.findByText('Le marché');
  tap('Valider la fiche');
  await screen.findByText('Fiche validée. Le PDF est enregistré.');
  // Only the corrected cell is sent, not the whole content.
  expect(backend.data.sheets.get(id)!.modifications).toEqual({ en_tete: { Theme: 'Le marché' } });
});

test('a sheet whose corrections are just leaving opens once they have arrived, and asks nothing', async () => {
  const { app, backend, id, phone, screen, open, tap, correct, leaveOffline } = await openStoredSheet();
  await leaveOffline('Le marché');
  let arrive = () => {};
  const awaited = new Promise<void>((resolve) => (arrive = resolve));
  const asked = vi.fn<() => void>();
  // Holds back this one request until `arrive` is called, and notes that it has come in.
  backend.trouble.once((handle) => (asked(), awaited.then(handle)), `POST /fiches/${id}/modifications`);
  phone.offline = false;
  const sending = sendAndNameSheets(app);
  // The sheet must be opened while the corrections are under way; opened earlier, it would test
  // another order of events.
  await waitFor(() => expect(asked).toHaveBeenCalled());
  open();
  await screen.findByText('Ouverture de la fiche…');
  await storedSheet(app, id).load({}); // time enough to open it
  // Still waiting although a load of the same sheet has had time to finish: the opening is held by
  // the corrections on their way.
  screen.getByText('Ouverture de la fiche…');
  arrive();
  expect(await sending).toEqual([]);
  await correct('Le port');
  // The corrections had arrived before the sheet opened, so there was nothing to take up again
  // from the phone.
  expect(screen.queryByText(/ont été reprises/)).toBeNull();
  tap('Valider la fiche');
  await screen.findByText('Fiche validée. Le PDF est enregistré.');
  expect(backend.data.sheets.get(id)!.modifications).toEqual({ en_tete: { Theme: 'Le port' } });
});

test('who leaves a sheet while it is validated has the last words saved too', async () => {
  const { backend, id, tap, answer, correct, closed } = await openStoredSheet();
  await correct('Le marché');
  let arrive = () => {};
  const awaited = new Promise<void>((resolve) => (arrive = resolve));
  // The export is held, not the saving of corrections, which leaves the validation half done while
  // the teacher goes on typing.
  backend.trouble.once((handle) => awaited.then(handle), `POST /fiches/${id}/export`);
  tap('Valider la fiche');
  // Proof that the first theme has reached the backend; the second one is thus typed after that
  // saving.
  await waitFor(() => expect(backend.data.sheets.get(id)!.modifications).not.toEqual({}));
  await correct('Le port');
  tap('Retour');
  await answer('Enregistrer');
  // Let go after the answer and before waiting for the close, so the saving of 'Le port' overlaps
  // the validation.
  arrive();
  await closed();
  expect(backend.data.sheets.get(id)!.modifications).toEqual({ en_tete: { Theme: 'Le port' } });
});

test('a sheet that was deleted on another phone is restored with the corrections', async () => {
  const { app, backend, id, tap, answer, correct, closed } = await openStoredSheet();
  await correct('Le marché');
  // Goes straight to the backend, so the open screen learns of the deletion when it tries to save.
  await app.api.post(`/fiches/${id}/archiver`, { device_id: await app.identity.getDeviceId() }, '');
  tap('Retour');
  await answer('Enregistrer');
  await answer('Restaurer');
  await closed();
  const { active, modifications } = backend.data.sheets.get(id)!;
  // Both are compared together: a sheet restored without its corrections would fail as much as one
  // still deleted.
  expect([active, modifications]).toEqual([true, { en_tete: { Theme: 'Le marché' } }]);
});

test('« Annuler » of a message takes back no line that was added since', async () => {
  const { screen, tap, tapId } = await openSheet();
  for (const consigne of ['Encourage.', 'Félicite.']) {
    tap(teacherCell(1));
    await tapId('action_ajouter');
    // The index is left open, since the line added in the second round need not get the same one
    // as the first.
    fireEvent.change(await screen.findByTestId(/^saisie_texte_der\.\d\.consigne$/), { target: { value: consigne } });
    await tapId('saisie_terminee');
    await waitFor(() => expect(screen.queryByTestId('saisie_titre')).toBeNull());
    // The second line stays; the message about the first deletion was still offering « Annuler »
    // when it was added.
    if (consigne === 'Félicite.') break;
    await tapId('action_supprimer');
    await screen.findByText('Ligne 2 supprimée.');
  }
  // The message has to vanish by itself: its undo would now take back the newer line.
  await waitFor(() => expect(screen.queryByText('Ligne 2 supprimée.')).toBeNull());
  screen.getByText('Félicite.');
});

test('a sheet that is on the other phone opens once the account is back; until then its copy may lack corrections', async () => {
  const backend = testBackend();
  const { app, phone, screen } = await startApplication(backend);
  const id = await generateSheet(app);
  // The copies must be made while this phone still has the account, since the second phone takes
  // it over next.
  await app.service(sheetCopies).downloadAll({ id, generated: phone.clock.now() });
  await secondPhone(backend, app);
  void app.navigator.open(routes.sheet, { source: storedSheet(app, id) });
  await screen.findByText('Problème de connexion.');
  // The copy is still found, but the screen warns that corrections may be missing from it.
  expect(await findOfflineCopy(app, { fiche_id: id }, 'PDF')).toBeDefined();
  await screen.findByText(/cette copie n'a peut-être pas ses dernières corrections/);
  fireEvent.click(await screen.findByTestId('bandeau_utiliser_ici'));
  await screen.findByTestId('ouvrir_editeur');
});
