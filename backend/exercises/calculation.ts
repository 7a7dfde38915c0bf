import type { Draft, Rule, Task } from './exercise';
import { numbersOf, written } from './numbers';

type Sign = '+' | '−' | '×' | '÷';
interface Operation {
  readonly text: string;
  readonly result: string;
}

/** The four operations, with the numbers that the lesson is about. */
export const calculationRules: readonly Rule[] = [
  { when: /addition|\bsomme\b|opérations|calcul/i, make: (task) => calculations(task, '+') },
  { when: /soustra|signe moins|opérations|preuve/i, make: (task) => calculations(task, '−') },
  { when: /multipli|tables? de|produit|opérations/i, make: (task) => calculations(task, '×') },
  { when: /divis|partage|quotient|opérations/i, make: (task) => calculations(task, '÷') },
];

const known: Readonly<Record<Sign, RegExp>> = { '+': /./, '−': /^(?!CP1)/, '×': /^C[EM]/, '÷': /^(CE2|CM)/ };

function calculations(task: Task, sign: Sign): Draft | undefined {
  const { level, lesson, draw } = task;
  // « Les quatre opérations » come before a small class has learnt them all
  const several = /opérations/i.test(lesson.title);
  if (several ? !known[sign].test(level) : /fraction|durée|heure|distance/i.test(lesson.title)) return undefined;
  const operations = draw.several(level.startsWith('CP') ? 4 : 3, () => operation(task, sign));
  const posed = !level.startsWith('CP1') && !/table|calculer vite|de tête|en ligne/i.test(lesson.title);
  return {
    consigne: posed ? 'Pose et effectue ces opérations.' : 'Calcule.',
    sujet: [['operations', operations.map(({ text }) => `${text} =`)]],
    corrige: [['items', operations.map(({ text, result }) => `${text} = ${result}`)]],
  };
}

function operation(task: Task, sign: Sign): Operation {
  const { draw, lesson, level } = task;
  const { title } = lesson;
  const decimals = /décima/i.test(title) ? 10 : 1;
  const highest = Math.min(numbersOf(task).highest, decimals > 1 ? 5000 : 999_999);
  const both = (a: number, b: number, result: number, rest = 0): Operation => ({
    text: `${written(a)} ${sign} ${written(b)}`,
    result: written(result) + (rest ? `, reste ${written(rest)}` : ''),
  });
  const carried = (a: number, b: number) =>
    [1, 10, 100, 1000].some((unit) =>
      sign === '+'
        ? (Math.floor(a / unit) % 10) + (Math.floor(b / unit) % 10) > 9
        : Math.floor(a / unit) % 10 < Math.floor(b / unit) % 10,
    );
  const asWanted = ([a, b]: readonly [number, number]) => {
    if (/sans retenue/i.test(title)) return !carried(a, b);
    return !/avec retenue/i.test(title) || carried(a, b);
  };
  if (sign === '+' || sign === '−') {
    const least = Math.max(1, Math.floor(highest / 20));
    const [a, b] = draw.until(() => {
      const one = draw.number(least, Math.max(least, highest - least));
      return [one, draw.number(least, sign === '+' ? Math.max(least, highest - one) : one)] as const;
    }, asWanted);
    return both(a / decimals, b / decimals, (sign === '+' ? a + b : a - b) / decimals);
  }
  const factors = /par (10, 100 et 1\s?000|10 et par 100|10\b)/i.test(title)
    ? [10, 100, 1000].slice(0, level === 'CE1' ? 1 : 3)
    : tablesIn(title);
  const digits = /deux chiffres/i.test(title)
    ? 99
    : /trois chiffres/i.test(title)
      ? 999
      : level.startsWith('CM')
        ? 99
        : 9;
  const b = factors.length > 0 ? draw.one(factors) : draw.number(Math.max(2, Math.floor(digits / 10)), digits);
  const times = /table/i.test(title) ? 10 : Math.max(9, Math.floor(Math.min(highest, 99_999) / Math.max(b, 10)));
  const a = draw.number(2, times);
  if (sign === '×') return both(a / decimals, b, (a * b) / decimals);
  const rest = /reste/i.test(title) ? draw.number(1, b - 1) : 0;
  return both(a * b + rest, b, a, rest);
}

/** « Les tables de 2 à 5 », « La table de multiplication par 5 », « Les tables de 6 et de 7 ». */
export function tablesIn(title: string): number[] {
  const [named = ''] = /tables? (de|par) .*/i.exec(title) ?? [];
  const numbers = named.match(/\d+/g)?.map(Number) ?? [];
  const [first = 0, last = 0] = numbers;
  return named.includes(' à ') ? Array.from({ length: last - first + 1 }, (_, index) => first + index) : numbers;
}
