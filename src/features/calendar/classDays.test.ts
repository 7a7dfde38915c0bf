/*
 * Checks which days are closed for a class, and under which name. The first tests call daysOfClass
 * directly with the built-in calendar; the last goes through the service, a register and restarts
 * on the same storage, where the register is read a moment after the calendar has answered.
 */
import { expect, test } from 'vitest';
import { phoneWithClass } from '../../../testing/phoneWithClass';
import { startServices } from '../../../testing/startServices';
import { registerStorageKey } from '../../data/registerStore';
import { openedRegisters } from '../register/registerEntry';
import { classDays, daysOfClass } from './classDays';
import { defaultCalendar } from './defaultCalendar';

// A holiday goes before the day of the week: 2026-10-28 is a Wednesday but bears the holiday's
// name. 2027-09-20 comes after the summer holidays, which end on 2027-09-12, so only the bounds of
// the year close it.
test.each<[string, string?, string?]>([
  ['2026-09-11', 'horsAnnee', "Hors de l'année 2026-2027"],
  ['2026-09-14'],
  ['2026-09-16', 'semaine', 'Mercredi'],
  ['2026-10-22'],
  ['2026-10-23', 'vacances', 'Congés de Toussaint'],
  ['2026-10-28', 'vacances', 'Congés de Toussaint'], // a Wednesday
  ['2027-08-16', 'vacances', 'Grandes vacances'],
  ['2027-09-06', 'vacances', 'Grandes vacances'],
  ['2027-09-20', 'horsAnnee', "Hors de l'année 2026-2027"],
])('without a register the calendar tells: %s', (day, type, name) => {
  const { closedBy } = daysOfClass(defaultCalendar, '2026-2027', undefined);
  expect(closedBy(day)?.type).toBe(type);
  expect(closedBy(day)?.name).toBe(name);
});

test('a year whose calendar is not published begins after the holidays that are known', () => {
  for (const ofClass of ['2027-2028', undefined])
    for (const closedDays of [undefined, new Map()]) {
      // For 2027-2028 the empty map must not open 2027-09-06: a register only overrules the
      // holidays when the calendar has the year of the class.
      const { closedBy } = daysOfClass(defaultCalendar, ofClass, closedDays);
      expect(['2027-09-06', '2027-09-13'].map((day) => closedBy(day)?.name)).toEqual(['Grandes vacances', undefined]);
    }
});

test('what the register closes or opens again holds for its class, at once and after a new start', async () => {
  const { app, phone, schoolClass, backend, kept } = await phoneWithClass();
  const afterRestart = () => startServices(backend, kept).app.service(classDays).read(schoolClass);
  const ofClass = app.service(classDays).of(schoolClass);
  // Reads ofClass.value anew at each call, because every reading of the register puts a new object
  // there.
  const names = () => ['2026-11-16', '2026-12-18', '2026-12-21'].map((day) => ofClass.value.closedBy(day)?.name);
  const noel = 'Congés de Noël et du Nouvel An';
  expect(names()).toEqual([undefined, noel, noel]);
  const register = app.service(openedRegisters)(schoolClass);
  await register.load();
  await register.applyDayType('2026-11-16', 'ferie');
  await register.applyDayType('2026-12-18', 'rouvrir');
  await expect.poll(names).toEqual(['Jour férié', undefined, noel]);

  const { closedBy } = await afterRestart();
  expect([closedBy('2026-11-16')?.type, closedBy('2026-12-18')]).toEqual(['ferie', undefined]);

  const key = await registerStorageKey(schoolClass.classId, await app.identity.getDeviceId());
  // Once the register can't be read, its changes no longer count: 16 November has class again and
  // 18 December is back in the holidays.
  await phone.texts.write(key, 'torn');
  const unreadable = await afterRestart();
  expect(['2026-11-16', '2026-12-18'].map((day) => unreadable.closedBy(day)?.name)).toEqual([undefined, noel]);
});
