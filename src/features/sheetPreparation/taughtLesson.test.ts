/*
 * Checks for which lesson of the timetable a sheet is made, and where sheets go when a lesson is
 * taken up again. The tests share one weekly grid, laid over the class days of 2026-2027, and a
 * short programme. Forms and sheets are written as short texts that helpers parse, and each case
 * sets its own moment as now, so no result depends on the real clock. Most results are compared by
 * date alone.
 */
import { expect, test } from 'vitest';
import { defaultCalendar } from '../calendar';
import { daysOfClass } from '../calendar/classDays';
import { listedSheet } from '../sheetCopies';
import { ClassTimetable } from '../timetable';
import { emptyHeader, written } from './form/headerFields';
import type { SheetFormState } from './form/SheetGeneratorForm';
import { takenUpAgain } from './takenUpAgain';
import { taughtLesson } from './taughtLesson';

/**
 * Each lesson ends at 17:00 whatever its start, so 18:00 in the cases below lies after all lessons
 * of a day, while at 08:00 one begun at 07:30 is still going on.
 */
const lesson = (debut: string, activite: string) => ({ debut, fin: '17:00', activite, duree_min: 45 });
const year = defaultCalendar['2026-2027']!;
/**
 * Mathematics has four ordinary lessons a week, on Monday, Tuesday, Thursday and Friday. Grammar
 * has only Monday and exercises only Friday, and Wednesday is empty; the expected dates rest on
 * these gaps.
 */
const grids = [
  {
    ...{ niveau: 'CM1', variante: null, methode: null },
    jours: {
      LUNDI: [lesson('07:30', 'Mathématiques'), lesson('08:30', 'Grammaire')],
      MARDI: [lesson('07:00', 'Anglais'), lesson('07:30', 'Mathématiques'), lesson('08:30', 'Conjugaison')],
      JEUDI: [lesson('07:30', 'Mathématiques'), lesson('09:30', 'Mathématiques (Remédiation)')],
      VENDREDI: [lesson('07:30', 'Mathématiques'), lesson('08:30', 'Exercices écrits')],
    },
  },
];
const days = daysOfClass(defaultCalendar, year.annee, undefined);
const timetable = new ClassTimetable(grids, days, year);
const schoolClass = {
  ...{ schoolId: '', classId: 'C1', name: 'CM1', schoolName: '', schoolYear: '' },
  level: 'CM1',
} as const;

/**
 * The order counts: sessions of the same slot that come earlier take their lessons first. For `Les
 * aires 2` without any sheets, `Les angles 1` and `Les aires 1` go before it, so of 5, 6, 8 and 9
 * October it gets the third, the 8th.
 */
const programme: readonly (readonly [week: string, slot: string, title: string, sessions: number])[] = [
  ['4', 'Mathématiques', 'Les angles', 1],
  ['4', 'Mathématiques', 'Les aires', 3],
  ['4', 'Grammaire', 'Le sujet', 1],
  ['5', 'Mathématiques', 'Le cercle', 2],
  ['6', 'Mathématiques', 'Les durées', 3],
];
const empty = { disciplines: [], models: [], subSubjects: [], editions: { all: [], complementary: [] } };
/** The form with a session of a lesson: `Les aires 2`. */
function formWith(chosen: string, { date, ...more }: { date?: string; type?: 'exercices' | 'approfondissement' } = {}) {
  // The lazy first group leaves the space and the digit to the rest of the pattern: `Les aires 2`
  // gives the title `Les aires` and the session `2`. Without a digit the session is undefined.
  const [, title = '', session] = /^(.*?) ?(\d)?$/.exec(chosen)!;
  const lessons = programme.map(([week, slot, name, sessions]) => ({
    ...{ week, slot, title: name, sessions, evaluation: false },
  }));
  const count = lessons.find((lesson) => lesson.title === title)?.sessions ?? 0;
  const sessions = Array.from({ length: count }, (_, index) => ({
    ...{ number: String(index + 1), title: '', minutes: '', sheetNumber: '' },
  }));
  // The discipline stays the same even for `Le sujet`, whose slot is Grammaire: subjectOf goes by
  // the slot of the lesson before it looks at the discipline. A given type is spread in last and
  // lands among the choices.
  const choices = { level: 'CM1', model: 'A_CM1_CM2', discipline: 'Mathematiques', lesson: title, session, ...more };
  const header = date ? { ...emptyHeader, date: written(date, emptyHeader.date) } : emptyHeader;
  return { ...empty, lessons, sessions, sessionCount: count, choices, header } satisfies SheetFormState;
}
/** `Les aires 2, 06/10/26` */
const sheetsOf = (texts: readonly string[]) =>
  texts.map((text) => {
    // `Les aires 1, 08/10/26` gives position, session and date, the date as day/month/year. The
    // whole text also becomes the id, so the texts within one case should differ. A text of
    // another form throws here.
    const [, position, seance, date] = /^(.*) (\d), (.*)$/.exec(text)!;
    return listedSheet({ fiche_id: text, niveau: 'CM1', discipline: 'Mathematiques', position, seance, date });
  });
