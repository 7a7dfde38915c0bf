import type { Draft, Rule, Task } from './exercise';
import type { Entry, Words } from './words';

/** They take neither « un » nor « une ». */
const onlyPlural =
  /^(environs|gens|gravats|jumelles|latrines|lunettes|mœurs|noces|obsèques|oreillons|tenailles|ténèbres|vacances|yeux)$/;
const sorted = (words: readonly string[]) => words.toSorted((one, other) => one.localeCompare(other, 'fr'));

/** Exercises drawn from the dictionary. */
export const vocabularyRules = (words: Words): readonly Rule[] => {
  const simple = words.entries.filter(({ word, exemples }) => /^\p{L}{3,9}$/u.test(word) && exemples[0]!.length < 60);
  const [nouns, verbs, adjectives] = ['nom', 'verbe', 'adjectif'].map((nature) =>
    simple.filter((entry) => entry.nature === nature),
  ) as [Entry[], Entry[], Entry[]];
  const gendered = nouns.filter(
    ({ word, genre }) => (genre === 'masculin' || genre === 'féminin') && !onlyPlural.test(word),
  );
  const related = simple.filter(({ famille }) => famille);

  const paired =
    (key: 'contraires' | 'synonymes', consigne: string, known = simple.filter((entry) => entry[key])) =>
    ({ draw }: Task): Draft => {
      const chosen = draw.some(known, 5);
      return {
        consigne,
        sujet: [['items', chosen.map(({ word }) => `${word} : ……`)]],
        corrige: [['items', chosen.map((entry) => `${entry.word} : ${entry[key]!.join(' ou ')}`)]],
      };
    };

  return [
    { when: /contraire/i, make: paired('contraires', 'Écris le contraire de chaque mot.') },
    { when: /sens voisin|synonyme/i, make: paired('synonymes', 'Écris un mot de sens voisin.') },
    {
      when: /familles? de mots/i,
      make({ draw }) {
        const chosen = draw.some(related, 4);
        return {
          consigne: 'Écris un mot de la même famille.',
          sujet: [['items', chosen.map(({ word }) => `${word} : ……`)]],
          corrige: [['items', chosen.map(({ word, famille }) => `${word} : ${famille!.join(' ou ')}`)]],
        };
      },
    },
    {
      when: /alphabétique|dictionnaire|alphabet/i,
      make({ draw }) {
        const chosen = draw.some(simple, 5).map(({ word }) => word);
        return {
          consigne: "Range ces mots dans l'ordre alphabétique.",
          sujet: [
            ['p', chosen.join(' ; ')],
            ['lignes', 1],
          ],
          corrige: [['p', sorted(chosen).join(' ; ')]],
        };
      },
    },
    {
      when: /masculin|féminin|articles? |genre|déterminant/i,
      make({ draw }) {
        const chosen = draw.some(gendered, 6);
        const article = ({ genre }: Entry) => (genre === 'masculin' ? 'un' : 'une');
        return {
          consigne: 'Écris « un » ou « une » devant chaque nom.',
          sujet: [['items', chosen.map(({ word }) => `…… ${word}`)]],
          corrige: [['items', chosen.map((entry) => `${article(entry)} ${entry.word}`)]],
        };
      },
    },
    {
      when: /le nom |nom commun|l'adjectif|le verbe dans|classes de mots|l'adverbe|groupe du nom|nature/i,
      make({ draw, level }) {
        if (level.startsWith('CP')) return undefined;
        const chosen = draw.shuffled([nouns, verbs, adjectives].flatMap((those) => draw.some(those, 2)));
        return {
          consigne: 'Écris à côté de chaque mot : nom, verbe ou adjectif.',
          sujet: [['items', chosen.map(({ word }) => `${word} : ……`)]],
          corrige: [['items', chosen.map(({ word, nature }) => `${word} : ${nature}`)]],
        };
      },
    },
    {
      when: /en ordre|mots d'une phrase|la phrase et|à ordonner|majuscule et le point/i,
      make({ draw, level }) {
        const longest = level.startsWith('CP') ? 5 : 8;
        const short = words.once(`sentences of ${longest}`, () =>
          words.sentences.filter((text) => {
            const count = text.split(' ').length;
            return count >= 3 && count <= longest && /^\p{Lu}[^,;:«]*\.$/u.test(text);
          }),
        );
        const chosen = draw.some(short, 3);
        const mixed = (text: string) =>
          draw.until(
            () => draw.shuffled(text.slice(0, -1).split(' ')),
            (all) => all.join(' ') !== text.slice(0, -1),
          );
        return {
          consigne: 'Remets les mots en ordre pour écrire une phrase.',
          sujet: [
            ['items', chosen.map((text) => mixed(text).join(' / '))],
            ['lignes', 3],
          ],
          corrige: [['items', chosen]],
        };
      },
    },
    { when: /^les (mots|noms|outils|objets|parties) d|vocabulaire|termes/i, make: (task) => definitions(words, task) },
  ];
};

/** The same the other way round: what is described is to be named. */
export function naming(words: Words, { draw, lesson, level }: Task): Draft | undefined {
  if (level.startsWith('CP')) return undefined;
  const chosen = draw.some(words.about(lesson.title), 4);
  if (chosen.length < 3) return undefined;
  const given = sorted(chosen.map(({ word }) => word));
  const rows = (shown: (word: string) => string) => [
    ['Définition', 'Mot'],
    ...chosen.map(({ word, definitions: [meaning] }) => [meaning!, shown(word)]),
  ];
  return {
    consigne: 'Écris le mot qui convient.',
    sujet: [
      ['p', given.join(' ; ')],
      ['table', rows(() => '')],
    ],
    corrige: [['table', rows((word) => word)]],
  };
}

/** Words of the lesson's subject, to be linked with what they mean. */
export function definitions(words: Words, { draw, lesson, level }: Task): Draft | undefined {
  if (level.startsWith('CP')) return undefined;
  const chosen = draw.some(words.about(lesson.title), 4);
  if (chosen.length < 3) return undefined;
  const meanings = draw.shuffled(chosen);
  const letterOf = (entry: Entry) => String.fromCharCode(97 + meanings.indexOf(entry));
  return {
    consigne: 'Relie chaque mot à sa définition.',
    sujet: [
      [
        'appar',
        Object.fromEntries(chosen.map(({ word }, index) => [String(index + 1), word])),
        Object.fromEntries(meanings.map((entry) => [letterOf(entry), entry.definitions[0]!])),
      ],
    ],
    corrige: [['items', chosen.map((entry, index) => `${index + 1} – ${letterOf(entry)} (${entry.word})`)]],
  };
}
