import { sumOf } from '../../src/core/numbers';
import type { Draw } from './draw';
import type { Draft, Task } from './exercise';
import { figure, type Rows } from './squaredFigure';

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
const sales = (draw: Draw) =>
  draw.until(
    () => days.map(() => draw.number(1, highest)),
    (counts) => new Set(counts).size > 3 && counts.filter((count) => count === Math.max(...counts)).length === 1,
  );

export function chartRead({ draw, turn }: Task): Draft | undefined {
  if (turn > 1) return undefined;
  const counts = sales(draw);
  const asked = draw.number(0, days.length - 1);
  const sum = sumOf(counts);
  const most = counts.indexOf(Math.max(...counts));
  return {
    consigne: 'Ce diagramme montre les poules vendues au marché, du lundi au vendredi. Réponds aux questions.',
    sujet: [
      figure(chart(counts), 'diagramme en bâtons'),
      [
        'questions',
        [
          `Combien de poules sont vendues ${days[asked]} ?`,
          'Quel jour vend-on le plus de poules ?',
          'Combien de poules sont vendues en tout ?',
        ],
      ],
      ['lignes', 3],
    ],
    corrige: [['items', [String(counts[asked]), days[most]!, `${counts.join(' + ')} = ${sum}`]]],
  };
}

export function chartDrawn({ draw, turn }: Task): Draft | undefined {
  if (turn > 1) return undefined;
  const counts = sales(draw);
  return {
    consigne: 'Construis le diagramme en bâtons de ce tableau.',
    sujet: [
      [
        'table',
        [
          ['Jour', ...days],
          ['Poules vendues', ...counts.map(String)],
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
