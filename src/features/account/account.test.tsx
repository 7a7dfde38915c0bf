/*
 * Runs whole applications, often two phones, against one simulated backend and drives them through
 * their screens. The scenarios follow an account as it is joined by code, taken over, signed out
 * and opened again, and check that classes and unsent changes survive. Phones share nothing but
 * the backend, so what one does reaches the other through requests. Network trouble is switched on
 * and off in the middle of a test.
 */
import { fireEvent } from '@testing-library/react';
import { expect, test } from 'vitest';
import { unreachable } from '../../../backend/http/trouble';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { createSchoolLocally } from '../../data/mainStore/schoolEdits';
import { kindergartenRecords } from '../../data/moduleRecords/moduleRecords';
import { seededRandom } from '../../platform/simulated/seededRandom';
import { routes } from '../../routes';
import { activeClass, classHub } from '../schools';

type Phone = Awaited<ReturnType<typeof startApplication>>;
/**
 * Nothing is awaited here: the taps and `findBy` queries that follow wait for the screen.
 */
const openDevices = ({ app }: Phone) => void app.navigator.open(routes.accountDevices);
/**
 * Writes the school into the phone's own store alone. The backend learns of it when the phone
 * synchronises, which lets the tests hold changes that are not yet sent.
 */
const addSchool = async ({ app }: Phone) =>
  createSchoolLocally((await app.api.getMainStore())!, { nom: 'EPP 1', annee_scolaire: '2026-2027' });

