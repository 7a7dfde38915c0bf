/*
 * Checks the key by which a lesson is recognised, the week from which a planner goes on, and the
 * sharing of an entry's sessions among its lessons.
 */
import { expect, test } from 'vitest';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { lessonKey, sessionsOfLessons } from './lessons';
import { plannedWeeks } from './plannedWeeks';

test.each([
  [{ level: 'CP2', week: 3, discipline: 'Français', lesson: 'L’île — révision' }, 'CP2|3|francais|l ile revision'],
  [{ level: 'CP1', discipline: 'Mathématiques', lesson: "  L'Addition. " }, 'CP1||mathematiques|l addition'],
] as const)('%j is known as %s', (lesson, key) => expect(lessonKey({ ...lesson, references: [] })).toBe(key));

test('the week last worked with', async () => {
  const { app } = startServices(testBackend());
  const weeks = app.service(plannedWeeks);
  const of = (classId: string, schoolYear: string) => ({ classId, schoolYear, level: 'CM1' }) as const;
  const [held, next, parallel] = [of('A', '2026-2027'), of('A', '2027-2028'), of('B', '2026-2027')];
  expect(weeks.lastProgrammeWeek(held)).toBeUndefined();
  await weeks.keep('repartition', held, 8);
  expect(weeks.lastProgrammeWeek(held)).toBe(8);
  // The journal wins over the distribution even with the smaller number: 5 replaces 8.
  await weeks.keep('journal', held, 5);
  expect(weeks.lastProgrammeWeek(held)).toBe(5);
  expect([next, parallel].map(weeks.lastProgrammeWeek)).toEqual([undefined, undefined]);
  // Written under the level, not a class: B has no week of its own and falls back to 7, while A
  // keeps its 5.
  await app.platform.preferences.setNumber('journal_derniere_semaine_CM1', 7); // of an earlier version
  expect([held, parallel].map(weeks.lastProgrammeWeek)).toEqual([5, 7]);
});

// 5 sessions for 2 lessons give 2 each, and the one left over goes to the first. A missing number
// counts as 1, and 1 session for 2 lessons is raised to 2.
test.each([
  ['4', 2, [2, 2]],
  ['5', 2, [3, 2]],
  [null, 1, [1]],
  ['1', 2, [1, 1]],
])('%s sessions for %i lessons are %j', (sessions, lessons, each) =>
  expect(sessionsOfLessons(sessions, lessons)).toEqual(each),
);
