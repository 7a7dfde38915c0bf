/*
 * Runs the whole application against a test backend to check how a generated sheet is read,
 * exported, reopened from its copy and corrected. openViewer plays the requests that produce a
 * sheet, then returns helpers bound to that one application. The tests open the viewer through
 * them and switch phone.offline to move between network and no network. Steps within a test depend
 * on each other, because exported copies and opened files add up as it goes on.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { startApplication } from '../../../../testing/startApplication';
import { testBackend } from '../../../../testing/testBackend';
import type { JsonMap } from '../../../data/json';
import { exportSheet, fetchSheet } from '../../../data/client/sheets';
import { routes } from '../../../routes';
import { newestFile, sheetCopies } from '../../sheetCopies';
import { keptCorrections } from '../requests/keptCorrections';

/** A sheet that the backend has just generated, as its list shows it. */
async function openViewer() {
  const known = await startApplication(testBackend());
  const { requests, identity, navigator } = known.app;
  const device_id = await identity.getDeviceId();
  const subject = { niveau: 'CM1', discipline: 'Mathematiques', modele: 'A_CM1_CM2' };
  // The same subject fields go into this query and into the decision below, so the lesson picked
  // belongs to the class and discipline that the sheet is generated for.
  const { data } = await requests.getJson(`/positions?${new URLSearchParams(subject).toString()}`);
  const [lesson] = (data as { positions_detail: { id: string; intitule: string }[] }).positions_detail;
  const { request_id } = await requests.postJson('/generation/decide', {
    ...subject,
    ...{ edition: null, sous_matiere: null, seance: '1', profil_apprenants: null, type_fiche: null },
    ...{ school_id: null, classe_id: null, annee_scolaire: null },
    position_id: lesson!.id,
    position_pedagogique: lesson!.intitule,
  });
  // Generation needs the request_id that the decision returned. The device_id must be the one that
  // the list is asked for next, or the new sheet would not be found there.
  await requests.postJson('/generation/generate', { request_id, profil_apprenants: null, device_id });
  const list = await requests.getJson(`/fiches?device_id=${device_id}`);
  const [sheet] = (list['data'] as { fiches: JsonMap[] }).fiches;
  const open = () => void navigator.open(routes.sheetViewer, { sheet: sheet! });
  // Several open screens can hold a button of the same name, so the last one in the document is
  // tapped. getAllByRole throws when there is none.
  const tap = (name: string) => fireEvent.click(known.screen.getAllByRole('button', { name }).at(-1)!);
  return { ...known, sheet: sheet!, open, tap };
}

test('a kept sheet is read, exported once and then opened from its copy, also without network', async () => {
  const { app, phone, screen, sheet, open, tap } = await openViewer();
  open();
  await screen.findByText('Déroulement');
  const isConform = () => screen.queryByText('Conforme, aucun point à vérifier.') !== null;
  // Checked before any validated export, so that the later wait for the same text proves a change.
  expect(isConform()).toBe(false);
  // what is told, written on the board and needed for it
  for (const label of ['Matériel', 'Situation', 'Trace écrite'])
    expect(screen.getAllByText(label)[0]!.parentElement!.textContent).toMatch(new RegExp(`^${label}\\s:\\s..`));
  await screen.findByText('Mathématiques');
  tap('PDF');
  await screen.findByText('Fichier créé');
  tap('Ouvrir');
  // phone.opened grows through the whole test: one file here, two after the second tap on PDF,
  // three once offline.
  await waitFor(() => expect(phone.opened).toHaveLength(1));
  await screen.findByText(/^Disponible hors ligne jusqu'au/);
  tap('PDF');
  await waitFor(() => expect(phone.opened).toHaveLength(2));
  // The second tap on PDF opened the file without announcing a new one, which shows that the first
  // copy was used again.
  expect(screen.queryByText('Fichier créé')).toBeNull();
  await app.navigator.back();

  const validated = { format: 'PDF', images: { shown: false } } as const;
  // This export goes straight to the backend, past the viewer, so the viewer can only learn of it
  // by loading the sheet again when it is next opened.
  await exportSheet(app.requests, await app.identity.getDeviceId(), String(sheet['fiche_id']), validated);
  open();
  await waitFor(() => expect(isConform()).toBe(true));
  await app.navigator.back();

  phone.offline = true;
  open();
  await screen.findByText(/le détail de la fiche n'est disponible qu'en ligne/);
  // Only PDF was exported through the viewer, so there is no Word copy to offer offline.
  expect(screen.queryByRole('button', { name: 'Ouvrir le Word' })).toBeNull();
  tap('Ouvrir le PDF');
  await waitFor(() => expect(phone.opened).toHaveLength(3));
  expect(app.service(sheetCopies).index.value?.get(String(sheet['fiche_id']))?.copies.DOCX).toBeUndefined();
});

test('without network and without a copy the viewer says so, and tries again', async () => {
  const { app, phone, screen, sheet, open, tap } = await openViewer();
  phone.offline = true;
  open();
  await screen.findByText(/En ligne uniquement/);
  phone.offline = false;
  tap('Réessayer');
  await screen.findByText('Déroulement');
  expect((await newestFile(app, sheet, 'DOCX')).name).toMatch(/^fiche_\d+\.docx$/);
});

test('corrections that the phone had to keep are in the sheet wherever it is opened next, and say so while they wait', async () => {
  const { app, phone, screen, sheet, open, tap } = await openViewer();
  const id = String(sheet['fiche_id']);
  // Kept before the viewer opens and with the network cut next, so the first load finds
  // corrections that it cannot send.
  await keptCorrections(app.platform, id).keep(JSON.stringify({ en_tete: { Position: 'Ma leçon corrigée' } }));
  phone.offline = true;
  open();
  await screen.findByText(/^Vos corrections gardées sur ce téléphone n'y sont pas encore/);
  phone.offline = false;
  // Trying again runs the whole load: kept corrections are sent first and the sheet is fetched
  // after them, so what comes back already holds them.
  tap('Réessayer');
  await screen.findByText('Déroulement');
  expect(screen.queryByText(/^Vos corrections gardées/)).toBeNull();
  // Asked of the backend itself, since text on the screen alone would not prove that the
  // correction had been sent.
  const kept = await fetchSheet(app.requests, await app.identity.getDeviceId(), id);
  expect(JSON.stringify(kept['contenu'])).toContain('Ma leçon corrigée');
});
