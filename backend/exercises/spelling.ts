import type { Draft, Rule, Task } from './exercise';
import type { Words } from './words';

/** Exercises made of whole sentences, whose words are taken away. */
export const spellingRules = (words: Words): readonly Rule[] => [
  { when: /^les mots « .* » et « /i, make: (task) => homophones(words, task) },
  { when: /^les? sons?|^l(a|es) lettres?|^les groupes|finales/i, make: (task) => letters(words, task) },
];

const gap = '……';
const asWord = (word: string) => new RegExp(`(?<![\\p{L}’'-])${word}(?![\\p{L}’'-])`, 'giu');

/** Words that sound alike: which one belongs into each sentence? */
function homophones(words: Words, { draw, lesson }: Task): Draft | undefined {
  // both would do in most sentences: « ces billes », « ses billes »
  if (/« ces » et « ses »/.test(lesson.title)) return undefined;
  const named = [...lesson.title.matchAll(/« ([^»]+) »/g)].map(([, word]) => word!);
  const found = named.flatMap((word) => {
    const holding = words.once(`${lesson.title} ${word}`, () =>
      words.sentences.filter(
        (text) =>
          text.match(asWord(word))?.length === 1 && named.every((other) => other === word || !asWord(other).test(text)),
      ),
    );
    return draw.some(holding, 3).map((text) => ({ text, word }));
  });
  if (named.length < 2 || found.length < 4) return undefined;
  const chosen = draw.some(found, 5);
  return {
    consigne: `Complète avec ${named
      .map((word) => `« ${word} »`)
      .join(', ')
      .replace(/, ([^,]*)$/, ' ou $1')}.`,
    sujet: [['items', chosen.map(({ text, word }) => text.replace(asWord(word), gap).replace(`${gap}.`, `${gap} .`))]],
    corrige: [['items', chosen.map(({ text, word }) => `${text.match(asWord(word))![0]} : ${text}`)]],
  };
}

/** A nasal or mixed vowel is another sound: no « o » is heard in « mouton ». */
const alone = (vowel: string, others: string) =>
  new RegExp(`${vowel}(?![${others}])(?![nm](?![aeiouyéèênm]))(?<![aeou]${vowel})`);
const heard: Readonly<Record<string, RegExp>> = {
  a: alone('a', 'iuy'),
  i: /(?<![aeou])i(?![nm](?![aeiouyéèê]))(?!l?l)(?![eoaé])/,
  o: alone('o', 'iu'),
  u: /(?<![aeogq])u(?![nmiy])/,
  e: /^(ch|[bcdfgjlmnprstv])e[bcdfglmnprstv](?=[aeiouéèêy])/,
  l: /l/,
  m: /m(?=[aeiouyéèê])/,
  n: /n(?=[aeiouyéèêî])/,
  p: /p(?!h)(?=.)/,
  t: /t(?=[aeiouyéèêr])/,
  d: /d(?=.)/,
  s: /^s|ss|[lnr]s(?=[aeiou])/,
  on: /on(?![aeiouyéèn])/,
  an: /an(?![aeiouyéèn])/,
  en: /en(?=[dtsf])/,
  in: /in(?![aeiouyéèn])/,
  au: /au/,
  em: /em(?=[bp])/,
  gu: /gu(?=[eiéèê])/,
  ill: /(?<!v)ill/,
  oi: /oi(?!n)/,
  g: /g(?=[aoulr])/,
  c: /c(?=[aoulr])/,
};
/** Lessons whose title tells where the letter stands. */
const placed: readonly (readonly [title: RegExp, letters: string, pattern: RegExp])[] = [
  [/lettre g qui fait j/i, 'g', /g(?=[eiéè])/],
  [/c et ç qui font s/i, 'c ou ç', /c(?=[eiéè])|ç/],
  [/lettre c et le son « k »/i, 'c', heard['c']!],
  [/lettre s entre deux/i, 's', /(?<=[aeiouéè])s(?=[aeiouéè])/],
  [/finales -er/i, 'er', /er$/],
];

/** The letters that the lesson is about, found in words that the class knows. */
function letters(words: Words, { draw, level, lesson: { title } }: Task): Draft | undefined {
  if (!level.startsWith('CP') || /écrit «|devant/.test(title)) return undefined;
  const quoted = [...title.matchAll(/« ([a-zàâéèêîôûç]+) »/g)].map(([, letter]) => letter!);
  const [, plain = ''] = /(?:lettres?|groupes) ((?:[a-zçèê]{1,3}(?:, | et )?)+)(?= |$)/.exec(title) ?? [];
  const special = placed.find(([pattern]) => pattern.test(title));
  const sought = special?.[1] ?? draw.one(quoted.length > 0 ? quoted : plain.split(/, | et /));
  if (!sought) return undefined;
  const pattern = special?.[2] ?? heard[sought] ?? new RegExp(sought);
  const known = words.simple.map((noun) => noun.replace(/^une? /, ''));
  const right = draw.some(
    known.filter((word) => pattern.test(word)),
    4,
  );
  const wrong = draw.some(
    known.filter((word) => !sought.split(' ou ').some((letter) => word.includes(letter))),
    4,
  );
  if (right.length < 2 || wrong.length < 2) return undefined;
  return {
    consigne: `Coche les mots où tu vois « ${sought.replace(' ou ', ' » ou « ')} ».`,
    sujet: [['cases', draw.shuffled([...right, ...wrong])]],
    corrige: [['p', right.join(' ; ')]],
  };
}
