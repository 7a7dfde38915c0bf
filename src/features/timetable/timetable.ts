import type { Day } from '../../core/clock';
import { weekday } from '../../core/days';
import { isKindergartenLevel } from '../../core/levels';
import { isJsonMap } from '../../data/json';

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

/** Of several timetables, the one whose weeks hold this one: « Semaines 9 - 32 ». */
export function timetableOfWeek(timetables: readonly Timetable[], week: number | undefined): Timetable | undefined {
  if (timetables.length === 1) return timetables[0];
  return timetables.find(({ variante }) => {
    const [, first, last] = /(?<!\d)(\d+)\s*-\s*(\d+)/.exec(variante ?? '') ?? [];
    return week !== undefined && Number(first) <= week && week <= Number(last);
  });
}

export const classDayKeys = ['LUNDI', 'MARDI', 'JEUDI', 'VENDREDI'] as const;
export type ClassDayKey = (typeof classDayKeys)[number];
const weekdayOfKey: Readonly<Record<ClassDayKey, number>> = { LUNDI: 1, MARDI: 2, JEUDI: 4, VENDREDI: 5 };

/** `JEUDI`; nothing for a day without classes. */
export const weekdayToDayKey = (day: Day): ClassDayKey | undefined =>
  classDayKeys.find((key) => weekdayOfKey[key] === weekday(day));

/** The number of days from a day to a class day of the same week. */
export const daysToClassDay = (from: Day, key: ClassDayKey): number => weekdayOfKey[key] - weekday(from);

/** The activities of a day in their order, without headings and empty lines. */
export const activitiesOn = ({ jours }: Timetable, day: Day): readonly TimetableActivity[] =>
  (jours[weekdayToDayKey(day) ?? ''] ?? []).filter(
    (line): line is TimetableActivity => !isSection(line) && line.activite.trim() !== '',
  );

const kindergartenSession = /^(Français|Mathématiques|AEM|AEC|EDHC|EPS)(?![\p{L}\p{N}_])/u;

/** In the kindergarten the day is also made of welcomes, stories and rest: they are no sessions. */
export const classSessions = (activities: readonly TimetableActivity[], level: string | undefined) =>
  isKindergartenLevel(level)
    ? activities.filter(({ activite }) => kindergartenSession.test(activite.trim()))
    : activities;

/** What the remediation module alone makes sheets for. In CP1 and CP2 it is called support. */
export const isRemediation = (activity: string): boolean => /rem[ée]diation|soutien/i.test(activity);

/** `08H30` gives 510. What follows the time does not matter; nothing where there is none. */
export function minutesOf(time: string): number | undefined {
  const [, hours, minutes] = /^(\d{1,2})\s*[hH:]\s*(\d{2})/.exec(time.trim()) ?? [];
  return hours === undefined ? undefined : Number(hours) * 60 + Number(minutes);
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
