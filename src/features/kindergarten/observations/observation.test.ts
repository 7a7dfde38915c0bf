/*
 * Tests the rules for observations without any interface: what validation refuses, which records
 * stay visible, which earlier record the same criterion finds, and how the list is sorted. Records
 * get identifiers of one character, which are joined so that a selection and its order read as one
 * string.
 */
import { expect, test } from 'vitest';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { visibleObservations, latestFirst, notedOn, validateObservation } from './observation';

/**
 * Valid as it stands, so in each case below only the change can cause the refusal.
 */
const observation = {
  ...{ niveau: 'GS', discipline: 'FR', date: '2026-10-05', critere: 'Parle', contexte: 'Accueil' },
  appreciation: 'non_observe',
};

// The first two rows break two rules at once and so fix the order of the checks: appreciation
// before required texts, and those before the form of the date. `note` is refused for being
// present, even as null.
test.each([
  [{ appreciation: 'bien', critere: '' }, 'Appréciation inconnue'],
  [{ critere: '  ', date: 'hier' }, 'critere obligatoire'],
  [{ fait_observe: 3 }, 'fait_observe invalide'],
  [{ date: '2026-02-30' }, 'Date invalide'],
  [{ date: '2026-10-05T08:00' }, 'Date invalide'],
  [{ note: null }, 'Suivi sans note ni rang'],
])('an observation with %j is refused', (change, message) =>
  expect(() => validateObservation({ ...observation, ...change })).toThrow(message),
);

test('what a pupil did may be left out', () => {
  expect(() => validateObservation(observation)).not.toThrow();
  expect(() => validateObservation({ ...observation, fait_observe: null, aide: '' })).not.toThrow();
});

const record = (
  id: string,
  date: string,
  { cree_le = '2026-10-05T08:00:00.000Z', pupil = 'A', corrects = '', appreciation = 'acquis' } = {},
) => {
  const donnees = { date, appreciation };
  return {
    id,
    type: 'observation',
    student_id: pupil,
    remplace_id: corrects,
    cree_le,
    donnees,
  } as unknown as StoredRecord;
};
const idsOf = (records: readonly StoredRecord[]) => records.map(({ id }) => id).join('');

test('a correction hides what it corrects, is hidden by the next, and takes back what was not observed', () => {
  // 3 replaces 2, which replaced 1. 5 is dropped for its type before corrections are resolved, so
  // 4 stays. 6 corrects nothing and stays, while 8 withdraws 7 and is hidden itself.
  const records = [
    record('1', '2026-10-05'),
    record('2', '2026-10-05', { corrects: '1' }),
    record('3', '2026-10-01', { corrects: '2' }),
    record('4', '2026-10-02', { pupil: 'B' }),
    { ...record('5', '2026-10-09', { corrects: '4' }), type: 'journal' },
    record('6', '2026-10-02', { pupil: 'C', appreciation: 'non_observe' }),
    record('7', '2026-10-02', { pupil: 'C' }),
    record('8', '2026-10-02', { pupil: 'C', corrects: '7', appreciation: 'non_observe' }),
  ];
  expect(idsOf(visibleObservations(records))).toBe('346');
  expect(idsOf(visibleObservations(records, 'A'))).toBe('3');
});

test.each([
  ["compte jusqu'à  5", true],
  ['Compte jusqu’à 5 .', true],
  ["Compte jusqu'à 5 ?", false],
  ["Compte jusqu'a 5", false],
])("« %s » typed for the next group is what « Compte jusqu'à 5. » was: %s", (critere, isSame) => {
  // Case, repeated spaces, the form of the apostrophe and a final full stop do not count; an
  // accent and a question mark do.
  const noted = { ...record('1', '2026-10-05'), donnees: { ...observation, critere: "Compte jusqu'à 5." } };
  expect(notedOn([noted], { ...observation, critere }).has('A')).toBe(isSame);
  // `notedOn` allows a distance of zero days, so the next day finds nothing.
  expect(notedOn([noted], { ...observation, critere, date: '2026-10-06' }).size).toBe(0);
});

test('the latest observations come first, those of a whole class by pupil', () => {
  // 1 was entered last but concerns an earlier day, so it ends the list. 4 leads by its minute,
  // 08:07. 3 and 2 share 08:00, as seconds are cut off, so pupil A comes before B.
  const records = [
    record('1', '2026-10-04', { cree_le: '2026-10-06T08:00:00.000Z' }),
    record('2', '2026-10-05', { pupil: 'B' }),
    record('3', '2026-10-05', { cree_le: '2026-10-05T08:00:01.000Z' }),
    record('4', '2026-10-05', { cree_le: '2026-10-05T08:07:00.000Z', pupil: 'Z' }),
  ];
  const pupils = ['A', 'B'].map((id) => ({ id, name: id }));
  expect(idsOf(latestFirst(records, pupils))).toBe('4321');
});