const known = (made: readonly string[], now: string) => ({
  ...{ schoolClass, timetable, sheets: sheetsOf(made), now: new Date(now) },
});

// Weeks 4 to 6 begin on 5, 12 and 19 October; the holidays begin on Friday 23.
test.each<[string, string, readonly string[], string | undefined]>([
  ['the first day of its subject in a week to come', 'Le cercle 1', [], '2026-10-12'],
  ['the next day of its subject once its own is over', 'Les angles 1', [], '2026-10-08'],
  ['the next lesson of its own kind', 'Le sujet 1', [], '2026-10-12'],
  ['the day after those that the programme has before it', 'Les aires 2', [], '2026-10-08'],
  ['the next day where another sheet stands on its own', 'Le cercle 1', ['Les angles 1, 12/10/26'], '2026-10-13'],
  ['after the sessions before it', 'Les aires 2', ['Les aires 1, 08/10/26'], '2026-10-09'],
  ['after them also in a later week', 'Les aires 2', ['Les aires 1, 12/10/26'], '2026-10-13'],
  ['after a lesson of an earlier week that was put off', 'Le cercle 1', ['Les aires 3, 15/10/26'], '2026-10-16'],
  [
    'the first day of its week for a class that has begun it before',
    'Les durées 2',
    ['Les durées 1, 16/10/26'],
    '2026-10-19',
  ],
  ['where it stood, made again', 'Les aires 1', ['Les aires 1, 08/10/26'], '2026-10-08'],
  ['the next lesson, made again once it was held', 'Les angles 1', ['Les angles 1, 05/10/26'], '2026-10-08'],
  ['after the holidays where none of its week is left', 'Les durées 3', ['Les durées 2, 22/10/26'], '2026-11-02'],
])('a sheet is for %s', (_, chosen, made, day) =>
  expect(taughtLesson(formWith(chosen), known(made, '2026-10-07T18:00'))?.date).toBe(day),
);

// The lessons get ids while the choice still holds a title. Where lessonOf finds no lesson,
// placeInWeek has no place to offer and the search starts from now: after Wednesday evening,
// mathematics comes next on Thursday 8 October.
test('while several lessons bear the chosen title, the sheet is for the next lesson of its subject', () => {
  const { lessons, sessions, ...form } = formWith('Les aires 1');
  const state = {
    ...form,
    lessons: lessons.map((lesson, index) => ({ ...lesson, id: String(index) })),
    sessions: sessions.map((session) => ({ ...session, week: '4' })),
  };
  expect(taughtLesson(state, known([], '2026-10-07T18:00'))?.date).toBe('2026-10-08');
});

