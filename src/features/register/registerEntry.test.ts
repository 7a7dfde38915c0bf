/*
 * Runs RegisterEntry against a simulated phone and backend, and checks two things side by side:
 * what the view shows and what a fresh read of the phone's storage gives. The tests steer the
 * clock, the network and the free space, since these decide whether a day is ahead, whether the
 * class list is fetched and whether a change is rolled back. Most start from openRegister; the
 * last exercises newestSaved alone, whose order of answers the rollbacks depend on.
 */
import { expect, test, vi } from 'vitest';
import { firstVersion } from '../../../backend/data/records';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import { addDays } from '../../core/days';
import { SqlError, SQLITE_FULL } from '../../core/errors';
import { archivePupil, restorePupil } from '../../data/client/pupilEdits';
import { listSchools } from '../../data/client/schoolData';
import { classHub } from '../schools';
import { isInClassOn } from '../../data/attendanceRegister';
import { loadRegister } from '../../data/registerStore';
import { newestSaved } from './newestSaved';
import { absenceAt } from './registerModel';
import { openedRegisters, RegisterEntry } from './registerEntry';

async function openRegister() {
  const known = await phoneWithClass();
  const { app, phone, schoolClass } = known;
  const entry = new RegisterEntry(app, schoolClass);
  await entry.load();
  // Reads the storage anew at each call, past the entry's own memory; undefined stands for a
  // register that cannot be read as valid.
  const kept = async () => {
    const loaded = await loadRegister(phone.texts, schoolClass.classId, await app.identity.getDeviceId());
    return loaded.state === 'valide' ? loaded.register : undefined;
  };
  return { ...known, entry, kept };
}
/**
 * A Thursday, and the 6th a Friday: both are class days. On a Wednesday or at the weekend the
 * model would refuse the absence.
 */
const day = '2026-11-05';

test('a class opened for the first time is there from the start, also without network afterwards', async () => {
  const { app, phone, schoolClass, entry, kept } = await openRegister();
  expect(entry.view.value).toMatchObject({ loading: false, offline: false });
  // No pupil has an entry date: those on the very first list count from the start, not from the
  // day the register was opened.
  expect(Array.from((await kept())!.pupils.values(), ({ entry: since }) => since)).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
  phone.offline = true;
  // A list still counted as recent would be used without asking the backend, and `offline` would
  // stay false.
  await phone.clock.advance(60_000);
  const again = new RegisterEntry(app, schoolClass);
  await again.load();
  expect(again.view.value).toMatchObject({ loading: false, offline: true, register: { pupils: { size: 3 } } });
});

test('an absence tells of a call on its day, not before, and also once it was taken away again', async () => {
  const { phone, entry, kept } = await openRegister();
  const [first, second] = [...entry.view.value.register.pupils.keys()] as [string, string];
  const today = phone.clock.today();
  const called = async () => [...(await kept())!.calls.keys()];
  const tomorrow = addDays(today, 1);
  // Tomorrow is ahead, so this absence is only announced and begins no call; the next one, for
  // today, does.
  await entry.setAbsence(first, tomorrow, 'matin');
  await entry.setAbsence(second, today, 'matin');
  expect(await called()).toEqual([today]);
  // Taking the absence away keeps the call that was read before the change, so today stays called.
  await entry.setAbsence(second, today, 'aucune');
  expect(await called()).toEqual([today]);

  phone.clock.today = () => tomorrow;
  await entry.setAbsence(first, tomorrow, 'matin', true); // the excuse came, the call is still to do
  expect(await called()).toEqual([today]);
  // Going from 'matin' to 'journee' changes the kind on a day no longer ahead, and so begins its
  // call.
  await entry.setAbsence(first, tomorrow, 'journee');
  expect(await called()).toEqual([today, tomorrow]);
  await entry.setCall(tomorrow, 'aucun');
  expect(await called()).toEqual([today]);
  // Taking the call back touched only `calls`: the whole-day absence, worth 2 half days, is still
  // there.
  expect(absenceAt(entry.view.value.register, first, tomorrow)?.value).toBe(2);

  phone.clock.today = () => '2020-01-01'; // the battery was empty: no day lies ahead
  // Compared plainly with 2020 this day would lie ahead and get no call; an impossible clock must
  // not have that effect.
  await entry.setAbsence(first, '2027-01-14', 'matin');
  expect(await called()).toContain('2027-01-14');
});

