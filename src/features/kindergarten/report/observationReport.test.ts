/*
 * Checks the two halves of the report: how a school year is divided into periods, and which
 * observations land in a pupil's table. The second half shares one set of records and the first
 * term without a calendar, 1 August to 31 December 2026.
 */
import { expect, test } from 'vitest';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { defaultCalendar } from '../../calendar';
import { reportPeriods, reportSections } from './observationReport';

// Three separators give the same year. Without a readable year the day decides: 15 July 2026 still
// belongs to 2025, 1 August 2026 already to 2026.
test.each([
  ['2025-2026', '2026-10-05', 2025],
  ['2025/2026', '2026-10-05', 2025],
  ['2025 – 2026', '2026-10-05', 2025],
  ['', '2026-07-15', 2025],
  ['bientôt', '2026-08-01', 2026],
])('the school year "%s" on %s begins in %i', (schoolYear, today, year) => {
  const [first, second, , whole] = reportPeriods(schoolYear, today);
  expect(first).toMatchObject({ first: `${year}-08-01`, last: `${year}-12-31` });
  expect(second).toMatchObject({ first: `${year + 1}-01-01` });
  expect(whole).toMatchObject({ first: `${year}-08-01`, last: `${year + 1}-07-31` });
});

test('the terms are those of the calendar, without a gap: what is observed in December is in one of them', () => {
  const terms = reportPeriods('2026-2027', '2026-12-04', defaultCalendar);
  expect(terms.map(({ label }) => label)).toEqual([
    '1er trimestre (du 14/09/26 au 04/12/26)',
    '2e trimestre (du 07/12/26 au 12/03/27)',
    '3e trimestre (du 15/03/27 au 11/06/27)',
    "Toute l'année",
  ]);
  // The labels keep the published dates, but the periods are wider: 5 and 6 December fall between
  // two published terms and count in the second, and the third runs on to 31 July.
  expect(terms.map(({ first, last }) => `${first} ${last}`)).toEqual([
    '2026-08-01 2026-12-04',
    '2026-12-05 2027-03-12',
    '2027-03-13 2027-07-31',
    '2026-08-01 2027-07-31',
  ]);
});

const record = (id: string, student_id: string, donnees: object, remplace_id: string | null = null) =>
  ({ id, type: 'observation', student_id, remplace_id, donnees }) as unknown as StoredRecord;
/**
 * Record 5 corrects 4 but is dated in January, 6 has no usable date, and the pupil of 7 isn't in
 * the list below. So Ben has nothing in the first term.
 */
const records = [
  record('1', 'A', { discipline: 'MATH', date: '2026-10-02', critere: 'Compte', appreciation: 'acquis' }),
  record('2', 'A', { discipline: 'FR', date: '2026-12-31', critere: 'Lit', appreciation: 'en_cours', aide: 'Images' }),
  record('3', 'A', { discipline: 'FR', date: '2026-10-09', critere: 'Parle', fait_observe: ' ', appreciation: 'bien' }),
  record('4', 'B', { discipline: 'FR', date: '2026-10-09', critere: 'Parle' }),
  record('5', 'B', { discipline: 'FR', date: '2027-01-01', critere: 'Parle bien' }, '4'),
  record('6', 'B', { discipline: 'FR', date: 'hier', critere: 'Parle' }),
  record('7', 'C', { discipline: 'FR', date: '2026-10-09', critere: 'A quitté la classe' }),
];
const pupils = [
  { id: 'A', name: 'Awa' },
  { id: 'B', name: 'Ben' },
];
const [firstTerm] = reportPeriods('2026-2027', '2026-10-05');

test('each pupil observed in the period, by discipline and date; a correction counts on its own day', () => {
  // FR comes before MATH although the MATH observation is the earliest. The blank fact leaves no
  // line, the unknown appreciation "bien" an empty cell, and 31 December still counts.
  expect(reportSections(records, pupils, firstTerm!, false)).toMatchObject([
    {
      name: 'Awa',
      rows: [
        ['Français', 'Parle', '', '09/10/26'],
        ['Français', 'Lit\nAide : Images', "En cours d'acquisition", '31/12/26'],
        ['Mathématiques', 'Compte', 'Acquis', '02/10/26'],
      ],
    },
  ]);
});

test('a pupil who was asked for has a table, also an empty one', () => {
  expect(reportSections(records, pupils.slice(1), firstTerm!, true)).toMatchObject([{ name: 'Ben', rows: [] }]);
});
