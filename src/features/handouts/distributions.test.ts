/*
 * Checks how distribution entries are read, combined with the pupil's record, counted and found
 * again in storage. The first three tests call the pure functions on small hand-made records; the
 * last one starts the app's services on a test backend, since the lookup by school year needs real
 * keys in the preferences.
 */
import { expect, test } from 'vitest';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import type { PupilRecord } from '../../data/records';
import type { ClassEntry } from '../schools';
import {
  distributionFileName,
  entriesOf,
  entryOf,
  exportedPupil,
  parentOf,
  pupilKey,
  receivedCounts,
  sexLetter,
  withParent,
} from './classDistribution';
import { readPupilDistributionEntry } from './distributionEntry';
import { openedDistributions } from './openDistribution';

const pupil = (student_id: string, more: Partial<PupilRecord> = {}): PupilRecord => ({ student_id, ...more });
const blank = { recu: false, etat: '', renouveler: '' };

test('only what was surely ticked counts as received; other subjects are dropped', () => {
  // Neither the text `true` nor the number 1 is strictly `true`, so both read as not received. The
  // condition 3 is kept, as the text `3`.
  expect(
    readPupilDistributionEntry({ recu: 'true', manuels: { francais: { recu: 1, etat: 3 }, anglais: blank } }),
  ).toEqual({
    ...{ recu: false, nom_parent: '', contact: '' },
    manuels: { francais: { ...blank, etat: '3' }, mathematiques: blank },
  });
});

test('a parent is as entered here, else as in the record, which is never copied', () => {
  const ama = pupil('a', { nom_parent: 'KOUASSI', contacts: '01' });
  const entries = entriesOf({ a: { recu: true, nom_parent: 'YAO', contact: '' }, gone: { recu: true } });
  expect(parentOf(entryOf(entries, ama), ama)).toEqual({ nom_parent: 'YAO', contact: '01' });
  // The name equals the record's, so the entry's `YAO` gives way to an empty text and the record
  // speaks again. `02` differs and is stored.
  expect(withParent(entries['a']!, ama, { nom_parent: 'KOUASSI', contact: '02' })).toMatchObject({
    ...{ recu: true, nom_parent: '', contact: '02' },
  });
  const emptied = withParent(entries['a']!, ama, { nom_parent: '', contact: '' });
  // Read back through `entriesOf` to show that the blank marking a removed parent survives
  // storage. A plain empty text would bring `KOUASSI` and `01` back.
  expect(parentOf(entriesOf({ a: emptied })['a']!, ama)).toEqual({ nom_parent: '', contact: '' });
  const unnumbered = pupil('', { nom: 'Kone', prenoms: 'Ali' });
  expect(pupilKey(unnumbered)).toBe('KONE ALI');
  // Only `ama` counts: `unnumbered` has no entry, and `gone` is not among the pupils.
  expect(receivedCounts([ama, unnumbered], entries, undefined).received).toBe(1);
});

test('boys and girls are counted for what is shown', () => {
  const sexes = ['Garçon', 'g', 'F', 'inconnu'];
  expect(sexes.map((sexe) => sexLetter(pupil('a', { sexe })))).toEqual(['M', 'M', 'F', '']);
  const pupils = sexes.map((sexe, index) => pupil(String(index), { sexe }));
  const manuels = { francais: { recu: true } };
  const entries = entriesOf(Object.fromEntries(pupils.map(({ student_id }) => [student_id, { manuels }])));
  expect(receivedCounts(pupils, entries, 'francais')).toEqual({ received: 4, boys: 2, girls: 1, others: 1 });
  expect(receivedCounts(pupils, entries, 'mathematiques').received).toBe(0);
  expect(Object.keys(exportedPupil('manuels', pupils[0]!, entries['0']!))).not.toContain('recu');
  expect(distributionFileName('distribution_kits', 'CE2 Éveil', 'xlsx')).toBe('distribution_kits_CE2_Eveil.xlsx');
});

test('what a class received follows it into the corrected school year', async () => {
  const { app } = startServices(testBackend());
  const inYear = (schoolYear: string, classroom_id = 'C1') =>
    app.service(openedDistributions)('kits', { schoolYear, record: { classroom_id } } as ClassEntry);
  await inYear('2025-2026').change(() => entriesOf({ a: { recu: true } }));
  expect(inYear('2026-2027').current.value['a']?.recu).toBe(true);
  // `C` begins the identifier `C1`, yet must not find its entries: the underscore after the
  // identifier in the key keeps them apart.
  expect(inYear('2026-2027', 'C').current.value).toEqual({});
});
