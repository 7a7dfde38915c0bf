import { primaryLevels, type Level, type PrimaryLevel } from '../../src/core/levels';
import type { Lesson } from '../sheets/lessons';
import { Draw } from './draw';
import { highestKnown, written } from './numbers';

type Since = readonly [PrimaryLevel, week: number];
/** One sum with its answer; `highest` is the highest number that the class knows. */
type Make = (draw: Draw, highest: number) => string;

const added = (a: number, b: number) => `${written(a)} + ${written(b)} = ${written(a + b)}`;
const taken = (a: number, b: number) => `${written(a)} − ${written(b)} = ${written(a - b)}`;
const multiplied = (a: number, b: number) => `${written(a)} × ${written(b)} = ${written(a * b)}`;
const divided = (a: number, b: number) => `${written(a * b)} : ${written(b)} = ${written(a)}`;
/** Beyond a hundred nobody counts as fast. */
const tensOf = (highest: number) => Math.min(10, Math.floor(highest / 10));
const tables =
  (least: number, most: number): Make =>
  (draw) =>
    multiplied(draw.number(2, 10), draw.number(least, most));

const colours = [
  ...["de l'herbe : vert", 'du charbon : noir', 'du lait : blanc', 'de la tomate mûre : rouge', 'du ciel : bleu'],
  ...['de la banane mûre : jaune', 'de la nuit : noir', 'du soleil : jaune', 'des feuilles : vert', 'du sang : rouge'],
];
const places = [
  'le toit, sur ou sous la classe : sur',
  'le sol, en haut ou en bas : en bas',
  'les pieds, sur ou sous la table : sous',
];
const counted = [
  ["d'yeux as-tu", 2],
  ['de mains as-tu', 2],
  ['de bouches as-tu', 1],
  ['de nez as-tu', 1],
  ['de têtes as-tu', 1],
  ["d'oreilles as-tu", 2],
  ['de pieds as-tu', 2],
  ['de roues a une moto', 2],
  ['de pattes a une poule', 2],
  ['de roues a un tricycle', 3],
  ['de pattes a une chèvre', 4],
  ['de roues a une voiture', 4],
  ['de doigts a une main', 5],
] as const;

