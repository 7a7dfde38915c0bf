import { expect, test } from 'vitest';
import type { Day } from '../../core/clock';
import { newPhoneStorage, simulatedPhone } from '../../platform/simulated/simulatedPhone';
import { applyOfficialHolidays, defaultCalendar } from '../calendar';
import {
  daysWithCall,
  emptyRegister,
  parseRegisterText,
  registerToJson,
  type AttendanceRegister,
  type RegisterPupil,
} from '../../data/attendanceRegister';
import type { PupilRecord } from '../../data/records';
import { lastCountedDay, syncRegisterPupils, withEntry, withLastDay, withReturnDay } from './classPupils';
import { callOn, isInClassOn, setAbsenceKind, withCall } from './registerModel';
import { computeStats } from './statistics';
import { loadRegister, openRegister, registerStorageKey, saveRegisterRecord } from '../../data/registerStore';

const phoneOf = (storage = newPhoneStorage()) =>
  simulatedPhone(() => Promise.reject(new TypeError('offline')), { storage });
const stored = {
  version: 7,
  initialise: true,
  eleves: [
    { id: 'E1', nom: 'KOFFI Awa', sexe: 'F', entree: '2026-10-08' },
    { id: 'E2', nom: 'YAO Ali', sexe: 'G' },
    { id: 'E3', nom: 'ZADI', sexe: '' },
  ],
  absences: [
    { e: 'E1', j: '2026-10-09', v: 1 },
    { e: 'E2', j: '2026-10-09', v: 2, jus: true },
    { e: 'E3', j: '2026-10-13', v: 2, annoncee: true },
  ],
  fermes: [{ j: '2026-10-12', t: 'ferie' }],
};

test('a stored register comes back as it was written', () => {
  const register = parseRegisterText(JSON.stringify(stored));
  expect(register).toMatchObject({ initialised: true, threshold: 80 });
  const written = JSON.parse(JSON.stringify(registerToJson(register))) as unknown;
  expect(written).toEqual({
    ...stored,
    version: 1,
    seuil: 80,
    absences: [{ ...stored.absences[0], p: 'M' }, ...stored.absences.slice(1)],
  });
  expect([...daysWithCall(register)]).toEqual(['2026-10-09']);
});

const broken: [string, string][] = [
  ['no JSON', '{'],
  ['a list', '[]'],
  ['without absences', JSON.stringify({ ...stored, absences: undefined })],
  ['a whole day with a period', JSON.stringify({ ...stored, absences: [{ e: 'E1', j: '2026-10-09', v: 2, p: 'M' }] })],
  ['three half-days', JSON.stringify({ ...stored, absences: [{ e: 'E1', j: '2026-10-09', v: 3 }] })],
  ['a pupil without a name', JSON.stringify({ ...stored, eleves: [{ id: 'E1' }] })],
  ['a pupil twice', JSON.stringify({ ...stored, eleves: [...stored.eleves, stored.eleves[0]] })],
  ['an absence of nobody', JSON.stringify({ ...stored, eleves: [] })],
  ['a day closed for another reason', JSON.stringify({ ...stored, fermes: [{ j: '2026-10-12', t: 'pont' }] })],
];
test.each(broken)('an unreadable register is never written over: %s', async (_, text) => {
  const phone = phoneOf();
  const key = await registerStorageKey('C1', 'ANDROID-1');
  await phone.texts.write(key, text);
  expect(await loadRegister(phone.texts, 'C1', 'ANDROID-1')).toMatchObject({
    state: 'illisible',
    message: expect.stringContaining('conservé sans modification') as string,
  });
  await expect(saveRegisterRecord(phone.texts, 'C1', emptyRegister, 'ANDROID-1')).rejects.toThrow('illisible');
  expect(phone.storage.texts.get(key)).toBe(text);
});

test('what a full phone refused is not read back', async () => {
  const phone = phoneOf();
  await saveRegisterRecord(phone.texts, 'C1', { ...emptyRegister, threshold: 70 }, 'ANDROID-1');
  phone.full = true;
  await expect(saveRegisterRecord(phone.texts, 'C1', emptyRegister, 'ANDROID-1')).rejects.toThrow('refuse');
  expect((await openRegister(phone.texts, 'C1', 'ANDROID-1')).threshold).toBe(70);
});

