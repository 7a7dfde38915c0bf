import { removeAccents } from '../../core/searchText';
import { parseClockMinutes } from './lineEntry';
import { isSection, type TimetableActivity, type TimetableLine } from './timetable';

/** A label as its words are looked for: each letter without its accent, so that its length stays. */
export const foldLabel = (text: string): string => removeAccents(text.toLowerCase()).replaceAll('œ', 'o');

export const isRecreation = (section: string): boolean => foldLabel(section).includes('recreation');

export interface Span {
  readonly start: string;
  readonly minutes: number;
  readonly end: string;
}

const isActivity = (line: TimetableLine): line is TimetableActivity => !isSection(line);

/** The time of a recreation lies between the activities around it. */
export function recreationSpan(lines: readonly TimetableLine[], index: number): Span | undefined {
  const line = lines[index];
  if (!line || !isSection(line) || !isRecreation(line.section)) return undefined;
  const start = lines.slice(0, index).findLast(isActivity)?.fin;
  const end = lines.slice(index + 1).find(isActivity)?.debut;
  const [from, to] = [parseClockMinutes(start ?? ''), parseClockMinutes(end ?? '')];
  if (from === undefined || to === undefined || from >= to) return undefined;
  return { start: start!, minutes: to - from, end: end! };
}
