import { isJsonMap } from './json';

/** `08H00`, `8:00`: times stay as they were written. */
export interface TimetableActivity {
  readonly debut: string;
  readonly fin: string;
  readonly activite: string;
  /** 0 where it is not told. */
  readonly duree_min: number;
  readonly note?: string;
}
/** A heading between activities, such as a break. */
export interface TimetableSection {
  readonly section: string;
  /** Those of a recreation, once a line of its day was taken out: until then the activities around it tell. */
  readonly debut?: string;
  readonly fin?: string;
}
export type TimetableLine = TimetableActivity | TimetableSection;
export const isSection = (line: TimetableLine): line is TimetableSection => 'section' in line;

/** What happens in a class of one level on each class day. */
export interface Timetable {
  readonly niveau: string;
  /** The part of the year that it is for; nothing for the whole year. */
  readonly variante: string | null;
  readonly methode: string | null;
  /** By day: `LUNDI`. */
  readonly jours: Readonly<Record<string, readonly TimetableLine[]>>;
}

/** Reads a timetable wherever it comes from; nothing where a line is none. */
export function readTimetable(value: unknown): Timetable | undefined {
  if (!isJsonMap(value) || typeof value['niveau'] !== 'string' || !isJsonMap(value['jours'])) return undefined;
  const days = Object.entries(value['jours']).map(
    ([day, lines]) => [day, Array.isArray(lines) ? lines.map(readLine) : [undefined]] as const,
  );
  const isWhole = (day: (typeof days)[number]): day is [string, TimetableLine[]] => !day[1].includes(undefined);
  if (!days.every(isWhole)) return undefined;
  const { niveau, variante, methode } = value;
  return { niveau, variante: textOrNull(variante), methode: textOrNull(methode), jours: Object.fromEntries(days) };
}
const textOrNull = (value: unknown): string | null => (typeof value === 'string' ? value : null);

function readLine(line: unknown): TimetableLine | undefined {
  if (!isJsonMap(line)) return undefined;
  const { debut, fin, activite, duree_min, note } = line;
  if ('section' in line) {
    const section = textOrNull(line['section']) ?? '';
    return typeof debut === 'string' && typeof fin === 'string' ? { section, debut, fin } : { section };
  }
  if (typeof debut !== 'string' || typeof fin !== 'string' || typeof activite !== 'string') return undefined;
  const duration = typeof duree_min === 'number' && Number.isInteger(duree_min) ? duree_min : 0;
  return { debut, fin, activite, duree_min: duration, ...(typeof note === 'string' && { note }) };
}
