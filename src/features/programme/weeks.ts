import { searchFor } from '../../core/searchText';
import { twoDigits } from '../../core/days';
import { normaliseLabelKey } from '../../core/labels';
import { counted } from '../../core/numbers';
import { parseLessonContent, type LessonContent } from './lessonContent';
import type { LevelProgramme, ProgrammeEntry } from './programme';

export interface WeekEntry extends ProgrammeEntry, LessonContent {}
export interface WeekGroup {
  /** `Semaine 03` */
  readonly label: string;
  readonly number: number;
  readonly entries: readonly WeekEntry[];
  /** The programme names the week, and says nothing of it. */
  readonly missing: boolean;
}

/** 0 where the label has no number. */
export const weekNumberOf = (label: string): number => Number(label.replace(/\D/g, ''));

/** `Semaine 03` */
export const weekLabel = (week: number): string => `Semaine ${twoDigits(week)}`;

/** The last week of a level; 1 where no week has a number. */
export const maxProgrammeWeek = ({ entries }: LevelProgramme): number =>
  Math.max(1, ...entries.map(({ semaine }) => weekNumberOf(semaine)));

/** The weeks in their order, those without content among them. */
export function groupEntriesByWeek({ entries, missingWeeks }: LevelProgramme): readonly WeekGroup[] {
  const known = [...new Set(entries.map(({ semaine }) => semaine))].map((label) => ({
    label,
    number: weekNumberOf(label),
    entries: entries
      .filter(({ semaine }) => semaine === label)
      .map((entry) => ({ ...entry, ...parseLessonContent(entry.contenu) })),
    missing: false,
  }));
  const numbers = new Set(known.map(({ number }) => number));
  const missing = missingWeeks
    .map((label) => ({ label, number: weekNumberOf(label), entries: [], missing: true }))
    .filter(({ number }) => !numbers.has(number));
  return [...known, ...missing].sort((one, other) => one.number - other.number);
}

export interface ProgrammeSearch {
  /** Words of a lesson or discipline, or a week: `semaine 3`, `S03`, `3`. */
  readonly text: string;
  readonly discipline?: string | undefined;
}
export const isSearching = ({ text, discipline }: ProgrammeSearch): boolean =>
  text.trim() !== '' || discipline !== undefined;

/** What a search leaves of the weeks: only what it found. */
export function filteredWeeks(weeks: readonly WeekGroup[], search: ProgrammeSearch): readonly WeekGroup[] {
  if (!isSearching(search)) return weeks;
  const words = normaliseLabelKey(search.text);
  const week = /^(?:s|sem|semaine)?\s*0*(\d{1,2})$/.exec(words)?.[1];
  const discipline = search.discipline && normaliseLabelKey(search.discipline);
  const isText = searchFor(search.text);
  const isFound = (entry: WeekEntry) =>
    (!discipline || normaliseLabelKey(entry.discipline) === discipline) &&
    (week !== undefined || isText(`${entry.discipline} ${entry.contenu}`));
  return weeks
    .filter(({ number }) => week === undefined || number === Number(week))
    .map((found) => ({ ...found, entries: found.entries.filter(isFound) }))
    .filter(({ entries }) => entries.length > 0);
}

/** Each discipline once, as it is first written. */
export function disciplineFilterOptions({ entries }: LevelProgramme): readonly string[] {
  const found = new Map<string, string>();
  for (const { discipline } of entries) {
    const key = normaliseLabelKey(discipline);
    if (!found.has(key)) found.set(key, discipline.trim());
  }
  return [...found.values()];
}

/** `FRANÇAIS` gives `Français`; short names such as `EDHC` stay. */
export function disciplineDisplayLabel(discipline: string): string {
  const label = discipline.trim();
  return label.length > 4 && label === label.toUpperCase() ? label[0] + label.slice(1).toLowerCase() : label;
}

/** `Semaines 03, 07 et 12 : contenu non fourni dans le document officiel.` */
export function missingWeeksNotice(labels: readonly string[]): string {
  const names = labels.map((label) => (weekNumberOf(label) ? twoDigits(weekNumberOf(label)) : label));
  const weeks =
    names.length === 1 ? `Semaine ${names[0]}` : `Semaines ${names.slice(0, -1).join(', ')} et ${names.at(-1)}`;
  return `${weeks} : contenu non fourni dans le document officiel.`;
}

/** `2 séances`; a text that is no number stays. */
export function sessionCountLabel(sessions: string | null): string | undefined {
  const text = sessions?.trim();
  if (!text || !/^\d+$/.test(text)) return text || undefined;
  return counted(Number(text), 'séance');
}
