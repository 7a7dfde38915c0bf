import { expect, test } from 'vitest';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { currentObservations, validateObservation } from './observation';

const observation = {
  ...{ niveau: 'GS', discipline: 'FR', date: '2026-10-05', critere: 'Parle', contexte: 'Accueil' },
  appreciation: 'non_observe',
};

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

test('a correction hides what it corrects, and is hidden by the next', () => {
  const record = (id: string, date: string, remplace_id: string | null = null, student_id = 'A') =>
    ({ id, type: 'observation', student_id, remplace_id, donnees: { date } }) as unknown as StoredRecord;
  const records = [
    record('1', '2026-10-05'),
    record('2', '2026-10-05', '1'),
    record('3', '2026-10-01', '2'),
    record('4', '2026-10-02', null, 'B'),
    { ...record('5', '2026-10-09', '4'), type: 'journal' },
  ];
  expect(currentObservations(records).map(({ id }) => id)).toEqual(['4', '3']);
  expect(currentObservations(records, 'A').map(({ id }) => id)).toEqual(['3']);
});
