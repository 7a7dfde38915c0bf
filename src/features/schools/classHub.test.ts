/*
 * Checks what a phone's class hub asks for, lists and announces when classes and pupils change at
 * the backend or on another phone. The tests start the app's services against a test backend,
 * write some records straight into its `data` to set the scene, then drive the hub through `load`
 * or `open`. Where a second phone takes part, both share that backend, and `takeAccount` is called
 * when the turn passes back to a phone that is to sync or load. Waiting times are passed by
 * advancing the phone's clock, and what arrives in the background is awaited with `expect.poll`.
 */
import { expect, test } from 'vitest';
import { firstVersion } from '../../../backend/data/records';
import { unreachable, type Fault } from '../../../backend/http/trouble';
import { firstAccount, keepSchool, sampleSchool } from '../../../backend/sample/sampleSchool';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { listSchools, loadSchools, distrustCopies, refreshClassMarks } from '../../data/client/schoolData';
import { otherPhonesKey } from '../../data/otherPhones';
import { seededRandom } from '../../platform/simulated/seededRandom';
import { saveComment, saveMark } from '../../data/client/markEdits';
import { archivePupil } from '../../data/client/pupilEdits';
import { archiveClass } from '../../data/client/schoolEdits';
import { secondPhone, takeAccount } from '../../../testing/secondPhone';
import { readPupilDistributionEntry } from '../handouts/distributionEntry';
import { openedDistributions } from '../handouts/openDistribution';
import { openedRegisters } from '../register/registerEntry';
import { activeClass, activeClassOf, classHub } from '.';

test('marks come by themselves each time for the class in use, once a day for others of this year, never for past ones', async () => {
  const backend = testBackend();
  const asked: string[] = [];
  const { app, phone } = startServices({
    fetch(request) {
      // Picks the class id out of a request for marks. For other requests `id` stays undefined and
      // nothing is noted, so `asked` holds marks requests alone.
      const [, id] = /classes\/([^/]+)\/notes/.exec(request.url) ?? [];
      if (id) asked.push(backend.data.classes.get(id)!.record.nom);
      return backend.fetch(request);
    },
  });
  await loadSchools(app.api);
  const account = firstAccount(backend.data);
  keepSchool(backend.data, account, sampleSchool({ classes: { CM2: 1, CE1: 1 }, annee_scolaire: '2025-2026' }));
  keepSchool(backend.data, account, sampleSchool({ classes: { CM1: 1, CE2: 1, CP1: 1 }, random: seededRandom(2) }));
  const hub = app.service(classHub);
  const loadAfter = async (milliseconds: number) => {
    // Emptied before the clock moves, so that requests set off by the passing time count as well
    // as those of the load.
    asked.length = 0;
    await phone.clock.advance(milliseconds);
    await hub.load();
  };
  await hub.load();
  const { entries } = await hub.classes();
  await app.service(activeClass).rememberLastClass(entries.find(({ record }) => record.nom === 'CE2 A')!);
  // The three classes of the second school: CM1, CE2 and CP1. CM2 and CE1, of 2025-2026, would
  // make it five.
  await expect.poll(() => asked).toHaveLength(3);
  await loadAfter(60_000);
  // One minute later CM1 A and CP1 A have had their marks for the day, so the class in use stands
  // alone.
  await expect.poll(() => asked).toEqual(['CE2 A']);
  await loadAfter(24 * 60 * 60_000);
  // A full day later the two others are due again. The comparison also fixes the order: the class
  // in use comes first.
  await expect.poll(() => asked).toEqual(['CE2 A', 'CM1 A', 'CP1 A']);
});

