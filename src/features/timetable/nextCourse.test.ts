/*
 * Checks which course is shown at a given moment, and until when that answer holds. Both tests use
 * one small timetable with classes on Monday and Thursday, and moments around 5 October 2026, a
 * Monday.
 */
import { expect, test } from 'vitest';
import { defaultCalendar, schoolYearForDate } from '../calendar';
import { courseHoldsUntil, findNextCourse } from './nextCourse';
import type { Timetable } from './timetable';

const line = (debut: string, fin: string, activite: string) => ({ debut, fin, activite, duree_min: 0 });
const timetable: Timetable = {
  niveau: 'CM2',
  variante: null,
  methode: null,
  jours: {
    LUNDI: [
      line('07H30', '08H00', 'Salut aux couleurs'),
      line('08H00', '09H00', 'Mathématiques'),
      line('midi', '13H00', 'Cantine'),
      { section: 'RÉCRÉATION' },
      line('9:00', '9h45', 'Lecture'),
    ],
    JEUDI: [line('07H30', '08H30', 'Dictée')],
  },
};

test('the course under way, or the next one within a week', () => {
  // A moment without a time zone is read as local time, so the results do not depend on where the
  // tests run.
  const seen = (moment: string) => {
    const found = findNextCourse(timetable, new Date(moment));
    return 'activity' in found
      ? [found.status, found.activity, found.start, found.dayLabel, found.today]
      : found.status;
  };
  // At 09:00 the lesson that ends gives way to the one that starts, and late on Friday the search
  // reaches the next Monday. `midi` is no readable time, so Cantine is not expected anywhere.
  const cases = {
    '2026-10-05T07:40': ['prochain', 'Mathématiques', '08:00', 'Lundi', true],
    '2026-10-05T08:15': ['enCours', 'Mathématiques', '08:00', 'Lundi', true],
    '2026-10-05T09:00': ['enCours', 'Lecture', '09:00', 'Lundi', true],
    '2026-10-07T10:00': ['prochain', 'Dictée', '07:30', 'Jeudi', false],
    '2026-10-09T23:00': ['prochain', 'Mathématiques', '08:00', 'Lundi', false],
  };
  expect(Object.keys(cases).map(seen)).toEqual(Object.values(cases));
  const year = schoolYearForDate(defaultCalendar, '2026-12-17');
  expect(findNextCourse(timetable, new Date('2026-12-17T10:00'), year)).toEqual({ status: 'indisponible' });
  expect(findNextCourse(timetable, new Date('2027-01-01T10:00'), year)).toMatchObject({
    dayLabel: 'Lundi',
    today: false,
  });
  // Wednesday is not among the class days, so its lines are not found, whatever the current date
  // is.
  expect(findNextCourse({ ...timetable, jours: { MERCREDI: timetable.jours['LUNDI']! } }, new Date())).toEqual({
    status: 'indisponible',
  });
});

test('the answer is looked for again when the course begins or ends, else at midnight', () => {
  const again = (moment: string) => {
    const now = new Date(moment);
    return new Date(courseHoldsUntil(findNextCourse(timetable, now), now)).toTimeString().slice(0, 5);
  };
  // At 07:40 the next start counts, at 08:15 the end of the course under way. At 09:45 Monday has
  // no course left, so the answer holds until the day changes.
  expect(['07:40', '08:15', '09:45'].map((time) => again(`2026-10-05T${time}`))).toEqual(['08:00', '09:00', '00:00']);
});
