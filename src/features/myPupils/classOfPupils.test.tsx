/*
 * Drives the screen of one class through the whole application, against a test backend whose
 * tables the tests also read directly. Each test begins with openClassDetail, which gives back the
 * backend and the phone. Files and photos are queued in phone.phone.picks and taken in that order,
 * so the pushes must match the taps that pick something. Workbooks are built in memory with xlsx,
 * so the import reads real bytes. Results are checked on the screen, in backend.data.pupils and,
 * for one import, in the register of the class.
 */
import * as excel from '@e965/xlsx';
import { fireEvent, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { startApplication } from '../../../testing/startApplication';
import { testBackend } from '../../../testing/testBackend';
import { emptyRegister, isInClassOn, pupilsById } from '../../data/attendanceRegister';
import { saveRegisterRecord } from '../../data/registerStore';
import { openedRegisters } from '../register/registerEntry';
import { activeClass, classHub } from '../schools';
import { pupilPhotos } from '../pupils';
import { takePupilsBack } from './pupilTrash';

/** On the screen of an empty CM1. */
async function openClassDetail() {
  // The application starts before there is any school; the school is stored afterwards and reaches
  // the phone through « Actualiser ». The wait for each text keeps a tap from landing on a screen
  // that is not ready.
  const backend = testBackend();
  const phone = await startApplication(backend);
  await phone.screen.findByText(/^Aucune école enregistrée/);
  keepSchool(backend.data, firstAccount(backend.data), sampleSchool({ classes: { CM1: 0 } }));
  await phone.tap('Actualiser');
  fireEvent.click(await phone.screen.findByText('CM1 A'));
  await phone.screen.findByText(/^Aucun élève pour l'instant/);
  return { backend, phone };
}

const spreadsheet = (...rows: unknown[][]) => {
  const sheet = excel.utils.aoa_to_sheet([['Nom', 'Prénoms', 'Sexe', 'Date de naissance'], ...rows]);
  const book = { SheetNames: ['Liste'], Sheets: { Liste: sheet } };
  // For the type 'array' the library returns an ArrayBuffer; the picks hold their content as a
  // Uint8Array, hence the wrapping.
  return { name: 'cm1.xlsx', bytes: new Uint8Array(excel.write(book, { type: 'array' }) as ArrayBuffer) };
};

test('a class whose list found no room on the phone does not pass for an empty one without a network', async () => {
  const { phone } = await openClassDetail();
  const { api } = phone.app;
  api.missing.note('ecoles'); // the list itself: no school was tried after it
  // The network goes before the load, which then has neither the list on the phone nor a way to
  // fetch it. The screen must say that the pupils are on the server, not that there are none.
  phone.phone.offline = true;
  api.around.probe.forgetBackendProbe();
  await phone.app.service(classHub).load();
  expect(await phone.screen.findByText(/^Les élèves de cette classe sont au serveur/)).toBeDefined();
});

test('a list is imported, a pupil corrected, photographed, put away and taken back', async () => {
  const { backend, phone } = await openClassDetail();
  const { screen, app } = phone;
  // Reads the names in the order of the rows, anew at each call, so it shows both the sorting and
  // entries that stand twice.
  const names = () =>
    within(screen.getByRole('list', { name: 'Élèves' }))
      .getAllByRole('listitem')
      .map((row) => row.querySelector('[class*=name]')!.textContent);
  /** On the screen of the class, and on « Mes classes » below it. */
  const counted = (pupils: string) => expect.poll(() => screen.queryAllByText(pupils)).toHaveLength(2);
  // Three of these four rows can come in: a short date, an empty date and a second Aya of the same
  // name are all accepted. DAGO has no first names and is refused with its line number, 5.
  phone.phone.picks.push(
    spreadsheet(
      ['YAO', 'KOFFI', 'M', '7/3/15'],
      ['ÉBRIÉ', 'Aya', 'F', ''],
      ['ÉBRIÉ', 'Aya', 'F', '2015-05-01'],
      ['DAGO'],
    ),
  );
  await phone.tap('Importer depuis Excel');
  await screen.findByText('3 élèves prêts à être importés dans « CM1 A »');
  await screen.findByText('Ligne 5, DAGO : prénoms manquants');
  // The first tap only reads the file and shows what it holds. Nothing may be stored before the
  // second « Importer ».
  expect(backend.data.pupils.all()).toEqual([]);
  await phone.tap('Importer');
  await phone.told('3 élèves importés');
  await counted('3 élèves');
  // É stands before Y here, though its character code is higher, so the names cannot be sorted by
  // code. KOFFI has also become Koffi.
  expect(names()).toEqual(['ÉBRIÉ Aya', 'ÉBRIÉ Aya', 'YAO Koffi']);

  fireEvent.click(screen.getByText('YAO Koffi'));
  await phone.tap('Modifier');
  await phone.type('Nom', '');
  await phone.type('Date de naissance (12 ans)', '');
  // With an empty name the form must refuse and stay open; the next lines go on typing in the same
  // form, and the emptied date is kept.
  await phone.tap('Enregistrer');
  await screen.findByText('Nom obligatoire.');
  await phone.type('Nom', "N'GUESSAN");
  // The picture is queued before the tap, because the camera takes the next pick as soon as it is
  // asked.
  phone.phone.picks.push({ name: 'photo.jpg', bytes: new Uint8Array([1]) });
  await phone.tap("Photo de l'élève");
  await phone.tap(/^Prendre une photo/);
  await screen.findByText('Enregistrer');
  // The photo is still being worked on while « Un instant… » shows; saving waits until that is
  // over.
  await expect.poll(() => screen.queryByText('Un instant…')).toBeNull();
  await phone.tap('Enregistrer');
  await screen.findByText("N'GUESSAN Koffi");
  await phone.tap("Agrandir la photo de N'GUESSAN Koffi");
  await phone.tap('Fermer');

  // The correction is made on the phone first, so the backend is read only after a sync.
  await app.sync.requestSync();
  const corrected = backend.data.pupils.all().find(({ record }) => record.nom === "N'GUESSAN")!.record;
  expect(corrected).toMatchObject({ prenoms: 'Koffi', date_naissance: '' });
  expect(await app.service(pupilPhotos).read(corrected.student_id)).toBeDefined();

  // From here to the return of the network, putting away, undoing and restoring must all work on
  // the phone alone.
  phone.phone.offline = true;
  // The first « Supprimer » opens the question and the second one answers it. The name can stand
  // in several places on the screen, so the first match is taken.
  const putAway = async () => {
    fireEvent.click(screen.getAllByText("N'GUESSAN Koffi")[0]!);
    await phone.tap('Supprimer');
    await screen.findByText(/« N'GUESSAN Koffi » n'apparaîtra plus dans la classe/);
    await phone.tap('Supprimer');
    await counted('2 élèves');
  };
  await putAway();
  await phone.tap('Annuler');
  await phone.told("« N'GUESSAN Koffi » est de nouveau dans la classe.");
  await counted('3 élèves');
  // Put away a second time, now without « Annuler », so that the way back through the trash is
  // tried too.
  await putAway();
  phone.phone.back();
  await phone.tap("Plus d'options");
  fireEvent.click(await screen.findByRole('menuitem', { name: 'Corbeille' }));
  await phone.tap('Restaurer');
  await phone.told("« N'GUESSAN Koffi » restauré(e).");
  // Once online, the refresh must not undo what was restored offline: three pupils are there
  // again, and the photo is still with its pupil.
  phone.phone.offline = false;
  phone.phone.back();
  await phone.tap('Actualiser');
  fireEvent.click(await screen.findByText('CM1 A'));
  await counted('3 élèves');
  await screen.findByRole('button', { name: "Agrandir la photo de N'GUESSAN Koffi" });
});

test('pupils are added one after the other, however slowly the list is read again', async () => {
  const { phone } = await openClassDetail();
  const { screen, app } = phone;
  await phone.tap('Ajouter un élève');
  await phone.type('Nom', 'koné');
  await phone.type('Prénoms', 'awa');
  // A reading that never ends: if adding a pupil waited for it, the message and the next form
  // would never come. The list stays empty on the screen, so the button is still called « Ajouter
  // un élève ».
  vi.spyOn(app.service(classHub), 'reread').mockReturnValue(new Promise(() => {}));
  await phone.tap('Ajouter');
  await phone.told('Élève ajouté : KONÉ Awa.');
  await expect.poll(() => screen.queryByLabelText('Nom')).toBeNull();
  await phone.tap('Ajouter un élève');
  const name = await screen.findByLabelText('Nom');
  await expect.poll(() => document.activeElement).toBe(name);
});

test('a pupil whose form the phone ended, as its camera does, is there again until it is added', async () => {
  const { phone } = await openClassDetail();
  const { screen, app } = phone;
  const name = async () => (await screen.findByLabelText<HTMLInputElement>('Nom')).value;
  await phone.tap('Ajouter un élève');
  await phone.type('Nom', 'KONÉ');
  phone.phone.picks.push({ name: 'photo.jpg', bytes: new Uint8Array([1]) });
  await phone.tap("Photo de l'élève");
  await phone.tap(/^Prendre une photo/);
  // Looks the picture up at each call, since the form is closed and built again during the test.
  const photo = () => screen.getByRole('button', { name: "Photo de l'élève" }).querySelector('img');
  await expect.poll(photo).not.toBeNull();
  // The clock moves on before the form goes, so that a draft saved with a delay is saved by then.
  await phone.phone.clock.advance(500);
  // Closes the topmost route from outside, without any button of the form, as when the phone ends
  // it.
  app.navigator.close(app.navigator.routes.value.at(-1)!.id);
  await expect.poll(() => screen.queryByLabelText('Nom')).toBeNull();
  await phone.tap('Ajouter un élève');
  expect(await name()).toBe('KONÉ');
  await screen.findByText(/ont été reprises/);
  expect(document.activeElement).not.toBe(screen.getByLabelText('Nom'));
  await expect.poll(photo).not.toBeNull();
  await phone.type('Prénoms', 'Awa');
  await phone.tap('Ajouter');
  // With a pupil in the list, the button that opens the form is « Ajouter », the same word as on
  // the form itself. Waiting for the list makes the next tap open a new form, which must be empty:
  // the draft ended when the pupil was added.
  await screen.findByTestId('liste_eleves_compacte');
  await phone.tap('Ajouter');
  expect(await name()).toBe('');
  expect(photo()).toBeNull();
});

test('of a file with several classes the teacher chooses the list', async () => {
  const { backend, phone } = await openClassDetail();
  // Name and first names share one column here and must be split: YAO Koffi is stored with the nom
  // YAO. « Moyenne » is a column the import does not take, and it has to say so.
  const sheet = (name: string) => excel.utils.aoa_to_sheet([['Nom et prénoms', 'Moyenne'], [name]]);
  const book = { SheetNames: ['CP1', 'CE2'], Sheets: { CP1: sheet('KONÉ Awa'), CE2: sheet('YAO Koffi') } };
  const bytes = new Uint8Array(excel.write(book, { type: 'array' }) as ArrayBuffer);
  phone.phone.picks.push({ name: 'école.xlsx', bytes });
  await phone.tap('Importer depuis Excel');
  await phone.screen.findByText('Ce fichier contient plusieurs listes.');
  // Without a choice the import is refused, so no sheet is taken by default.
  await phone.tap('Importer');
  await phone.told('Choisissez la liste de la classe.');
  await phone.tap('Liste de la classe', 'combobox');
  const option = await phone.screen.findByRole('option', { name: 'CE2 (1 élève)' });
  fireEvent.pointerDown(option);
  fireEvent.click(option);
  await phone.screen.findByText(/YAO Koffi/);
  await phone.screen.findByText('Colonnes non reprises');
  await phone.tap('Importer');
  await phone.told('1 élève importé');
  expect(backend.data.pupils.all().map(({ record }) => record.nom)).toEqual(['YAO']);
});

test('the list of another class comes in only where the teacher says so, and goes again at one touch', async () => {
  const { backend, phone } = await openClassDetail();
  const { screen } = phone;
  // Counts active records only, as pupils who were put away keep theirs with active set to false.
  const present = () => backend.data.pupils.where(({ record }) => record.active).length;
  const rows = [['Liste des élèves — CE2'], ['Nom', 'Prénoms'], ['YAO', 'Koffi'], ['KONÉ', 'Awa']];
  const book = { SheetNames: ['Liste'], Sheets: { Liste: excel.utils.aoa_to_sheet(rows) } };
  const file = { name: 'liste.xlsx', bytes: new Uint8Array(excel.write(book, { type: 'array' }) as ArrayBuffer) };
  const { platform, identity } = phone.app;
  const { classroom_id } = (await phone.app.service(classHub).classes()).entries[0]!.record;
  // Is in the register but left on the first of October, so counted() must pass over this pupil:
  // with two imported it gives 2, not 3.
  const left = { id: 'left', name: 'DAGO', sex: '' as const, exit: '2026-10-01' };
  const seen = { ...emptyRegister, pupils: pupilsById([left]), calls: new Map([['2026-10-02', 'validé' as const]]) };
  await saveRegisterRecord(platform.texts, classroom_id, seen, await identity.getDeviceId());
  // Here only the name of the file speaks of CE1; in the other file the title above the headings
  // speaks of CE2. Either one must lead to the question.
  const named = { ...spreadsheet(['YAO', 'Koffi']), name: 'liste_ce1.xlsx' };
  // One pick for each of the four taps on « Importer depuis Excel » in this test.
  phone.phone.picks.push(named, file, file, file);
  await phone.tap('Importer depuis Excel');
  await phone.tap('Importer');
  await screen.findByText(/^Ce fichier parle de la classe « CE1 »/);
  await phone.tap('Annuler');
  await phone.tap('Importer depuis Excel');
  await phone.tap('Importer');
  await screen.findByText(/^Ce fichier parle de la classe « CE2 »/);
  await phone.tap('Annuler');
  await phone.tap('Importer depuis Excel');
  // Both imports were cancelled at the question, so nobody may have come in.
  expect(present()).toBe(0);
  await phone.tap('Importer');
  await phone.tap('Importer quand même');
  await screen.findByText('2 élèves importés');
  expect(present()).toBe(2);
  const register = phone.app.service(openedRegisters)(phone.app.service(activeClass).activeClassNotifier.value!);
  const today = platform.clock.today();
  const counted = () =>
    [...register.view.value.register.pupils.values()].filter((pupil) => isInClassOn(pupil, today)).length;
  await expect.poll(counted).toBe(2);
  await phone.tap("Annuler l'import");
  await screen.findByText(/^Aucun élève pour l'instant/);
  await phone.app.sync.requestSync();
  expect(present()).toBe(0);
  // the register has seen them; imported again, each counts once
  const gone = [...register.view.value.register.pupils.keys()].filter((id) => id !== left.id);
  await phone.tap('Importer depuis Excel');
  await phone.tap('Importer');
  await phone.tap('Importer quand même');
  await expect.poll(() => gone.some((id) => register.view.value.register.pupils.has(id))).toBe(false);
  expect(counted()).toBe(2);
  // and so do those who come back from the trash
  const [entry] = (await phone.app.service(classHub).classes()).entries;
  await takePupilsBack(phone.app, entry!, gone);
  await expect.poll(counted).toBe(4);
});

test('a backend that only counts what a file holds is understood too', async () => {
  const { backend, phone } = await openClassDetail();
  const { api } = phone.app;
  // Bound before the spy is set: taken afterwards, post would be the mock, which would call itself
  // without end.
  const post = api.post.bind(api);
  vi.spyOn(api, 'post').mockImplementation(async (...given) => {
    // Takes the two lists out of each answer and passes on the rest, so the preview and the import
    // have to do with the counts.
    const { liste: _list, listes: _lists, ...counts } = await post(...given);
    return counts;
  });
  phone.phone.picks.push(spreadsheet(['YAO', 'Koffi'], ['DAGO']));
  await phone.tap('Importer depuis Excel');
  await phone.screen.findByText('1 élève prêt à être importé dans « CM1 A »');
  await phone.screen.findByText(/^1 erreur détectée/);
  await phone.tap('Importer');
  await phone.told('1 élève importé');
  expect(backend.data.pupils.all().map(({ record }) => record.nom)).toEqual(['YAO']);
});

test('a file that brings nobody in changes nothing', async () => {
  const { backend, phone } = await openClassDetail();
  const importFile = async (file: { name: string; bytes: Uint8Array<ArrayBuffer> }) => {
    phone.phone.picks.push(file);
    await phone.tap('Importer depuis Excel');
  };
  const list = spreadsheet(['YAO', 'Koffi', 'M', '2015-03-07']);
  // A workbook is a zip archive with its directory at the end, so its first 900 bytes alone cannot
  // be opened.
  await importFile({ ...list, bytes: list.bytes.slice(0, 900) });
  await phone.told(/^Échec de l'import. Ce fichier n'est pas un classeur Excel/);
  phone.phone.offline = true;
  await phone.tap('Importer depuis Excel');
  await phone.told(/^Échec de l'import. Pas de connexion Internet/);
  phone.phone.offline = false;
  await importFile(spreadsheet(['YAO'], ['KONÉ']));
  await phone.screen.findByText(/^0 élève prêt/);
  // The button stays on the screen and is marked by a data attribute, so that is read here.
  expect(phone.screen.getByRole('button', { name: 'Importer' }).dataset['unavailable']).toBe('true');
  await phone.tap('Annuler');
  expect(backend.data.pupils.all()).toEqual([]);
});
