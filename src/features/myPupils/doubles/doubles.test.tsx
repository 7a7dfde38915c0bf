/*
 * Checks how entries that stand twice in a class are brought down to one, on a running application
 * with a test backend. Each test writes second entries of sample pupils straight into the backend,
 * loads classHub, opens the class and taps « Ranger les doublons ». What hangs on either entry
 * changes from test to test: fields, marks, register, photo, handouts or remediation records, and
 * with it who stays. Changes are made on the phone first, so requestSync runs before the backend
 * is asked for the result.
 */
import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openWithClass } from '../../../../testing/openWithClass';
import { firstVersion, recordKey } from '../../../../backend/data/records';
import { unreachable } from '../../../../backend/http/trouble';
import { readRegister } from '../../calendar';
import { epsGroupNames } from '../../epsGroups';
import { epsGroupsKey, writeEpsGroups } from '../../epsGroups/epsGroup';
import { readPupilDistributionEntry } from '../../handouts/distributionEntry';
import { openedDistributions } from '../../handouts/openDistribution';
import { openedRegisters } from '../../register/registerEntry';
import { activeClassOf, classHub, openClassDetail } from '../../schools';
import { emptyRegister, pupilsById } from '../../../data/attendanceRegister';
import { saveMark } from '../../../data/client/markEdits';
import { saveRegisterRecord } from '../../../data/registerStore';
import { pupilPhotos } from '../../pupils';

test('pupils typed on one phone and imported on the other are put away once, those with marks stay', async () => {
  const phone = await openWithClass();
  const { app, backend, sample, screen, tap } = phone;
  const { data } = backend;
  // The copies have new ids and all fields but the matricule. The typed ones keep the ids of the
  // sample, and so its marks, but lose their dates and contacts; they replace the sample's own
  // records.
  const copies = sample.pupils.map((pupil) => ({ ...pupil, matricule: '', student_id: `${pupil.student_id}-2` }));
  const typed = sample.pupils.map((pupil) => ({ ...pupil, matricule: '', contacts: '', date_naissance: '' }));
  data.transaction(() => {
    for (const pupil of [...copies, ...typed]) data.pupils.set(pupil.student_id, firstVersion(pupil));
  });
  await app.service(classHub).load();
  const [entry] = (await app.service(classHub).classes()).entries;
  // Not awaited: the test goes on as soon as the notice is on the screen.
  void openClassDetail(app, entry!);
  await screen.findByText('3 noms figurent deux fois dans cette classe.');
  await tap('Ranger les doublons');
  await screen.findByText('Ranger 3 doublons ?');
  await tap('Ranger');
  await phone.told('3 doublons dans la corbeille.');
  await app.sync.requestSync();
  const present = () => data.pupils.where(({ record }) => record.active).map(({ record }) => record);
  // Compared as sets, since only who stays matters here, not the order.
  expect(new Set(present().map(({ student_id }) => student_id))).toEqual(
    new Set(sample.pupils.map(({ student_id }) => student_id)),
  );
  // The entries that stay had no date of birth, so these dates can only have come from the copies.
  expect(present().map(({ date_naissance }) => date_naissance)).toEqual(
    sample.pupils.map(({ date_naissance }) => date_naissance),
  );
  expect(screen.queryByText(/figurent deux fois/)).toBeNull();
});

