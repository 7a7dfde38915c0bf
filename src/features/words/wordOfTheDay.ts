import type { Day } from '../../core/clock';
import { daysBetween } from '../../core/days';

/** The same for every teacher; `stride` days apart in the list, so that neighbours in it are not neighbours in time. */
export function wordOfTheDay(words: readonly string[], today: Day, stride: number): string | undefined {
  const place = (daysBetween('2026-01-01', today) * stride) % words.length;
  return words.at(place);
}
