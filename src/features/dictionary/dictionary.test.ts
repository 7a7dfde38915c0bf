/*
 * Checks the dictionary in two ways: on the real word list, for completeness and for words as
 * teachers type them, and on small dictionaries whose whole order of results can be written out.
 * The small ones have no parts to read, so they serve for lists, searches and neighbours but not
 * for entries. The word of the day is tested here too, because it depends on the length of the
 * real list.
 */
import { readFileSync } from 'node:fs';
import * as list from 'virtual:dictionary';
import { expect, test } from 'vitest';
import { wordOfTheDay } from '../words';
import { Dictionary } from './dictionary';

const read = new Dictionary(list);
/**
 * Gives each word its own place in `natures` and the letter for that place, counted from 65, which
 * is `A`: the third word gets `C`, read back as place 2. Words must be given in the order wanted,
 * as nothing sorts them.
 */
const dictionaryOf = (entries: Record<string, { nature?: string }>) => {
  const natures = Object.values(entries).map(({ nature = '' }) => nature);
  const natureOfWords = natures.map((_, place) => String.fromCharCode(65 + place)).join('');
  return new Dictionary({
    words: Object.keys(entries).join('\n'),
    natures,
    natureOfWords,
    entriesInPart: 1,
    parts: [],
  });
};

test('every entry of the file is found, in the order of the words', async () => {
  const file: object = JSON.parse(readFileSync('assets/data/dictionnaire_5000.json', 'utf8'));
  const entries = read.words.map(async (word) => [word, await read.entryOf(word)] as const);
  expect(Object.fromEntries(await Promise.all(entries))).toEqual(file);
  expect(read.words.indexOf('école')).toBe(read.words.indexOf('écolier') - 1); // and not after « zoo »
  expect(read.words.indexOf('école')).toBeLessThan(read.words.indexOf('zoo'));
  expect(await read.entryOf('zzz')).toBeUndefined();
  expect([read.natureOf('abandon'), read.natureOf('abaisser')]).toEqual(['nom, masculin', 'verbe']);
});

test('words that begin with the text come before those that contain it, each in their order', () => {
  const small = dictionaryOf({
    demain: { nature: 'adverbe' },
    hé: { nature: 'interjection' },
    mai: { nature: 'nom' },
    maison: { nature: 'nom' },
    semaine: { nature: 'nom' },
  });
  // « mai » is the text itself, « maison » begins with it, « demain » and « semaine » contain it;
  // capitals and outer spaces don't count.
  expect(small.search(' MAI ')).toEqual(['mai', 'maison', 'demain', 'semaine']);
  expect(small.search('mai', 'nom')).toEqual(['mai', 'maison', 'semaine']);
  expect(small.search('  ')).toEqual([]);
  // « interjection » is none of the named natures, so its word falls under `autres`.
  expect(small.wordsOf('autres')).toEqual(['hé']);
  expect(small.neighbourWords('demain')).toEqual({ previous: undefined, next: 'hé' });
  expect(small.neighbourWords('absent')).toEqual({});
  expect(read.search('a')).toHaveLength(60);
});

test('a word is found without its accents, after one that is written exactly so', () => {
  const found = (text: string) => read.search(text).slice(0, 2);
  expect(found('ecole')[0]).toBe('école');
  expect(found('Coeur')[0]).toBe('cœur');
  expect([found('peut etre')[0], found("main d'oeuvre")[0]]).toEqual(['peut-être', "main-d'œuvre"]);
  // Both words are the same without accents, so the one written exactly as typed goes first.
  expect(found('mur')).toEqual(['mur', 'mûr']);
  expect(found('mûr')).toEqual(['mûr', 'mur']);
  // A pronoun before a verb is dropped, but « se » alone remains a search for that word.
  expect([found("S'enfuir")[0], found('se moquer')[0], found('se')[0]]).toEqual(['enfuir', 'moquer', 'se']);
  const small = dictionaryOf({ décor: {}, école: {}, paternel: {}, pâte: {}, second: {} });
  // « école » begins with the text once its accent is gone. The other two contain it, and « second
  // », written with the very letters typed, passes « décor » although it stands later in the list.
  expect(small.search('eco')).toEqual(['école', 'second', 'décor']);
  expect(small.search('pate')).toEqual(['pâte', 'paternel']);
});

test('the word of the day is the same for everyone and changes each day, before 2026 too', () => {
  const { words } = read;
  const wordOf = (day: string) => words.indexOf(wordOfTheDay(words, day, 7919)!);
  expect(wordOf('2026-01-01')).toBe(0);
  expect(wordOf('2026-01-02')).toBe(7919 % words.length);
  // One day back from place 0 wraps round to the end of the list instead of giving a negative
  // place.
  expect(wordOf('2025-12-31')).toBe(words.length - (7919 % words.length));
  expect(wordOfTheDay([], '2026-05-05', 7919)).toBeUndefined();
});
