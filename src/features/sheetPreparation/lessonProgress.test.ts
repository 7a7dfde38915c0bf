import { expect, test } from 'vitest';
import { defaultCalendar } from '../calendar';
import { daysOfClass } from '../calendar/classDays';
import { listedSheet } from '../sheetCopies';
import { goesOnSince, lessonToOpenAt, progressOfLessons } from './lessonProgress';

const lesson = (title: string, week: string, sessions: number, slot = 'Mathématiques') => ({
  ...{ title, week, sessions, slot, evaluation: false },
});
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

test.each<[string, readonly string[], string]>([
  ['the lesson of the day, without any sheet', [], 'Les durées'],
  ['the next lesson once one is finished', ['Les aires 1, 01/02/27', 'Les aires 2, 02/02/27'], 'Les durées'],
  ['the next lesson, where the first session had no sheet', ['Les aires 2, 02/02/27'], 'Les durées'],
  ['the next week for who began in this one', ['Les durées 1, 04/02/27', 'Les durées 2, 02/02/27'], 'Le cercle'],
  ['what a holiday closed', ['Les durées 1, 04/02/27', 'Les aires 1, 01/02/27', 'Les aires 2, 05/02/27'], 'Les aires'],
  ['what was left in the week before', ['Les angles 1, 26/01/27'], 'Les angles'],
  ['the lesson of the day, after two weeks without sheets', ['Les angles 1, 19/01/27'], 'Les durées'],
])('the list of lessons opens at %s', (_, made, title) => {
  const sheets = made.map((text) => {
    const [, position, seance, date] = /^(.*) (\d), (.*)$/.exec(text)!;
    return listedSheet({ fiche_id: text, niveau: 'CM1', discipline: 'Mathematiques', position, seance, date });
  });
  const state = { choices: { discipline: 'Mathematiques' }, lessons };
  const days = daysOfClass(defaultCalendar, schoolClass.schoolYear, undefined); // the holidays begin on 5 February
  const progress = progressOfLessons(state, sheets, schoolClass, days);
  const since = goesOnSince('2027-02-04', days);
  expect(lessons[lessonToOpenAt(state, progress, { since, week: 18, taught: 2 })]!.title).toBe(title);
});
