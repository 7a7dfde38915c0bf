import { expect, test } from 'vitest';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { lessonKey } from './lessons';
import { plannedWeeks } from './plannedWeeks';
import { programmeSheets } from './programmeSheets';

test.each([
  [{ level: 'CP2', week: 3, discipline: 'Français', lesson: 'L’île — révision' }, 'CP2|3|francais|l ile revision'],
  [{ level: 'CP1', discipline: 'Mathématiques', lesson: "  L'Addition. " }, 'CP1||mathematiques|l addition'],
] as const)('%j is known as %s', (lesson, key) => expect(lessonKey({ ...lesson, references: [] })).toBe(key));

test('the week last worked with', async () => {
  const { app } = startServices(testBackend());
  const weeks = app.service(plannedWeeks);
  const [held, next] = ['2026-2027', '2027-2028'].map((schoolYear) => ({ level: 'CM1', schoolYear }) as const);
  expect(weeks.lastProgrammeWeek(held!)).toBeUndefined();
  await weeks.keep('repartition', held!, 8);
  expect(weeks.lastProgrammeWeek(held!)).toBe(8);
  await weeks.keep('journal', held!, 5);
  expect(weeks.lastProgrammeWeek(held!)).toBe(5);
  expect(weeks.lastProgrammeWeek(next!)).toBeUndefined();
});

test('sheets made for lessons are kept, whatever else lies in the list', async () => {
  const first = startServices(testBackend());
  first.kept.storage.preferences.set('fiches_programme_v1', '{"a":3,"b":{"fiche_id":"F1"}}');
  const { app } = startServices(testBackend(), first.kept);
  const sheets = app.service(programmeSheets);
  expect([...sheets.sheets.value.keys()]).toEqual(['b']);
  await sheets.recordProgrammeSheet('c', 'F2', '2026-10-05T08:00:00Z');
  await sheets.forgetProgrammeSheet('b');
  const restarted = startServices(testBackend(), first.kept).app.service(programmeSheets);
  expect([restarted.programmeSheetIdOf('b'), restarted.programmeSheetIdOf('c')]).toEqual([undefined, 'F2']);
});

test('a damaged list is set aside before it is written over', async () => {
  const { kept } = startServices(testBackend());
  kept.storage.preferences.set('fiches_programme_v1', '{"a":{"fiche');
  const { app } = startServices(testBackend(), kept);
  await app.service(programmeSheets).recordProgrammeSheet('c', 'F2');
  expect(kept.storage.preferences.get('fiches_programme_v1_illisible')).toBe('{"a":{"fiche');
});
