/*
 * Runs the whole application against a test backend and works the settings page as a teacher
 * would, by the texts on screen. It covers the choice of school and class, the export, the
 * sign-out on this phone and what each shows without network. openSettings() prepares two schools
 * with a class each; tests about an empty or silent backend start the application themselves. Time
 * moves by the phone's clock, and the network is cut by `phone.offline`.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { unreachable } from '../../../backend/http/trouble';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { myDocuments } from '../../documents/myDocuments';
import { routes } from '../../routes';
import { activeClass, activeSchool } from '../schools';

/**
 * The numbers are pupils per class: CM1 with 2 and CE1 with 1. The export test expects the same
 * names, order and counts.
 */
const schools = [
  ['EPP Cocody 3', { CM1: 2 }],
  ['EPP Plateau', { CE1: 1 }],
] as const;

/** « Réglages » of a teacher with a class in each of two schools. */
async function openSettings() {
  const backend = testBackend();
  const { app, phone, screen } = await startApplication(backend);
  // Waits until the application has found no school, so that its first loading cannot mix with the
  // records added next.
  await screen.findByText(/^Aucune école enregistrée/);
  for (const [nom, classes] of schools) {
    const sample = sampleSchool({ classes, random: phone.random });
    keepSchool(backend.data, firstAccount(backend.data), { ...sample, school: { ...sample.school, nom } });
  }
  // Takes the last match, as a text can stand twice: « Établissement actif » is both a row and the
  // title of the sheet that it opens.
  const tap = async (text: string | RegExp) => fireEvent.click((await screen.findAllByText(text)).at(-1)!);
  // The schools were put straight into the backend's data, so the phone learns of them only by
  // refreshing. « CM1 A » shows that they have arrived.
  fireEvent.click(screen.getByRole('button', { name: 'Actualiser' }));
  await screen.findByText('CM1 A');
  void app.navigator.open(routes.settings);
  await screen.findByText('Espace pédagogique');
  return { backend, app, phone, screen, tap };
}

test('the school and the class in use are chosen, also without network', async () => {
  const { app, phone, screen, tap } = await openSettings();
  // Schools are known but none is active yet. Only the row reads exactly « Non défini »; the card
  // says « Établissement non défini ».
  await screen.findByText('Non défini');
  // From here on the choices must work with what the phone already holds.
  phone.offline = true;
  await tap('Établissement actif');
  await tap('EPP Plateau');
  await screen.findByText('EPP Plateau · 2026-2027');
  expect(app.service(activeSchool).current.value?.nom).toBe('EPP Plateau');
  await tap('Classe active');
  await tap('CE1 A · EPP Plateau');
  await expect.poll(() => app.service(activeClass).activeClassNotifier.value?.name).toBe('CE1 A');
});

test('schools that could not be had are not taken for none', async () => {
  const { app, phone, screen } = await startApplication(testBackend(), { offline: true });
  void app.navigator.open(routes.settings);
  // Two places, the card's title and the row's subtitle, show the same text.
  expect(await screen.findAllByText('Indisponible hors connexion')).toHaveLength(2);
  phone.offline = false;
  await phone.clock.advance(30_000);
  fireEvent.click((await screen.findAllByRole('button', { name: 'Réessayer' })).at(-1)!);
  // The backend now answers with an empty list, which counts as ready: « none » is said only once
  // it is known.
  expect(await screen.findAllByText('Aucune école enregistrée')).toHaveLength(2);
});

test('the export is a file with every school as the backend has it, or none at all', async () => {
  const { backend, app, phone, screen, tap } = await openSettings();
  const documents = app.service(myDocuments);
  phone.offline = true;
  await tap('Exporter mes données');
  await screen.findByText("Préparation de l'export…");
  await phone.clock.advance(1500);
  await screen.findByText("Échec de l'export. Vérifiez votre connexion.");
  // The failure came while fetching, before anything was kept, so not even a partial file may be
  // listed.
  expect(await documents.listMyDocuments()).toEqual([]);

  phone.offline = false;
  await tap('Exporter mes données');
  await screen.findByText('Fichier créé');
  const [entry] = await documents.listMyDocuments();
  // The export itself is named without a moment; the stamp is added when it is kept. It and
  // date_export below include the 1500 ms advanced above, so changing that wait changes both.
  expect(entry!.fichier).toBe('marelune_export_20261005-080001.json');
  const file = await documents.read(entry!);
  const { app: name, date_export, ecoles } = JSON.parse(new TextDecoder().decode(file!.bytes));
  expect([name, date_export]).toEqual(['Le Marelune', '2026-10-05T08:00:01.500']);
  // Reduces each school to its name and the number of pupils in each class, so « EPP Cocody 3 »
  // becomes that name with [2].
  const pupils = ecoles.map(({ nom, classes }: any) => [nom, classes.map(({ eleves }: any) => eleves.length)]);
  expect(pupils).toEqual([
    ['EPP Cocody 3', [2]],
    ['EPP Plateau', [1]],
  ]);
  expect(ecoles[0]).toMatchObject({ _snapshot_complet: true, _versions: { ecole: 1 } });
  expect(backend.malformed).toEqual([]);
});

test('the account is closed and opened again on this phone', async () => {
  const { app, screen, tap } = await openSettings();
  await tap('Pour continuer sur votre autre appareil');
  await tap('Déconnecter quand même');
  await screen.findByText('Vous vous êtes déconnecté ici');
  expect(app.session.accountDisconnected.value).toBe(true);
  await tap('Connecter cet appareil');
  await screen.findByText('Pour continuer sur votre autre appareil');
  expect(app.session.accountDisconnected.value).toBe(false);
});

test('where the account has not answered yet, the tap that signs out asks it, and goes on', async () => {
  const backend = testBackend();
  // Makes this one request fail until the returned function is called, while the rest of the
  // backend goes on answering.
  const answers = backend.trouble.begin(unreachable, 'GET /compte/appareils');
  const { app, screen, tap } = await startApplication(backend);
  void app.navigator.open(routes.settings);
  await screen.findByText('Connexion internet nécessaire : touchez pour réessayer');
  await tap(/^Déconnecter cet appareil/);
  await screen.findByText(/^Pas de connexion au serveur. Réessayez/);
  // The same tap as before must now get past the question to the account and reach the
  // confirmation, without the page being opened again.
  answers();
  await tap(/^Déconnecter cet appareil/);
  expect(await screen.findByText('Changez-vous de téléphone ?')).toBeTruthy();
});
