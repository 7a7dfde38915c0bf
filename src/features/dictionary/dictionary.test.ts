import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { wordOfTheDay } from '../words';
import { Dictionary, type DictionaryEntry } from './dictionary';

const file = readFileSync('assets/data/dictionnaire_5000.json', 'utf8');
const read = new Dictionary(file);
const dictionaryOf = (entries: Record<string, DictionaryEntry>) =>
  new Dictionary(
    Object.entries(entries)
      .toSorted(([one], [other]) => (one < other ? -1 : 1))
      .map((entry) => entry.map((part) => JSON.stringify(part)).join(': '))
      .join(',\n'),
  );

test('every entry of the file is found on its line', () => {
  expect(Object.fromEntries(read.words.map((word) => [word, read.entryOf(word)]))).toEqual(JSON.parse(file));
  expect(read.words).toEqual(read.words.toSorted());
  expect(read.entryOf('zzz')).toBeUndefined();
});

test('words that begin with the text come before those that contain it, each in their order', () => {
  const small = dictionaryOf({
    maison: { nature: 'Nom' },
    mai: { nature: 'nom' },
    demain: { nature: 'adverbe' },
    semaine: { nature: 'nom' },
    hé: { nature: 'interjection' },
  });
  expect(small.search(' MAI ')).toEqual(['mai', 'maison', 'demain', 'semaine']);
  expect(small.search('mai', 'nom')).toEqual(['mai', 'maison', 'semaine']);
  expect(small.search('  ')).toEqual([]);
  expect(small.wordsOf('autres')).toEqual(['hé']);
  expect(small.neighbourWords('demain')).toEqual({ previous: undefined, next: 'hé' });
  expect(small.neighbourWords('absent')).toEqual({});
  expect(read.search('a')).toHaveLength(60);
});

test('a word is found without its accents, after one that is written exactly so', () => {
  const found = (text: string) => read.search(text).slice(0, 2);
  expect(found('ecole')[0]).toBe('école');
  expect(found('Coeur')[0]).toBe('cœur');
  expect(found('mur')).toEqual(['mur', 'mûr']);
  expect(found('mûr')).toEqual(['mûr', 'mur']);
  expect([found("S'enfuir")[0], found('se moquer')[0], found('se')[0]]).toEqual(['enfuir', 'moquer', 'se']);
  const small = dictionaryOf({ décor: {}, école: {}, paternel: {}, pâte: {}, second: {} });
  expect(small.search('eco')).toEqual(['école', 'second', 'décor']);
  expect(small.search('pate')).toEqual(['pâte', 'paternel']);
});

test('the word of the day is the same for everyone and changes each day, before 2026 too', () => {
  const { words } = read;
  const wordOf = (day: string) => words.indexOf(wordOfTheDay(words, day, 7919)!);
  expect(wordOf('2026-01-01')).toBe(0);
  expect(wordOf('2026-01-02')).toBe(7919 % words.length);
  expect(wordOf('2025-12-31')).toBe(words.length - (7919 % words.length));
  expect(wordOfTheDay([], '2026-05-05', 7919)).toBeUndefined();
});
