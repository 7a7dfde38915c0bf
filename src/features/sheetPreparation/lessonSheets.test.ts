/*
 * Checks how the sheets of a class are shared out among the lessons of Monday 5 October 2026.
 * `served` builds the lessons from short texts, hands them to `sheetsOfLessons` and returns the
 * ids that each one got, in the order of the day. The cases go from names, times and kinds of
 * sheet to repeated sessions, the longer sessions of the kindergarten and the sheets of
 * remediation, which name their lesson in full.
 */
import { expect, test } from 'vitest';
import type { Level } from '../../core/levels';
import { readLesson } from '../../data/timetableLessons';
import { listedSheet, phoneSheetEntry, type ListedSheet } from '../sheetCopies';
import { sheetsOfLessons } from './lessonSheets';

/**
 * Exactly 30 days after 5 September at 08:00, the last moment at which an undated sheet still
 * counts; one made a second earlier is out.
 */
const now = new Date('2026-10-05T08:00:00Z');
const date = '05/10/26';

/** The sheets that each lesson of Monday has: `08H00 Lecture` is one. */
function served(level: Level, lessons: readonly string[], sheets: readonly ListedSheet[]) {
  const day = lessons.map((lesson) => {
    // Splits at the first space alone: the group keeps the rest in one piece, so « Exercices
    // écrits » stays whole.
    const [start = '', name = ''] = lesson.split(/ (.*)/);
    return { ...readLesson(name, level), date: '2026-10-05', name, start, end: '', minutes: 30 };
  });
  // The map is keyed by the lesson objects themselves, so the same `day` has to be used for the
  // lookup below.
  const found = sheetsOfLessons(day, sheets, { classId: 'C1', level }, now);
  return day.map((lesson) =>
    found
      .get(lesson)!
      .map(({ id }) => id)
      .join(', '),
  );
}
/**
 * What a case gives comes last and wins, so `date: null` makes a sheet undated; such a sheet also
 * needs its own `date_generation`, as that of August is older than 30 days.
 */
const sheetOf = (niveau: Level) => (fiche_id: string, entry: object) =>
  listedSheet({ fiche_id, niveau, discipline: 'Francais', date, date_generation: '2026-08-04T10:00:00Z', ...entry });

test('a sheet serves the one lesson that it was made for, on its day alone', () => {
  const sheet = sheetOf('CM1');
  const day = ['08H00 Mathématiques', '09H00 Lecture', '10H00 Grammaire', '11H00 EDHC', '14H00 Exercices écrits'];
  const sheets = [
    sheet('maths', { discipline: 'Mathematiques', creneau: 'Mathématiques', heure: '08H00' }),
    sheet('maths of Tuesday', { discipline: 'Mathematiques', date: '06/10/26' }),
    sheet('maths of CM2', { discipline: 'Mathematiques', niveau: 'CM2' }),
    sheet('conjugation', { creneau: 'Conjugaison' }),
    sheet('spelling exercises', { creneau: 'Orthographe', type_fiche: 'exercices' }),
    sheet('reading', { creneau: 'lecture', heure: '08H15' }), // the timetable was changed since
    sheet('reading made again', { creneau: 'Lecture 2', date_generation: '2026-10-04T10:00:00Z' }),
    sheet('undated', { discipline: 'EDHC', date: null, date_generation: '2026-09-05T08:00:00Z' }),
    sheet('undated and old', { discipline: 'EDHC', date: null, date_generation: '2026-09-05T07:59:59Z' }),
  ];
  // Grammar stays empty although a sheet of conjugation is there, and the spelling exercises go to
  // the lesson of their kind, not to one of French lessons.
  expect(served('CM1', day, sheets)).toEqual([
    'maths',
    'reading made again, reading',
    '',
    'undated',
    'spelling exercises',
  ]);
});

test('lessons of one name share the sheets of the day: each session has its own', () => {
  const sheet = sheetOf('CP1');
  const day = ['07H45 Discrimination auditive', '08H15 Discrimination visuelle'];
  const reading = (id: string, seance: string, more = {}) => sheet(id, { sous_matiere: 'Lecture', seance, ...more });
  // Neither lesson is named, so both fit equally and the first free one takes the sheet, even for
  // session 2; with name and time the second lesson wins.
  expect(served('CP1', day, [reading('2', '2')])).toEqual(['2', '']);
  expect(served('CP1', day, [reading('2', '2', { creneau: 'Discrimination visuelle', heure: '08H15' })])).toEqual([
    '',
    '2',
  ]);
  const again = reading('1 again', '1', { date_generation: '2026-10-04' });
  // Places are given by session, not in the order of the list: « 1 » takes the first lesson, « 1
  // again » joins it in front as the same session, and « 2 » gets the free one.
  expect(served('CP1', day, [reading('2', '2'), again, reading('1', '1')])).toEqual(['1 again, 1', '2']);
  const french = ['expression orale', 'pré-lecture', 'écriture et graphisme'].map((name) => `08H00 Français : ${name}`);
  expect(served('GS', french, [sheetOf('GS')('one', {})])).toEqual(['one', '', '']);
});

test('in the kindergarten a sheet serves the lessons of its kind until its session ends, or the next one begins', () => {
  const sheet = sheetOf('GS');
  const day = ['Français : expression orale', 'Français : poésie et comptine', 'Mathématiques : formes et espace'];
  const held = (id: string, creneau: string, date: string, dernier_jour: string) =>
    sheet(id, { creneau, heure: '07H45', date, dernier_jour });
  // The last day still counts, so the poem is served on 5 October. Of the two talks that are open
  // that day only the one begun last stays, and the one that begins on the 6th has to wait.
  const sheets = [
    held('poem', day[1]!, '21/09/26', '2026-10-05'),
    held('numbers', 'Mathématiques : quantités et nombres', '01/10/26', '2026-10-09'),
    held('over', day[2]!, '21/09/26', '2026-10-02'),
    held('talk', day[0]!, '21/09/26', '2026-10-09'),
    held('next talk', day[0]!, '05/10/26', '2026-10-23'),
    held('later talk', day[0]!, '06/10/26', '2026-10-23'),
  ];
  const lessons = day.map((name) => `08H00 ${name}`);
  expect(served('GS', lessons, sheets)).toEqual(['next talk', 'poem', '']);
});

test('a sheet of remediation serves the one lesson that its session was planned for', () => {
  const record = { id: 'F1', donnees: { niveau: 'CM1', titre: 'REMÉDIATION' }, cree_le: '' } as never;
  const day = ['08H00 Lecture', '09H00 Lecture (Remédiation)'];
  const found = (creneau: string) => served('CM1', day, [phoneSheetEntry(record, creneau)]);
  // Class, day, time and name must all be equal; the same lesson of class C2 gets nothing.
  expect(found('C1|2026-10-05|09H00|Lecture (Remédiation)')).toEqual(['', 'F1']);
  expect(found('C2|2026-10-05|09H00|Lecture (Remédiation)')).toEqual(['', '']);
});