// Follows one account there and back: the code joins the phones, but the session moves only when a
// teacher asks for it.
test('a second phone joins by a code, takes the account, and the first takes it back', async () => {
  const backend = testBackend();
  const first = await startApplication(backend);
  // A first request goes out before `firstAccount` looks for an account in the backend's data; the
  // sample school is then kept under that account.
  await first.app.requests.ask('GET', '/compte/appareils');
  // The fixed seed makes the same sample in each run.
  keepSchool(backend.data, firstAccount(backend.data), sampleSchool({ classes: { CM1: 2 }, random: seededRandom(99) }));
  const second = await startApplication(backend);
  openDevices(first);
  await first.tap('Créer un code');
  const code = (await first.screen.findByText(/^[A-Z0-9]{4}-[A-Z0-9]{4}$/)).textContent;

  openDevices(second);
  await second.screen.findByText('Votre compte est ouvert ici.');
  // A wrong code first: the confirmation is asked for all the same, and the refusal comes after
  // it. The right code must then work in the same field.
  fireEvent.change(second.screen.getByLabelText('Code'), { target: { value: 'FAUX' } });
  await second.tap('Utiliser ce code');
  await second.tap('Oui, réunir');
  await second.screen.findByText(/^Ce code n'est pas valable/);
  fireEvent.change(second.screen.getByLabelText('Code'), { target: { value: code } });
  await second.tap('Utiliser ce code');
  await second.tap('Oui, réunir');
  // Joining alone does not open the account here, because the first phone still has it.
  await second.screen.findByText('Ce téléphone a rejoint le compte. Touchez « Utiliser ici » pour y travailler.');
  await second.tap('Connecter cet appareil');
  // The dialog warns that changes the other phone has not sent will stay on it. The school added
  // below is such a change.
  await second.screen.findByText(/ses modifications non envoyées y resteront/);
  await second.tap('Connecter');
  await second.screen.findByText('Votre compte est ouvert ici. Il est utilisé sur 2 téléphones.');
  // The classes arrive after the screen has changed, hence the polling.
  await expect.poll(() => second.app.service(activeClass).activeClassNotifier.value?.name).toBe('CM1 A');

  // The first phone still works locally after losing the session; its next synchronisation is what
  // shows the banner.
  await addSchool(first);
  await first.app.sync.requestSync();
  await first.screen.findByText(
    /^Votre compte est ouvert sur votre autre appareil. Vos modifications restent enregistrées ici\.$/,
  );
  // `begin` returns the function that ends the trouble.
  const online = backend.trouble.begin(unreachable);
  // Without a connection the takeover is refused, and the banner stays with the reason in it,
  // ready for a second try.
  await first.tap('Utiliser ici');
  await first.screen.findByText('Pas de connexion au serveur. Réessayez quand vous serez connecté.');
  online();
  await first.tap('Utiliser ici');
  // The sample school and the one added meanwhile: taking the session back also sends what had
  // been waiting on this phone.
  await expect.poll(() => backend.data.schools.where(() => true)).toHaveLength(2);
  expect(first.screen.queryByTestId('bandeau_session_ailleurs')).toBeNull();
  await first.screen.findByText('Votre compte est ouvert ici. Il est utilisé sur 2 téléphones.');

  await first.tap('Déconnecter cet appareil');
  await first.screen.findByText(/Si vous ne l'avez plus/); // the other phone may be sold by now
  await first.tap('Créer un code');
  await first.screen.findByText(/^[A-Z0-9]{4}-[A-Z0-9]{4}$/);
});

// The reverse direction: the phone without classes creates the code, and the one that has them
// types it.
test('a new phone whose code the old one has used finds the classes, whichever screen it is on', async () => {
  const backend = testBackend();
  const old = await startApplication(backend);
  await old.app.requests.ask('GET', '/compte/appareils');
  keepSchool(backend.data, firstAccount(backend.data), sampleSchool({ classes: { CM1: 2 }, random: seededRandom(99) }));
  // Loads the classes into the old phone, whose confirmation names them further down.
  await old.app.service(classHub).load();
  const reset = await startApplication(backend);
  await reset.screen.findByText(/^Aucune école enregistrée/);
  openDevices(reset);
  await reset.tap('Créer un code');
  const code = (await reset.screen.findByText(/^[A-Z0-9]{4}-[A-Z0-9]{4}$/)).textContent;
  // Leaves the devices screen before the code is used, so the classes have to appear without its
  // help.
  reset.phone.back();

  openDevices(old);
  fireEvent.change(await old.screen.findByLabelText('Code'), { target: { value: code } });
  await old.tap('Utiliser ce code');
  // The teacher reads what is about to be joined, here one class and its 2 pupils, before
  // agreeing.
  await old.screen.findByText(/« CM1 A » et ses 2 élèves/);
  await old.tap('Oui, réunir');
  await old.screen.findByText(/^Ce téléphone a rejoint le compte/);
  // The new phone has not been told anything: opening its classes has to be enough to find them.
  await reset.app.service(classHub).open();
  expect(await reset.screen.findAllByText('CM1 A')).not.toHaveLength(0);
});

// Here no phone holds the session when the code is used, so joining opens the account at once,
// without « Connecter cet appareil ».
test('a phone that joins an account open nowhere has it at once, though it was signed out before', async () => {
  const backend = testBackend();
  const first = await startApplication(backend);
  await first.app.requests.ask('GET', '/compte/appareils');
  keepSchool(backend.data, firstAccount(backend.data), sampleSchool({ classes: { CM1: 2 }, random: seededRandom(99) }));
  const second = await startApplication(backend);
  openDevices(first);
  await first.tap('Créer un code');
  const code = (await first.screen.findByText(/^[A-Z0-9]{4}-[A-Z0-9]{4}$/)).textContent;
  openDevices(second);
  // Both phones sign out, the one that made the code included. The code must outlive that.
  for (const phone of [first, second]) {
    await phone.tap('Déconnecter cet appareil');
    await phone.tap('Déconnecter quand même');
    await phone.screen.findByText(/^Cet appareil est déconnecté/);
  }
  fireEvent.change(second.screen.getByLabelText('Code'), { target: { value: code } });
  await second.tap('Utiliser ce code');
  await second.tap('Oui, réunir');
  await second.screen.findByText('Votre compte est ouvert ici. Il est utilisé sur 2 téléphones.');
  // The banner of the earlier sign-out must be gone too, not just the text of the card.
  expect(second.screen.queryByText(/^Votre compte est déconnecté/)).toBeNull();
  await expect.poll(() => second.app.service(activeClass).activeClassNotifier.value?.name).toBe('CM1 A');

  // The first phone may open the account again without a code, since it still belongs to it.
  await first.tap('Connecter cet appareil');
  await first.screen.findByText('Votre compte est ouvert ici. Il est utilisé sur 2 téléphones.');
  expect(first.screen.queryByText(code)).toBeNull(); // it has served
});

// Signing out must neither lose nor hide unsent work. The phone gets two changes of different
// kinds, a school and a kindergarten record, so that the warning has to count both.
test('signing out tells what could not be sent; it leaves when the teacher connects here again', async () => {
  const backend = testBackend();
  const phone = await startApplication(backend);
  await addSchool(phone);
  const records = await phone.app.service(kindergartenRecords).open();
  const journal = { school_id: 'SCH-1', classroom_id: 'CLS-1', type: 'journal', donnees: {} };
  await records.edit((edits) => edits.createRecord(journal));
  // Only the sending of changes fails. Other requests still pass, which is why a code can be
  // created below.
  const online = backend.trouble.begin(unreachable, 'POST /sync/operations');
  openDevices(phone);
  await phone.tap('Déconnecter cet appareil');
  await phone.tap('Créer un code'); // of the dialog: no other phone has the account yet
  await phone.screen.findByText(/^[A-Z0-9]{4}-[A-Z0-9]{4}$/);
  await phone.tap('Déconnecter cet appareil');
  // Confirmed twice: first the sign-out itself, then again once sending has failed and the dialog
  // lists what would stay behind.
  await phone.tap('Déconnecter quand même');
  await phone.screen.findByText(/^Pas encore envoyé .* : 1 école ; 1 fiche de la maternelle\. Cela reste enregistré/);
  await phone.tap('Déconnecter quand même');
  await phone.screen.findByText(/^Cet appareil est déconnecté/);
  // The banner repeats that the changes are kept on this phone.
  await phone.screen.findByText('Votre compte est déconnecté. Vos modifications restent enregistrées ici.');
  // The connection is back before the teacher connects again, so the waiting changes can leave.
  online();
  await phone.tap('Connecter cet appareil');
  await phone.screen.findByText('Votre compte est ouvert ici.');
  // Exactly one: the school has reached the backend, and not twice.
  expect(backend.data.schools.where(() => true)).toHaveLength(1);
});
