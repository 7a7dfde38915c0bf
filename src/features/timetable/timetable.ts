import type { App } from '../../app';
import type { Day } from '../../core/clock';
import { weekday } from '../../core/days';
import type { Level } from '../../core/levels';
import { isJsonMap, readJsonMap } from '../../data/json';
import { referenceDocuments } from '../programme';

/** `08H00`, `8:00`: times stay as they were written. */
export interface TimetableActivity {
  readonly debut: string;
  readonly fin: string;
  readonly activite: string;
}
/** What happens in a class of one level on each class day. */
export interface Timetable {
  readonly niveau: string;
  /** The part of the year that it is for; nothing for the whole year. */
  readonly variante: string | null;
  /** By day (`LUNDI`); headings between activities are lines with a `section`. */
  readonly jours: Readonly<Record<string, readonly (TimetableActivity | { readonly section: string })[]>>;
}

const dayKeys: Readonly<Record<number, string>> = { 1: 'LUNDI', 2: 'MARDI', 4: 'JEUDI', 5: 'VENDREDI' };
/** `JEUDI`; nothing for a day without classes. */
export const classDayKey = (day: Day): string | undefined => dayKeys[weekday(day)];

/** The activities of a day in their order, without headings and empty lines. */
export const activitiesOn = ({ jours }: Timetable, day: Day): readonly TimetableActivity[] =>
  (jours[classDayKey(day) ?? ''] ?? []).filter(
    (line): line is TimetableActivity => !('section' in line) && line.activite.trim() !== '',
  );

/** `08H30` gives 510. What follows the time does not matter; nothing where there is none. */
export function minutesOf(time: string): number | undefined {
  const [, hours, minutes] = /^(\d{1,2})\s*[hH:]\s*(\d{2})/.exec(time.trim()) ?? [];
  return hours === undefined ? undefined : Number(hours) * 60 + Number(minutes);
}

/** The timetables of the levels: `app.service(timetables)`. A teacher's own version wins over the official one. */
export const timetables = (app: App) => ({
  /** `several`: the level has one for each part of the year, and nothing tells which is in force. */
  async ofLevel(level: Level): Promise<Timetable | 'several' | undefined> {
    const official = await app.service(referenceDocuments).read('emploi_du_temps');
    const grids = official.filter(isTimetable).filter(({ niveau }) => niveau === level);
    const only = grids[0];
    if (!only || grids.length > 1) return only && 'several';
    const own = readJsonMap(app.platform.preferences.getText(`edt_perso_${level}_${only.variante ?? 'unique'}`));
    return isTimetable(own) ? own : only;
  },
});

const isTimetable = (value: unknown): value is Timetable => {
  if (!isJsonMap(value) || typeof value['niveau'] !== 'string' || !isJsonMap(value['jours'])) return false;
  return Object.values(value['jours']).every((lines) => Array.isArray(lines) && lines.every(isLine));
};
const isLine = (line: unknown): boolean =>
  isJsonMap(line) &&
  ('section' in line || ['debut', 'fin', 'activite'].every((member) => typeof line[member] === 'string'));
