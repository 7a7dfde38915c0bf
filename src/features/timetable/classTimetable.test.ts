/*
 * Checks what a class is said to be doing at given moments and on given days, against the
 * published calendar of 2026-2027 and, in one test, without one. Small grids are built by `line`,
 * `grid` and `timetableOf`, then asked through `ClassTimetable`, `findNextCourse` and
 * `courseHoldsUntil`. The expected answers hang on real weekdays and holidays, so a date cannot be
 * moved without looking at the calendar.
 */
import { expect, test } from 'vitest';
import { defaultCalendar } from '../calendar';
import { daysOfClass } from '../calendar/classDays';
import { ClassTimetable } from './classTimetable';
import { courseHoldsUntil, findNextCourse } from './nextCourse';
import type { Timetable } from './timetable';

/**
 * The length is 0 unless given, which makes `ClassTimetable` work it out from the two times.
 */
const line = (debut: string, fin: string, activite: string, duree_min = 0) => ({ debut, fin, activite, duree_min });
const grid = (niveau: string, jours: Timetable['jours'], variante: string | null = null) => ({
  ...{ niveau, variante, methode: null, jours },
});
const year = defaultCalendar['2026-2027']!;
const timetableOf = (...grids: Timetable[]) =>
  new ClassTimetable(grids, daysOfClass(defaultCalendar, year.annee, undefined), year);
const cp1Grids = [
  grid('CP1', { LUNDI: [line('8H00', '8H30', 'Discrimination auditive')] }, 'Semaines 1 - 8'),
  grid('CP1', { LUNDI: [line('8H00', '8H45', 'Lecture')] }, 'Semaines 9 - 32'),
];

/**
 * Times are written in several ways on purpose, and « midi » stands for one without digits. The
 * section has no times at all, and Thursday's line has a length that differs from its times.
 */
const cm2 = timetableOf(
  grid('CM2', {
    LUNDI: [
      line('07H30', '08H00', 'Salut aux couleurs'),
      line('08H00', '09H00', 'Mathématiques'),
      line('midi', '13H00', 'Cantine'),
      { section: 'RÉCRÉATION' },
      line('9:00', '9h45', 'Lecture'),
    ],
    JEUDI: [line('07H30', '08H30', 'Dictée', 40)],
  }),
);

test('the course under way, or the next one within a week', () => {
  const seen = (moment: string) => {
    const found = findNextCourse(cm2, new Date(moment));
    return 'lesson' in found
      ? [found.status, found.lesson.name, found.lesson.start, found.dayLabel, found.today]
      : found.status;
  };
  // At 07:40 the salute fills the time, yet the next course is the answer. At 09:00 sharp the
  // lesson that ends gives way to the one that begins. On 17 December the next class day is 18
  // days off, beyond the week looked at, whereas on 1 January it is three days away.
  const cases = {
    '2026-10-05T07:40': ['prochain', 'Mathématiques', '08H00', 'Lundi', true],
    '2026-10-05T08:15': ['enCours', 'Mathématiques', '08H00', 'Lundi', true],
    '2026-10-05T09:00': ['enCours', 'Lecture', '9:00', 'Lundi', true],
    '2026-10-07T10:00': ['prochain', 'Dictée', '07H30', 'Jeudi', false],
    '2026-10-09T23:00': ['prochain', 'Mathématiques', '08H00', 'Lundi', false],
    '2026-12-17T10:00': 'indisponible',
    '2027-01-01T10:00': ['prochain', 'Mathématiques', '08H00', 'Lundi', false],
  };
  expect(Object.keys(cases).map(seen)).toEqual(Object.values(cases));
});

test('the answer is looked for again when the course begins or ends, else at midnight', () => {
  const again = (moment: string) => {
    const now = new Date(moment);
    return new Date(courseHoldsUntil(findNextCourse(cm2, now), now)).toTimeString().slice(0, 5);
  };
  // 07:40 waits for the start at 08:00 and 08:15 for the end at 09:00. At 09:45 the last lesson is
  // just over, so midnight is left.
  expect(['07:40', '08:15', '09:45'].map((time) => again(`2026-10-05T${time}`))).toEqual(['08:00', '09:00', '00:00']);
});

test('a day has the lessons of its own week, with their length; a day without class has none', () => {
  const cp1 = timetableOf(...cp1Grids);
  // The last two days are empty for different reasons: 26 October is a Monday without class, 10
  // November a Tuesday for which the grids have no lines.
  const on = (day: string) => cp1.on(day).map(({ name, minutes }) => `${name} ${minutes}`);
  // The eighth week begins on 9 November, the fortieth on 26 July.
  expect(['2026-11-09', '2026-11-16', '2027-07-26', '2026-10-26', '2026-11-10'].map(on)).toEqual([
    ['Discrimination auditive 30'],
    ['Lecture 45'],
    ['Lecture 45'],
    [],
    [],
  ]);
  // The written 40 wins over the 60 minutes between 07H30 and 08H30.
  expect(cm2.on('2026-10-08')[0]).toMatchObject({ minutes: 40, date: '2026-10-08' });
  // 18 days ahead, within the 21 that `dayAfter` looks through.
  expect(cm2.dayAfter('2026-12-17')).toBe('2027-01-04');
});

test('without the calendar of its year, a class changes its timetable in the usual week', () => {
  const days = daysOfClass(defaultCalendar, '2027-2028', undefined);
  const cp1 = new ClassTimetable(cp1Grids, days, undefined);
  const names = ['2027-09-13', '2027-11-08', '2027-11-15', '2028-01-10'].map((day) => cp1.on(day)[0]?.name);
  expect(names).toEqual(['Discrimination auditive', 'Discrimination auditive', 'Lecture', 'Lecture']);
  // A week given outright wins over the date: the same 13 September gave the first grid above, and
  // week 14 gives the second.
  expect(cp1.plannedOn('2027-09-13', 14)[0]?.name).toBe('Lecture');
});

test('the day of a kindergarten class is made of its lessons only', () => {
  const day = ['Accueil', 'Mathématiques : les formes', 'Repos', 'EPS', 'Français'];
  const names = (niveau: string) =>
    timetableOf(grid(niveau, { LUNDI: day.map((name) => line('08H00', '08H30', name)) }))
      .on('2026-10-05')
      .map(({ name }) => name);
  // « Accueil » and « Repos » have no subject and are dropped for PS; the same names all stay for
  // CP1.
  expect(names('PS')).toEqual(['Mathématiques : les formes', 'EPS', 'Français']);
  expect(names('CP1')).toEqual(day);
});
