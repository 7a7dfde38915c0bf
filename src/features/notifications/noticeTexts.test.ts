/*
 * Checks the wording of notices: titles in capitals become sentences, and each key gets a category
 * name.
 */
import { expect, test } from 'vitest';
import { noticeCategoryLabel, normaliseNoticeTitle } from './noticeTexts';

// « URGENT ! » has only six letters, below the eight needed for a change.
test.each([
  ['RÉUNION DES MAÎTRES : LE GUIDE PNAPAS EN PDF', 'Réunion des maîtres : le guide PNAPAS en PDF'],
  ["CEPE 2027 : L'INSCRIPTION OUVERTE AU CM2B", "CEPE 2027 : l'inscription ouverte au CM2B"],
  ['URGENT !', 'URGENT !'],
  ['Le CEPE blanc est reporté', 'Le CEPE blanc est reporté'],
])('the title %s', (title, shown) => expect(normaliseNoticeTitle(title)).toBe(shown));

test('a kind that is not known has a name too', () => {
  // `constructor` would be found on a plain object, but not in a map.
  expect(['maj:7', 'parents:C:1', 'annonce:1', 'constructor:1', ''].map((key) => noticeCategoryLabel({ key }))).toEqual(
    ['Mise à jour', 'Ma classe', "Message de l'équipe", 'Notification', 'Notification'],
  );
});