test('what the other phone deleted while work for it waited here is named, with the way to the trash', async () => {
  const { app, phone, backend, place, pupils } = await phoneWithClass();
  const more = sampleSchool({ classes: { CP1: 1, CE1: 1 }, random: seededRandom(2) });
  keepSchool(backend.data, firstAccount(backend.data), more);
  // This phone has seen both schools before anything in them is deleted.
  await app.service(classHub).load();
  const other = await secondPhone(backend, app);
  const { schoolId: school_id, classId: classroom_id, schoolYear: annee_scolaire } = place;
  // The cast to a tuple of one tells the type checker that there is a first pupil; the sample
  // class has to have one.
  const [{ student_id }] = pupils as [(typeof pupils)[0]];
  // Saved here before the other phone deletes, while this phone's own sync is requested only after
  // the deletion has reached the backend.
  await saveComment(app.api, { school_id, classroom_id, student_id, annee_scolaire, texte: 'Bien' });
  await archivePupil(other.api, place, pupils[1]!.student_id);
  await other.sync.requestSync();
  await takeAccount(app);
  await app.sync.requestSync();
  await app.service(classHub).load();
  // A function, because `offered` holds one message at a time and each poll has to read the one of
  // that moment.
  const message = () => app.navigator.messages.offered.value;
  await expect
    .poll(() => message()?.text)
    .toBe(`L'élève ${pupils[1]!.nom} ${pupils[1]!.prenoms} a été supprimée sur votre autre appareil.`);
  // Gives the first message its time before the next deletion, as the polls below look at a single
  // current message.
  await phone.clock.advance(12_000);

  // The first class of the added school, CP1 A. It is not the class in use, so its message names
  // no other class to work in.
  const [unused] = more.classes;
  await takeAccount(other);
  await archiveClass(other.api, { schoolId: unused!.school_id, classId: unused!.classroom_id });
  await takeAccount(app);
  await app.service(classHub).load();
  await expect.poll(() => message()?.text).toBe('« CP1 A » a été supprimée sur votre autre appareil, avec ses notes.');
  await phone.clock.advance(12_000);

  await saveComment(app.api, { school_id, classroom_id, student_id, annee_scolaire, texte: 'Très bien' });
  await takeAccount(other);
  // This time the class in use goes, with a comment for one of its pupils just written on this
  // phone.
  await archiveClass(other.api, place);
  await other.service(classHub).load();
  expect(other.navigator.messages.offered.value).toBeUndefined(); // it was done there

  await takeAccount(app);
  await app.sync.requestSync();
  await app.service(classHub).load();
  // CM1 A and CP1 A are both gone by now, so CE1 A is the one class left to move to. The pattern
  // leaves the middle of the message open and fixes its two ends.
  await expect
    .poll(() => message()?.text)
    .toMatch(/^« CM1 A » a été supprimée .* Vous travaillez maintenant dans « CE1 A »\.$/);
  expect(message()?.action?.label).toBe('Corbeille');
});

