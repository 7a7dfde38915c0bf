/*
 * Checks what is listed as noted in a class, what passes to a double of it, and how that is taken
 * back. The first test puts work of many features into the double and moves it to the original
 * class. The others use `joinedPhone`, whose backend holds an observation made on another phone,
 * to check that work still on its way is not mistaken for none. Trouble begun on the backend makes
 * it unreachable or slow in between.
 */
import { expect, test } from 'vitest';
import { firstVersion } from '../backend/data/records';
import { slow, unreachable } from '../backend/http/trouble';
import { phoneWithClass } from '../testing/phoneWithClass';
import { secondPhone } from '../testing/secondPhone';
import { notedIn, passOn } from './classWork';
import { kindergartenRecords } from './data/moduleRecords/moduleRecords';
import { account } from './features/account';
import { recapEntriesKey } from './features/classSummary/recapEntries';
import { epsGroupsKey, writeEpsGroups } from './features/epsGroups/epsGroup';
import { readPupilDistributionEntry } from './features/handouts/distributionEntry';
import { openedDistributions } from './features/handouts/openDistribution';
import { weekTexts } from './features/journal/weekTexts';
import { pupilPhotos } from './features/pupils';
import { openedRegisters } from './features/register/registerEntry';
import { activeClassOf, classHub } from './features/schools';
import type { SimulatedClock } from './platform/simulated/simulatedClock';

test('all that is noted in a class is named, and what only this phone has passes to its double and back', async () => {
  const { app, backend, place } = await phoneWithClass({ level: 'GS', keeps: () => false });
  const { data } = backend;
  // The copies differ from their originals in their identifiers alone, as if class and pupil had
  // been entered twice.
  const double = { ...data.classes.get(place.classId)!.record, classroom_id: 'CLS-double' };
  const pupil = data.pupils.all()[0]!.record;
  const typed = { ...pupil, classroom_id: double.classroom_id, student_id: 'STU-double' };
  data.transaction(() => {
    data.classes.set(double.classroom_id, firstVersion(double));
    data.pupils.set(typed.student_id, firstVersion(typed));
  });
  await app.service(classHub).load();
  const { entries } = await app.service(classHub).classes();
  // The order of the identifiers gives the roles: the original class takes over, the double gives
  // away.
  const [to, from] = [place.classId, double.classroom_id].map((id) =>
    entries.find(({ record }) => record.classroom_id === id)!,
  ) as [(typeof entries)[0], (typeof entries)[0]];

  // From here on, work is noted for the double class only. The original must stay empty, since
  // work passes on only where the other class has nothing of the kind.
  const { preferences } = app.platform;
  const { student_id, classroom_id, school_id } = typed;
  const store = await app.service(kindergartenRecords).open();
  await store.edit((records) =>
    records.createRecord({
      ...{ type: 'observation', school_id, classroom_id, student_id },
      donnees: { niveau: 'GS', critere: 'Dit son nom' },
    }),
  );
  const register = app.service(openedRegisters)(activeClassOf(from));
  await register.load();
  await register.setAbsence(student_id, '2026-10-05', 'matin');
  await (await weekTexts(app, activeClassOf(from), 3)).keep('{"textes":{}}');
  await preferences.setText(recapEntriesKey(classroom_id), JSON.stringify({ chants: ['Frère Jacques'] }));
  const kits = app.service(openedDistributions)('kits', from);
  await kits.change(() => ({ [student_id]: readPupilDistributionEntry({ recu: true }) }));
  const group = { id: 'g', name: 'Rouge', colour: 1, members: [student_id], teams: [] };
  await preferences.setText(epsGroupsKey(classroom_id), writeEpsGroups([group]));
  await app.service(pupilPhotos).save(student_id, { name: 'aya.jpg', bytes: new Uint8Array([1]) });

  // The order is that of the list in `classWork`, from calls to photos, whichever feature answers
  // first.
  const passing = [
    "1 jour d'appel",
    '1 semaine de journal',
    'chants et poésies',
    'kits ou manuels de 1 élève',
    "1 groupe d'EPS",
    '1 photo',
  ];
  // The observation stays because its feature has no `passOn`; `notedIn` sorts by that alone.
  expect(await notedIn(app, from)).toEqual({ staying: ['1 observation'], passing });
  const nothing = { staying: [], passing: [] };
  expect(await notedIn(app, to)).toEqual(nothing);
  // The map leads from the double's pupil to the original one; without it, work kept by pupil
  // would have nobody to go to.
  const takeBack = await passOn(app, from, to, new Map([[student_id, pupil.student_id]]));
  expect(await notedIn(app, to)).toEqual({ staying: [], passing });
  // Each feature answers its own way back, and `takeBack` runs them one after another.
  await takeBack();
  expect(await notedIn(app, to)).toEqual(nothing);
});

