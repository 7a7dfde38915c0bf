/*
 * Checks the engine against the verbs and models in the assets, so a change to those files can
 * fail here as well as a change to the code. One engine serves all tests; the only thing it builds
 * later is its search index. Forms pass through `linesOf` and `copiedText`, as they do for the
 * copy button, so pronouns and elision are covered too.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { ConjugationEngine } from './conjugator';
import { copiedText, linesOf } from './lines';
import { tenses } from './tenses';

/**
 * The path is relative, so the tests must run from the folder that holds `assets`.
 */
const read = (name: string) => JSON.parse(readFileSync(`assets/conjugation/${name}.json`, 'utf8'));
const conjugator = new ConjugationEngine(read('verbs-fr'), read('conjugation-fr'));
/**
 * A misspelt name gives undefined in spite of the `!`, and fails only where the tense is used.
 */
const tenseOf = (name: string) => tenses.find(({ mood, key }) => `${mood} ${key}` === name)!;
/**
 * The first line is the heading and is cut off; a tense without forms gives an empty string.
 */
const said = (verb: string, tense: string, auxiliary?: string) =>
  copiedText(verb, tenseOf(tense), linesOf(conjugator, verb, tenseOf(tense), auxiliary))
    .split('\n')
    .slice(1)
    .join(', ');

// « haïr » keeps « je » whole where « habiter » elides it. « éclos » already ends in s, so its
// plural is `éclos(es)`, not `éclos(e)s`. With « avoir » the participle of « descendre » does not
// agree. « frire » and « falloir » lack persons, which are skipped.
test.for<[verb: string, tense: string, forms: string, auxiliary?: string]>([
  ['aimer', 'indicative present', "j'aime, tu aimes, il/elle/on aime, nous aimons, vous aimez, ils/elles aiment"],
  [
    'habiter',
    'indicative future',
    "j'habiterai, tu habiteras, il/elle/on habitera, nous habiterons, vous habiterez, ils/elles habiteront",
  ],
  ['haïr', 'indicative present', 'je hais, tu hais, il/elle/on hait, nous haïssons, vous haïssez, ils/elles haïssent'],
  [
    'haïr',
    'indicative perfect-tense',
    "j'ai haï, tu as haï, il/elle/on a haï, nous avons haï, vous avez haï, ils/elles ont haï",
  ],
  [
    'aller',
    'indicative perfect-tense',
    'je suis allé(e), tu es allé(e), il/elle/on est allé(e), nous sommes allé(e)s, vous êtes allé(e)s, ils/elles sont allé(e)s',
  ],
  [
    'descendre',
    'conditional conditional-past',
    "j'aurais descendu, tu aurais descendu, il/elle/on aurait descendu, nous aurions descendu, vous auriez descendu, ils/elles auraient descendu",
    'avoir',
  ],
  ['éclore', 'indicative pluperfect', 'il/elle/on était éclos(e), ils/elles étaient éclos(es)'],
  ['falloir', 'indicative present', 'il faut'],
  ['pleuvoir', 'subjunctive subjunctive-past', 'il ait plu'],
  ['finir', 'imperative imperative-present', 'finis, finissons, finissez'],
  ['frire', 'indicative present', 'je fris, tu fris, il/elle/on frit'],
  ['renaître', 'indicative perfect-tense', ''],
  ['payer', 'infinitive infinitive-present', 'payer'],
])('%s, %s: %s', ([verb, tense, forms, auxiliary]) => {
  expect(said(verb, tense, auxiliary)).toBe(forms);
});

// Verbs in -ir need a « nous » form in -issons or -ïssons for group 2: « haïssons » has it, «
// partons » does not. « aller » is the exception among those in -er.
test('verbs are put into the groups that schools teach', () => {
  const groups = ['aimer', 'finir', 'haïr', 'aller', 'partir', 'prendre', 'ouïr'].map((verb) =>
    conjugator.groupOf(verb),
  );
  expect(groups).toEqual([1, 2, 2, 3, 3, 3, 3]);
});

// At most 30 verbs are given. A blank must find nothing, although every word begins with the empty
// text.
test('verbs are found by how they begin', () => {
  expect(conjugator.searchVerbs('  FINI ')).toEqual(['finir']);
  expect(conjugator.searchVerbs('é')).toHaveLength(30);
  expect(conjugator.searchVerbs('etre').slice(0, 2)).toEqual(['être', 'étrécir']);
  expect(["s'habiller", 'se laver'].map((verb) => conjugator.searchVerbs(verb)[0])).toEqual(['habiller', 'laver']);
  expect(conjugator.searchVerbs(' ')).toEqual([]);
  expect(conjugator.searchVerbs('(')).toEqual([]);
});

// The infinitive stands at index 2, the place of the third person. A verb whose model ends
// otherwise keeps its whole self as stem: « partir » with a model in `er` would give « partirer ».
// Auxiliaries must be entries themselves, since compound tenses conjugate them.
test('every verb ends as its model does, and has auxiliaries that are known', () => {
  const infinitive = tenseOf('infinitive infinitive-present');
  const wrong = conjugator.allVerbs.filter(
    (verb) =>
      conjugator.conjugate(verb, infinitive)[2] !== verb ||
      !conjugator.auxiliariesOf(verb).every(conjugator.verbExists),
  );
  expect(wrong).toEqual([]);
});
