import { removeAccents } from '../../core/searchText';
import { parseClockMinutes } from './clockTexts';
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

/** The time of a recreation lies between the activities around it, unless it has a shorter one of its own. */
export function recreationSpan(lines: readonly TimetableLine[], index: number): Span | undefined {
  const line = lines[index];
  if (!line || !isSection(line) || !isRecreation(line.section)) return undefined;
  const around = [lines.slice(0, index).findLast(isActivity)?.fin, lines.slice(index + 1).find(isActivity)?.debut];
  const own = spanOf(line.debut, line.fin);
  const [first, last] = around.map((time) => parseClockMinutes(time ?? ''));
  const [from, to] = [own?.start, own?.end].map((time) => parseClockMinutes(time ?? ''));
  return own && (first ?? from!) <= from! && to! <= (last ?? to!) ? own : spanOf(...around);
}

function spanOf(start = '', end = ''): Span | undefined {
  const [from, to] = [parseClockMinutes(start), parseClockMinutes(end)];
  return from === undefined || to === undefined || from >= to ? undefined : { start, minutes: to - from, end };
}

/** The same day, in which no recreation grows when a line beside it is taken out. */
export const withRecreationTimes = (lines: readonly TimetableLine[]): readonly TimetableLine[] =>
  lines.map((line, index) => {
    const span = recreationSpan(lines, index);
    return span ? { ...line, debut: span.start, fin: span.end } : line;
  });
