import { expect, test } from 'vitest';
import { defaultCalendar } from '../calendar';
import { daysOfClass } from '../calendar/classDays';
import { listedSheet } from '../sheetCopies';
import { ClassTimetable } from '../timetable';
import { emptyHeader, written } from './form/headerFields';
import type { SheetFormState } from './form/SheetGeneratorForm';
import { taughtLesson } from './taughtLesson';

const lesson = (debut: string, activite: string) => ({ debut, fin: '17:00', activite, duree_min: 45 });
const year = defaultCalendar['2026-2027']!;
const timetable = new ClassTimetable(
  [
    {
      ...{ niveau: 'CM1', variante: null, methode: null },
      jours: {
        LUNDI: [lesson('07:30', 'Mathématiques'), lesson('08:30', 'Grammaire')],
        MARDI: [lesson('07:30', 'Mathématiques'), lesson('08:30', 'Conjugaison')],
        JEUDI: [lesson('07:30', 'Lecture'), lesson('09:30', 'Mathématiques (Remédiation)')],
        VENDREDI: [lesson('07:30', 'Exercices écrits')],
      },
    },
  ],
  daysOfClass(defaultCalendar, year.annee, undefined),
  year,
);
const schoolClass = {
  ...{ schoolId: '', classId: 'C1', name: 'CM1', schoolName: '', schoolYear: '' },
  level: 'CM1',
} as const;

const empty = { disciplines: [], models: [], subSubjects: [], editions: { all: [], complementary: [] } };
/** The form with a lesson of the programme, which the timetable calls `slot`. */
const formWith = (slot: string, choices: SheetFormState['choices'] = {}, date?: string): SheetFormState => ({
  ...{ ...empty, sessions: [], sessionCount: 0, lessons: [{ title: 'La leçon', evaluation: false, slot }] },
  choices: { level: 'CM1', model: 'A_CM1_CM2', lesson: 'La leçon', ...choices },
  header: date ? { ...emptyHeader, date: written(date, emptyHeader.date) } : emptyHeader,
});
const maths = (date: string) => listedSheet({ fiche_id: date, niveau: 'CM1', discipline: 'Mathematiques', date });
const sheets = [maths('12/10/26'), maths('13/10/26')];
const found = (state: SheetFormState, now: string, from?: { day: string; name: string }) => {
  const slot = from && timetable.on(from.day).find(({ name }) => name === from.name);
  const taught = taughtLesson(state, { schoolClass, timetable, sheets, now: new Date(now) }, slot);
  return taught && `${taught.date} ${taught.name}`;
};

test.each([
  ['the next lesson of its kind', 'Conjugaison', '2026-10-05T09:00', '2026-10-06 Conjugaison'],
  ['the next one without a sheet', 'Mathématiques', '2026-10-11T18:00', '2026-10-19 Mathématiques'],
  ['after the holidays', 'Lecture', '2026-10-22T18:00', '2026-11-05 Lecture'],
  ['in August', 'Lecture', '2026-08-20T18:00', '2026-09-17 Lecture'],
  ['no lesson of the class', 'EPS', '2026-10-05T09:00', undefined],
])('a sheet is for %s', (_, slot, now, taught) => expect(found(formWith(slot), now)).toBe(taught));

test('the lesson that the teacher came from comes first, unless it has its sheet or another subject is chosen', () => {
  const from = { day: '2026-10-20', name: 'Mathématiques' };
  const now = '2026-10-11T18:00';
  expect(found(formWith('Mathématiques'), now, from)).toBe('2026-10-20 Mathématiques');
  expect(found(formWith('Mathématiques'), now, { ...from, day: '2026-10-12' })).toBe('2026-10-19 Mathématiques');
  expect(found(formWith('Grammaire'), now, from)).toBe('2026-10-12 Grammaire');
  expect(found(formWith('Mathématiques', {}, '2026-10-13'), now, from)).toBe('2026-10-13 Mathématiques');
});

test('exercises have lessons of their own, or are done in those of their subject', () => {
  const of = (slot: string, discipline: string, type: 'exercices' | 'approfondissement') =>
    found(formWith(slot, { discipline, type }), '2026-10-14T08:00');
  expect(of('Histoire', 'Histoire', 'exercices')).toBe('2026-10-16 Exercices écrits');
  expect(of('Mathématiques', 'Mathematiques', 'approfondissement')).toBe('2026-10-19 Mathématiques');
});
