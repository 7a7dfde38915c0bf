import { withDe } from '../../src/core/frenchWords';
import { sumOf } from '../../src/core/numbers';
import type { Draft, Rule, Task } from './exercise';
import { clockTime, duration } from './journeys';

/** Tables to find something in. */
export const tableRules: readonly Rule[] = [
  { when: /tableau simple|double entrée/i, make: read },
  { when: /tableau d'horaires/i, make: timetable },
];

const tables = [
  ['Fruits vendus', ['Mangues', 'Oranges', 'Papayes'], ['lundi', 'mardi', 'mercredi']],
  ['Élèves présents', ['Filles', 'Garçons'], ['CP1', 'CP2', 'CE1', 'CE2']],
  ['Buts marqués', ['Les Lions', 'Les Aigles', 'Les Tigres'], ['match 1', 'match 2', 'match 3']],
  ['Arbres plantés', ['Manguiers', 'Palmiers'], ['lundi', 'mardi', 'jeudi', 'vendredi']],
] as const;

/** One number to find, one to compare, one row to add up. */
function read({ draw, turn, level }: Task): Draft | undefined {
  const known = tables[turn];
  if (!known) return undefined;
  const [title, rows, columns] = known;
  const most = title === 'Buts marqués' ? 5 : level === 'CP2' ? 20 : 30;
  const counts = draw.until(
    () => rows.map(() => columns.map(() => draw.number(title === 'Buts marqués' ? 0 : 5, most))),
    (all) => all.every((row) => row.filter((count) => count === Math.max(...row)).length === 1),
  );
  const [row, column, other] = [
    draw.number(0, rows.length - 1),
    draw.number(0, columns.length - 1),
    draw.number(0, rows.length - 1),
  ];
  const best = counts[other]!.indexOf(Math.max(...counts[other]!));
  return {
    consigne: 'Lis le tableau et réponds.',
    sujet: [
      ['table', [[title, ...columns], ...rows.map((name, place) => [name, ...counts[place]!.map(String)])]],
      [
        'questions',
        [
          `Quel nombre lis-tu pour « ${rows[row]} » et « ${columns[column]} » ?`,
          `Sur la ligne « ${rows[other]} », où est le plus grand nombre ?`,
          `Quel est le total de la ligne « ${rows[row]} » ?`,
        ],
      ],
      ['lignes', 3],
    ],
    corrige: [
      [
        'items',
        [
          String(counts[row]![column]),
          `dans la colonne « ${columns[best]} »`,
          `${counts[row]!.join(' + ')} = ${sumOf(counts[row]!)}`,
        ],
      ],
    ],
  };
}

const towns = ['Abidjan', 'Toumodi', 'Yamoussoukro', 'Bouaké'];

function timetable({ draw, turn }: Task): Draft | undefined {
  if (turn > 1) return undefined;
  const lasts = [5 * draw.number(30, 36), 5 * draw.number(8, 11), 5 * draw.number(16, 22)];
  const times = (start: number) => lasts.reduce((all, minutes) => [...all, all.at(-1)! + minutes], [start]);
  const [first, second] = [times(6 * 60 + 5 * draw.number(1, 9)), times(9 * 60 + 5 * draw.number(1, 9))];
  const [from, to] = draw.one([
    [0, 2],
    [1, 3],
    [0, 3],
  ] as const);
  const took = first[to]! - first[from]!;
  return {
    consigne: "Lis l'horaire des cars et réponds.",
    sujet: [
      [
        'table',
        [
          ['Ville', 'Premier car', 'Deuxième car'],
          ...towns.map((town, place) => [town, clockTime(first[place]!), clockTime(second[place]!)]),
        ],
      ],
      [
        'questions',
        [
          `À quelle heure le deuxième car passe-t-il à ${towns[2]} ?`,
          `Combien de temps le premier car met-il ${withDe(towns[from]!)} à ${towns[to]} ?`,
          `Quel car arrive à ${towns[3]} avant midi ?`,
        ],
      ],
      ['lignes', 3],
    ],
    corrige: [
      [
        'items',
        [clockTime(second[2]!), `${duration(took)}`, first[3]! < 12 * 60 ? 'le premier car' : 'aucun des deux'],
      ],
    ],
  };
}
