/*
 * Checks where the list of lessons opens and which session a lesson of the timetable gets, with
 * one small mathematics programme around 4 February 2027. `sheetsOf` turns short texts into listed
 * sheets, and the days that the calendar closes decide which of them still count. The first table
 * goes through `progressOfLessons` and `goesOnSince` to `lessonToOpenAt`, the second builds a
 * timetable for `sessionToTeach`, and the last test takes `taughtBefore` alone.
 */
import { expect, test } from 'vitest';
import { defaultCalendar } from '../calendar';
import { daysOfClass } from '../calendar/classDays';
import { listedSheet } from '../sheetCopies';
import { ClassTimetable } from '../timetable';
import { goesOnSince, lessonToOpenAt, progressOfLessons, sessionToTeach, taughtBefore } from './lessonProgress';

const lesson = (title: string, week: string, sessions: number, slot = 'Mathématiques') => ({
  ...{ title, week, sessions, slot, evaluation: false },
});
/**
 * Week 18 has two lessons of two sessions, so the week alone doesn't tell which one is due: with
 * two taught, the running sum goes from 2 to 4 and first exceeds 2 at « Les durées ».
 */
const lessons = [
  lesson('Les angles', '17', 2),
  lesson('Les aires', '18', 2),
  lesson('Les durées', '18', 2),
  lesson('Le cercle', '19', 2),
];
const schoolClass = {
  ...{ schoolId: '', classId: 'C1', name: 'CM1', schoolName: '', schoolYear: '2026-2027' },
  level: 'CM1',
} as const;

const days = daysOfClass(defaultCalendar, schoolClass.schoolYear, undefined); // the holidays begin on 5 February
const sheetsOf = (made: readonly string[]) =>
  made.map((text) => {
    // « Les aires 2, 05/02/27 » gives the title, session 2 and its day; a text of another shape
    // makes `exec` return null, and the test throws.
    const [, position, seance, date] = /^(.*) (\d), (.*)$/.exec(text)!;
    return listedSheet({ fiche_id: text, niveau: 'CM1', discipline: 'Mathematiques', position, seance, date });
  });

test.each<[string, readonly string[], string]>([
  ['the lesson of the day, without any sheet', [], 'Les durées'],
  ['the next lesson once one is finished', ['Les aires 1, 01/02/27', 'Les aires 2, 02/02/27'], 'Les durées'],
  ['the next lesson, where the first session had no sheet', ['Les aires 2, 02/02/27'], 'Les durées'],
  ['the next week for who began in this one', ['Les durées 1, 04/02/27', 'Les durées 2, 02/02/27'], 'Le cercle'],
  ['what a holiday closed', ['Les durées 1, 04/02/27', 'Les aires 1, 01/02/27', 'Les aires 2, 05/02/27'], 'Les aires'],
  ['what was left in the week before', ['Les angles 1, 26/01/27'], 'Les angles'],
  ['the lesson of the day, after two weeks without sheets', ['Les angles 1, 19/01/27'], 'Les durées'],
])('the list of lessons opens at %s', (_, made, title) => {
  const state = { choices: { discipline: 'Mathematiques' }, lessons };
  const progress = progressOfLessons(state, sheetsOf(made), schoolClass, days);
  // The limit lies after 19 January and no later than the 26th: a sheet of the 26th leads back to
  // week 17, one of the 19th is ignored.
  const since = goesOnSince('2027-02-04', days);
  expect(lessons[lessonToOpenAt(state, progress, { since, week: 18, taught: 2 })]!.title).toBe(title);
});

// Eighteen days with lessons reach from 4 February back to 5 January, so a sheet of 4 January no
// longer counts; from 15 February the closed days are skipped, and 14 January still does.
test.each<[string, string, readonly string[], string | undefined]>([
  ['that of the programme, without any sheet', '2027-02-04', [], 'Les durées 1'],
  ['that of the programme, after a month without sheets', '2027-02-04', ['Les angles 1, 04/01/27'], 'Les durées 1'],
  ['the one after that of the lesson before', '2027-02-04', ['Les angles 1, 02/02/27'], 'Les angles 2'],
  ['the first one of the next lesson', '2027-02-04', ['Les angles 2, 02/02/27'], 'Les aires 1'],
  ['asked for where the lesson before has no sheet', '2027-02-04', ['Les aires 1, 01/02/27'], undefined],
  ['asked for where holidays made the month longer', '2027-02-15', ['Les angles 1, 14/01/27'], undefined],
  ['what a holiday closed', '2027-02-15', ['Les durées 1, 04/02/27', 'Les durées 2, 05/02/27'], 'Les durées 2'],
  ['the next one of a text in place of a lesson', '2027-02-04', ['Le tangram 1, 02/02/27'], 'Le tangram 2'],
  ['asked for after such a text', '2027-02-04', ['Le tangram 2, 02/02/27'], undefined],
  ['asked for after the last lesson of the year', '2027-02-04', ['Le cercle 2, 02/02/27'], undefined],
])('the session of a lesson of the day is %s', (_, day, made, session) => {
  const line = { debut: '08:00', fin: '09:00', activite: 'Mathématiques', duree_min: 60 };
  const jours = { LUNDI: [line], MARDI: [line], JEUDI: [line], VENDREDI: [line] };
  // Called for `known` and again for the lesson asked about, so the two hold different objects and
  // must be matched by day, time and name.
  const read = () =>
    new ClassTimetable([{ niveau: 'CM1', variante: null, methode: null, jours }], days, defaultCalendar['2026-2027']);
  // Their week 17 after week 19 marks the end of the year's lessons: « Le tangram 1 » may go on to
  // its own session 2, but nothing leads from « Le cercle 2 » into them.
  const texts = [lesson('Le tangram', '17', 2), lesson('Les pavages', '17', 2)];
  const state = { choices: { discipline: 'Mathematiques' }, lessons: [...lessons, ...texts] };
  const known = { schoolClass, timetable: read(), sheets: sheetsOf(made), now: new Date(`${day}T07:00`) };
  const found = sessionToTeach(state, known, read().on(day)[0]!);
  expect(found && `${found.lesson.title} ${found.session}`).toBe(session);
});

test('where a teacher writes « Français » beside its parts, that lesson is counted as none of them', () => {
  const line = (activite: string, hour: number) => ({
    activite,
    debut: `${hour}:00`,
    fin: `${hour + 1}:00`,
    duree_min: 60,
  });
  const jours = { LUNDI: [line('Français', 8), line('Lecture', 9)], MARDI: [line('Français', 8), line('Lecture', 9)] };
  const grid = { niveau: 'CM1', variante: null, methode: null, jours };
  const timetable = new ClassTimetable([grid], days, defaultCalendar['2026-2027']);
  // On Tuesday « Français » counts both lessons of Monday, as « Lecture » is a part of it, which
  // makes 2; « Lecture » counts only Monday's own, which makes 1.
  const before = ['2027-02-01', '2027-02-02']
    .flatMap((day) => timetable.on(day))
    .map((one) => taughtBefore(timetable, one));
  expect(before).toEqual([0, 0, 2, 1]);
});
