/*
 * Checks the register against a simulated phone and the official school calendar. One half feeds
 * stored text to the parser and the store: sound text must come back complete, and an unreadable
 * text or a refused save must leave the earlier text in place. The other half applies a year's
 * holidays to a register, hands the result on to the next application and compares which days end
 * up closed.
 */
import { expect, test } from 'vitest';
import { newPhoneStorage, simulatedPhone } from '../../platform/simulated/simulatedPhone';
import { applyOfficialHolidays, defaultCalendar } from '../calendar';
import { emptyRegister, parseRegisterText, registerToJson } from '../../data/attendanceRegister';
import { loadRegister, openRegister, registerStorageKey, saveRegisterRecord } from '../../data/registerStore';

/**
 * The network rejects every request, so these tests rest on the storage alone. Without an argument
 * each phone gets storage of its own, which keeps the tests apart.
 */
const phoneOf = (storage = newPhoneStorage()) =>
  simulatedPhone(() => Promise.reject(new TypeError('offline')), { storage });
const stored = {
  version: 2,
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

test('a stored register comes back as it was written, without who was entered twice or by mistake', () => {
  const double = { id: 'E4', nom: 'YAO Ali', sexe: 'G', doublon: true };
  const eleves = [double, ...stored.eleves];
  // The pupil marked `doublon` and his absence both disappear, yet 2026-10-08 stays among the
  // calls. E3's absence on 2026-10-13 adds no call, since it was only announced.
  const absences = [...stored.absences, { e: double.id, j: '2026-10-08', v: 2 }];
  const register = parseRegisterText(JSON.stringify({ ...stored, eleves, absences }));
  expect(register).toMatchObject({ threshold: 80 });
  const written = JSON.parse(JSON.stringify(registerToJson(register))) as unknown;
  expect(written).toEqual({
    ...stored,
    seuil: 80,
    absences: [{ ...stored.absences[0], p: 'M' }, ...stored.absences.slice(1)],
    appels: ['2026-10-08', '2026-10-09'],
  });
});

/**
 * From the third on, each text is `stored` with one thing spoilt, so a single unsound entry is
 * enough to refuse the whole register. `JSON.stringify` drops a key that is undefined, which is
 * how `absences` goes missing.
 */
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
  // Read straight from the storage, past the register store, to compare the exact text.
  expect(phone.storage.texts.get(key)).toBe(text);
});

test('what a full phone refused is not read back', async () => {
  const phone = phoneOf();
  await saveRegisterRecord(phone.texts, 'C1', { ...emptyRegister, threshold: 70 }, 'ANDROID-1');
  phone.full = true;
  await expect(saveRegisterRecord(phone.texts, 'C1', emptyRegister, 'ANDROID-1')).rejects.toThrow('refuse');
  // 70 comes from the save that succeeded; the refused register must not show through, not even
  // from a copy in memory.
  expect((await openRegister(phone.texts, 'C1', 'ANDROID-1')).threshold).toBe(70);
});

test('holidays are marked once, and never over a call', () => {
  const year = defaultCalendar['2026-2027']!;
  const marked = applyOfficialHolidays({ ...emptyRegister, calls: new Map([['2026-10-27', 'validé']]) }, year);
  const october = [...marked.closedDays].filter(([day]) => day < '2026-11-02');
  // 24 and 25 October are a weekend, the 28th is a Wednesday and the 27th has a call, so these
  // stay open.
  expect(october).toEqual(['2026-10-23', '2026-10-26', '2026-10-29', '2026-10-30'].map((day) => [day, 'vacances']));
  // The days are open again but `appliedHolidays` is kept, so the holiday is not applied a second
  // time and the same object comes back.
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

  // A copy, because `known` is used once more below with its own closed days.
  const own = new Map(known.closedDays).set('2027-02-15', 'ferie');
  own.delete('2027-02-11'); // there was class that day
  const moved = applyOfficialHolidays({ ...known, closedDays: own }, year('2027-02-09', '2027-02-16', 'Congés'));
  // The 5th and 8th fall out of the new dates and the 16th comes in. The 11th stays open and the
  // 15th stays `ferie`, as both were set by hand.
  expect([...moved.closedDays]).toEqual([
    ['2027-02-09', 'vacances'],
    ['2027-02-12', 'vacances'],
    ['2027-02-15', 'ferie'],
    ['2027-02-16', 'vacances'],
  ]);
  expect([...moved.appliedHolidays]).toEqual(['2025-2026|Noël', '2026-2027|Congés|2027-02-09|2027-02-16']);
  // The old days are freed, and the only new one has a call, so nothing is left closed.
  const called = { ...known, calls: new Map([['2027-02-16', 'validé' as const]]) };
  expect(applyOfficialHolidays(called, year('2027-02-16', '2027-02-16')).closedDays.size).toBe(0);
});
