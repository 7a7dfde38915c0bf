import { frenchNumber, groupThousands } from '../../src/core/numbers';
import type { Task } from './exercise';

/** `12 500,5`, with blanks that never end a line. */
export const written = (value: number): string => groupThousands(frenchNumber(Number(value.toFixed(3))));

const digitWords: Readonly<Record<string, number>> = { deux: 99, trois: 999, quatre: 9999, cinq: 99_999 };
/** The highest number that pupils know, from these weeks on. */
const byWeek: Readonly<Record<string, readonly (readonly [week: number, highest: number])[]>> = {
  CP1: [
    [1, 5],
    [9, 7],
    [13, 10],
    [19, 20],
  ],
  CP2: [
    [1, 20],
    [5, 49],
    [10, 69],
    [16, 99],
    [19, 100],
  ],
  CE1: [
    [1, 100],
    [5, 399],
    [8, 999],
    [19, 1000],
  ],
  CE2: [
    [1, 1000],
    [3, 5999],
    [5, 9999],
    [19, 99_999],
  ],
  CM1: [
    [1, 99_999],
    [2, 999_999],
  ],
  CM2: [[1, 999_999]],
};

/** The numbers that a lesson is about: what its title says, else what the week of the year allows. */
export function numbersOf({ level, lesson }: Task): { readonly least: number; readonly highest: number } {
  const title = lesson.title.replace(/(?<=\d)\s(?=\d{3})/g, '');
  const [, from, to] = /nombres? (?:de )?(\d+) (?:à|et) (\d+)/.exec(title) ?? [];
  if (from && to) return { least: title.includes(' et ') ? 0 : Number(from), highest: Number(to) };
  const [, limit] = /jusqu'à (\d+)/.exec(title) ?? [];
  const digits = digitWords[/à (deux|trois|quatre|cinq) chiffres/.exec(title)?.[1] ?? ''];
  const known = byWeek[level]?.findLast(([week]) => lesson.week >= week)?.[1] ?? 100;
  const highest = limit ? Number(limit) : (digits ?? known);
  return { least: highest < 30 ? 0 : Math.floor(highest / 10), highest };
}
