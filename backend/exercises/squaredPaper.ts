import { squares } from '../../src/core/squares';
import { Draw } from './draw';
import type { Block, Draft, Rule, Task } from './exercise';

/** What is drawn and found on squared paper: the sheet to print has it. */
export const squaredRules: readonly Rule[] = [
  { when: /reproduire une figure/i, make: copied },
  { when: /chemin fléché|suivre et décrire un trajet|plan du quartier/i, make: path },
  { when: /repérer une case|quadrillage codé/i, make: located },
  { when: /repérer une case|quadrillage codé/i, make: blackened },
  { when: /symétri/i, make: mirrored },
  { when: /agrandir/i, make: enlarged },
  { when: /avec des carreaux|aire d'une surface/i, make: covered },
  { when: /patron/i, make: nets },
  { when: /diagramme en bâtons/i, make: chartRead },
  { when: /diagramme en bâtons/i, make: chartDrawn },
];

type Rows = readonly string[];
const figure = (rows: Rows, name = 'figure sur quadrillage'): Block => ['figure', squares(name, rows)];
const blackIn = (rows: Rows): number => rows.join('').replaceAll(/[^#]/g, '').length;
const emptied = (rows: Rows): Rows => rows.map((row) => row.replaceAll('#', '.'));
/** One beside the other, with room between them; the lower ones end sooner. */
const beside = (...figures: readonly Rows[]): Rows =>
  Array.from({ length: Math.max(...figures.map(({ length }) => length)) }, (_, place) =>
    figures.map((rows) => rows[place] ?? ' '.repeat(rows[0]!.length)).join('  '),
  );

const pictures: readonly Rows[] = [
  ['..#..', '.###.', '#####', '.#.#.', '.###.'],
  ['..#..', '..#..', '#####', '..#..', '..#..'],
  ['#....', '##...', '###..', '####.', '#####'],
  ['..#..', '..##.', '..#..', '#####', '.###.'],
  ['#...#', '##.##', '#####', '##.##', '#...#'],
  ['###..', '#.#..', '#####', '....#', '....#'],
];
const pictureOf = ({ lesson, turn }: Task): Rows | undefined => new Draw(lesson.id).shuffled(pictures)[turn];

function copied(task: Task): Draft | undefined {
  const picture = task.turn < 4 ? pictureOf(task) : undefined;
  return (
    picture && {
      consigne: 'Reproduis la figure dans le quadrillage vide.',
      sujet: [figure(beside(picture, emptied(picture)))],
      corrige: [['p', `Les ${blackIn(picture)} carreaux noirs sont aux mêmes places dans les deux quadrillages.`]],
    }
  );
}

/** Each row is known up to the axis. */
const halves: readonly Rows[] = [
  ['##..', '###.', '.###', '..##', '.###', '##..'],
  ['...#', '..##', '.###', '####', '...#', '...#'],
  ['.###', '..##', '.###', '####', '####', '.###'],
  ['...#', '..##', '..##', '.###', '#.##', '#..#'],
  ['####', '#...', '#.##', '#.##', '#...', '####'],
];
const turned = (row: string) => Array.from(row).toReversed().join('');
/** The axis is longer than the figure, or nobody would see it in a black one. */
const folded = (half: Rows, other: (row: string) => string): Rows => {
  const blank = half[0]!.replaceAll(/./g, ' ');
  return [`${blank}|${blank}`, ...half.map((row) => `${row}|${other(row)}`), `${blank}|${blank}`];
};

function mirrored({ lesson, turn }: Task): Draft | undefined {
  const half = turn < 3 ? new Draw(lesson.id).shuffled(halves)[turn] : undefined;
  if (!half) return undefined;
  return {
    consigne: "Le trait épais est l'axe de symétrie. Noircis les carreaux qui manquent.",
    sujet: [figure(folded(half, (row) => row.replaceAll('#', '.')))],
    corrige: [
      ['p', `On noircit ${blackIn(half)} carreaux ; chacun est aussi loin de l'axe que son symétrique.`],
      figure(folded(half, turned)),
    ],
  };
}

const simple: readonly Rows[] = [
  ['#..', '#..', '###'],
  ['###', '.#.', '.#.'],
  ['##.', '.##', '.#.'],
  ['#.#', '###', '#.#'],
];
const doubled = (rows: Rows): Rows => rows.flatMap((row) => Array(2).fill(row.replaceAll(/./g, '$&$&')) as string[]);

/** Twice as long and twice as wide, or the other way round. */
function enlarged({ lesson, turn }: Task): Draft | undefined {
  const small = turn < 3 ? new Draw(lesson.id).shuffled(simple)[turn] : undefined;
  if (!small) return undefined;
  const large = doubled(small);
  const [given, wanted] = turn === 1 ? [large, small] : [small, large];
  return {
    consigne:
      turn === 1
        ? 'Réduis la figure : chaque longueur devient 2 fois plus petite.'
        : 'Agrandis la figure : chaque longueur devient 2 fois plus grande.',
    sujet: [figure(beside(given, emptied(wanted)))],
    corrige: [
      ['p', `La figure donnée a ${blackIn(given)} carreaux noirs, la nouvelle en a ${blackIn(wanted)}.`],
      figure(wanted),
    ],
  };
}

/** Named by letters that stand above them. */
const lettered = (figures: readonly Rows[]): Rows =>
  beside(...figures.map((rows, place) => [letter(place).padEnd(rows[0]!.length), ...rows]));
const letter = (place: number) => String.fromCodePoint(65 + place);

function covered({ lesson, turn }: Task): Draft | undefined {
  if (turn > 1) return undefined;
  const chosen = new Draw(lesson.id).shuffled(pictures).slice(3 * turn, 3 * turn + 3);
  const counts = chosen.map(blackIn);
  const most = counts.indexOf(Math.max(...counts));
  return {
    consigne: "Compte les carreaux noirs : quelle est l'aire de chaque figure ? Laquelle est la plus grande ?",
    sujet: [figure(lettered(chosen)), ['lignes', 2]],
    corrige: [
      [
        'p',
        `${counts.map((count, place) => `${letter(place)} : ${count} carreaux`).join(' ; ')}. ${
          counts.filter((count) => count === counts[most]).length > 1
            ? 'Deux figures ont la plus grande aire.'
            : `La figure ${letter(most)} est la plus grande.`
        }`,
      ],
    ],
  };
}

const cubes: readonly Rows[] = [
  ['.#..', '####', '.#..'],
  ['#...', '####', '...#'],
  ['.#..', '####', '..#.'],
  ['##..', '.##.', '..##'],
];
const noCubes: readonly Rows[] = [
  ['###', '###'],
  ['##..', '####'],
  ['####', '.#..'],
  ['##.', '##.', '.##'],
];

/** As paper: nothing is left around it. */
const cutOut = (rows: Rows): Rows => rows.map((row) => row.replaceAll('.', ' ').replaceAll('#', '.'));

/** Some can be folded to a cube. */
function nets({ lesson, draw, turn }: Task): Draft | undefined {
  if (turn > 1) return undefined;
  const order = new Draw(lesson.id);
  const [right, wrong] = [cubes, noCubes].map((all) => order.shuffled(all).slice(2 * turn, 2 * turn + 2));
  const shown = draw.shuffled([...right!, ...wrong!]);
  return {
    consigne: 'Avec quelles figures peut-on faire un cube en pliant ? Écris « oui » ou « non ».',
    sujet: [figure(lettered(shown.map(cutOut))), ['items', shown.map((_, place) => `${letter(place)} : ……`)]],
    corrige: [
      ['p', shown.map((net, place) => `${letter(place)} : ${right!.includes(net) ? 'oui' : 'non'}`).join(' ; ')],
    ],
  };
}

const signs = ['●', '▲', '■', '+'];
const size = 5;
/** Columns have letters, rows have numbers. */
const named = (signAt: (column: number, row: number) => string): Rows => [
  ` ${Array.from({ length: size }, (_, column) => letter(column)).join('')}`,
  ...Array.from(
    { length: size },
    (_, row) => `${row + 1}${Array.from({ length: size }, (_, column) => signAt(column, row)).join('')}`,
  ),
];
const places = (draw: Draw, count: number) =>
  draw.several(count, () => [draw.number(0, size - 1), draw.number(0, size - 1)] as const);
const nameOf = ([column, row]: readonly [number, number]) => `${letter(column)}${row + 1}`;

function located({ draw, turn }: Task): Draft | undefined {
  if (turn > 1) return undefined;
  const found = places(draw, signs.length);
  return {
    consigne: 'Écris la lettre et le nombre de la case où est chaque signe.',
    sujet: [
      figure(named((column, row) => signs[found.findIndex(([x, y]) => x === column && y === row)] ?? '.')),
      ['items', signs.map((sign) => `${sign} : ……`)],
    ],
    corrige: [['p', signs.map((sign, place) => `${sign} : ${nameOf(found[place]!)}`).join(' ; ')]],
  };
}

function blackened({ draw, turn }: Task): Draft | undefined {
  if (turn > 1) return undefined;
  const found = places(draw, 4);
  return {
    consigne: 'Noircis ces cases du quadrillage.',
    sujet: [['p', found.map(nameOf).join(' ; ')], figure(named(() => '.'))],
    corrige: [
      ['p', `Les cases ${found.map(nameOf).join(' ; ')} sont noires, et elles seules.`],
      figure(named((column, row) => (found.some(([x, y]) => x === column && y === row) ? '#' : '.'))),
    ],
  };
}

const steps = { '→': [1, 0], '↓': [0, 1], '←': [-1, 0], '↑': [0, -1] } as const;

/** From the dot, an arrow a square; the path never leaves the paper nor crosses itself. */
function path({ draw, turn, level }: Task): Draft | undefined {
  if (turn > 2) return undefined;
  const length = level === 'CP1' ? 4 : 7;
  const walk = draw.until(
    () => {
      const arrows = Array.from({ length }, () => draw.one(Object.keys(steps) as (keyof typeof steps)[]));
      const way: (readonly [number, number])[] = [[draw.number(0, size - 1), draw.number(0, size - 1)]];
      for (const arrow of arrows) way.push([way.at(-1)![0] + steps[arrow][0], way.at(-1)![1] + steps[arrow][1]]);
      return { arrows, way };
    },
    ({ way }) =>
      way.every(([x, y]) => x >= 0 && y >= 0 && x < size && y < size) && new Set(way.map(String)).size === way.length,
  );
  const [start, end] = [walk.way[0]!, walk.way.at(-1)!];
  const drawn = (signAt: (x: number, y: number) => string) =>
    Array.from({ length: size }, (_, y) => Array.from({ length: size }, (_, x) => signAt(x, y)).join(''));
  const dotted = (x: number, y: number) => (x === start[0] && y === start[1] ? '●' : '.');
  return {
    consigne: "Pars du rond et suis les flèches, une case à la fois. Noircis la case d'arrivée.",
    sujet: [['p', walk.arrows.join(' ')], figure(drawn(dotted))],
    corrige: [
      ['p', `On arrive dans la ligne ${end[1] + 1}, à la case ${end[0] + 1} en partant de la gauche.`],
      figure(drawn((x, y) => (x === end[0] && y === end[1] ? '#' : dotted(x, y)))),
    ],
  };
}

const days = ['lundi', 'mardi', 'mercredi', 'jeudi', 'vendredi'];
const highest = 8;
/** A bar above each day, with room between them. */
const chart = (counts: readonly number[]): Rows => [
  ...Array.from(
    { length: highest },
    (_, row) => `${highest - row}${counts.map((count) => `.${count >= highest - row ? '#' : '.'}`).join('')}.`,
  ),
  ` ${days.map((day) => ` ${day[0]!.toUpperCase()}`).join('')} `,
];
const absences = (draw: Draw) =>
  draw.until(
    () => days.map(() => draw.number(1, highest)),
    (counts) => new Set(counts).size > 3 && counts.filter((count) => count === Math.max(...counts)).length === 1,
  );

function chartRead({ draw, turn }: Task): Draft | undefined {
  if (turn > 1) return undefined;
  const counts = absences(draw);
  const asked = draw.number(0, days.length - 1);
  const sum = counts.reduce((all, count) => all + count, 0);
  const most = counts.indexOf(Math.max(...counts));
  return {
    consigne: 'Ce diagramme montre les élèves absents, du lundi au vendredi. Réponds aux questions.',
    sujet: [
      figure(chart(counts), 'diagramme en bâtons'),
      [
        'questions',
        [
          `Combien d'élèves sont absents ${days[asked]} ?`,
          "Quel jour y a-t-il le plus d'absents ?",
          "Combien d'absences compte-t-on dans la semaine ?",
        ],
      ],
      ['lignes', 3],
    ],
    corrige: [['items', [String(counts[asked]), days[most]!, `${counts.join(' + ')} = ${sum}`]]],
  };
}

function chartDrawn({ draw, turn }: Task): Draft | undefined {
  if (turn > 1) return undefined;
  const counts = absences(draw);
  return {
    consigne: 'Construis le diagramme en bâtons de ce tableau.',
    sujet: [
      [
        'table',
        [
          ['Jour', ...days],
          ['Élèves absents', ...counts.map(String)],
        ],
      ],
      figure(chart(counts.map(() => 0)), 'diagramme à construire'),
    ],
    corrige: [
      ['p', `Les bâtons ont ${counts.join(', ')} carreaux de haut.`],
      figure(chart(counts), 'diagramme en bâtons'),
    ],
  };
}
