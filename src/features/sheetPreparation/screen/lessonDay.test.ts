/*
 * Pins down the day that nextLessonDay finds for a subject, on a small timetable with lessons on
 * Monday and Thursday only.
 */
import { expect, test } from 'vitest';
import { defaultCalendar, schoolYearForDate } from '../../calendar';
import { nextLessonDay } from './useLessonDay';

const lesson = (activite: string) => ({ debut: '08:00', fin: '08:45', activite, duree_min: 45 });
const timetable = {
  ...{ niveau: 'CP1', variante: null, methode: null },
  jours: { LUNDI: [lesson('Écriture (Graphisme)')], JEUDI: [lesson('Lecture'), lesson('Mathématiques (Remédiation)')] },
};

// 5 October 2026 is a Monday. Reading is next on Thursday 8; Graphisme, asked for on Tuesday 6,
// waits until Monday 12. Mathematics stands there only as remediation, which does not count, so no
// day is found.
test.each([
  ['this afternoon', 'Lecture', '2026-10-05T14:00', '2026-10-08'],
  ['a lesson of two names', 'Graphisme', '2026-10-06T14:00', '2026-10-12'],
  ['the last evening before the holidays', 'Lecture', '2026-10-22T18:00', '2026-11-05'],
  ['the longest holidays but summer', 'Lecture', '2026-12-18T09:00', '2027-01-07'],
  ['remediation alone', 'Mathématiques', '2026-10-05T14:00', undefined],
])('a lesson is prepared for the next day that has it: %s', (_, slot, now, day) => {
  const year = schoolYearForDate(defaultCalendar, now.slice(0, 10));
  expect(nextLessonDay(timetable, slot, new Date(now), year)).toBe(day);
});