test('nobody misses what was there twice and was put away on the other phone', async () => {
  const { app, backend, place } = await phoneWithClass({ level: 'GS' });
  const { data } = backend;
  const twin = { ...data.classes.get(place.classId)!.record, classroom_id: 'CLS-twin' };
  const pupil = data.pupils.all()[0]!.record;
  // A second record of the same pupil within the class that stays; `twinPupil` and `thirdPupil`
  // are the same pupil again, each in a copy of the class.
  const double = { ...pupil, student_id: 'STU-double' };
  const twinPupil = { ...pupil, classroom_id: twin.classroom_id, student_id: 'STU-twin' };
  const third = { ...twin, classroom_id: 'CLS-third' };
  const thirdPupil = { ...pupil, classroom_id: third.classroom_id, student_id: 'STU-third' };
  data.transaction(() => {
    for (const each of [twin, third]) data.classes.set(each.classroom_id, firstVersion(each));
    for (const each of [double, twinPupil, thirdPupil]) data.pupils.set(each.student_id, firstVersion(each));
  });
  await app.service(classHub).load();
  for (const { classroom_id } of [twin, third])
    await refreshClassMarks(app.api, place.schoolId, classroom_id, place.schoolYear);
  const kitsIn = async (classId: string) => {
    const { entries } = await app.service(classHub).classes();
    // Fails unless the class is still listed, so the twin's kits have to be opened before that
    // class is put away.
    const entry = entries.find(({ record }) => record.classroom_id === classId)!;
    return app.service(openedDistributions)('kits', entry);
  };
  const kits = await kitsIn(twin.classroom_id);
  await kits.change(() => ({ [twinPupil.student_id]: readPupilDistributionEntry({ recu: true }) }));
  const other = await secondPhone(backend, app);
  // Puts a class away and tells the backend who stays: the map leads from the id that goes to the
  // id that is kept, for the class and for its pupil alike.
  const putAway = (gone: typeof twinPupil, kept: typeof twinPupil) => {
    const doubles = [
      [gone.classroom_id, kept.classroom_id],
      [gone.student_id, kept.student_id],
    ] as const;
    return archiveClass(other.api, { schoolId: place.schoolId, classId: gone.classroom_id }, new Map(doubles));
  };
  // With the next call this makes a chain: STU-twin leads to STU-third, and that one to the first
  // pupil. What was noted for STU-twin has to follow both steps, though its direct successor is
  // gone as well.
  await putAway(twinPupil, thirdPupil);
  await putAway(thirdPupil, pupil); // it was there three times
  await takeAccount(app);
  await app.platform.preferences.setFlag(otherPhonesKey, true);
  backend.trouble.begin(unreachable, 'GET /sync/maternelle/capacites'); // as on a slow network
  await app.service(classHub).load();
  const { current, change } = await kitsIn(place.classId);
  // The kit was noted for STU-twin in the class CLS-twin, and now shows in the class that stays.
  // Exactly one value is expected: the three copies of the pupil do not become three entries.
  await expect.poll(() => Object.values(current.value).map(({ recu }) => recu)).toEqual([true]);
  expect(app.navigator.messages.offered.value).toBeUndefined();
  // Now the double within the remaining class gets a kit and an absence of its own, so that there
  // is something to pass on when it is put away.
  await change(() => ({ [double.student_id]: readPupilDistributionEntry({ recu: true }) }));
  const register = app.service(openedRegisters)(app.service(activeClass).activeClassNotifier.value!);
  await register.load();
  await register.setAbsence(double.student_id, '2026-10-05', 'matin');
  await takeAccount(other);
  // The fourth argument names the pupil who stays; the test after this one leaves it out.
  await archivePupil(other.api, place, double.student_id, pupil.student_id);
  await other.sync.requestSync();
  await takeAccount(app);
  await app.service(classHub).load();
  await expect
    .poll(() => app.navigator.messages.offered.value?.text)
    .toBe('1 doublon a été rangé sur votre autre appareil.'); // not a word of the class
  await expect.poll(() => current.value[pupil.student_id]?.recu).toBe(true);
  const { absences, pupils } = register.view.value.register;
  // One absence, now under the id of the pupil who stays: it has moved rather than been copied.
  expect([...absences.values()].map(({ pupilId }) => pupilId)).toEqual([pupil.student_id]);
  expect(pupils.has(double.student_id)).toBe(false); // nobody counts twice
});

