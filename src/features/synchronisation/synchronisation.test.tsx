/*
 * Runs the whole application against a test backend and settles conflicts, refusals and deletions
 * through the buttons a teacher would tap. phoneWithPupils gives most tests a phone that already
 * knows one class, with edit for changes made here, changeElsewhere for those of another phone,
 * and here and there to read the two sides. Each test first makes the sides differ, then calls
 * requestSync so that the backend answers, and only then looks at the screen. The network is
 * disturbed through backend.trouble, whose begin returns the function that ends the disturbance.
 */
import { fireEvent, waitFor, within } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { nextVersion } from '../../../backend/data/records';
import { kinds } from '../../../backend/operations/kinds';
import { changeClass } from '../../../backend/routes/classes';
import { changePupil } from '../../../backend/routes/pupils';
import { refusing, slow, unreachable } from '../../../backend/http/trouble';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { generateSheet } from '../../../testing/sampleSheet';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { noConnectionText } from '../../core/errors';
import { withDe } from '../../core/frenchWords';
import { updatePupil } from '../../data/client/pupilEdits';
import { updateClass } from '../../data/client/schoolEdits';
import { readStoreSnapshot } from '../../data/mainStore/reading';
import { kindergarten } from '../../data/moduleRecords/modules';
import { recordStoreFileName } from '../../data/moduleRecords/recordStore';
import { kindergartenRecords, remediationRecords } from '../../data/moduleRecords/moduleRecords';
import type { PupilFields } from '../../data/records';
import { routes } from '../../routes';
import { classHub } from '../schools';
import { sheetList } from '../sheetCopies';
import { keptCorrections } from '../sheets';
import { SyncStatusRow } from './SyncStatusRow';

/**
 * tap needs only the screen of it, so a single card or dialog wrapped by within can be passed as
 * well.
 */
type Phone = Awaited<ReturnType<typeof startApplication>>;
/** As soon as the button is free. */
const tap = async ({ screen }: Pick<Phone, 'screen'>, name: string) => {
  // Takes the last button of that name, since several cards or screens can hold the same one. It
  // is looked up again at each call because a render may have replaced the element.
  const button = async () => (await screen.findAllByRole<HTMLButtonElement>('button', { name })).at(-1)!;
  // A click on a disabled button would do nothing and the test would fail much later, at some
  // other expectation.
  await expect.poll(async () => (await button()).disabled).toBe(false);
  fireEvent.click(await button());
};

/** A phone that knows a class of four pupils. */
async function phoneWithPupils() {
  // The phone starts with an empty backend and the school is put there afterwards, so the class
  // reaches the phone by "Actualiser" as a download, with no change of its own waiting.
  const backend = testBackend();
  const phone = await startApplication(backend);
  await phone.screen.findByText(/^Aucune école enregistrée/);
  const sample = sampleSchool({ classes: { CM2: 4 } });
  keepSchool(backend.data, firstAccount(backend.data), sample);
  await tap(phone, 'Actualiser');
  await phone.screen.findByText('CM2 A');
  const { api } = phone.app;
  const [{ school_id, classroom_id } = sample.pupils[0]!] = sample.pupils;
  const ids = sample.pupils.map(({ student_id }) => student_id);
  return {
    ...{ backend, pupils: sample.pupils, ...phone },
    // Goes through the application's own edit, which leaves a change to be sent; nothing is sent
    // until the test asks for a synchronisation or the application starts one.
    edit: (index: number, fields: PupilFields) =>
      updatePupil(api, { schoolId: school_id, classId: classroom_id }, ids[index]!, fields),
    /** What another phone of the account has changed. */
    changeElsewhere: (index: number, fields: object) => {
      // Written straight into the backend's data as the record's next version. The phone isn't
      // told, so an edit made after this still builds on the older version.
      const pupil = backend.data.pupils.get(ids[index]!)!;
      backend.data.transaction(() => backend.data.pupils.set(ids[index]!, nextVersion(pupil, fields)));
    },
    // Opens a fresh snapshot at each call, so it shows what is stored and not what a screen
    // remembers. A pupil missing from the first class gives undefined.
    here: async (index: number) => {
      const school = await readStoreSnapshot((await api.getMainStore())!, school_id);
      return school!.classes[0]!.eleves.find(({ student_id }) => student_id === ids[index]);
    },
    // Throws once the pupil is deleted from the backend, so a test that deletes one must read the
    // record beforehand.
    there: (index: number) => backend.data.pupils.get(ids[index]!)!.record,
  };
}