test('who is in the register stays there, with the photo that was taken of the other', async () => {
  const phone = await openWithClass();
  const { app, backend, sample, tap } = phone;
  const { data } = backend;
  const [schoolClass] = sample.classes;
  // Only names and ids: by filled fields alone, these entries would lose against those of the
  // sample.
  const typed = sample.pupils.map(({ nom, prenoms, ...ids }) => ({
    nom,
    prenoms,
    school_id: ids.school_id,
    classroom_id: ids.classroom_id,
    student_id: `${ids.student_id}-typed`,
    active: true,
  }));
  data.transaction(() => {
    // Marks and appreciations would decide before the register does, so they are taken away.
    for (const key of [...data.marks.entries()].map(([key]) => key)) data.marks.delete(key);
    for (const key of [...data.appreciations.entries()].map(([key]) => key)) data.appreciations.delete(key);
    for (const pupil of typed) data.pupils.set(pupil.student_id, firstVersion(pupil));
  });
  const pupils = typed.map(({ student_id, nom }) => ({ id: student_id, name: nom!, sex: '' as const }));
  // Only the typed entries are in the register, and without an entry date, so they count as called
  // from the start and rank before pupils it has never called.
  const register = {
    ...emptyRegister,
    pupils: pupilsById(pupils),
    calls: new Map([['2026-10-02', 'validé' as const]]),
  };
  await saveRegisterRecord(app.platform.texts, schoolClass!.classroom_id, register, await app.identity.getDeviceId());
  const photo = { name: 'aya.jpg', bytes: new Uint8Array([1, 2, 3]) };
  // Saved for the entry that goes; at the end it must be found under the id of the one that stays.
  await app.service(pupilPhotos).save(sample.pupils[0]!.student_id, photo);
  await app.service(classHub).load();
  const [entry] = (await app.service(classHub).classes()).entries;
  void openClassDetail(app, entry!);
  await phone.screen.findByText('3 noms figurent deux fois dans cette classe.');
  await tap('Ranger les doublons');
  await phone.screen.findByText('Ranger 3 doublons ?');
  await tap('Ranger');
  await phone.told('3 doublons dans la corbeille.');
  await app.sync.requestSync();
  const present = data.pupils.where(({ record }) => record.active).map(({ record }) => record);
  expect(present.map(({ student_id }) => student_id)).toEqual(typed.map(({ student_id }) => student_id));
  // The typed entry had no matricule, so this one was passed on with the other missing fields.
  expect(present[0]!.matricule).toBe(sample.pupils[0]!.matricule);
  expect((await app.service(pupilPhotos).read(typed[0]!.student_id))?.bytes).toEqual(photo.bytes);
});

test('what this phone noted for the one who goes passes to the one who stays, and back', async () => {
  const phone = await openWithClass();
  const { app, backend, sample, screen, tap } = phone;
  const [kept] = sample.pupils;
  // Lacks the date and the matricule but has a conduite, which is what the entry that stays must
  // take over and give back after the undo.
  const typed = {
    ...kept!,
    date_naissance: '',
    matricule: '',
    conduite: 'Calme',
    student_id: 'STU-typed',
  };
  backend.data.transaction(() => backend.data.pupils.set(typed.student_id, firstVersion(typed)));
  await app.service(classHub).load();
  const entry = (await app.service(classHub).classes()).entries[0]!;
  const { classroom_id } = entry.record;
  const { preferences, texts } = app.platform;
  // Both entries are in the register, but the absence belongs to the one that goes.
  const register = {
    ...emptyRegister,
    pupils: pupilsById([kept!, typed].map(({ student_id, nom }) => ({ id: student_id, name: nom!, sex: '' as const }))),
    absences: new Map([['x', { pupilId: typed.student_id, day: '2026-10-02', value: 2 as const, justified: false }]]),
  };
  await saveRegisterRecord(texts, classroom_id, register, await app.identity.getDeviceId());
  const kits = app.service(openedDistributions)('kits', entry);
  await kits.change(() => ({ [typed.student_id]: readPupilDistributionEntry({ recu: true }) }));
  // The entry that goes is both captain and only member, so the group must name the other one
  // afterwards.
  const group = {
    id: 'g',
    name: 'Rouge',
    colour: 1,
    captain: typed.student_id,
    members: [typed.student_id],
    teams: [],
  };
  await preferences.setText(epsGroupsKey(classroom_id), writeEpsGroups([group]));
  // Gives three answers in a fixed order: kit received, member of an EPS group, absence in the
  // register. Each is read again at every call, so the same function serves before and after the
  // undo.
  const notedFor = async ({ student_id }: { student_id: string }) => [
    kits.current.value[student_id]?.recu === true,
    epsGroupNames(preferences, classroom_id).has(student_id),
    [...(await readRegister(app, activeClassOf(entry)))!.absences.values()].some(
      ({ pupilId }) => pupilId === student_id,
    ),
  ];
  const photos = app.service(pupilPhotos);
  await photos.save(typed.student_id, { name: 'aya.jpg', bytes: new Uint8Array([1, 2, 3]) });
  // Asks classHub again, because the entry from the start of the test still holds the old record.
  const filledIn = async () => {
    const { record } = (await app.service(classHub).classes()).entries[0]!;
    const one = record.eleves.find(({ student_id }) => student_id === kept!.student_id)!;
    return [one.conduite, (await photos.read(one.student_id)) !== undefined];
  };
  void openClassDetail(app, entry);
  await screen.findByText('1 nom figure deux fois dans cette classe.');
  await tap('Ranger les doublons');
  await tap('Ranger');
  await screen.findByText('1 doublon dans la corbeille.');
  expect(await notedFor(kept!)).toEqual([true, true, true]);
  expect(await filledIn()).toEqual(['Calme', true]);
  // A call made between putting away and undoing. The undo may move back only what had passed
  // over; putting the old register back whole would lose this day.
  await app.service(openedRegisters)(activeClassOf(entry)).setCall('2026-10-05', 'validé');
  await tap('Annuler');
  await phone.told('1 doublon de retour dans la classe.');
  expect(await notedFor(kept!)).toEqual([false, false, false]);
  expect(await notedFor(typed)).toEqual([true, true, true]);
  // The conduite and the photo leave the entry that stayed, as both came from the other.
  expect(await filledIn()).toEqual(['', false]);
  expect([...(await readRegister(app, activeClassOf(entry)))!.calls.keys()]).toEqual(['2026-10-05']); // called meanwhile
});

