import { calculationRules, tablesIn } from './calculation';
import type { Draft, Rule, Task } from './exercise';
import { figureRules } from './figures';
import { measureRules } from './measures';
import { numbersOf, written } from './numbers';
import { problem } from './problems';

/** What can be asked of a mathematics lesson without a picture. */
export const mathsRules: readonly Rule[] = [
  ...calculationRules,
  ...figureRules,
  ...measureRules,
  { when: /nombres?\b(?! décim)|centaine|dizaine|million|milliard|ranger/i, make: ordered },
  { when: /nombres?\b(?! décim)|centaine|dizaine|million/i, make: neighbours },
  { when: /nombres?\b|décimaux/i, make: compared },
  { when: /compter de|\bsuite|tables? de/i, make: continued },
  { when: /doubles?\b(?! entrée)|moitié/i, make: doubles },
  { when: /pairs/i, make: evenAndOdd },
  { when: /\b(centi)?mètre|longueur|\b(kilo)?gramme|masse|litre|capacité/i, make: conversions },
  { when: /périmètre|tour du carré|clôtur/i, make: (task) => measured(task, 'périmètre') },
  { when: /l'aire du carré|unités d'aire|aire d'une surface|carreler/i, make: (task) => measured(task, 'aire') },
  { when: /fraction d'une quantité|moitié|quart|tout à partir/i, make: partOfQuantity },
  { when: /fractions? de même|comparer une fraction/i, make: comparedFractions },
  { when: /problème|opération|monnaie|achat|prix|payer|vente|bénéfice|partage/i, make: problem },
  { when: /problème|opération|monnaie|achat|prix|payer|vente|bénéfice|partage/i, make: problem },
];

const between = (task: Task, count: number): number[] => {
  const { least, highest } = numbersOf(task);
  return task.draw.several(count, () => task.draw.number(least, highest));
};
const rising = (one: number, other: number) => one - other;

function ordered(task: Task): Draft {
  const numbers = between(task, task.level === 'CP1' ? 4 : 5);
  return {
    consigne: 'Range ces nombres du plus petit au plus grand.',
    sujet: [
      ['p', numbers.map(written).join(' ; ')],
      ['lignes', 1],
    ],
    corrige: [['p', numbers.toSorted(rising).map(written).join(' < ')]],
  };
}

function neighbours(task: Task): Draft {
  const numbers = between(task, 5)
    .filter((number) => number > 0)
    .slice(0, 4);
  const rows = (shown: (number: number) => string) => [
    ['Juste avant', 'Nombre', 'Juste après'],
    ...numbers.map((number) => [shown(number - 1), written(number), shown(number + 1)]),
  ];
  return {
    consigne: 'Écris le nombre qui vient juste avant et celui qui vient juste après.',
    sujet: [['table', rows(() => '')]],
    corrige: [['table', rows(written)]],
  };
}

function compared(task: Task): Draft {
  const { draw, lesson } = task;
  const decimal = /décima/i.test(lesson.title);
  const pairs = draw.several(4, () => {
    const [one, other] = decimal ? [draw.number(10, 99) / 10, draw.number(100, 999) / 100] : between(task, 2);
    return [one!, other!] as const;
  });
  return {
    consigne: 'Complète avec <, > ou =.',
    sujet: [['items', pairs.map(([one, other]) => `${written(one)} …… ${written(other)}`)]],
    corrige: [['items', pairs.map(([one, other]) => `${written(one)} ${signOf(one - other)} ${written(other)}`)]],
  };
}
const signOf = (difference: number): string => (difference === 0 ? '=' : difference < 0 ? '<' : '>');

function continued({ draw, lesson, level }: Task): Draft {
  const words: Readonly<Record<string, number>> = { deux: 2, cinq: 5, dix: 10 };
  const [, word = ''] = /compter de (\w+)/i.exec(lesson.title) ?? [];
  const step =
    words[word] ??
    draw.one([...tablesIn(lesson.title), ...(tablesIn(lesson.title).length > 0 ? [] : [level === 'CP1' ? 2 : 5])]);
  const start = step * draw.number(0, 3);
  const numbers = Array.from({ length: 7 }, (_, index) => written(start + index * step));
  return {
    consigne: 'Continue la suite.',
    sujet: [['p', `${numbers.slice(0, 3).join(' ; ')} ; …… ; …… ; …… ; ……`]],
    corrige: [['p', numbers.join(' ; ')]],
  };
}

function doubles(task: Task): Draft {
  const { draw } = task;
  const half = Math.min(Math.floor(numbersOf(task).highest / 2), 500);
  const numbers = draw.several(4, () => draw.number(1, half));
  return {
    consigne: 'Complète.',
    sujet: [
      [
        'items',
        numbers.map((number, index) =>
          index % 2 ? `La moitié de ${written(2 * number)} est ……` : `Le double de ${written(number)} est ……`,
        ),
      ],
    ],
    corrige: [
      [
        'items',
        numbers.map((number, index) =>
          index % 2
            ? `La moitié de ${written(2 * number)} est ${written(number)}`
            : `Le double de ${written(number)} est ${written(2 * number)}`,
        ),
      ],
    ],
  };
}

function evenAndOdd(task: Task): Draft {
  const numbers = between(task, 8);
  const those = (rest: number) =>
    numbers
      .filter((number) => number % 2 === rest)
      .toSorted(rising)
      .map(written)
      .join(' ; ') || 'aucun';
  return {
    consigne: 'Classe ces nombres : les nombres pairs, puis les nombres impairs.',
    sujet: [
      ['p', numbers.map(written).join(' ; ')],
      ['lignes', 2],
    ],
    corrige: [['items', [`Pairs : ${those(0)}`, `Impairs : ${those(1)}`]]],
  };
}

const units = {
  longueur: ['km', 'hm', 'dam', 'm', 'dm', 'cm', 'mm'],
  masse: ['kg', 'hg', 'dag', 'g', 'dg', 'cg', 'mg'],
  capacité: ['kl', 'hl', 'dal', 'l', 'dl', 'cl', 'ml'],
} as const;

function conversions({ draw, lesson, level }: Task): Draft | undefined {
  if (level.startsWith('CP')) return undefined;
  const { title } = lesson;
  const names = units[/gramme|masse/i.test(title) ? 'masse' : /litre|capacité/i.test(title) ? 'capacité' : 'longueur'];
  const usual =
    level === 'CE1'
      ? names === units.longueur
        ? ['m', 'cm']
        : [names[names === units.masse ? 0 : 3], names[names === units.masse ? 3 : 5]]
      : names;
  const converted = draw.several(4, () => {
    const [from, to] = draw
      .some(usual, 2)
      .toSorted((one, other) => names.indexOf(one as never) - names.indexOf(other as never));
    const factor = 10 ** (names.indexOf(to as never) - names.indexOf(from as never));
    const value = draw.number(2, level === 'CE1' ? 9 : 45);
    return draw.one([true, false])
      ? ([`${written(value)} ${from} = `, `${written(value * factor)} ${to}`, to] as const)
      : ([`${written(value * factor)} ${to} = `, `${written(value)} ${from}`, from] as const);
  });
  return {
    consigne: 'Convertis.',
    sujet: [['items', converted.map(([given, , unit]) => `${given}…… ${unit}`)]],
    corrige: [['items', converted.map(([given, answer]) => given + answer)]],
  };
}

function measured({ draw }: Task, what: 'périmètre' | 'aire'): Draft {
  const [width, length] = [draw.number(4, 30), draw.number(31, 90)];
  const around = what === 'périmètre';
  const result = around
    ? `(${length} + ${width}) × 2 = ${written(2 * (length + width))} m`
    : `${length} × ${width} = ${written(length * width)} m²`;
  const place = draw.one(['Un jardin', 'Un terrain de jeu', 'Un champ de manioc']);
  return {
    consigne: around ? `Calcule le périmètre de ce terrain.` : `Calcule l'aire de ce terrain.`,
    sujet: [
      ['p', `${place} rectangulaire mesure ${length} m de long et ${width} m de large.`],
      ['lignes', 2],
    ],
    corrige: [['p', result]],
  };
}

function partOfQuantity({ draw, level }: Task): Draft | undefined {
  if (!/^C(E2|M)/.test(level)) return undefined;
  const parts = draw.several(3, () => {
    const below = draw.one([2, 3, 4, 5, 10]);
    return [draw.number(1, below - 1), below, below * draw.number(3, 20)] as const;
  });
  return {
    consigne: 'Calcule.',
    sujet: [['operations', parts.map(([above, below, whole]) => `${above}/${below} de ${whole} =`)]],
    corrige: [
      ['items', parts.map(([above, below, whole]) => `${above}/${below} de ${whole} = ${(whole / below) * above}`)],
    ],
  };
}

function comparedFractions({ draw, lesson }: Task): Draft {
  const below = draw.number(5, 12);
  const withUnit = /unité/i.test(lesson.title);
  const pairs = draw.several(
    4,
    () => [draw.number(1, below + 3), withUnit ? below : draw.number(1, below + 3)] as const,
  );
  const other = (above: number) => (withUnit ? '1' : `${above}/${below}`);
  return {
    consigne: 'Complète avec <, > ou =.',
    sujet: [['items', pairs.map(([one, two]) => `${one}/${below} …… ${other(two)}`)]],
    corrige: [['items', pairs.map(([one, two]) => `${one}/${below} ${signOf(one - two)} ${other(two)}`)]],
  };
}
