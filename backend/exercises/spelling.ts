import type { Draft, Rule, Task } from './exercise';
import type { Words } from './words';

/** Exercises made of whole sentences, whose words are taken away. */
export const spellingRules = (words: Words): readonly Rule[] => [
  { when: /^les mots « .* » et « /i, make: (task) => homophones(words, task) },
  { when: /^le son|^les? lettres?|^les groupes|^les sons|finales/i, make: (task) => letters(words, task) },
];

const gap = '……';
const asWord = (word: string) => new RegExp(`(?<![\\p{L}’'-])${word}(?![\\p{L}’'-])`, 'giu');

/** Words that sound alike: which one belongs into each sentence? */
function homophones(words: Words, { draw, lesson }: Task): Draft | undefined {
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
    sujet: [['items', chosen.map(({ text, word }) => text.replace(asWord(word), gap))]],
    corrige: [['items', chosen.map(({ text, word }) => `${text.match(asWord(word))![0]} : ${text}`)]],
  };
}

/** The letters that the lesson is about, found in words. */
function letters(words: Words, { draw, lesson, level }: Task): Draft | undefined {
  const [, quoted] = /« ([a-zàâéèêîôûç]+) »/.exec(lesson.title) ?? [];
  const [, plain] = /(?:lettres?|groupes) ([a-zç]{1,3})\b/.exec(lesson.title) ?? [];
  const sought = quoted ?? plain;
  if (!sought) return undefined;
  const longest = level === 'CP1' ? 6 : 8;
  const known = words.once(`up to ${longest}`, () =>
    words.entries.filter(({ word, nature }) => nature === 'nom' && /^\p{L}{3,}$/u.test(word) && word.length <= longest),
  );
  const right = draw.some(
    known.filter(({ word }) => word.includes(sought)),
    4,
  );
  if (right.length < 3) return undefined;
  const wrong = draw.some(
    known.filter(({ word }) => !word.includes(sought)),
    4,
  );
  return {
    consigne: `Entoure les mots où tu vois « ${sought} ».`,
    sujet: [['cases', draw.shuffled([...right, ...wrong]).map(({ word }) => word)]],
    corrige: [['p', right.map(({ word }) => word).join(' ; ')]],
  };
}