/** What is worked out in the head, from the week after it was learnt until the class has something better to do. */
const kinds: readonly (readonly [since: Since, until: Since, make: Make])[] = [
  [['CP1', 1], ['CP1', 5], (draw) => `la couleur ${draw.one(colours)}`],
  [['CP1', 2], ['CP1', 5], (draw) => draw.one(places)],
  [
    ['CP1', 4],
    ['CP1', 11],
    (draw, highest) => `combien ${draw.one(counted.filter(([, count]) => count <= highest)).join(' : ')}`,
  ],
  [
    ['CP1', 5],
    ['CP2', 4],
    (draw, highest) => {
      const number = draw.number(Math.max(1, highest - 6), highest - 1);
      return `juste après ${number} : ${number + 1}`;
    },
  ],
  [
    ['CP1', 6],
    ['CP1', 16],
    (draw, highest) => {
      const number = draw.number(2, highest);
      return `juste avant ${number} : ${number - 1}`;
    },
  ],
  [
    ['CP1', 10],
    ['CP2', 1],
    (draw, highest) => {
      const sum = draw.number(3, Math.min(10, highest));
      const one = draw.number(1, sum - 1);
      return added(one, sum - one);
    },
  ],
  [
    ['CP1', 15],
    ['CP2', 1],
    (draw, highest) => {
      const whole = draw.number(3, Math.min(10, highest));
      return taken(whole, draw.number(1, whole - 1));
    },
  ],
  [
    ['CP1', 17],
    ['CP2', 13],
    (draw) => {
      const part = draw.number(1, 9);
      return `de ${part} à 10 : ${10 - part}`;
    },
  ],
  [['CP1', 19], ['CP2', 4], (draw, highest) => added(10, draw.number(1, Math.min(10, highest - 10)))],
  [
    ['CP1', 26],
    ['CP2', 17],
    (draw) => {
      const one = draw.number(11, 17);
      return added(one, draw.number(1, 19 - one));
    },
  ],
  [
    ['CP1', 27],
    ['CP2', 17],
    (draw) => {
      const whole = draw.number(12, 19);
      return taken(whole, draw.number(1, whole - 10));
    },
  ],
  [
    ['CP1', 28],
    ['CE1', 14],
    (draw, highest) => {
      const number = draw.number(2, highest > 20 ? 10 : 5);
      return `le double de ${number} : ${2 * number}`;
    },
  ],
  [
    ['CP1', 29],
    ['CP2', 21],
    (draw) => {
      const start = 2 * draw.number(0, 7);
      return `${start}, ${start + 2}, ${start + 4}, puis ${start + 6}`;
    },
  ],
  [
    ['CP2', 3],
    ['CE1', 8],
    (draw, highest) => {
      const tens = draw.number(3, tensOf(highest));
      const one = draw.number(1, tens - 1);
      return draw.one([added, (a: number, b: number) => taken(a + b, b)])(10 * one, 10 * (tens - one));
    },
  ],
  [
    ['CP2', 7],
    ['CE1', 8],
    (draw, highest) => {
      const [tens, units] = [draw.number(2, tensOf(highest) - 1), draw.number(1, 7)];
      return added(10 * tens + units, draw.number(1, 9 - units));
    },
  ],
  [['CP2', 7], ['CE1', 14], (draw, highest) => added(draw.number(11, Math.min(highest, 99) - 10), 10)],
  [
    ['CP2', 9],
    ['CE1', 8],
    (draw, highest) => {
      const [tens, units] = [draw.number(2, tensOf(highest) - 1), draw.number(2, 9)];
      return taken(10 * tens + units, draw.number(1, units));
    },
  ],
  [['CP2', 17], ['CE1', 20], (draw) => added(draw.number(5, 9), draw.number(4, 9))],
  [['CP2', 21], ['CE1', 14], tables(2, 2)],
  [
    ['CP2', 22],
    ['CE1', 8],
    (draw) => {
      const start = 5 * draw.number(1, 14);
      return `${start}, ${start + 5}, ${start + 10}, puis ${start + 15}`;
    },
  ],
  [['CP2', 23], ['CE1', 15], tables(5, 5)],
  [
    ['CP2', 26],
    ['CE2', 15],
    (draw) => {
      const half = draw.number(2, 10);
      return `la moitié de ${2 * half} : ${half}`;
    },
  ],
  [
    ['CE1', 2],
    ['CE2', 11],
    (draw) => {
      const units = draw.number(4, 9);
      return added(10 * draw.number(2, 8) + units, draw.number(11 - units, 9));
    },
  ],
  [
    ['CE1', 6],
    ['CE2', 7],
    (draw) => {
      const hundreds = draw.number(1, 3);
      return added(100 * hundreds, 100 * draw.number(1, 5 - hundreds));
    },
  ],
  [
    ['CE1', 8],
    ['CE2', 11],
    (draw) => {
      const tens = draw.number(1, 6);
      return added(100 * draw.number(1, 8) + 10 * tens, 10 * draw.number(1, 9 - tens));
    },
  ],
  [['CE1', 14], ['CE1', 15], tables(2, 3)],
  [['CE1', 15], ['CE1', 20], tables(2, 5)],
  [['CE1', 16], ['CE2', 11], (draw) => multiplied(draw.number(11, 99), 10)],
  [
    ['CE1', 19],
    ['CE2', 11],
    (draw) => {
      const part = 100 * draw.number(1, 9);
      return `de ${part} à ${written(1000)} : ${1000 - part}`;
    },
  ],
  [['CE1', 20], ['CE1', 21], tables(3, 7)],
  [['CE1', 21], ['CM2', 33], tables(3, 9)],
  [['CE1', 26], ['CE2', 16], (draw) => divided(draw.number(2, 10), draw.one([2, 5]))],
  [
    ['CE1', 27],
    ['CM1', 6],
    (draw) => {
      const number = draw.number(2, 12);
      return `le triple de ${number} : ${3 * number}`;
    },
  ],
  [
    ['CE2', 5],
    ['CM1', 3],
    (draw) => {
      const thousands = draw.number(1, 7);
      return added(1000 * thousands, 500 * draw.number(1, 2 * (9 - thousands)));
    },
  ],
  [['CE2', 11], ['CM1', 21], (draw) => multiplied(draw.number(3, 48), draw.one([10, 100]))],
  [['CE2', 16], ['CM2', 33], (draw) => divided(draw.number(3, 9), draw.number(3, 9))],
  [['CE2', 22], ['CM1', 23], (draw) => divided(draw.number(12, 90), draw.one([10, 100]))],
  [
    ['CE2', 26],
    ['CM1', 29],
    (draw) => {
      const quarter = draw.number(2, 12);
      return `le quart de ${4 * quarter} : ${quarter}`;
    },
  ],
  [['CM1', 2], ['CM2', 4], (draw) => added(5000 * draw.number(3, 12), 5000 * draw.number(2, 7))],
  [['CM1', 6], ['CM2', 33], (draw) => multiplied(10 * draw.number(2, 9), 10 * draw.number(2, 9))],
  [['CM1', 19], ['CM2', 15], (draw) => added(draw.number(2, 19) + 0.5, draw.number(2, 9) + draw.one([0.5, 0.2, 0.3]))],
  [['CM1', 20], ['CM2', 15], (draw) => taken(draw.number(4, 20), draw.one([0.5, 1.5, 2.5]))],
  [['CM1', 21], ['CM2', 33], (draw) => multiplied(draw.number(1, 40) + draw.number(1, 9) / 10, draw.one([10, 100]))],
  [
    ['CM1', 23],
    ['CM2', 33],
    (draw) => {
      const tenths = draw.number(12, 99);
      return `${tenths} : 10 = ${written(tenths / 10)}`;
    },
  ],
  [
    ['CM1', 29],
    ['CM2', 33],
    (draw) => {
      const quarter = draw.number(2, 12);
      return `les trois quarts de ${4 * quarter} : ${3 * quarter}`;
    },
  ],
  [['CM2', 4], ['CM2', 33], (draw) => multiplied(2 * draw.number(3, 15), 0.5)],
  [
    ['CM2', 15],
    ['CM2', 33],
    (draw) => {
      const [percent, part] = draw.one([
        [10, 10],
        [50, 2],
        [25, 4],
      ] as const);
      const result = draw.number(2, 12) * 10;
      return `${percent} % de ${written(result * part)} : ${result}`;
    },
  ],
  [
    ['CM2', 17],
    ['CM2', 33],
    (draw) => {
      const [hours, minutes] = [draw.number(1, 3), 5 * draw.number(1, 11)];
      return `${hours} h ${minutes} min en minutes : ${60 * hours + minutes}`;
    },
  ],
  [
    ['CM2', 19],
    ['CM2', 33],
    (draw) => {
      const [speed, hours] = [10 * draw.number(4, 9), draw.number(2, 5)];
      return `en ${hours} h, à ${speed} km/h : ${speed * hours} km`;
    },
  ],
];