test('what the other phone deleted without a word of who stays passes nothing on, whatever its name', async () => {
  const { app, backend, place } = await phoneWithClass();
  const { data } = backend;
  const twin = { ...data.classes.get(place.classId)!.record, classroom_id: 'CLS-twin' };
  const [pupil] = data.pupils.all();
  // Same name as the first pupil, but without birth date and number, so that the name is all that
  // could suggest a double.
  const leaves = { ...pupil!.record, student_id: 'STU-namesake', date_naissance: '', matricule: '' };
  const twinPupil = { ...pupil!.record, classroom_id: twin.classroom_id, student_id: 'STU-twin' };
  data.transaction(() => {
    data.classes.set(twin.classroom_id, firstVersion(twin));
    for (const each of [leaves, twinPupil]) data.pupils.set(each.student_id, firstVersion(each));
  });
  await app.service(classHub).load();
  const entryOf = async (id: string) =>
    (await app.service(classHub).classes()).entries.find(({ record }) => record.classroom_id === id)!;
  // Both entries are fetched while both classes are listed; after the deletion `entryOf` would
  // find nothing for the twin.
  const [kept, gone] = [await entryOf(place.classId), await entryOf(twin.classroom_id)];
  // Builds the active class from the entry itself, so a register can be opened for a class other
  // than the one in use. It is loaded before an absence is set in it.
  const registerOf = async (entry: typeof kept) => {
    const register = app.service(openedRegisters)(activeClassOf(entry));
    await register.load();
    return register;
  };
  await (await registerOf(gone)).setAbsence(twinPupil.student_id, '2026-10-01', 'matin');
  const register = await registerOf(kept);
  await register.setAbsence(leaves.student_id, '2026-10-05', 'matin');
  const other = await secondPhone(backend, app);
  // Neither deletion says who stays: no pupil id here, and no map of doubles for the class below.
  await archivePupil(other.api, place, leaves.student_id);
  await archiveClass(other.api, { schoolId: place.schoolId, classId: twin.classroom_id });
  await other.sync.requestSync();
  await takeAccount(app);
  await app.service(classHub).load();
  await expect
    .poll(() => app.navigator.messages.offered.value?.text)
    .toMatch(/^« CM1 A · 1 élève, .*1 jour d'appel » a été supprimée .* L'élève .* a été supprimée? sur/);
  const absences = Array.from(register.view.value.register.absences.values(), ({ pupilId, day }) => [pupilId, day]);
  // The absence of 5 October keeps the id of the deleted namesake, and that of 1 October has not
  // come over from the twin class.
  expect(absences).toEqual([[leaves.student_id, '2026-10-05']]);
});

test('a double that was marked and put away on the other phone passes its absences to the one who has its marks now', async () => {
  const { app, backend, place } = await phoneWithClass();
  const { data } = backend;
  const kept = data.pupils.all()[0]!.record;
  const double = { ...kept, student_id: 'STU-double', date_naissance: '', matricule: '' };
  data.transaction(() => data.pupils.set(double.student_id, firstVersion(double)));
  await app.service(classHub).load();
  // An entry among the marks may have no record, hence the optional access while searching.
  const passedOn = data.marks.all().find(({ record }) => record?.student_id === kept.student_id)!.record!;
  // The same mark under the double's id, so that both records of the pupil are marked before one
  // is put away.
  await saveMark(app.api, { ...passedOn, school_id: place.schoolId, student_id: double.student_id });
  await app.sync.requestSync();
  const register = app.service(openedRegisters)(app.service(activeClass).activeClassNotifier.value!);
  await register.load();
  await register.setAbsence(double.student_id, '2026-10-05', 'matin');
  const other = await secondPhone(backend, app);
  await archivePupil(other.api, place, double.student_id, kept.student_id);
  await other.sync.requestSync();
  await takeAccount(app);
  await app.service(classHub).load();
  await expect.poll(() => app.navigator.messages.offered.value?.text).toMatch(/^1 doublon a été rangé/);
  // Read anew at each poll, since the absences may move only after the message has appeared.
  const pupilsAbsent = () => Array.from(register.view.value.register.absences.values(), ({ pupilId }) => pupilId);
  await expect.poll(pupilsAbsent).toEqual([kept.student_id]);
});