test('the pupils follow the class list', () => {
  const pupil = (student_id: string, nom: string, sexe?: string) => ({ student_id, nom, prenoms: 'Awa', sexe });
  const [one, two, three] = [pupil('E1', 'YAO', 'f'), pupil('E2', 'KOFFI', 'M'), pupil('E3', 'Éhui')];
  const datesOf = (register: AttendanceRegister) =>
    Array.from(register.pupils.values(), ({ id, entry, exit }) => [id, entry, exit]);
  const first = syncRegisterPupils(emptyRegister, [one, two, pupil('', 'X')], '2026-10-05', true);
  expect(first.initialised).toBe(true);
  expect([...first.pupils.values()]).toMatchObject([{ sex: 'G' }, { name: 'YAO Awa', sex: 'F' }]);
  expect(syncRegisterPupils(first, [one, two], '2026-10-06', true)).toBe(first);
  expect(syncRegisterPupils(first, [], '2026-10-06', true)).toBe(first);

  const second = syncRegisterPupils(first, [one, three], '2027-03-12', true);
  expect(second.pupils.get('E3')!.sex).toBe(''); // nobody noted it
  expect(datesOf(second)).toEqual([
    ['E3', '2027-03-12', undefined],
    ['E2', undefined, '2027-03-13'],
    ['E1', undefined, undefined],
  ]);
  // who came today and left today counts for today
  expect(syncRegisterPupils(second, [one], '2027-03-12', true).pupils.get('E3')!.exit).toBe('2027-03-13');
  const partial = syncRegisterPupils(second, [two], '2027-03-20', false);
  expect(datesOf(partial)).toEqual(datesOf(second));
  expect(datesOf(syncRegisterPupils(second, [one, two, three], '2027-03-20', true))[1]).toEqual([
    'E2',
    undefined,
    undefined,
  ]);
});

test('a last day that the teacher chose stays while the class list names the pupil, and ends when he comes back to it', () => {
  const pupils = ['E1', 'E2'].map((student_id) => ({ student_id, nom: 'YAO', prenoms: student_id, sexe: 'M' }));
  const seen = syncRegisterPupils(emptyRegister, pupils, '2026-10-05', true);
  const left = { ...seen, pupils: new Map(seen.pupils).set('E1', withLastDay(seen.pupils.get('E1')!, '2027-02-16')) };
  const kept = parseRegisterText(JSON.stringify(registerToJson(left)));
  expect(syncRegisterPupils(kept, pupils, '2027-02-17', true)).toBe(kept);
  const gone = syncRegisterPupils(kept, pupils.slice(1), '2027-03-01', true);
  expect(gone.pupils.get('E1')!.exit).toBe('2027-02-17');
  expect(syncRegisterPupils(gone, pupils, '2027-04-01', true).pupils.get('E1')!.exit).toBeUndefined();
});

test('who comes back after a week or more was away in between; who comes back sooner was taken out by mistake', () => {
  const pupils = ['E1', 'E2'].map((student_id) => ({ student_id, nom: 'YAO', prenoms: student_id, sexe: 'M' }));
  const days = ['2027-02-18', '2027-02-19', '2027-04-19', '2027-04-20', '2027-04-22', '2027-05-04', '2027-06-01'];
  const countedDays = (register: AttendanceRegister) =>
    days.filter((day) => isInClassOn(register.pupils.get('E1')!, day)).map((day) => day.slice(5));
  /** The pupil leaves the list on one day, and stands in it again on the other. */
  const leftAndBack = (register: AttendanceRegister, left: Day, back: Day) => {
    const gone = syncRegisterPupils(register, pupils.slice(1), left, true);
    const returned = syncRegisterPupils(gone, pupils, back, true);
    return parseRegisterText(JSON.stringify(registerToJson(returned)));
  };
  const start = syncRegisterPupils(emptyRegister, pupils, '2026-10-05', true);
  const back = leftAndBack(start, '2027-02-18', '2027-04-20');
  expect(countedDays(back)).toEqual(['02-18', '04-20', '04-22', '05-04', '06-01']);
  const byMistake = leftAndBack(back, '2027-04-28', '2027-05-05');
  expect(countedDays(byMistake)).toEqual(countedDays(back));
  const twice = leftAndBack(back, '2027-04-22', '2027-05-10');
  expect(countedDays(twice)).toEqual(['02-18', '04-20', '04-22', '06-01']);

  const calledDays = ['2027-04-28', '2027-04-29'];
  const called = calledDays.reduce((register, day) => withCall(register, day, 'validé'), back);
  const missed = leftAndBack(called, '2027-04-28', '2027-05-05'); // the second call was taken without the pupil
  expect(calledDays.map((day) => callOn(missed, day))).toEqual(['validé', 'commencé']);

  const corrected = (day: Day) => withReturnDay(back.pupils.get('E1')!, day).away;
  expect(corrected('2027-04-19')).toEqual([{ from: '2027-02-19', to: '2027-04-19' }]);
  expect(corrected('2027-02-19')).toBeUndefined();
});