test('a call is shown as recorded once it is stored; what the phone refuses is taken back', async () => {
  const { phone, entry, kept } = await openRegister();
  phone.clock.today = () => '2026-11-06';
  const [first, second] = [...entry.view.value.register.pupils.keys()] as [string, string];
  // Not awaited, so that the next lines see the moment between the change on screen and its write.
  // `stored` follows only once the write has succeeded.
  const saving = entry.setAbsence(first, day, 'matin');
  const recorded = () => [...entry.view.value.stored.calls.keys()];
  expect(recorded()).toEqual([]);
  await saving;
  expect(recorded()).toEqual([day]);
  expect([...(await kept())!.absences.values()]).toEqual([
    { pupilId: first, day, value: 1, period: 'M', justified: false },
  ]);

  phone.full = true;
  const other = '2026-11-06';
  // All four start before any write has answered, so each one remembers as its earlier state what
  // the one before it had just put on screen.
  await Promise.all([
    entry.setAbsence(first, day, 'journee'),
    entry.setAbsence(first, day, 'aucune'),
    entry.setAbsence(second, other, 'matin'),
    entry.setCall(other, 'validé'),
  ]);
  const { register } = entry.view.value;
  // The rollbacks must run newest first: undoing 'aucune' brings back the whole day (2), then
  // undoing 'journee' brings back the morning (1). In the opposite order the cell would end at 2.
  expect([absenceAt(register, first, day)?.value, absenceAt(register, second, other)]).toEqual([1, undefined]);
  // The same holds for the 6th: undoing the validation gives 'commencé', then undoing the absence
  // gives 'aucun', so the day leaves the map.
  expect([...register.calls.keys()]).toEqual([day]);
  expect((await kept())!.absences.size).toBe(1);

  phone.full = false;
  await entry.setAbsence(first, day, 'aucune');
  // The absence is gone, but the call it began on the 5th remains.
  expect(await kept()).toMatchObject({ absences: new Map(), calls: new Map([[day, 'commencé']]) });
});

test('a class list that comes late takes no call back', async () => {
  const { app, backend, phone, schoolClass, kept } = await openRegister();
  await phone.clock.advance(300_000); // the list that came with the class is no longer new
  // Changes a name straight at the backend, so the phone can learn of it only by fetching the
  // list.
  backend.data.transaction(() => {
    const [[id, pupil]] = backend.data.pupils.entries() as unknown as [[string, { record: object }]];
    backend.data.pupils.set(id, { ...pupil, record: { ...pupil.record, nom: 'ZADI' } } as never);
  });
  const first = app.service(openedRegisters)(schoolClass);
  const late = first.load();
  // Gives the same entry as above, since the registers are kept by class. Two separate ones would
  // each save their own copy, and the late list could overwrite the call.
  const second = app.service(openedRegisters)(schoolClass);
  await second.load();
  await second.setCall(day, 'validé');
  await late;
  expect((await kept())!.calls.has(day)).toBe(true);
  // Proves that the new list did arrive; otherwise the call would have survived for want of
  // anything to threaten it.
  expect([...(await kept())!.pupils.values()].at(-1)!.name).toMatch(/^ZADI/);
});

test('who joined the class on another phone is on « Mes classes » too, once the register has heard of them', async () => {
  const { app, backend, phone, schoolClass, pupils } = await openRegister();
  const hub = app.service(classHub);
  const known = async () => (await hub.classes()).entries[0]!.record.eleves.length;
  expect(await known()).toBe(3);
  // Once the list is no longer recent, load fetches it again, and only then tells the hub that a
  // list was received.
  await phone.clock.advance(300_000);
  const added = { ...pupils[0]!, student_id: 'STU-new' };
  backend.data.transaction(() => backend.data.pupils.set(added.student_id, firstVersion(added)));
  await listSchools(app.api); // as at each start
  await app.service(openedRegisters)(schoolClass).load();
  await hub.open();
  // load does not wait for the hub to take the list in, so the count is polled.
  await expect.poll(known).toBe(4);
});