test('the lesson that the teacher came from is taught whatever is chosen for it, until it has its sheet', () => {
  // Now is Monday evening, and the teacher comes from a lesson of Tuesday 13 October. That lesson
  // wins even over a session of another week or a lesson of another subject, as long as no sheet
  // stands on it.
  const from = (chosen: string, made: readonly string[] = [], slotName = 'Mathématiques') => {
    const slot = timetable.on('2026-10-13').find(({ name }) => name === slotName);
    return taughtLesson(formWith(chosen), known(made, '2026-10-12T18:00'), slot)?.date;
  };
  expect(from('Les aires 3')).toBe('2026-10-13');
  expect(from('Les durées 1')).toBe('2026-10-13');
  expect(from('Les aires 3', [], 'Conjugaison')).toBe('2026-10-13');
  expect(from('Le cercle 2', ['Le cercle 1, 13/10/26'])).toBe('2026-10-15');
  // The second lesson on Tuesday is mathematics. It has a sheet already, but the day is written by
  // hand, so the search stays within that day and falls back to the lesson that is taken.
  const [, slot] = timetable.on('2026-10-13');
  const written = formWith('Le cercle 2', { date: '2026-10-13' });
  expect(taughtLesson(written, known(['Le cercle 1, 13/10/26'], '2026-10-12T18:00'), slot)?.date).toBe('2026-10-13');
});

test('a day chosen by hand holds, and without the calendar of the year it is the next lesson without a sheet', () => {
  const now = '2026-10-07T18:00';
  expect(taughtLesson(formWith('Le cercle 1', { date: '2026-10-16' }), known([], now))?.date).toBe('2026-10-16');
  const unpublished = new ClassTimetable(grids, days, undefined);
  const made = known(['Les aires 1, 08/10/26'], now);
  // Without the calendar no Monday is known for week 5, so only the end of the last sheet before
  // it counts: `Les aires 1` ends on 8 October at 17:00, and the next mathematics is on the 9th.
  expect(taughtLesson(formWith('Le cercle 1'), { ...made, timetable: unpublished })?.date).toBe('2026-10-09');
});

// The lessons of the sheet's own type are tried first. The grid has one for exercises on Friday
// 16; for the other type it has none, so the ordinary lesson of Monday 12, still going on at
// 08:00, is taken.
test('exercises have lessons of their own, or are done in those of their subject', () => {
  const of = (type: 'exercices' | 'approfondissement') => {
    const lesson = taughtLesson(formWith('Le cercle 1', { type }), known([], '2026-10-12T08:00'));
    return lesson && `${lesson.date} ${lesson.name}`;
  };
  expect(of('exercices')).toBe('2026-10-16 Exercices écrits');
  expect(of('approfondissement')).toBe('2026-10-12 Mathématiques');
});

// In the first case `Le cercle 1` moves to the 13th and pushes `Le cercle 2` on to the 15th;
// nothing stands there, so the chain ends and the sheet of the 16th stays. The 14th is a Wednesday
// without lessons, so the chosen day is used as it is and nothing else moves.
test.each<[string, readonly string[], string | undefined, readonly string[]]>([
  [
    'moves those that follow',
    ['Le cercle 1, 12/10/26', 'Le cercle 2, 13/10/26', 'Les durées 1, 16/10/26'],
    undefined,
    ['2026-10-13', '2026-10-15'],
  ],
  [
    'from a day closed since goes on behind it',
    ['Le cercle 1, 23/10/26', 'Le cercle 2, 13/10/26'],
    undefined,
    ['2026-11-02'],
  ],
  ['may have another day', ['Le cercle 1, 12/10/26'], '2026-10-16', ['2026-10-16']],
  ['may have a day without such a lesson', ['Le cercle 1, 12/10/26'], '2026-10-14', ['2026-10-14']],
])('a lesson that is taken up again %s', (_, made, date, moved) => {
  const state = formWith('Le cercle 1', date ? { date } : {});
  const sheets = known(made, '2026-10-12T18:00');
  // The first text of a case is the sheet that is taken up again; the others only stand in its way
  // or stay where they are.
  expect(takenUpAgain(state, sheets, sheets.sheets[0]!).map(({ day }) => day)).toEqual(moved);
});