/** A phone that has joined the account of another one, which has observed a pupil. */
async function joinedPhone() {
  const { app, backend, place, pupils } = await phoneWithClass({ level: 'GS', keeps: () => false });
  const records = app.service(kindergartenRecords);
  const { school_id, classroom_id, student_id } = pupils[0]!;
  const judged = { appreciation: 'acquis', critere: 'Dit son nom', contexte: 'Accueil' };
  const donnees = { niveau: 'GS', discipline: 'FR', date: '2026-10-05', ...judged };
  await (
    await records.open()
  ).edit((edits) => edits.createRecord({ type: 'observation', school_id, classroom_id, student_id, donnees }));
  // The observation has to reach the backend, as the joined phone can get it only from there.
  await records.synchronise([]);
  return { backend, place, joined: await secondPhone(backend, app) };
}

test('what a joined phone has not received yet is asked for before a class is called empty, and then only', async () => {
  const { backend, place, joined } = await joinedPhone();
  await joined.service(classHub).load();
  const { entries } = await joined.service(classHub).classes();
  const entry = entries.find(({ record }) => record.classroom_id === place.classId)!;
  // Asks about the same class under another level: as `GS` its observations count, as `CM1` they
  // do not. Other kinds of work are filtered out.
  const staying = async (niveau: string) =>
    (await notedIn(joined, { ...entry, record: { ...entry.record, niveau } })).staying.filter((text) =>
      text.includes('observation'),
    );
  // `begin` hands back the function that ends the trouble.
  const online = backend.trouble.begin(unreachable);
  expect(await staying('GS')).toEqual([]); // as far as it knows, there is no other phone
  online();
  // Now the phone learns of the other one, so missing observations may simply not have come yet.
  await joined.service(account).fetchAccountDevices();
  const onlineAgain = backend.trouble.begin(unreachable);
  // The probe keeps its answer for 20 seconds, and the clock stands still here; without this the
  // phone would go by the earlier state of the network.
  joined.api.around.probe.forgetBackendProbe();
  // A class whose records could not be asked for is reported as not loaded rather than empty,
  // which matters before a deletion. `CM1` needs no such records, so it reports nothing.
  expect([await staying('GS'), await staying('CM1')]).toEqual([['observations non chargées'], []]);
  onlineAgain();
  joined.api.around.probe.forgetBackendProbe();
  // `CM1` comes first this time, before the question for `GS` has brought the observation in.
  expect([await staying('CM1'), await staying('GS')]).toEqual([[], ['1 observation']]);
});

test.each([1000, 2000])(
  'where each answer takes %i ms, two classes of one name are told apart once all has come',
  async (time) => {
    const { backend, place, joined } = await joinedPhone();
    const { data } = backend;
    const double = { ...data.classes.get(place.classId)!.record, classroom_id: 'CLS-double' };
    // No pupils are copied this time, so the two classes share a name and differ only in their
    // contents.
    data.transaction(() => void data.classes.set(double.classroom_id, firstVersion(double)));
    await joined.service(account).fetchAccountDevices();
    const clock = joined.platform.clock as SimulatedClock;
    backend.trouble.begin((handle) => slow(time)(handle, clock));
    // Not awaited: the answers wait for the simulated clock, which moves only when `told` is
    // called.
    void joined.service(account).showAll();
    const told = async () => {
      // Each poll moves the clock by the time of one answer, so a chain of requests advances step
      // by step. With 1000 ms, five polls make 5 simulated seconds.
      await clock.advance(time);
      return joined.service(classHub).state.value.classes?.entries.map(({ contents }) => contents);
    };
    // Early polls may find no classes or incomplete contents; what counts is that the list ends
    // with both told apart.
    await expect.poll(told, { interval: 5 }).toEqual(['3 élèves, 1 observation', '0 élève, rien de noté']);
  },
);