test('each conflict and refusal is settled as the teacher decides', async () => {
  const phone = await phoneWithPupils();
  // Pupils 0 and 1 were changed on both sides and become conflicts. Pupil 2 gets a blank surname
  // and pupil 3 is deleted from the backend below, which gives two refusals: four cards in all.
  const { backend, screen, pupils, edit, changeElsewhere, here, there } = phone;
  changeElsewhere(0, { contacts: '01' });
  changeElsewhere(1, { contacts: '01', matricule: '' });
  await edit(0, { contacts: '02', nom_parent: 'Konan' });
  await edit(1, { contacts: '02', matricule: '7A' });
  await edit(2, { nom: ' ' });
  await edit(3, { contacts: '02' });
  // records that cannot be read hide nothing of what can be settled
  const { databases, identity } = phone.app.api.around;
  // Another user_version makes the application fail to open this file, which the message about
  // "maternelle" and "remédiation" further down confirms. The connection is closed again because
  // only the changed file matters.
  const records = await databases.open(await recordStoreFileName(kindergarten, await identity()));
  await records.execute('PRAGMA user_version = 1');
  await records.close();
  // Kept so that the same record can be put back before "Réessayer".
  const kept = there(3);
  backend.data.transaction(() => backend.data.pupils.delete(kept.student_id));
  await phone.app.sync.requestSync();

  fireEvent.click(await screen.findByText('4 conflits à résoudre — vos données restent conservées sur ce téléphone'));
  const name = (index: number) => `${pupils[index]!.nom} ${pupils[index]!.prenoms}`;
  const cards = () => screen.queryAllByRole('heading', { name: / — Fiche d/ });
  // Compares the complete list of titles in order, so a card that stays too long or vanishes too
  // early fails as well. It polls because cards leave only after the decision has been stored.
  const left = (...titles: string[]) => expect.poll(() => cards().map(textOf)).toEqual(titles);
  const first = () => ({ screen: within(cards()[0]!.closest('section')!) });
  // The title is the first child of its column; slice(1) leaves the lines of fields below it.
  const column = (title: string) => [...first().screen.getByText(title).parentElement!.children].slice(1).map(textOf);

  // The surname of pupil 2 was blanked by the edit, so its card can show the first names only.
  const refusals = [pupils[2]!.prenoms!, name(3)].map((pupil) => `Refusée par le serveur — Fiche ${withDe(pupil)}`);
  await left(`Conflit — Fiche ${withDe(name(0))}`, `Conflit — Fiche ${withDe(name(1))}`, ...refusals);
  screen.getByText(/^Les saisies de maternelle et de remédiation n'ont pas pu être ouvertes/);
  expect(column('Version de ce téléphone')).toEqual(['Contacts\u00a0: 02', 'Nom du parent\u00a0: Konan']);
  expect(column('Version du serveur')).toEqual(['Contacts\u00a0: 01', 'Nom du parent\u00a0: —']);
  // However slow the network, one decision follows the other.
  const quick = backend.trouble.begin(slow(60_000), 'POST /sync/operations');
  // Every sending now takes 60 seconds on the phone's clock, yet the next card must be usable at
  // once: the clock isn't advanced until both conflicts are settled.
  await tap(first(), 'Garder la version de ce téléphone');
  await left(`Conflit — Fiche ${withDe(name(1))}`, ...refusals);
  await tap(first(), 'Garder la version du serveur');
  await left(...refusals);
  // Ends the slowness for later requests; the one already under way still needs the clock to move
  // on by its full delay.
  quick();
  await phone.phone.clock.advance(60_000);

  // "Garder" leaves the question without cancelling anything, so the same button must still be
  // there for the second round, which confirms.
  await tap(first(), 'Annuler cette modification');
  await tap(phone, 'Garder');
  await tap(first(), 'Annuler cette modification');
  await tap(phone, 'Annuler la modification');
  await left(refusals[1]!);
  first().screen.getByText('Cet élève est introuvable : il a peut-être été supprimé.');
  // The refusal had a cause outside the phone. With the pupil back in the backend, the unchanged
  // edit can be accepted when it is sent again.
  backend.data.transaction(() => backend.data.pupils.set(kept.student_id, { version: 1, record: kept }));
  await tap(first(), 'Réessayer');

  await screen.findByRole('heading', { name: 'Synchronisation terminée — sauvegardé sur le serveur' });
  // One result for each decision: pupil 0 has the phone's values, pupil 1 the server's, pupil 3
  // the edit that was retried, and pupil 2 its old surname because the change was cancelled.
  expect(there(0)).toMatchObject({ contacts: '02', nom_parent: 'Konan' });
  expect(there(1)).toMatchObject({ contacts: '01', matricule: '' });
  expect(there(3)).toMatchObject({ contacts: '02' });
  expect(await here(1)).toMatchObject({ contacts: '01', matricule: '' });
  expect(there(2).nom).toBe(pupils[2]!.nom);
  // the lists of the class that lies below
  const [entry] = phone.app.service(classHub).state.value.classes!.entries;
  // The store being right isn't enough: the class screen underneath was loaded before the
  // decisions and must have followed them too.
  const shown = new Map(entry!.record.eleves.map((pupil) => [pupil.student_id, pupil]));
  expect(shown.get(pupils[1]!.student_id)).toMatchObject({ contacts: '01', matricule: '' });
  expect(shown.get(pupils[2]!.student_id)!.nom).toBe(pupils[2]!.nom);
});
/**
 * A const declared below its use works here because the test callbacks run after the whole module
 * has been evaluated.
 */
const textOf = ({ textContent }: Element) => textContent;

test('what the backend refuses for one reason is settled by one tap', async () => {
  const phone = await phoneWithPupils();
  const { backend, screen, app, edit, there } = phone;
  // All four records are read before the first is deleted, as there would throw afterwards.
  const kept = [0, 1, 2, 3].map((index) => there(index));
  backend.data.transaction(() => kept.forEach(({ student_id }) => backend.data.pupils.delete(student_id)));
  for (const index of [0, 1, 2, 3]) await edit(index, { contacts: '02' });
  await app.sync.requestSync();
  void app.navigator.open(routes.synchronisation);
  // The pupils are still missing, so the retry is refused again and the four changes stay blocked
  // for the steps that follow.
  await tap(phone, 'Tout réessayer');
  await tap(phone, 'Tout annuler');
  await tap(phone, 'Garder');
  await expect.poll(() => screen.queryByRole('dialog')).toBeNull();
  // Closing the question with "Garder" must not have dropped a single change.
  expect(app.sync.status.value).toMatchObject({ blockedCount: 4 });
  await tap(phone, 'Tout annuler');
  const question = within(await screen.findByRole('dialog'));
  // The screen behind has a button of the same name, so the search is confined to the dialog.
  fireEvent.click(question.getByRole('button', { name: 'Tout annuler' }));
  await screen.findByRole('heading', { name: 'Toutes vos modifications sont sauvegardées sur le serveur' });
});

test('what both phones did alike asks nothing; all else is kept by one tap, also a pupil deleted on the other phone', async () => {
  const phone = await phoneWithPupils();
  const { screen, app, edit, changeElsewhere, here, there } = phone;
  const all = [0, 1, 2, 3];
  for (const index of all) changeElsewhere(index, { conduite: 'Bien' });
  for (const index of all) await edit(index, { conduite: 'Bien' });
  await app.sync.requestSync();
  // Both sides set "conduite" to the same value, so the backend's newer version is no reason to
  // ask and nothing stays pending.
  expect(app.sync.status.value).toMatchObject({ state: 'aJour', pendingCount: 0 });

  // Pupil 0 is put away on the other phone while the other three only differ in "contacts"; one
  // button has to settle both kinds.
  for (const index of all) changeElsewhere(index, index === 0 ? { active: false } : { contacts: '01' });
  for (const index of all) await edit(index, { contacts: '02' });
  await app.sync.requestSync();
  void app.navigator.open(routes.synchronisation);
  await screen.findByText(/^Supprimé sur votre autre appareil .* le fait revenir\.$/);
  screen.getByText('Supprimé : oui, sur votre autre appareil');
  await tap(phone, 'Garder tout ce qui est sur ce téléphone');
  await screen.findByRole('heading', { name: 'Synchronisation terminée — sauvegardé sur le serveur' });
  // active is checked for pupil 0 above all: its contacts could be right on a record that is still
  // in the trash.
  for (const index of all) expect(there(index)).toMatchObject({ contacts: '02', active: true });
  expect(await here(0)).toMatchObject({ contacts: '02' });
});

test('what was deleted on the other phone comes back with the version kept here, also where a change alone leaves it away', async () => {
  const phone = await phoneWithPupils();
  const { backend, screen, app, edit, there, here } = phone;
  const { school_id: schoolId, classroom_id: classId } = there(0);
  // A function and not a value, because each change puts a new object into the backend's map.
  const schoolClass = () => backend.data.classes.get(classId)!;
  const away = { active: false };
  onTestFinished(() => void vi.restoreAllMocks());
  // Replaces the handling of a pupil's change by one that applies the given fields and nothing
  // else. A pupil put away then stays away unless the phone restores it separately, which is what
  // this test has to prove.
  vi.spyOn(kinds.modifier_eleve, 'apply').mockImplementation((work, given) => {
    const { champs, ...at } = given as { champs: object; student_id: string };
    return changePupil(work, { school: schoolId, class: classId, pupil: at.student_id }, champs);
  });
  vi.spyOn(kinds.modifier_classe, 'apply').mockImplementation((work, given) =>
    changeClass(work, { school: schoolId, class: classId }, (given as { champs: object }).champs),
  );
  // Class and pupil are both put away, so the class has to come back as well as the pupil in it.
  backend.data.transaction(() => {
    backend.data.classes.set(classId, nextVersion(schoolClass(), away));
    backend.data.pupils.set(there(0).student_id, nextVersion(backend.data.pupils.get(there(0).student_id)!, away));
  });
  await updateClass(app.api, { schoolId, classId }, { nom: 'CM2 B' });
  await edit(0, { contacts: '02' });
  await app.sync.requestSync();
  void app.navigator.open(routes.synchronisation);
  // The class is settled before its pupil, and each card must be gone before the next is looked
  // for.
  for (const name of [/Modification de la classe « CM2 B »/, /Fiche d/]) {
    const card = within((await screen.findByRole('heading', { name })).closest('section')!);
    await tap({ screen: card }, 'Garder la version de ce téléphone');
    await expect.poll(() => screen.queryByRole('heading', { name })).toBeNull();
  }
  await screen.findByRole('heading', { name: 'Synchronisation terminée — sauvegardé sur le serveur' });
  expect(schoolClass().record).toMatchObject({ nom: 'CM2 B', active: true });
  expect(there(0)).toMatchObject({ contacts: '02', active: true });
  expect(await here(0)).toMatchObject({ contacts: '02' });
});

test('a phone without network or without the account says so in « Mes classes », and sends from « Synchronisation »', async () => {
  const phone = await phoneWithPupils();
  const { backend, screen, app, edit, there } = phone;
  // Only the route that sends changes is cut off; the edit itself is stored on the phone and
  // waits.
  const online = backend.trouble.begin(unreachable, 'POST /sync/operations');
  await edit(0, { contacts: '02' });
  await app.sync.requestSync();
  fireEvent.click(await screen.findByText(/^Pas de connexion au serveur/));
  fireEvent.click(await screen.findByText('Détails techniques'));
  await screen.findByText(noConnectionText);
  screen.getByText(/^Vos modifications sont enregistrées sur ce téléphone. Elles seront sauvegardées/);

  online();
  // The network answers again, but the backend refuses with 409, so the screen must speak of the
  // account and no longer of the connection.
  const elsewhere = backend.trouble.begin(refusing(409, 'COMPTE_DECONNECTE'), 'POST /sync/operations');
  await tap(phone, 'Synchroniser maintenant');
  await screen.findByRole('heading', { name: /^Votre compte est déconnecté/ });
  // Without a route the disturbance covers every request, so "Connecter" fails too and has to say
  // why.
  const offline = backend.trouble.begin(unreachable);
  await tap(phone, 'Connecter');
  await screen.findByText('Pas de connexion au serveur. Réessayez quand vous serez connecté.');
  // Both disturbances must end: the refusal of the sending route is still in force when the
  // network is back.
  offline();
  elsewhere();
  await tap(phone, 'Synchroniser maintenant');
  await expect.poll(() => there(0).contacts).toBe('02');
});

test('records of a module that wait are never called saved, and leave from here too', async () => {
  const phone = await startApplication(testBackend());
  const { app, screen } = phone;
  const store = await app.service(kindergartenRecords).open();
  // The backend has no school "S" or class "C", so this record can be created here but will be
  // refused once sent.
  const journal = { type: 'journal', school_id: 'S', classroom_id: 'C', donnees: {} };
  // Sets the status by hand to the moment after a successful sending, the one in which
  // SyncStatusRow announces that all is saved.
  const allSent = () => (app.sync.status.value = { ...app.sync.status.value!, justSent: true });
  const isNotCalledSaved = async () => {
    allSent();
    await waitFor(() => expect(screen.queryByTestId('etat_synchronisation')).toBeNull());
    // The row may be absent for a moment and then appear when a read finishes, so it must also
    // stay away for 300 ms. findByTestId then rejects, and that rejection is the success.
    await expect(screen.findByTestId('etat_synchronisation', {}, { timeout: 300 })).rejects.toThrow('Unable to find');
  };
  await expect.poll(() => app.sync.status.value?.state).toBe('aJour');
  void app.navigator.show(<SyncStatusRow />);
  // With nothing waiting the row does appear. Without this check its absence below would prove
  // nothing.
  allSent();
  await screen.findByTestId('etat_synchronisation');
  const sheet = keptCorrections(app.platform, await generateSheet(app));
  await sheet.keep('{}');
  await app.service(sheetList).load();
  await isNotCalledSaved();
  // The sheet is taken away before the record is created, so each of the two is tested as a reason
  // by itself.
  sheet.forget();
  await store.edit((records) => records.createRecord(journal));
  await isNotCalledSaved();
  void app.navigator.open(routes.synchronisation);
  await screen.findByRole('heading', { name: "1 saisie de la maternelle en attente d'envoi." });
  // The queue is empty but a module record waits, so the sentence says "autres" and doesn't claim
  // everything.
  screen.getByText('Vos autres modifications sont enregistrées sur ce téléphone et sauvegardées sur le serveur.');
  expect(screen.queryByText(/^Toutes vos modifications/)).toBeNull();
  await tap(phone, 'Synchroniser maintenant'); // the backend does not know this class
  await screen.findByRole('heading', {
    name: '1 élément de la maternelle à vérifier (modifié ailleurs ou refusé).',
  });

  // A second module gets a refused record too, which shows that settling one leaves the other
  // alone.
  const remediation = await app.service(remediationRecords).open();
  await remediation.edit((records) =>
    records.createRecord({ ...journal, type: 'groupe', donnees: { nom: 'Les sons' } }),
  );
  await tap(phone, 'Synchroniser maintenant');
  await tap(phone, 'Vérifier les éléments PNAPAS');
  await screen.findByText(/Les sons/);
  await tap(phone, 'Garder la version enregistrée');
  await tap(phone, 'Abandonner');
  await screen.findByText('Rien à vérifier.');
  await tap(phone, 'Retour');
  await expect.poll(() => screen.queryByText(/PNAPAS/)).toBeNull();
  // Only the PNAPAS record was given up; the kindergarten one still waits for a decision.
  screen.getByRole('button', { name: 'Vérifier les éléments de la maternelle' });
});
