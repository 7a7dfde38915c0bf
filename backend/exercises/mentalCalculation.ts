import type { Draft, Rule, Task } from './exercise';
import { filled, solved } from './filled';
import { numbersOf, written } from './numbers';

/** Lessons on how to calculate, beyond setting out an operation. */
export const mentalRules: readonly Rule[] = [
  { when: /addition répétée|sens de la multiplication/i, make: repeatedSum },
  { when: /à trous/i, make: missingNumber },
  { when: /somme de trois|calcul d'une somme|groupant/i, make: threeNumbers },
  { when: /estimer le résultat/i, make: estimated },
  { when: /parenthèses/i, make: brackets },
  { when: /calculer une moyenne/i, make: average },
  { when: /vérifier une division/i, make: verified },
];

function repeatedSum({ draw }: Task): Draft {
  const sums = draw.several(4, () => [draw.number(2, 5), draw.one([2, 3, 4, 5, 10])] as const);
  return filled(
    'Écris la multiplication, puis le résultat.',
    sums.map(([times, number]) => [
      `${Array.from({ length: times }, () => number).join(' + ')} =`,
      `${times} × ${number} = ${times * number}`,
    ]),
  );
}

function missingNumber(task: Task): Draft {
  const { draw } = task;
  const { highest } = numbersOf(task);
  const sums = draw.several(4, () => {
    const whole = draw.number(5, highest);
    return [draw.number(1, whole - 1), whole] as const;
  });
  return {
    consigne: 'Écris le nombre qui manque.',
    sujet: [['items', sums.map(([part, whole]) => `${part} + …… = ${whole}`)]],
    corrige: [['items', sums.map(([part, whole]) => `${part} + ${whole - part} = ${whole}`)]],
  };
}

/** Two of the three make a round number, but for the smallest, who only add one after the other. */
function threeNumbers(task: Task): Draft {
  const { draw, level } = task;
  const { highest } = numbersOf(task);
  const round = highest > 1000 ? 100 : 10;
  const sums = draw.several(4, () => {
    if (level.startsWith('CP')) {
      const most = Math.floor(highest / 3);
      return [draw.number(1, most), draw.number(1, most), draw.number(1, most)] as const;
    }
    const first = draw.number(round + 1, 4 * round);
    return [first, draw.number(round, 5 * round), (9 * round - first) % round || round] as const;
  });
  return filled(
    level === 'CP2'
      ? 'Pose en colonne et calcule.'
      : level === 'CP1'
        ? 'Calcule.'
        : 'Calcule vite : groupe les nombres qui vont bien ensemble.',
    sums.map(([one, two, three]) => [`${one} + ${two} + ${three} =`, written(one + two + three)]),
  );
}

function estimated({ draw }: Task): Draft {
  const near = (hundreds: number) => 100 * hundreds + draw.one([-12, -8, -3, 4, 7, 11]);
  const sums = draw.several(4, () => [draw.number(2, 5), draw.number(1, 4)] as const);
  const shown = sums.map(([one, other]) => [near(one), near(other), 100 * (one + other)] as const);
  return filled(
    'Arrondis chaque nombre à la centaine, puis donne le résultat approché.',
    shown.map(([one, other, sum]) => [`${one} + ${other}, c'est environ`, String(sum)]),
  );
}

function brackets({ draw }: Task): Draft {
  const calculations = draw.several(4, () => {
    const [a, b, c] = [draw.number(12, 40), draw.number(2, 9), draw.number(2, 9)];
    return draw.one([
      [`(${a} + ${b}) × ${c} =`, (a + b) * c],
      [`(${a} − ${b}) × ${c} =`, (a - b) * c],
      [`${a * 2} − (${b} + ${c}) =`, a * 2 - (b + c)],
      [`${c} × (${a} + ${b}) =`, c * (a + b)],
    ] as const);
  });
  return filled(
    'Calcule. Commence par ce qui est entre parenthèses.',
    calculations.map(([text, result]) => [text, written(result)]),
  );
}

function average({ draw }: Task): Draft {
  const [name, pronoun] = draw.one([
    ['Awa', 'elle'],
    ['Koffi', 'il'],
    ['Mariam', 'elle'],
    ['Yao', 'il'],
  ] as const);
  const marks = draw.until(
    () => draw.several(draw.number(3, 4), () => draw.number(7, 18)),
    (all) => all.reduce((sum, mark) => sum + mark, 0) % all.length === 0,
  );
  const total = marks.reduce((sum, mark) => sum + mark, 0);
  const list = `${marks.slice(0, -1).join(', ')} et ${marks.at(-1)}`;
  return solved(
    `${name} a obtenu ces notes sur 20 : ${list}. Quelle moyenne a-t-${pronoun} ?`,
    `${marks.join(' + ')} = ${total} ; ${total} : ${marks.length} = ${written(total / marks.length)}. ${name} a ${written(total / marks.length)} de moyenne.`,
  );
}

function verified({ draw }: Task): Draft {
  const divisions = draw.several(3, () => [draw.number(3, 9), draw.number(24, 320)] as const);
  return {
    consigne: 'Pose et effectue ces divisions, puis vérifie par une multiplication.',
    sujet: [['operations', divisions.map(([by, result]) => `${written(by * result)} : ${by} =`)]],
    corrige: [
      [
        'items',
        divisions.map(
          ([by, result]) =>
            `${written(by * result)} : ${by} = ${result}, car ${result} × ${by} = ${written(by * result)}`,
        ),
      ],
    ],
  };
}