test('marks that two phones gave to one child under two entries come together, and back; different ones stay apart', async () => {
  const phone = await openWithClass();
  const { app, backend, sample, screen, tap } = phone;
  const { data } = backend;
  const [aya, yao] = [sample.pupils[0]!, sample.pupils[1]!];
  const typed = [aya, yao].map((pupil) => ({ ...pupil, date_naissance: '', student_id: `${pupil.student_id}-typed` }));
  const {
    schoolId: school_id,
    record,
    schoolYear: annee_scolaire,
  } = (await app.service(classHub).classes()).entries[0]!;
  // Every mark is for « Composition 1 », so two marks meet in one place exactly when the
  // discipline is the same.
  const give = ({ student_id }: { student_id: string }, discipline: string, note_obtenue: number, bareme: number) =>
    saveMark(app.api, {
      ...{ school_id, classroom_id: record.classroom_id, annee_scolaire, student_id, niveau: 'CM1' },
      ...{ type_evaluation: 'Composition 1', discipline, note_obtenue, bareme },
    });
  data.transaction(() => {
    for (const table of [data.marks, data.appreciations])
      for (const key of [...table.entries()].map(([key]) => key)) table.delete(key);
    for (const pupil of typed) data.pupils.set(pupil.student_id, firstVersion(pupil));
  });
  await app.service(classHub).load();
  // Aya's two entries have marks in different disciplines, so they can be joined. Yao's have 7 and
  // 17 out of 20 in the same one, which only the teacher can settle. Hence two names in the
  // notice, but one double put away.
  await give(aya, 'Dictee', 12, 20);
  await give(typed[0]!, 'Mathematiques', 30, 50);
  await give(yao, 'Dictee', 7, 20);
  await give(typed[1]!, 'Dictee', 17, 20);
  await app.sync.requestSync();
  const subjectsOf = async (id: string) => {
    await app.sync.requestSync();
    // An empty array adds nothing under flatMap, so marks of other pupils and missing records drop
    // out in the same step.
    const marks = data.marks.all().flatMap(({ record: mark }) => (mark?.student_id === id ? mark.discipline : []));
    return new Set(marks);
  };
  void openClassDetail(app, (await app.service(classHub).classes()).entries[0]!);
  await screen.findByText('2 noms figurent deux fois dans cette classe.');
  await tap('Ranger les doublons');
  await tap('Ranger');
  await phone.told('1 doublon dans la corbeille.');
  // Which of the two entries stays is not laid down here, so it is looked up by name among the
  // active ones.
  const [stays] = data.pupils.where(
    ({ record: pupil }) => pupil.active && pupil.nom === aya.nom && pupil.prenoms === aya.prenoms,
  );
  const kept = stays!.record.student_id;
  expect(await subjectsOf(kept)).toEqual(new Set(['Dictee', 'Mathematiques']));
  await tap('Annuler');
  await phone.told('1 doublon de retour dans la classe.');
  // Each entry had one discipline at the start, so after the undo one is left, whichever entry had
  // stayed.
  expect((await subjectsOf(kept)).size).toBe(1);
});