const count = 5;

/** With which a lesson of mathematics begins: on what earlier weeks have taught, other ones in each session. */
export function mentalSums(
  level: Level,
  { id, week }: Pick<Lesson, 'id' | 'week'>,
  session: number,
): readonly string[] {
  const place = (among: Level, at: number) => 100 * primaryLevels.indexOf(among as PrimaryLevel) + at;
  const now = place(level, week);
  const known = kinds.filter(([since, until]) => place(...since) < now && now <= place(...until));
  const makes = (known.length > 0 ? known : kinds.slice(0, 1)).map(([, , make]) => make);
  const highest = highestKnown(level, week - 1);
  const draw = new Draw(`${id} de tête`);
  const sums = new Set<string>();
  let next: Make[] = [];
  for (let trial = 0; sums.size < count * session && trial < 40 * session; trial++) {
    if (next.length === 0) next = draw.shuffled(makes);
    sums.add(next.pop()!(draw, highest));
  }
  return [...sums].slice(-count);
}

/** The same, two of them with a wrong result and the right one beside it: the class says which. */
export function judgedSums(level: Level, lesson: Pick<Lesson, 'id' | 'week'>, session: number): readonly string[] {
  const wrong = new Draw(`${lesson.id} ${session} faux`).some([...Array(count).keys()], 2);
  return mentalSums(level, lesson, session).map((sum, place) => {
    // `12` in `3 × 4 = 12`, `2 800`, `en bas`, `300 km`
    const [, asked, right] = /^(.* (?:=|:|puis) )([^=:]+)$/.exec(sum)!;
    return wrong.includes(place) ? `${asked}${mistaken(right!, asked!)} (faux : ${right})` : sum;
  });
}

/** Each word beside the one that it is taken for. */
const words = ['vert', 'rouge', 'noir', 'blanc', 'jaune', 'bleu', 'sur', 'sous', 'en haut', 'en bas'];

/** Another word, or a number beside it that the question doesn't hold: what a pupil may well have found. */
const mistaken = (right: string, asked: string): string =>
  words[words.indexOf(right) ^ 1] ??
  right.replace(/^[\d\s,]*\d/, (digits) => {
    const value = Number(digits.replace(/\s/g, '').replace(',', '.'));
    let unit = Number.isInteger(value) ? 1 : 0.1;
    while (value > Math.max(20, 10 * unit) && value % (10 * unit) === 0) unit *= 10;
    const less = written(value - unit);
    return value > unit && !asked.split(/,? /).includes(less) ? less : written(value + unit);
  });