test('a pupil entered twice is counted once, also on the days when the double was called', () => {
  const [one, double] = ['E1', 'E2'].map((student_id) => ({ student_id, nom: 'Amani', prenoms: 'Souleymane' }));
  const seen = syncRegisterPupils(emptyRegister, [one!, double!], '2026-10-05', true);
  const counted = (register: AttendanceRegister) => computeStats(register, ['2026-10-05']).effectif.total;
  const called = { ...seen, calledDays: new Set(['2026-10-05']) };
  expect(counted(syncRegisterPupils(called, [one!], '2026-10-05', true))).toBe(1);
  const absent = setAbsenceKind(called, 'E2', '2026-10-05', 'matin');
  expect(counted(syncRegisterPupils(absent, [one!], '2026-10-05', true))).toBe(2); // somebody was missed: no double
  const away = syncRegisterPupils(called, [one!], '2026-10-05', true);
  expect(counted(syncRegisterPupils(away, [one!, double!], '2026-10-06', true))).toBe(2);
});

test('two children of one name and different birthdays are two: the one who leaves was there until then', () => {
  const [one, other] = ['05/03/2017', '2017-04-12'].map((date_naissance, index) => ({
    ...{ student_id: `E${index}`, nom: 'Amani', prenoms: 'Souleymane', date_naissance },
  })) as [PupilRecord, PupilRecord];
  const seen = syncRegisterPupils(emptyRegister, [one, other], '2026-10-05', true);
  const kept = parseRegisterText(JSON.stringify(registerToJson({ ...seen, calledDays: new Set(['2026-10-05']) })));
  const left = syncRegisterPupils(kept, [one], '2027-01-11', true);
  expect(computeStats(left, ['2026-10-05']).effectif.total).toBe(2);
  expect(lastCountedDay(left.pupils.get('E1')!)).toBe('2027-01-11');
});

test('until two weeks after the first pupils, whoever is added was there from the start', () => {
  const list = (...ids: string[]) => ids.map((student_id) => ({ student_id, nom: 'YAO', prenoms: student_id }));
  const entries = (register: AttendanceRegister) => Array.from(register.pupils.values(), ({ entry }) => entry);
  const typed = syncRegisterPupils(emptyRegister, list('a', 'b'), '2027-01-04', true);
  const kept = parseRegisterText(JSON.stringify(registerToJson(typed)));
  expect(entries(syncRegisterPupils(kept, list('a', 'b', 'c', 'd'), '2027-01-17', true))).toEqual(
    Array(4).fill(undefined),
  );
  expect(entries(syncRegisterPupils(kept, list('a', 'b', 'c'), '2027-01-18', true))[2]).toBe('2027-01-18');

  const called = withCall(kept, '2027-01-04', 'validé'); // with two pupils: the others' absences are still to be noted
  expect(callOn(syncRegisterPupils(called, list('a', 'b', 'c'), '2027-01-07', true), '2027-01-04')).toBe('commencé');

  // deleted and imported anew, a child whose absence was noted is still one
  const absent = setAbsenceKind(kept, 'a', '2027-01-04', 'matin');
  const anew = syncRegisterPupils(absent, list('A', 'b'), '2027-01-07', true);
  expect(
    ['2027-01-04', '2027-01-07'].map(
      (day) => computeStats({ ...anew, calledDays: new Set([day]) }, [day]).effectif.total,
    ),
  ).toEqual([2, 2]);

  // the phone's date was lost when the first one was seen
  const lost = syncRegisterPupils(emptyRegister, list('a'), '2020-01-01', false);
  const found = syncRegisterPupils(lost, list('a'), '2027-01-04', true);
  expect(entries(syncRegisterPupils(found, list('a', 'b'), '2027-01-07', true))).toEqual([undefined, undefined]);
});

