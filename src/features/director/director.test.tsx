/*
 * Plays the director's space from end to end, against a backend inside the test. Each test starts
 * from openSpace and its own backend, then acts on two sides: taps and typed text on the screen,
 * and direct changes to backend.data for what happens elsewhere. A direct change is mostly
 * followed by a tap on Actualiser, since the screen has to ask before it can show it. The checks
 * read the screen and, where something is saved, the backend's data as well.
 */
import { fireEvent, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { refusing } from '../../../backend/http/trouble';
import { decideRoleRequest } from '../../../backend/routes/directorRole';
import { attachClasses, keepDirection } from '../../../backend/sample/sampleDirection';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { secondPhone, takeAccount } from '../../../testing/secondPhone';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { seededRandom } from '../../platform/simulated/seededRandom';
import { routes } from '../../routes';

/**
 * Opens the director's space for the first account of a new backend, which has no role yet. The
 * result holds both sides, so a test can change the data behind the screen.
 */
async function openSpace() {
  const backend = testBackend();
  const application = await startApplication(backend);
  const { app, screen } = application;
  // A busy machine takes longer to load a screen than a test waits for its texts.
  await Promise.all(
    [routes.directorSpace, routes.directorRequest, routes.attachedClass, routes.attachClass].map((to) => to.load()),
  );
  // The opening itself is not awaited; the search for the text on the next line is what waits for
  // the screen.
  void app.navigator.open(routes.directorSpace);
  await screen.findByText('Vous dirigez une école ?');
  return { backend, account: firstAccount(backend.data), ...application };
}

test('the role is asked for with a proof; once it is granted, the school is read online and offline', async () => {
  const { backend, account, app, phone, screen, tap, type } = await openSpace();
  await tap('Demander le rôle Directeur');
  // Sent empty on purpose: the names are checked first, and the missing proof is reported only
  // once they are filled in.
  await tap('Envoyer la demande');
  await screen.findByText("Le nom du demandeur et celui de l'établissement sont obligatoires.");
  await type('Nom et prénoms', 'KOUASSI Aya');
  await type("Nom officiel de l'établissement", 'EPP LES PALMIERS 1');
  await tap('Envoyer la demande');
  await screen.findByText('Joignez la photo de votre avis de nomination.');
  // The adviser's name and number take the place of the photo, so the same request can now go
  // through.
  fireEvent.click(screen.getByText('Mon conseiller pédagogique peut confirmer'));
  await type('Nom et prénoms du conseiller pédagogique', 'KONE Ali');
  await type('Son numéro de téléphone', '07 01 02 03 04');
  await tap('Envoyer la demande');
  await screen.findByText(/EPP LES PALMIERS 1 » : en cours d'examen/);

  // Decides straight in the backend's data. The open screen learns of it only through the refresh
  // further down.
  decideRoleRequest({ data: backend.data, random: seededRandom(1) }, account, { accepted: true });
  // The grant has to come first: the classes below are attached to the establishment found here.
  const [school] = backend.data.establishments.all();
  // Each level gets six pupils, the number that the class screen must show later. The index serves
  // as the seed, 0 for CM1 and 1 for CM2, which keeps the made-up classes the same from run to
  // run.
  ['CM1', 'CM2'].forEach((level, index) => {
    keepSchool(backend.data, level, sampleSchool({ classes: { [level]: 6 }, random: seededRandom(index) }));
    attachClasses(backend.data, school!, level);
  });
  fireEvent.click(await screen.findByTitle('Actualiser'));
  await screen.findByText('Dernières données reçues');
  fireEvent.click(screen.getByRole('tab', { name: 'Classes' }));
  await screen.findAllByText(/ · filles .* · garçons /);
  await tap(/^CM1 CM1 A/);
  await screen.findByText('Élèves (6)');
  phone.back();

  phone.offline = true;
  // The class screen has to be gone first, so that the search for Actualiser finds the button of
  // the school's screen.
  await waitFor(() => expect(app.navigator.routes.value).toHaveLength(1));
  fireEvent.click(await screen.findByTitle('Actualiser'));
  await screen.findAllByText(/^Hors connexion — copie du/);
  screen.getByRole('button', { name: 'Code pour les enseignants' }); // the phone holds it
  fireEvent.click(screen.getByRole('tab', { name: 'Tableau de bord' }));
  await screen.findByText('Dernières données reçues');
  fireEvent.click(screen.getAllByLabelText('Période')[0]!);
  const other = await screen.findByText('Examen blanc 2');
  // fireEvent.click sends a click alone, so the press that comes before it in a real tap is sent
  // separately.
  fireEvent.pointerDown(other);
  fireEvent.click(other);
  // This period was not opened while online, so the phone has no copy to show. The rest of the
  // dashboard must stay, as the next check makes sure.
  await screen.findByText(/^Hors connexion\s: ces données/);
  screen.getByText('Dernières données reçues');
  fireEvent.click(screen.getByRole('tab', { name: 'Classes' }));
  await tap(/^CM1 CM1 A/);
  // The class was opened while online, so its pupils can still be read; only the export is gone.
  await screen.findByText('Élèves (6)');
  expect(screen.queryByRole('button', { name: 'Exporter' })).toBeNull();

  phone.offline = false;
  // No refresh is tapped here: the button has to come back by itself with the connection.
  await screen.findByRole('button', { name: 'Exporter' });
  phone.back();
  // The empty function only fills the variable until the promise is built. A promise runs its
  // executor at once, so arrive is the real resolve before any request can wait on it.
  let arrive = () => {};
  const onTheWay = new Promise<void>((resolve) => (arrive = resolve));
  // Holds back the next answer on the state until arrive is called, then lets the usual handler
  // give it.
  backend.trouble.once((handle) => onTheWay.then(handle), 'GET /directeur/etat');
  const refuse = refusing(403, 'AUTRE', 'Ces classes ne se lisent plus.');
  // The classes wait for the same signal, but end in a refusal. Both answers are thus still out
  // during the checks that follow.
  backend.trouble.once((...given) => onTheWay.then(() => refuse(...given)), 'GET /directeur/classes');
  fireEvent.click(screen.getByTitle('Actualiser'));
  // Two seconds pass on the phone's clock without an answer; the school and its classes must stay
  // on screen meanwhile.
  await phone.clock.advance(2000);
  screen.getByText('EPP LES PALMIERS 1');
  screen.getByRole('button', { name: /^CM1 CM1 A/ });
  arrive();
  await screen.findByText('Ces classes ne se lisent plus.');
  // A refusal is not like a lost connection: the classes read earlier must leave the screen and
  // not stay as a copy.
  expect(screen.queryByRole('button', { name: /^CM1 CM1 A/ })).toBeNull();
});

test('what was refused while the account was on another phone is read once it is back', async () => {
  const { backend, account, app, screen } = await openSpace();
  // Puts the school in place without a request or a decision, which the first test already goes
  // through.
  keepDirection(backend.data, account);
  await secondPhone(backend, app);
  fireEvent.click(screen.getByTitle('Actualiser'));
  await screen.findByText('Votre compte est ouvert sur votre autre appareil.');
  await takeAccount(app);
  // Nothing is tapped after the account is taken back, so the screen must read the school again by
  // itself.
  expect(await screen.findByText('EPP Cocody 3')).toBeTruthy();
});

test('a director corrects the name and civility that stand on the papers', async () => {
  const { backend, account, screen, tap, type } = await openSpace();
  // The name lacks an S and the civility is empty, so both corrections can be seen afterwards.
  keepDirection(backend.data, account, { role: { titre: 'Direction', nom: 'KOUASI Aya', civilite: '' } });
  fireEvent.click(await screen.findByTitle('Actualiser'));
  await tap('Corriger mon nom');
  await type('Nom et prénoms', 'KOUASSI Aya');
  fireEvent.click(screen.getByLabelText('Civilité'));
  const madam = await screen.findByRole('option', { name: 'Mme' });
  fireEvent.pointerDown(madam);
  fireEvent.click(madam);
  await tap('Enregistrer');
  // The title follows from the civility: choosing Mme gives Directrice.
  await screen.findByText(/^Directrice\s: KOUASSI Aya/);
  expect(backend.data.establishments.all()[0]!.role).toMatchObject({ nom: 'KOUASSI Aya', civilite: 'Mme' });
});

test('a code is made at once, and renewed only after a yes', async () => {
  const { backend, account, screen, tap } = await openSpace();
  const { id } = keepDirection(backend.data, account);
  fireEvent.click(await screen.findByTitle('Actualiser'));
  await tap('Code pour les enseignants');
  await tap('Créer le code');
  await tap('Renouveler');
  // A function and not a value, because the renewal changes the stored code; first keeps the old
  // one to compare with.
  const code = () => backend.data.establishments.get(id)!.code!;
  const first = code();
  await screen.findByText(first);
  await tap('Non');
  expect(code()).toBe(first);
  await tap('Renouveler');
  await tap('Oui');
  // Waits for the backend to change before the new code is looked for, or the search could run
  // with the old one.
  await waitFor(() => expect(code()).not.toBe(first));
  await screen.findByText(code());
  await tap('Fermer');
  await tap('Code pour les enseignants');
  await screen.findByText(code());
  await tap('Fermer');
  await tap('Ma classe');
  await tap('Rattacher une classe');
  // The form for attaching a class must come already filled with the renewed code, not the first
  // one.
  expect((await screen.findByLabelText<HTMLInputElement>("Code de l'établissement")).value).toBe(code());
});

test('a request without proof is completed by a photo, or taken back', async () => {
  const { backend, account, phone, screen, tap } = await openSpace();
  const fields = { nom_etablissement: 'EPP 1' };
  // With preuve at null the request is waiting but incomplete, which is what brings up the button
  // to complete it.
  const request = { statut: 'EN_ATTENTE', cree_le: '2026-10-05T08:00:00Z', motif: null, fields, preuve: null } as const;
  backend.data.transaction(() => backend.data.roleRequests.set(account, request));
  fireEvent.click(await screen.findByTitle('Actualiser'));
  await tap('Compléter ma demande');
  // The picks are used up in order: the first tap is refused and shows the message, the second
  // brings no photo, and the third, from the gallery, gives the file.
  phone.picks.push('refused', undefined, { name: 'avis.jpg', bytes: new Uint8Array([1, 2, 3]) });
  await tap('Prendre la photo');
  await screen.findByText("La photo n'a pas pu être prise.");
  await tap('Prendre la photo');
  await tap('Choisir dans la galerie');
  await screen.findByRole('img', { name: 'Votre avis de nomination' });
  await tap('Envoyer la preuve');
  await waitFor(() => expect(screen.queryByText('Compléter ma demande')).toBeNull());
  expect(backend.data.roleRequests.get(account)!.preuve).toMatchObject({ piece: 'AQID' });
  await tap('Annuler ma demande');
  await tap('Oui');
  await screen.findByText('Demande annulée.');
});
