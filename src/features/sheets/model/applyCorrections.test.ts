/*
 * Checks applyCorrections on a small sheet whose lines carry one letter each, so that a whole
 * procedure reads as a short string and a move, an addition or a removal shows at once. The table
 * of cases goes through ranks, while later tests look at single cells, at texts that are refused
 * or cut, and at where steps begin. The last one uses a support sheet, whose banner lines follow
 * rules of their own.
 */
import { expect, test } from 'vitest';
import type { JsonMap } from '../../../data/json';
import { applyCorrections } from './applyCorrections';

const line = (phase: string, consigne: string, more: JsonMap = {}): JsonMap => ({ phase, consigne, ...more });
/**
 * Ranks 0 to 4 are the letters a to e, and the parts hold ranks 0 and 1, 2 and 3, and 4. The step
 * of the first line begins at place 1.
 */
const sheet: JsonMap = {
  en_tete: { Date: 'lundi', Duree: '30 min' },
  deroulement: [
    line('I. Présentation', 'a', { debut_sous_etape: 1 }),
    line('I. Présentation', 'b'),
    line('II. Développement', 'c', { images: ['1'] }),
    line('II. Développement', 'd'),
    line('III. Évaluation', 'e'),
  ],
};
/**
 * Added, deleted and moved lines count only with this key; without it lines are known by their
 * index.
 */
const byRank = { cles_deroulement: 'rang_origine' };
const linesOf = (corrections: JsonMap, of = sheet) => applyCorrections(of, corrections)['deroulement'] as JsonMap[];
/**
 * An added line that is no copy has an empty `consigne` and shows as `_`.
 */
const letters = (corrections: JsonMap, of?: JsonMap) =>
  linesOf(corrections, of)
    .map(({ consigne }) => (consigne as string) || '_')
    .join('');

/**
 * additionsOf keeps the first 600 of these ranks. As each is deleted too, none counts towards the
 * sixty lines of withAdded, so that cut alone bounds the work.
 */
const endless = Array.from({ length: 20_000 }, (_, index) => 1000 + index);
test.each<[string, JsonMap, string]>([
  ['an added line follows its source, the latest first', { lignes_ajoutees: { 1000: { source: 2, copie: true }, 1001: { source: 2 } } }, 'abc_cde'],
  ['an added line without a rank of its own, or whose source is unknown', { lignes_ajoutees: { 999: { source: 2 }, 1000: { source: 9 } } }, 'abcde'],
  ['sixty lines are added at most', { lignes_ajoutees: Object.fromEntries(Array.from({ length: 61 }, (_, index) => [1000 + index, { source: 0 }])) }, `a${'_'.repeat(60)}bcde`],
  ['no end of lines added and removed', { lignes_ajoutees: Object.fromEntries(endless.map((rank) => [rank, { source: 0 }])), lignes_supprimees: endless }, 'abcde'],
  ['a line removed', { lignes_supprimees: [2, 77] }, 'abde'],
  ['never all lines', { lignes_supprimees: [0, 1, 2, 3, 4] }, 'abcde'],
  ['a text reaches an added line wherever it stands', { lignes_supprimees: [0], lignes_ajoutees: { 1002: { source: 1 } }, deroulement: { 1002: { consigne: 'X' } } }, 'bXcde'],
  ['lines move within their part', { ordre_deroulement: [1, 0, 3, 2, 4] }, 'badce'],
  ['no line leaves its part', { ordre_deroulement: [0, 2, 1, 3, 4] }, 'abcde'],
  ['an order that repeats a line', { ordre_deroulement: [0, 0, 2, 3, 4] }, 'abcde'],
])('%s', (_, corrections, shown) => expect(letters({ ...byRank, ...corrections })).toBe(shown)); // prettier-ignore

test('corrections of another form, or for lines that are not there, change nothing', () => {
  const odd = { deroulement: { 7: { consigne: 'X' }, 1: { trace_ecrite: 'X', consigne: 3 } }, lignes_supprimees: [0] };
  expect(letters(odd)).toBe('abcde');
  expect(linesOf(odd)[1]).toEqual(line('I. Présentation', 'b'));
  expect(applyCorrections({}, { en_tete: 'X', titres_parties: ['X'], habiletes_contenus: 3 })).toEqual({
    en_tete: {},
    modifiee_par_enseignant: true,
  });
});

test('texts lose what a sheet cannot hold', () => {
  const { en_tete } = applyCorrections(sheet, { en_tete: { Duree: ' A < B & C\r\n', NumeroFiche: '9', Seance: 4 } });
  expect(en_tete).toEqual({ Date: 'lundi', Duree: 'A < B & C' });
  const [first] = linesOf({ deroulement: [{ libelle_role: 'x'.repeat(400) }] });
  expect(first!['libelle_role']).toHaveLength(300);
});

test('a step begins where it was moved to; its old place is forgotten once lines have moved', () => {
  // Once c is gone, ranks 3 and 4 stand at places 2 and 3, so the start given as rank 3 is stored
  // as place 2.
  const moved = linesOf({ ...byRank, lignes_supprimees: [2], debuts_sous_etapes: { 4: 3 } });
  expect(moved.map(({ debut_sous_etape }) => debut_sous_etape)).toEqual([undefined, undefined, undefined, 2]);
  expect(linesOf({ ...byRank, lignes_supprimees: [2] })[0]).not.toHaveProperty('debut_sous_etape');
  const start = { deroulement: { 2: { debut_sous_etape: 3 } } };
  expect(linesOf(start)[2]).toMatchObject({ debut_sous_etape: 3 });
  // The new line pushes c to place 3 and d to place 4, hence a start at rank 3 becomes 4.
  const added = { ...byRank, lignes_ajoutees: { 1001: { source: 0 } } }; // by a phone that did not know of it
  expect(linesOf({ ...start, ...added })[3]).toMatchObject({ consigne: 'c', debut_sous_etape: 4 });
});

test('the banners of a support sheet stay, and are not copied', () => {
  const step = 'II. Développement : Étape 1';
  const support = { modele: 'b_pnapas', deroulement: [line(step, 'a'), line(`${step} - je fais`, 'b')] };
  // The first line has no role after its step, which makes it a banner: both its deletion and its
  // copy are refused.
  const corrections = { ...byRank, lignes_supprimees: [0], lignes_ajoutees: { 1000: { source: 0, copie: true } } };
  expect(letters(corrections, support)).toBe('ab');
});
