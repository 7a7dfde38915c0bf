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

test('the sheet of a lesson follows it to another week, but never takes the place of its own sheet', async () => {
  const sheets = startServices(testBackend()).app.service(programmeSheets);
  const week = (number: number, ...lessons: string[]) => {
    const entry = { semaine: '', discipline: 'Français', ns: null, contenu: '', lessons, references: [] };
    return { label: '', number, missing: false, entries: [entry] };
  };
  const made = { 'CM1|3|francais|la phrase': 'A', 'CM1|4|francais|le nom': 'B', 'CM2|3|francais|la phrase': 'C' };
  for (const [key, id] of Object.entries(made)) await sheets.recordProgrammeSheet(key, id);
  sheets.followLessons('CM1', [week(2, 'Le nom'), week(4, 'La phrase', 'Le nom'), week(9, 'La phrase')]);
  expect(Object.fromEntries([...sheets.sheets.value].map(([key, { fiche_id }]) => [key, fiche_id]))).toEqual({
    'CM1|4|francais|la phrase': 'A',
    'CM1|4|francais|le nom': 'B',
    'CM2|3|francais|la phrase': 'C',
  });
});

test('a damaged list is set aside before it is written over', async () => {
  const { kept } = startServices(testBackend());
  kept.storage.preferences.set('fiches_programme_v1', '{"a":{"fiche');
  const { app } = startServices(testBackend(), kept);
  await app.service(programmeSheets).recordProgrammeSheet('c', 'F2');
  expect(kept.storage.preferences.get('fiches_programme_v1_illisible')).toBe('{"a":{"fiche');
});