test('a class whose list is imported anew keeps its months, and counts nobody twice', () => {
  const list = (...ids: string[]) =>
    ids.map((student_id) => ({ student_id, nom: 'YAO', prenoms: student_id.toUpperCase() }));
  const seen = syncRegisterPupils(emptyRegister, list('a', 'b'), '2026-10-05', true);
  const absent = setAbsenceKind(seen, 'a', '2026-11-05', 'matin');
  const anew = syncRegisterPupils(absent, list('A', 'B'), '2027-01-11', true);
  const days = ['2026-11-05', '2027-01-11', '2027-01-12'];
  const called = { ...anew, calledDays: new Set(days) };
  expect(days.map((day) => computeStats(called, [day]).effectif.total)).toEqual([2, 2, 2]);
});

test('a pupil who comes while the date is lost counts from the next true date on', () => {
  const [one, two] = ['E1', 'E2'].map((student_id) => ({ student_id, nom: 'YAO', prenoms: student_id }));
  const seen = syncRegisterPupils(emptyRegister, [one!], '2026-10-05', true);
  const lost = syncRegisterPupils(seen, [one!, two!], '2020-01-01', false);
  expect(isInClassOn(lost.pupils.get('E2')!, '2027-01-14')).toBe(true); // can be called
  expect(syncRegisterPupils(lost, [one!, two!], '2027-01-14', true).pupils.get('E2')!.entry).toBe('2027-01-14');
});

test('dates of a pupil that contradict each other are refused', () => {
  const pupil: RegisterPupil = { id: 'E1', name: 'KOFFI Awa', sex: 'F', entry: '2026-10-08' };
  expect(() => withLastDay(pupil, '2026-10-07')).toThrow('Le dernier jour compté ne peut pas précéder');
  expect(withLastDay(pupil, '2026-10-08').exit).toBe('2026-10-09');
  const left = withLastDay(pupil, '2027-03-12');
  expect(lastCountedDay(left)).toBe('2027-03-12');
  expect(() => withEntry(left, '2027-03-13')).toThrow("La date d'entrée doit être avant le dernier jour compté.");
  expect(withEntry(left, '2027-03-12').entry).toBe('2027-03-12');
});

test('holidays are marked once, and never over a call', () => {
  const year = defaultCalendar['2026-2027']!;
  const absence = { pupilId: 'E1', day: '2026-10-27', value: 2, justified: false } as const;
  const marked = applyOfficialHolidays({ ...emptyRegister, absences: new Map([['E1', absence]]) }, year);
  const october = [...marked.closedDays].filter(([day]) => day < '2026-11-02');
  expect(october).toEqual(['2026-10-23', '2026-10-26', '2026-10-29', '2026-10-30'].map((day) => [day, 'vacances']));
  const reopened = { ...marked, closedDays: new Map() };
  expect(applyOfficialHolidays(reopened, year)).toBe(reopened);
});

test.each([
  ['with its dates', (mark: string) => mark],
  ['as 2.0.0 noted it', (mark: string) => mark.split('|', 2).join('|')],
])('a holiday that moves takes its days along, noted %s', (_, noted) => {
  const year = (debut: string, fin: string, nom = 'Congés de février') => ({
    ...defaultCalendar['2026-2027']!,
    conges: [{ nom, debut, fin }],
  });
  const planned = year('2027-02-05', '2027-02-14');
  const marked = applyOfficialHolidays({ ...emptyRegister, appliedHolidays: new Set(['2025-2026|Noël']) }, planned);
  const before = { ...marked, appliedHolidays: new Set([...marked.appliedHolidays].map(noted)) };
  // a new start of the application, where nothing has moved yet
  const known = applyOfficialHolidays(before, planned);
  expect(known.closedDays).toEqual(marked.closedDays);

  const own = new Map(known.closedDays).set('2027-02-15', 'ferie');
  own.delete('2027-02-11'); // there was class that day
  const moved = applyOfficialHolidays({ ...known, closedDays: own }, year('2027-02-09', '2027-02-16', 'Congés'));
  expect([...moved.closedDays]).toEqual([
    ['2027-02-09', 'vacances'],
    ['2027-02-12', 'vacances'],
    ['2027-02-15', 'ferie'],
    ['2027-02-16', 'vacances'],
  ]);
  expect([...moved.appliedHolidays]).toEqual(['2025-2026|Noël', '2026-2027|Congés|2027-02-09|2027-02-16']);
  const called = { ...known, calledDays: new Set(['2027-02-16']) };
  expect(applyOfficialHolidays(called, year('2027-02-16', '2027-02-16')).closedDays.size).toBe(0);
});
