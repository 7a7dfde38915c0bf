/*
 * Checks how a sheet gets its next number and how a session fills in its lesson, activity, method
 * and minutes. Both functions run directly on small literals cast to the stored types, so neither
 * a phone nor a backend is started.
 */
import { expect, test } from 'vitest';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { KindergartenReferential } from '../programme/programme';
import { deriveSessionDefaults, suggestNextSheetNumber } from './sheetChoice';

const sheet = (NumeroFiche: unknown) =>
  ({ type: 'fiche', donnees: { contenu: { en_tete: { NumeroFiche } } } }) as unknown as StoredRecord;
/**
 * Its content is text where a map is expected, so it has to count as number 0 instead of throwing.
 */
const damaged = { type: 'fiche', donnees: { contenu: 'abîmé' } } as unknown as StoredRecord;

// In the last row '7 ' is trimmed to 7, '12bis' is not all digits and counts as 0, and the 90
// belongs to a journal: max(7, 3) + 1 gives 8.
test.each([
  [[], undefined, '1'],
  [[], 5, '6'],
  [[sheet(4)], undefined, '5'],
  [[sheet('3'), sheet('7 '), sheet('12bis'), damaged, { ...sheet(90), type: 'journal' }], 3, '8'],
])('the next sheet after %j and %s others is %s', (records, others, next) =>
  expect(
    suggestNextSheetNumber({ records, serverSheets: others ? Array.from({ length: others }, () => ({})) : undefined }),
  ).toBe(next),
);

test('a session brings what its ready-made sheet proposes, else what the guide has for its lesson', () => {
  const base = {
    ...{ section: 'PS', discipline_code: 'FR', discipline: '' },
    lecons: [{ id: 'L', titre_source: '', entete_source: 'Leçon 1' }],
    seances_explicitement_nommees: [
      { id: 'ready', lecon_id: 'L', libelle_source: '' },
      { id: 'probable', candidat_lecon_id: 'L', libelle_source: '' },
      { id: 'lost', lecon_id: 'gone', libelle_source: '' },
    ],
    activites_guide: [
      { id: 'A1', lecon_entete_source: 'Leçon 0' },
      { id: 'A2', lecon_entete_source: 'Leçon 1' },
    ],
  };
  const proposal = {
    ...{ seance_id: 'ready', niveau: 'PS', discipline: 'FR', lecon_id: 'L' },
    ...{ activite_id: 'A9', methode_id: 'M9', duree: 'environ 25 minutes' },
  };
  const programme = new KindergartenReferential({
    referentiel: { bases: [base], methodologies: { methodes: [{ id: 'M1', discipline: 'FR', activite: '' }] } },
    propositions: { fiches: [proposal] },
  });
  const choices = (session: string) => deriveSessionDefaults(programme, 'PS', 'FR', session);
  expect(choices('ready')).toEqual({ lessonId: 'L', activityId: 'A9', methodId: 'M9', minutes: '25' });
  // The candidate lesson L has the heading of A2. The lesson 'gone' is not in the list, so the
  // first activity serves, and `toEqual` lets the undefined `lessonId` and `minutes` pass.
  expect(choices('probable')).toEqual({ lessonId: 'L', activityId: 'A2', methodId: 'M1' });
  expect(choices('lost')).toEqual({ activityId: 'A1', methodId: 'M1' });
});