test('a pupil put away or taken back without network leaves the calls or is in them again from the next day on', async () => {
  const { app, entry, phone, place, pupils, schoolClass } = await openRegister();
  const [{ student_id }] = pupils as [(typeof pupils)[0]];
  await entry.setCall(phone.clock.today(), 'validé');
  phone.offline = true;
  // Each check opens a new entry under the given date, so the answer comes from what was stored
  // and from the phone's own class list, not from an earlier view.
  const isCalled = async (today: string) => {
    phone.clock.today = () => today;
    const again = new RegisterEntry(app, schoolClass);
    await again.load();
    return isInClassOn(again.view.value.register.pupils.get(student_id)!, today);
  };
  await archivePupil(app.api, place, student_id);
  // Its answer is not needed. The point is that this load writes no exit dated 2020, which would
  // make the first check below false.
  await isCalled('2020-01-01'); // its battery ran empty: nobody left the class so early
  // Still counted on the 5th, the day of leaving, and out from the 6th.
  expect([await isCalled('2026-11-05'), await isCalled('2026-11-06')]).toEqual([true, false]);
  await restorePupil(app.api, place, student_id);
  expect(await isCalled('2026-11-06')).toBe(true);
});

test('on a full phone, whom only the backend can put back on the class list is in the call too', async () => {
  const { app, entry, phone, place, pupils } = await openRegister();
  const [{ student_id }] = pupils as [(typeof pupils)[0]];
  await entry.setCall(phone.clock.today(), 'validé');
  await archivePupil(app.api, place, student_id);
  await app.sync.requestSync();
  // Takes over the phone's class list, from which the pupil is now missing, and so gives them an
  // exit.
  await entry.follow();
  const isOut = () => Boolean(entry.view.value.register.pupils.get(student_id)!.exit);
  expect(isOut()).toBe(true);
  const { db } = (await app.api.getMainStore())!;
  // Only the main store's transactions fail. The restored list then cannot be read back from
  // there, and the entry has to take it from the hub.
  vi.spyOn(db, 'transaction').mockRejectedValue(new SqlError('database or disk is full', SQLITE_FULL));
  await entry.restorePupil(student_id);
  expect(isOut()).toBe(false);
});

test('an unreadable register is told and left alone', async () => {
  const { app, phone, schoolClass, kept } = await openRegister();
  const [key] = (await phone.texts.keys('registre_appel_')) as [string];
  // JSON cut off in the middle, as no parser accepts it.
  await phone.texts.write(key, '{"eleves":');
  const entry = new RegisterEntry(app, schoolClass);
  await entry.load();
  expect(entry.view.value.failure).toContain('Il a été conservé sans modification.');
  // The text is unchanged to the letter: after a failed opening, load returns before anything
  // could save an empty register over it.
  expect([await kept(), phone.storage.texts.get(key)]).toEqual([undefined, '{"eleves":']);
});

test('a change made while another is written goes with the next write, which may save both', async () => {
  const written: number[] = [];
  let state = 0;
  const answers: [number, boolean][] = [];
  const save = newestSaved(async () => {
    // Taken when the write begins; the wait below leaves room for `state` to move on meanwhile.
    const now = state;
    await Promise.resolve();
    // Refuses 1 and everything above 3, so the first round can end well and the second cannot.
    if (now === 1 || now > 3) throw new Error('refused');
    written.push(now);
  });
  const change = async (to: number) => {
    state = to;
    answers.push([to, await save()]);
  };
  await Promise.all([change(1), change(2), change(3)]);
  await Promise.all([change(4), change(5), change(6)]);
  // Only 3 was written, yet changes 1 and 2 are answered true as well: the state saved last
  // contains them.
  expect(written).toEqual([3]);
  // Refusals are answered newest first (6, 5, 4), which lets each caller put its own earlier state
  // back and end at the oldest.
  expect(answers).toEqual([
    [1, true],
    [2, true],
    [3, true],
    [6, false],
    [5, false],
    [4, false],
  ]);
});
