import { frenchNumber, groupThousands } from '../../src/core/numbers';
import type { Level } from '../../src/core/levels';
import { valueAt } from '../../src/core/valueAt';
import type { Task } from './exercise';

/** `12 500,5`, with blanks that never end a line. */
export const written = (value: number): string => groupThousands(frenchNumber(Number(value.toFixed(4))));

const digitWords = { deux: 99, trois: 999, quatre: 9999, cinq: 99_999 } satisfies Readonly<Record<string, number>>;
/** The highest number that pupils know, from these weeks on. */
const byWeek = {
  CP1: [
    [1, 2],
    [5, 3],
    [6, 4],
    [7, 5],
    [9, 6],
    [11, 7],
    [13, 8],
    [14, 9],
    [16, 10],
    [19, 12],
    [20, 14],
    [21, 16],
    [22, 18],
    [23, 20],
  ],
  CP2: [
    [1, 20],
    [4, 29],
    [5, 39],
    [6, 49],
    [8, 59],
    [10, 69],
    [14, 79],
    [15, 89],
    [16, 99],
    [19, 100],
  ],
  CE1: [
    [1, 100],
    [4, 199],
    [5, 399],
    [6, 599],
    [7, 799],
    [8, 999],
    [19, 1000],
  ],
  CE2: [
    [1, 1000],
    [3, 1999],
    [4, 5999],
    [5, 9999],
    [19, 10_000],
    [20, 99_999],
  ],
  CM1: [
    [1, 99_999],
    [2, 999_999],
  ],
  CM2: [[1, 999_999]],
} satisfies Readonly<Record<string, readonly (readonly [week: number, highest: number])[]>>;
export const highestKnown = (level: Level, week: number): number =>
  valueAt(byWeek, level)?.findLast(([from]) => week >= from)?.[1] ?? 100;
/** Zero is learnt after the first numbers. */
const weekOfZero = 8;

export interface Numbers {
  readonly least: number;
  readonly highest: number;
  /** Ten where only whole tens are known. */
  readonly step: number;
  /** Those that the lesson is named after. */
  readonly named: readonly number[];
}

/** The numbers that a lesson is about: what its title says, else what the week of the year allows. */
export function numbersOf({ level, lesson }: Task): Numbers {
  const title = lesson.title.replace(/(?<=\d)\s(?=\d{3})/g, '');
  const zero = level === 'CP1' && lesson.week < weekOfZero ? 1 : 0;
  const [, single] = /^le nombre (\d+)/i.exec(title) ?? [];
  if (single && Number(single) >= 100)
    return { least: Number(single) * 0.8, highest: Number(single), step: 1, named: [Number(single)] };
  const [, from, between, to] = /nombres? (?:de )?(\d+) (à|et) (\d+)/.exec(title) ?? [];
  if (from && to && between === 'à') return { least: Number(from), highest: Number(to), step: 1, named: [] };
  if (/milliards?/i.test(title)) return { least: 1_000_000_000, highest: 3_999_999_999, step: 1, named: [] };
  if (/million/i.test(title)) return { least: 1_000_000, highest: 99_999_999, step: 1, named: [] };
  const [, limit] = /jusqu'à (\d+)/.exec(title) ?? [];
  // « par un nombre à deux chiffres » tells of one of the two only
  const digits = valueAt(digitWords, /(?<!par un nombre )à (deux|trois|quatre|cinq) chiffres/.exec(title)?.[1] ?? '');
  const highest = limit ? Number(limit) : (digits ?? highestKnown(level, lesson.week));
  const named = [from ?? single, to].flatMap((number) => (number ? [Number(number)] : []));
  const step = title.startsWith('Les dizaines') ? 10 : 1;
  return { least: highest < 30 ? zero : Math.ceil(highest / 10), highest, step, named };
}
