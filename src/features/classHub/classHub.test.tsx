/*
 * Runs the application on a simulated phone against a test backend, taps through it by its French
 * labels, and checks the screen, the services or the backend's data. Each test starts its own
 * backend and phone, so none depends on what another left behind. Failures are set up before the
 * step that is to meet them: `once` for a single answer, `begin` until the function it returns is
 * called. Time is simulated too, so whatever waits for it moves on when a test advances the clock.
 */
import { fireEvent, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { refusing, silent, slow, unreachable } from '../../../backend/http/trouble';
import { firstVersion } from '../../../backend/data/records';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { emptyRegister, pupilsById } from '../../data/attendanceRegister';
import { kindergartenRecords } from '../../data/moduleRecords/moduleRecords';
import { archivePupil, updatePupil } from '../../data/client/pupilEdits';
import { otherPhonesKey } from '../../data/otherPhones';
import { openRegister, saveRegisterRecord } from '../../data/registerStore';
import { SimulatedClock } from '../../platform/simulated/simulatedClock';
import { seededRandom } from '../../platform/simulated/seededRandom';
import { readPupilDistributionEntry } from '../handouts/distributionEntry';
import { openedDistributions } from '../handouts/openDistribution';
import { activeClass, activeSchool, classHub } from '../schools';
import { addClass, deleteClass } from '../schools/classOperations';

type Phone = Awaited<ReturnType<typeof startApplication>>;
/**
 * The menu has to be opened first, and its items are awaited since they appear after the tap.
 */
const choose = async (phone: Phone, item: string) => {
  await phone.tap("Plus d'options");
  fireEvent.click(await phone.screen.findByRole('menuitem', { name: item }));
};

test('classes that the backend has not told yet are not called missing', async () => {
  const clock = new SimulatedClock();
  const backend = testBackend({ clock });
  const phone = await startApplication(backend);
  await phone.screen.findByText(/^Aucune école enregistrée/);
  const sample = sampleSchool({ classes: { MS: 1 } });
  // The school enters the backend's data after the phone has read an empty account, so the phone
  // doesn't know of it until it asks again.
  keepSchool(backend.data, firstAccount(backend.data), sample);
  // A refused reading must show as a failure. The earlier message that no school is registered
  // would now be wrong, although the phone still has no class to show.
  backend.trouble.once(refusing(500), 'GET /schools');
  await phone.tap('Actualiser');
  await phone.screen.findByText(/^Impossible de charger vos classes/);
  expect(phone.screen.queryByText(/^Aucune école enregistrée/)).toBeNull();
  // The second reading is held back for 5000 on the simulated clock, which leaves time to check
  // that the empty message does not return while the answer is awaited.
  backend.trouble.once(slow(5000), 'GET /schools');
  await phone.tap('Réessayer');
  await expect.poll(() => phone.screen.queryByText(/^Aucune école enregistrée/)).toBeNull();
  // Each poll moves the clock on by 1000, so the slow answer arrives after a few polls without a
  // real wait of that length.
  const followUp = async () => {
    await clock.advance(1000);
    return phone.screen.queryByText('Suivi des élèves');
  };
  await expect.poll(followUp).not.toBeNull();
  // MS is a kindergarten level: `DailyTiles` leaves out the results, and the pupils' tile opens
  // the observation screen instead of the list for marks.
  expect(phone.screen.queryByText('Résultats')).toBeNull();
  fireEvent.click(phone.screen.getByText('Suivi des élèves'));
  await phone.screen.findByText('Observer toute la classe');
});

/** A phone whose account has a school with a CE1 and a CM2 of three pupils each. */
async function phoneWithClasses(annee_scolaire = '2026-2027') {
  const backend = testBackend();
  const phone = await startApplication(backend);
  await phone.screen.findByText(/^Aucune école enregistrée/);
  const sample = sampleSchool({ classes: { CE1: 3, CM2: 3 }, annee_scolaire });
  // Put straight into the backend's data, the school reaches the phone by the refresh below.
  // Waiting for `CM2 A` then makes sure that the classes are loaded before a test goes on.
  keepSchool(backend.data, firstAccount(backend.data), sample);
  await phone.tap('Actualiser');
  await phone.screen.findByText('CM2 A');
  return { backend, phone, sample };
}

test('the class that is chosen is the active one, with its next course', async () => {
  const { phone } = await phoneWithClasses();
  const moment = () => phone.screen.findByText(/^(En cours|Prochain cours)/);
  expect((await moment()).textContent).toBe('En cours   07:45\u00a0–\u00a008:30');
  // 31 minutes carry the simulated clock past 08:30, where the first lesson ends. The banner has
  // to move to the next one by itself, with no tap in between.
  await phone.phone.clock.advance(31 * 60_000);
  await expect.poll(async () => (await moment()).textContent).toMatch(/^En cours   08:30/);
  fireEvent.click(phone.screen.getByRole('radio', { name: 'CM2 A' }));
  // The name also stands in the switcher, so the selector narrows the search to the banner of the
  // class.
  await phone.screen.findByText('CM2 A', { selector: '[data-testid=bandeau_classe] *' });
  expect(phone.app.service(activeClass).activeClassNotifier.value?.name).toBe('CM2 A');
  await phone.tap('Préparer');
  await phone.screen.findByRole('heading', { name: 'Préparer une fiche' });
  // The lookahead rejects a field that still says `Choisir`: the discipline has to be filled in
  // already when the sheet is opened from the banner.
  await phone.screen.findByRole('button', { name: /^Discipline : (?!Choisir)/ });
});

test('the first class of a new school year takes the place of last year’s', async () => {
  // The school is of the year before the one that the simulated clock is in, so its classes are
  // still the ones in use until a class of the new year exists.
  const { phone } = await phoneWithClasses('2025-2026');
  const active = () => phone.app.service(activeClass).activeClassNotifier.value;
  expect(active()).toMatchObject({ name: 'CE1 A', schoolYear: '2025-2026' });
  await phone.tap('Ajouter une classe');
  await phone.type('Nom de la classe', 'CE1 A');
  await phone.tap('Ajouter');
  // The same name is accepted because the year differs, and the new class becomes active at once.
  // The count that follows is 1, so last year's two classes are no longer part of it.
  await expect.poll(active).toMatchObject({ name: 'CE1 A', schoolYear: '2026-2027' });
  await phone.screen.findByText('1 classe • 0 élève');
  // the list that is imported next is that of the class just added
  await phone.tap('Ajouter une classe');
  await phone.type('Nom de la classe', 'CE2 A');
  await phone.tap('Ajouter');
  await expect.poll(active).toMatchObject({ name: 'CE2 A', schoolYear: '2026-2027' });
});

test('what can’t be added or changed says why, and leaves everything as it was', async () => {
  const { backend, phone } = await phoneWithClasses();
  // A snapshot of the stored schools and classes as text; comparing it at the end shows that none
  // of the refused attempts wrote anything.
  const before = JSON.stringify([backend.data.schools.all(), backend.data.classes.all()]);
  const addSchool = async (name: string, year: string) => {
    await choose(phone, 'Ajouter une école');
    await phone.type("Nom de l'école", name);
    await phone.type('Année scolaire', year);
    await phone.tap('Ajouter');
  };
  // Case, hyphen, doubled space and slash make no difference: this is recognised as `EPP Cocody 3`
  // of 2026-2027, which is there already.
  await addSchool('epp-cocody  3', '2026/2027');
  await phone.told("Cette école existe déjà pour l'année 2026-2027 : ajoutez-y vos classes.");
  // The two years of a school year have to follow each other, so 2026-2028 is refused.
  await addSchool('EPP 4', '2026-2028');
  await phone.told(/^Échec de l'ajout de l'école. Cette année scolaire n'existe pas/);
  await phone.tap('Ajouter une classe');
  await phone.screen.findByRole('radio', { name: 'CE1', checked: true }); // as the class in use
  // The level follows the name while it is typed, even without a space or capitals: `cm2a` selects
  // CM2, and `ce1a` moves it back to CE1.
  await phone.type('Nom de la classe', 'cm2a');
  await phone.screen.findByRole('radio', { name: 'CM2', checked: true });
  await phone.type('Nom de la classe', 'ce1a');
  await phone.screen.findByRole('radio', { name: 'CE1', checked: true });
  await phone.tap('Ajouter');
  await phone.told(/^Cette classe existe déjà pour l'année 2026-2027/);
  expect(JSON.stringify([backend.data.schools.all(), backend.data.classes.all()])).toBe(before);
});

test('a class added as soon as the school was changed asks in which of the two it is', async () => {
  const phone = await startApplication(testBackend());
  const school = phone.app.service(activeSchool);
  await school.applyProfileSchoolName('EPP 1');
  // Not awaited, so that `addClass` starts while the change of school is still under way. Both
  // schools then have to be offered, rather than one being picked silently.
  void school.applyProfileSchoolName('EPP Nouvelle');
  void addClass(phone.app);
  fireEvent.click(await phone.screen.findByLabelText('École'));
  const offered = await phone.screen.findAllByRole('option');
  expect(offered.map(({ textContent }) => textContent)).toEqual(['EPP 1', 'EPP Nouvelle']);
});

test('two classes of one name, as two joined phones have them, are told apart by what is in them', async () => {
  const { backend, phone, sample } = await phoneWithClasses();
  const { platform, identity } = phone.app;
  // The last pupil of the sample is in its CM2, the class that will be kept; what the twin class
  // holds about the same child must end up with this pupil.
  const real = sample.pupils.at(-1)!;
  const { marks: _marks, ...twin } = sampleSchool({ classes: { CM2: 3 }, random: seededRandom(2) });
  // With every `matricule` emptied, no number links the two classes. The first pupil of the twin
  // takes the names and birth date of `real` instead, while the ids remain different.
  const [double, ...others] = twin.pupils.map((pupil) => ({ ...pupil, matricule: '' }));
  const pupils = [{ ...double!, nom: real.nom, prenoms: real.prenoms, date_naissance: real.date_naissance }, ...others];
  // somebody has called the roll there
  const absence = { pupilId: double!.student_id, day: '2026-10-02', value: 2, justified: false } as const;
  const register = {
    ...emptyRegister,
    pupils: pupilsById(pupils.map(({ student_id, nom }) => ({ id: student_id, name: nom!, sex: '' }))),
    absences: new Map([['absence', absence]]),
    calls: new Map(['2026-10-01', '2026-10-02'].map((day) => [day, 'validé' as const])),
  };
  const deviceId = await identity.getDeviceId();
  // The register is written to the phone's own storage, under the id of the twin class, and not to
  // the backend. It is therefore something that deleting the class could lose.
  await saveRegisterRecord(platform.texts, double!.classroom_id, register, deviceId);
  keepSchool(backend.data, firstAccount(backend.data), { ...twin, pupils, marks: [] });
  await phone.app.service(classHub).load();
  await phone.screen.findByText('« CM2 A » est là deux fois');
  const contents = "3 élèves, 2 jours d'appel";
  await phone.screen.findByText(new RegExp(`^3 élèves, \\d+ notes ; ${contents}\\. Supprimez`));
  await phone.screen.findByText(`CM2 A · EPP Cocody 3 · ${contents}`);

  // while a silent network is asked what other phones have noted, what was told stays
  await platform.preferences.setFlag(otherPhonesKey, true);
  // This request gets no answer until `answers()` is called, so `reread` has to finish without it
  // and both entries must still have their `contents`.
  const answers = backend.trouble.begin(silent, 'GET /sync/remediation/capacites');
  const hub = phone.app.service(classHub);
  await hub.reread();
  expect((await hub.classes()).entries.filter((entry) => entry.contents)).toHaveLength(2);
  answers();
  await platform.preferences.setFlag(otherPhonesKey, false);

  await phone.tap('Choisir');
  expect(await phone.screen.findAllByText(contents)).toHaveLength(1);
  await phone.tap(/^Supprimer : CM2 A/); // the other one has no such button
  await phone.screen.findByText(
    /« CM2 A » : 2 jours d'appel\.\sL'autre « CM2 A » et ses élèves du même nom reçoivent : 2 jours d'appel\./,
  );
  await phone.tap('Supprimer');
  await phone.screen.findByText('« CM2 A » a été supprimée.');
  expect(phone.screen.queryByText('« CM2 A » est là deux fois')).toBeNull();
  // Opens the stored register of the surviving class afresh on each call, so the checks see what
  // was saved and not a copy held in memory.
  const kept = () => openRegister(platform.texts, real.classroom_id, deviceId);
  expect((await kept()).calls).toEqual(register.calls);
  // The absence has moved to the other class and now carries the id of `real`, the pupil with the
  // same names there, with its day unchanged.
  expect([...(await kept()).absences.values()]).toMatchObject([{ pupilId: real.student_id, day: absence.day }]);
  await phone.tap('Annuler');
  await phone.screen.findByText('« CM2 A » est là deux fois');
  // Undoing brings the class back and also takes away what was passed on; otherwise the absence
  // would be counted in both classes.
  expect((await kept()).absences.size).toBe(0);

  await choose(phone, 'Modifier / supprimer une école');
  // Deleting a whole school has to pass on the same data. Both schools bear the same name, so the
  // list item is found by the contents of its class.
  const ofTwin = (await phone.screen.findByText(`CM2 A : ${contents}`)).closest('li')!;
  fireEvent.click(within(ofTwin).getByRole('button', { name: /^Supprimer/ }));
  await phone.screen.findByText(/« CM2 A » : 2 jours d'appel\.\sL'autre « CM2 A » et ses élèves/);
  await phone.tap('Supprimer');
  await phone.screen.findByText('« EPP Cocody 3 » a été supprimée.');
  expect((await kept()).absences.size).toBe(1);
  await phone.tap('Annuler');
  await phone.screen.findByText('« CM2 A » est là deux fois');
  expect((await kept()).absences.size).toBe(0);
});

test('a class that is there twice stays where the phone is too full for what it passes on', async () => {
  const { backend, phone, sample } = await phoneWithClasses();
  const { data } = backend;
  // A copy of a real pupil under new ids: the same names in a class of the same name are what
  // makes this a twin.
  const pupil = {
    ...data.pupils.get(sample.pupils[0]!.student_id)!.record,
    classroom_id: 'CLS-twin',
    student_id: 'twin',
  };
  const twin = { ...data.classes.get(sample.pupils[0]!.classroom_id)!.record, classroom_id: 'CLS-twin' };
  // Class and pupil are added in one transaction, so that the pupil is not stored apart from the
  // class it belongs to.
  data.transaction(() => {
    data.classes.set('CLS-twin', firstVersion(twin));
    data.pupils.set('twin', firstVersion(pupil));
  });
  await phone.app.service(classHub).load();
  const { entries } = await phone.app.service(classHub).classes();
  const entry = entries.find(({ record }) => record.classroom_id === 'CLS-twin')!;
  const kits = phone.app.service(openedDistributions)('kits', entry);
  // Gives the twin's pupil a handout that is noted on the phone, so that there is something to
  // pass on when the class is deleted.
  await kits.change(() => ({ twin: readPupilDistributionEntry({ recu: true }) }));
  // Not awaited: the deletion asks for confirmation first, and the steps below have to answer it.
  void deleteClass(phone.app, entry);
  await phone.screen.findByText(/reçoivent : kits ou manuels de 1 élève/);
  // Storage fills up after the question is shown and before it is answered, so it is the passing
  // on that fails. The class must still be active in the backend then, which needs the deletion to
  // come after that step.
  phone.phone.full = true;
  await phone.tap('Supprimer');
  await phone.told(/^Échec de la suppression de la classe\..* Libérez de l'espace/);
  expect(data.classes.get('CLS-twin')!.record.active).toBe(true);
});

test('with a deleted school the class that was worked in comes back, unless another one was chosen since', async () => {
  const { phone } = await phoneWithClasses();
  const active = phone.app.service(activeClass);
  const { entries } = await phone.app.service(classHub).classes();
  const named = (name: string) => entries.find(({ record }) => record.nom === name)!;
  // CM2 A is chosen on purpose: CE1 A is active at the start, so its return after the undo would
  // not show that the earlier choice was remembered.
  await active.rememberLastClass(named('CM2 A'));
  await choose(phone, 'Modifier / supprimer une école');
  await phone.tap(/^Supprimer : /);
  await phone.screen.findByText('Supprimer cette école ?');
  await phone.tap('Supprimer');
  await phone.screen.findByText(/a été supprimée\.$/);
  expect(active.activeClassNotifier.value).toBeUndefined();
  await phone.tap('Annuler');
  await expect.poll(() => active.activeClassNotifier.value?.name).toBe('CM2 A');

  // `chooseAgain` takes the class now and returns a function for later. CE1 A is chosen in
  // between, so running that function must leave the newer choice alone.
  const chooseAgain = active.chooseAgain(active.activeClassNotifier.value);
  await active.rememberLastClass(named('CE1 A'));
  await chooseAgain();
  expect(active.activeClassNotifier.value?.name).toBe('CE1 A');
});

test('the year of a class that has marks is not changed by oversight', async () => {
  const { phone } = await phoneWithClasses();
  // Stops at the question about moving pupils and marks, so the test can answer it both ways:
  // cancelling keeps 2026-2027, confirming changes the year.
  const changeYear = async () => {
    await choose(phone, 'Modifier / supprimer une classe');
    fireEvent.click((await phone.screen.findAllByRole('button', { name: /^Modifier : / }))[0]!);
    await phone.type('Année scolaire', '2027-2028');
    await phone.tap('Enregistrer');
    await phone.screen.findByText(/^Ses élèves et ses notes passeront de 2026-2027 à/);
  };
  const year = () => phone.app.service(activeClass).activeClassNotifier.value?.schoolYear;
  await changeYear();
  await phone.tap('Annuler');
  expect(year()).toBe('2026-2027');
  await changeYear();
  await phone.tap('Corriger');
  await phone.told('Classe modifiée.');
  expect(year()).toBe('2027-2028');
});

test('a class that the backend does not put away stays; once it is, another one is active, until it comes back', async () => {
  const { backend, phone, sample } = await phoneWithClasses();
  const active = phone.app.service(activeClass);
  expect(active.activeClassNotifier.value?.name).toBe('CE1 A');
  const deleteFirst = async () => {
    await choose(phone, 'Modifier / supprimer une classe');
    fireEvent.click((await phone.screen.findAllByRole('button', { name: /^Supprimer : / }))[0]!);
    await phone.screen.findByText(/^« CE1 A » et ses 3 élèves n'apparaîtront plus/);
    await phone.tap('Supprimer');
  };
  // The refusal comes with status 200 and a message, so the status alone must not be taken for
  // success.
  backend.trouble.once(refusing(200, undefined, 'Cette classe est rattachée à une direction.'), 'POST /schools');
  await deleteFirst();
  await phone.told(/^Échec de la suppression de la classe. Cette classe est rattachée/);
  expect(active.activeClassNotifier.value?.name).toBe('CE1 A');

  const { school_id, classroom_id, student_id } = sample.pupils[0]!;
  const offline = backend.trouble.begin(unreachable);
  // With the backend out of reach this change waits on the phone. Deleting the class now would
  // leave it unsent, so the deletion is refused and names the one pupil concerned.
  await updatePupil(phone.app.api, { schoolId: school_id, classId: classroom_id }, student_id, { nom: 'KONÉ' });
  await deleteFirst();
  await phone.told(/sur le serveur : 1 élève \(CE1 A\)\. Connectez-vous/);
  offline();

  // Advancing the clock lets the phone send the waiting change: the next refusal counts one
  // kindergarten record and no pupil.
  await phone.phone.clock.advance(30_000);
  // Only this request fails, which shows that unsent kindergarten records hold a deletion back on
  // their own.
  const unsent = backend.trouble.begin(unreachable, 'POST /sync/maternelle');
  const records = await phone.app.service(kindergartenRecords).open();
  const journal = { type: 'journal', school_id, classroom_id, donnees: { texte: 'Chants' } };
  await records.edit((edits) => edits.createRecord(journal));
  await deleteFirst();
  await phone.told(/sur le serveur : 1 fiche de la maternelle\. Connectez-vous/);
  unsent();

  await phone.phone.clock.advance(30_000);
  await deleteFirst();
  await phone.told('« CE1 A » a été supprimée.');
  expect(phone.screen.queryByText('CE1 A')).toBeNull();
  expect(active.activeClassNotifier.value?.name).toBe('CM2 A');

  await choose(phone, 'Corbeille');
  await phone.screen.findByText('Restaurer');
  const lostAgain = backend.trouble.begin(unreachable, 'GET /corbeille'); // the phone's copy still has the class
  await phone.tap('Restaurer');
  await phone.told('« CE1 A » restaurée.');
  await phone.screen.findByText(/^Rien à restaurer sur ce téléphone/);
  lostAgain();
  // before the trash is left: that may be by a tab or by the menu
  await expect.poll(() => phone.app.service(classHub).state.value.classes?.entries.length).toBe(2);
  phone.phone.back();
  await phone.screen.findByText('CE1 A');
  phone.screen.getByText('2 classes • 6 élèves');
  // Restoring puts the class back in the list but does not make it active again; CM2 A, which took
  // over, stays.
  expect(active.activeClassNotifier.value?.name).toBe('CM2 A');
});

test('what comes back from the trash still has the changes that were not sent', async () => {
  const { backend, phone, sample } = await phoneWithClasses();
  const [pupil, other] = sample.pupils;
  const place = { schoolId: pupil!.school_id, classId: pupil!.classroom_id };
  phone.phone.offline = true;
  // The first pupil is changed and then archived while offline, so two changes to the same record
  // wait together, next to the archiving of another pupil.
  await updatePupil(phone.app.api, place, pupil!.student_id, { nom: 'KONÉ', prenoms: 'Awa' });
  await archivePupil(phone.app.api, place, pupil!.student_id);
  await archivePupil(phone.app.api, place, other!.student_id);

  await choose(phone, 'Corbeille');
  await phone.screen.findByText('Hors ligne — données enregistrées sur ce téléphone');
  const card = (await phone.screen.findByText('KONÉ Awa')).closest('[data-compact]')!;
  fireEvent.click(card.querySelector('button')!);
  await phone.screen.findByText('« KONÉ Awa » restauré(e).');
  await expect.poll(() => phone.screen.queryByText('KONÉ Awa')).toBeNull();
  phone.phone.back();
  // Of three pupils two were archived and one came back, which leaves two.
  await phone.screen.findByText('2 élèves');

  phone.phone.offline = false;
  await phone.phone.clock.advance(30_000);
  await phone.app.sync.requestSync();
  const kept = backend.data.pupils.all().filter(({ record }) => record.classroom_id === place.classId);
  // In stored order: the restored pupil, the one left in the trash, and the one that was not
  // touched. The new name must have survived both archiving and restoring.
  expect(kept.map(({ record }) => record.active)).toEqual([true, false, true]);
  expect(kept[0]!.record.nom).toBe('KONÉ');
});
