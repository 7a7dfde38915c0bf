/*
 * Runs the sheets screen inside the whole application against a test backend: selecting, deleting
 * and restoring, favourites, and the loss and return of the network. `openSheets` makes one sheet
 * for each discipline and opens the list; the last tests start with no sheets. Since much happens
 * in the background, the tests wait for what is shown or stored before the next step.
 */
import { fireEvent, screen as whole, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { unreachable } from '../../../backend/http/trouble';
import { generateSheet } from '../../../testing/sampleSheet';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { routes } from '../../routes';
import { frenchSpaces } from '../../ui/texts/frenchSpaces';
import { sheetCopies, sheetList } from '../sheetCopies';

/**
 * Needs two disciplines or more: a single sheet reads « 1 fiche au total », which the text awaited
 * below doesn't match.
 */
async function openSheets(disciplines: string[]) {
  const backend = testBackend();
  const { app, phone, screen, tap } = await startApplication(backend);
  // What the backend makes of a sheet is tested elsewhere, and takes its time
  const file = new TextEncoder().encode('%PDF-1.7 a small page %%EOF');
  vi.spyOn(app.service(sheetCopies), 'exported').mockResolvedValue(file);
  for (const discipline of disciplines) await generateSheet(app, discipline);
  void app.navigator.open(routes.mySheets);
  await screen.findByText(`${disciplines.length} fiches au total`);
  const cards = () => screen.getAllByTestId('fiche_duree_pages').length;
  // Read from the backend anew at each call, not from the screen.
  const ids = () => backend.data.sheets.all().map(({ record }) => record.fiche_id);
  return { backend, app, phone, screen, cards, tap, ids };
}

test('sheets are selected by a long press and deleted; one that fails stays, the others come back by « Annuler »', async () => {
  const { backend, app, screen, cards, tap, ids } = await openSheets(['Mathematiques', 'EDHC', 'EPS']);
  // The browser reports a long press as a context menu event, so this starts the selection.
  fireEvent.contextMenu(screen.getAllByRole('button', { name: /Séance 1/ })[0]!);
  await screen.findByText('1 sélectionnée');
  await tap('Tout sélectionner');
  await screen.findByText('3 sélectionnées');
  await tap('Supprimer la sélection');
  // The dialog is looked for in the whole document, not in the application's own `screen`.
  const dialog = within(await whole.findByRole('dialog', { name: /^Supprimer ces 3 fiches/ }));
  // Only the first sheet's request fails, and only once: of 3 sheets 2 are deleted and 1 stays.
  backend.trouble.once(unreachable, `POST /fiches/${ids()[0]}/archiver`);
  fireEvent.click(dialog.getByRole('button', { name: 'Supprimer' }));
  await screen.findByText('2 fiches supprimées. 1 non supprimée : vérifiez votre connexion.');
  await expect.poll(cards).toBe(1);
  // The copy of the list on the phone must shrink too, or the deleted sheets would be back without
  // network.
  const offline = async () => (await (await app.service(sheetCopies).open()).readCachedSheetList())?.sheets.length;
  await expect.poll(offline).toBe(1);
  // Undoing returns the 2 deleted sheets to the 1 that stayed.
  await tap('Annuler');
  await waitFor(() => expect(cards()).toBe(3));
});

test('a refused favourite goes back; without network the last list and the copies serve', async () => {
  const { backend, app, phone, screen, tap, ids } = await openSheets(['Mathematiques', 'EDHC']);
  // The failure is set for each sheet, so it doesn't matter whose button the tap reaches.
  for (const id of ids()) backend.trouble.once(unreachable, `POST /fiches/${id}/favori`);
  await tap('Ajouter aux favoris');
  await screen.findByText("Le favori n'a pas pu être enregistré. Vérifiez votre connexion, puis réessayez.");
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Retirer des favoris/ })).toBeNull());

  const copies = app.service(sheetCopies);
  const [first] = backend.data.sheets.all();
  // The copy must be on the phone before the network goes, or there would be nothing to open
  // offline.
  await waitFor(async () => expect(await copies.read(first!.record.fiche_id, 'PDF')).toBeDefined());
  phone.offline = true;
  await app.navigator.backTo('home');
  void app.navigator.open(routes.mySheets);
  await screen.findByText(/^Hors ligne — dernière mise à jour le 05\/10\/26/);
  // The title goes through `frenchSpaces` to match the spaces of the button's name.
  fireEvent.click(screen.getByRole('button', { name: new RegExp(frenchSpaces(first!.record.position)) }));
  await waitFor(() => expect(phone.opened).toHaveLength(1));
  // Nothing is tapped after this: the return of the network alone must make the offline line go.
  phone.offline = false;
  await waitFor(() => expect(screen.queryByText(/^Hors ligne/)).toBeNull());
}, 30_000);

test('a deleted sheet comes back from the trash', async () => {
  const { app, screen, cards, tap } = await openSheets(['EDHC', 'EPS']);
  await tap('Options');
  fireEvent.click(await whole.findByRole('menuitem', { name: 'Supprimer' }));
  fireEvent.click(within(await whole.findByRole('dialog')).getByRole('button', { name: 'Supprimer' }));
  await waitFor(() => expect(cards()).toBe(1));
  void app.navigator.open(routes.trash);
  await tap('Restaurer');
  // An empty trash shows that the restoring is done; going home earlier could list the sheets too
  // soon.
  await screen.findByText(/La corbeille est vide/);
  await app.navigator.backTo('home');
  void app.navigator.open(routes.mySheets);
  await waitFor(() => expect(cards()).toBe(2));
});

test('a list that was empty is not called so while it is asked for again', async () => {
  const { app, screen } = await startApplication(testBackend());
  void app.navigator.open(routes.mySheets);
  await screen.findByText(/Aucune fiche enregistrée/);
  // Not awaited yet, because the next line looks at the screen while the request is still running.
  const again = app.service(sheetList).load();
  await waitFor(() => expect(screen.queryByText(/Aucune fiche enregistrée/)).toBeNull());
  await again;
  await screen.findByText(/Aucune fiche enregistrée/);
});

test('a list that never came is asked for again once there is a network', async () => {
  const { app, phone, screen } = await startApplication(testBackend());
  phone.offline = true;
  void app.navigator.open(routes.mySheets);
  await screen.findByText(/^Impossible de charger vos fiches/);
  // As no retry is tapped, the list must ask again by itself.
  phone.offline = false;
  await screen.findByText(/Aucune fiche enregistrée/);
  expect(screen.queryByText(/^Impossible de charger/)).toBeNull();
});
