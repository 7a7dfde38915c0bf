import { plainWords } from '../../core/labels';
import { counted } from '../../core/numbers';
import type { ApiClient } from '../../data/client/apiClient';
import { countMarks } from '../../data/mainStore/reading';
import { classDisplayName, pupilCountOf, type ClassEntry } from './classEntries';

const nameOf = (entry: ClassEntry): string =>
  [entry.schoolName, classDisplayName(entry), entry.schoolYear].map(plainWords).join('|');

/** The classes of which their school has another one of that name and year. */
export function twinsAmong(entries: readonly ClassEntry[]): readonly ClassEntry[] {
  const names = entries.map(nameOf);
  return entries.filter((_, index) => names.indexOf(names[index]!) !== names.lastIndexOf(names[index]!));
}

/** Each of those with what is in it; the same list where there are none. */
export async function withContents(client: ApiClient, entries: readonly ClassEntry[]): Promise<readonly ClassEntry[]> {
  const twins = twinsAmong(entries);
  const store = twins.length > 0 ? await client.getMainStore() : undefined;
  if (!store) return entries;
  const described = new Map<ClassEntry, ClassEntry>();
  for (const entry of twins) {
    const marks = await countMarks(store, entry.record.classroom_id, entry.schoolYear);
    const noted = marks === undefined ? 'notes non chargées' : marks === 0 ? 'sans notes' : counted(marks, 'note');
    described.set(entry, { ...entry, contents: `${counted(pupilCountOf(entry), 'élève')}, ${noted}` });
  }
  return entries.map((entry) => described.get(entry) ?? entry);
}
