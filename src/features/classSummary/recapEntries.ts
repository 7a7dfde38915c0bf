import { listIn, readJsonMap, textOf } from '../../data/json';
import { setAsideDamaged } from '../../data/keptObject';
import type { Preferences } from '../../platform/platform';

/** The songs and the poems learnt in a class: six texts each, some of them empty. */
export interface RecapEntries {
  readonly songs: readonly string[];
  readonly poems: readonly string[];
}

export const recapEntriesKey = (classId: string): string => `tableau_recap_saisies_${classId}`;

/** Always six, without the blanks around them. */
export const normaliseRecapEntries = (texts: readonly string[]): string[] =>
  Array.from({ length: 6 }, (_, index) => texts[index]?.trim() ?? '');

const readRecapEntryList = (value: unknown): string[] =>
  normaliseRecapEntries(listIn(value).map((entry) => textOf(entry) ?? ''));

export function loadRecapEntries(preferences: Preferences, classId: string): RecapEntries {
  const stored = readJsonMap(preferences.getText(recapEntriesKey(classId)));
  return { songs: readRecapEntryList(stored?.['chants']), poems: readRecapEntryList(stored?.['poesies']) };
}

/** Whether the phone has taken them. A text that could not be read is set aside before anything is written over it. */
export async function saveRecapEntries(
  preferences: Preferences,
  classId: string,
  { songs, poems }: RecapEntries,
): Promise<boolean> {
  const key = recapEntriesKey(classId);
  const aside = setAsideDamaged(preferences, key);
  if (aside && !(await aside)) return false;
  return preferences.setText(key, JSON.stringify({ chants: songs, poesies: poems }));
}
