/*
 * Checks which sheets are offered for an activity of the timetable and in what order, and which
 * discipline an activity's name stands for. One shared set of sheets serves the whole table, so
 * each row also proves that the sheets it leaves out are rejected. Class, level, day and time are
 * fixed in `wanted`.
 */
import { expect, test } from 'vitest';
import { listedSheet, phoneSheetEntry } from '../list/sheetTexts';
import { sheetsForSlot, slotDiscipline } from './slotSheets';

const now = new Date('2026-10-05T08:00:00Z');
const wanted = { level: 'CM1', classId: 'C1', today: '2026-10-05', now } as const;
const slot = (activite: string) => ({ debut: '08H00', fin: '08H45', activite, duree_min: 45 });
const sheet = (fiche_id: string, entry: object) =>
  listedSheet({ fiche_id, niveau: 'CM1', discipline: 'Francais', date_generation: '2026-10-04T10:00:00Z', ...entry });

/**
 * The pairs differ in one point where possible: the date above the sheet, the spelling of the
 * discipline, or one second of age. The last entry has a number as its id and isn't expected for
 * any activity, though its level, discipline and age would suit EDHC.
 */
const sheets = [
  sheet('any French', {}),
  sheet('reading', { creneau: 'lecture' }),
  sheet('reading 2', { creneau: 'Lecture 2' }),
  sheet('newer reading', { creneau: 'LECTURE', date_generation: '2026-10-05T07:00:00' }),
  sheet('history', { discipline: 'Histoire', creneau: 'Histoire', date: '05/10/26' }),
  sheet('history of Thursday', { discipline: 'Histoire', creneau: 'Histoire', date: '08/10/26' }),
  sheet('sciences', { discipline: 'Sciences et technologie' }),
  sheet('other sciences', { discipline: 'Sciences_Technologie' }),
  sheet('remediation', { creneau: 'Mathématiques remédiation' }),
  sheet('30 days old', { discipline: 'EDHC', date_generation: '2026-09-05T08:00:00Z' }),
  sheet('older', { discipline: 'EDHC', date_generation: '2026-09-05T07:59:59Z' }),
  sheet('of another level', { niveau: 'CM2', discipline: 'EDHC' }),
  listedSheet({ fiche_id: 7, niveau: 'CM1', discipline: 'EDHC', date_generation: '2026-10-04' }),
];

// For « Lecture », the two sheets with that very name score 4 and the newer leads; « Lecture 2 »
// shares the subject and scores 2; the French sheet without a slot matches by discipline and
// scores 1. For EDHC, a sheet of exactly 30 days is kept and one a second older is dropped.
test.each([
  ['Lecture', ['newer reading', 'reading', 'reading 2', 'any French']],
  ['Lecture (Remédiation)', []],
  ['Grammaire', ['any French']],
  ['Histoire', ['history']],
  ['Sciences et technologie', ['other sciences']],
  ['Remédiation (Lecture/Mathématiques)', ['remediation']],
  ['EDHC', ['30 days old']],
  ['Coopérative scolaire', []],
])('the sheets for « %s » are %j', (activity, ids) =>
  expect(sheetsForSlot(sheets, slot(activity), wanted).map(({ id }) => id)).toEqual(ids),
);

// A sheet kept on the phone is compared by its whole key of class, day, start and name. Another
// class or another day therefore gives no match, even where the name of the lesson is the same.
test('a sheet of remediation serves the one lesson that its session was planned for', () => {
  const record = {
    id: 'F1',
    donnees: { niveau: 'CM1', titre: 'REMÉDIATION', date: '2026-10-05' },
    cree_le: '',
  } as never;
  const found = (creneau: string) =>
    sheetsForSlot([phoneSheetEntry(record, creneau)], slot('Lecture (Remédiation)'), wanted).length;
  expect(found('C1|2026-10-05|08H00|Lecture (Remédiation)')).toBe(1);
  expect(found('C2|2026-10-05|08H00|Lecture (Remédiation)')).toBe(0);
  expect(found('C1|2026-10-06|08H00|Lecture (Remédiation)')).toBe(0);
});

// Accents and case are removed before the search, so « Écriture » is found as `ecriture`. A slash
// means that two subjects share the lesson, which leaves no single discipline, and « Études
// surveillées » contains none of the known words.
test.each([
  ['Mathématiques (Remédiation)', 'Mathematiques'],
  ['Écriture', 'Francais'],
  ['Remédiation (Lecture/Mathématiques)', undefined],
  ['Études surveillées', undefined],
])('« %s » is of the discipline %s', (activity, discipline) => expect(slotDiscipline(activity)).toBe(discipline));