test('of a child whose other entry was put away on the other phone a moment ago, this one stays', async () => {
  const { app, backend, sample, screen, tap } = await openWithClass();
  const { data } = backend;
  const typed = { ...sample.pupils[0]!, date_naissance: '', student_id: 'STU-typed' };
  data.transaction(() => data.pupils.set(typed.student_id, firstVersion(typed)));
  await app.service(classHub).load();
  void openClassDetail(app, (await app.service(classHub).classes()).entries[0]!);
  await screen.findByText('1 nom figure deux fois dans cette classe.');
  const there = data.pupils.get(sample.pupils[0]!.student_id)!;
  // Written to the backend while the notice is already on the screen, with a higher version, so
  // the phone still believes that both entries are there.
  const away = { ...there, version: there.version + 1, record: { ...there.record, active: false } };
  data.transaction(() => data.pupils.set(there.record.student_id, away));
  await tap('Ranger les doublons');
  // Asking anew shows one entry left in the group: no question comes, the notice goes, and the
  // entry that is still there must remain active.
  await waitFor(() => expect(screen.queryByText('1 nom figure deux fois dans cette classe.')).toBeNull());
  await app.sync.requestSync();
  expect(data.pupils.get(typed.student_id)!.record.active).toBe(true);
});

test('who was evaluated or observed on the other phone stays, and nobody is put away while that is not known', async () => {
  const phone = await openWithClass();
  const { app, backend, sample, screen, tap } = phone;
  const { data } = backend;
  const typed = sample.pupils.map((pupil) => ({
    ...pupil,
    date_naissance: '',
    student_id: `${pupil.student_id}-typed`,
  }));
  data.transaction(() => {
    for (const table of [data.marks, data.appreciations])
      for (const key of [...table.entries()].map(([key]) => key)) table.delete(key);
    for (const pupil of typed) data.pupils.set(pupil.student_id, firstVersion(pupil));
    // The records are tied to the typed entries, which have no date of birth; these must stay all
    // the same, before the fuller ones of the sample.
    for (const { student_id, school_id, classroom_id } of typed) {
      const record = { id: `PN-${student_id}`, type: 'evaluation_aser', student_id, school_id, classroom_id };
      const dated = { ...record, supprime: false, cree_le: '2026-10-05T08:00:00Z', donnees: {} };
      data.moduleRecords.set(recordKey('remediation', dated), {
        ...{ module: 'remediation', version: 1, auteur: 'autre', record: dated },
      });
    }
  });
  await app.service(classHub).load();
  const [entry] = (await app.service(classHub).classes()).entries;
  void openClassDetail(app, entry!);
  await screen.findByText('3 noms figurent deux fois dans cette classe.');
  // Makes one single request fail. begin returns the function that ends the trouble, called below
  // as online().
  const online = backend.trouble.begin(unreachable, 'GET /sync/remediation');
  await tap('Ranger les doublons');
  // As long as the records cannot be fetched, the whole step stops with this message and no
  // question is asked.
  await phone.told(/n'a pas pu être vérifié/);
  online();
  await tap('Ranger les doublons');
  await tap('Ranger');
  await phone.told('3 doublons dans la corbeille.');
  await app.sync.requestSync();
  const present = data.pupils.where(({ record }) => record.active).map(({ record }) => record.student_id);
  expect(present).toEqual(typed.map(({ student_id }) => student_id));
});