test('a change that the backend made as the application was closed is seen once it is open again', async () => {
  const { app, backend, kept, phone, place } = await phoneWithClass();
  const made = new Promise<void>((resolve) => {
    // The backend carries the request out, then the answer never comes: the archiving is done
    // there, but this phone does not learn of it.
    const closedBefore: Fault = async (handle) => {
      await handle();
      resolve();
      return new Promise(() => {});
    };
    backend.trouble.once(closedBefore, `POST /schools/${place.schoolId}/classes/${place.classId}/archiver`);
  });
  // Not awaited, as its answer never arrives; `made` tells when the backend has finished.
  void archiveClass(app.api, place);
  await made;
  // The same phone opened again: it keeps its stored data and its clock, with the databases
  // restarted.
  const again = startServices(backend, { ...kept, databases: kept.databases.restart() }, phone.clock);
  const hub = again.app.service(classHub);
  await hub.open();
  // An empty list, not a missing one: were the classes not read at all, the value would be
  // undefined and the test would fail.
  expect(hub.state.value.classes?.entries).toEqual([]);
});

test('a screen that opens asks for the pupils again after some minutes only, and for a school that never came', async () => {
  const { backend, kept, phone } = await phoneWithClass();
  let asked = 0;
  const started = startServices(
    {
      fetch(request) {
        // Counts requests for a single school. The path has to end after the id, so neither the
        // list of schools nor a class within a school is counted; `pathname` leaves out a query
        // that would hide that end.
        if (/\/schools\/[^/]+$/.test(new URL(request.url).pathname)) asked++;
        return backend.fetch(request);
      },
    },
    { ...kept, databases: kept.databases.restart() },
    phone.clock,
  );
  const hub = started.app.service(classHub);
  // Gives the number of classes shown and the number of schools asked for by this opening alone,
  // as the count starts again at zero.
  const askedByOpening = async () => {
    asked = 0;
    await hub.open();
    return [hub.state.value.classes?.entries.length, asked];
  };
  expect(await askedByOpening()).toEqual([1, 0]);
  await phone.clock.advance(300_000);
  // After five minutes the school's copy is too old and is asked for once; the opening that
  // follows finds it fresh again.
  expect(await askedByOpening()).toEqual([1, 1]);
  expect(await askedByOpening()).toEqual([1, 0]);
  keepSchool(backend.data, firstAccount(backend.data), sampleSchool({ classes: { CE1: 1 }, random: seededRandom(2) }));
  // Brings the new school into the list without its classes, so the next opening has to ask for
  // it.
  await listSchools(started.app.api);
  expect(await askedByOpening()).toEqual([2, 2]);
  await distrustCopies(started.app.api); // another phone had it
  expect(await askedByOpening()).toEqual([2, 2]);
  await hub.load();
  // The count was not reset since the last opening: its two requests and two more by `load`, which
  // asks again although the copies have just come.
  expect(asked).toBe(4);

  // Sixty days in milliseconds.
  const months = 60 * 24 * 60 * 60_000;
  await phone.clock.advance(months); // a wrong date, corrected since
  // The copies are distrusted while the clock runs sixty days ahead. Once it is set back, a fresh
  // load has to count as newer all the same, or each opening would ask again until that date had
  // passed.
  await distrustCopies(started.app.api);
  await phone.clock.advance(-months);
  await hub.load();
  expect(await askedByOpening()).toEqual([2, 0]);
});

test('whoever opens a class of last year stays in it, also on a phone whose first class was one of this year', async () => {
  const { app, backend } = await phoneWithClass();
  const past = sampleSchool({ classes: { CM2: 1 }, annee_scolaire: '2025-2026', random: seededRandom(2) });
  keepSchool(backend.data, firstAccount(backend.data), past);
  const hub = app.service(classHub);
  const active = app.service(activeClass);
  await hub.load();
  const lastYears = (await hub.classes()).entries.find(({ schoolYear }) => schoolYear === '2025-2026');
  // Last year's class is listed by now, yet the class in use is still the one of this year: only
  // the teacher's own choice below changes it.
  expect(active.activeClassNotifier.value?.name).toBe('CM1 A');
  await active.rememberLastClass(lastYears!);
  // The second load is the point of the test: it must not replace the chosen class by one of this
  // year.
  await hub.load();
  expect(active.activeClassNotifier.value?.name).toBe('CM2 A');
});
