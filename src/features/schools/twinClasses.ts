import type { App } from '../../app';
import { passOn } from '../../classWork';
import { plainWords } from '../../core/labels';
import { alreadyThere } from '../../data/samePupils';
import { classDisplayName, type ClassEntry } from './classEntries';

const nameOf = (entry: ClassEntry): string =>
  [entry.schoolName, classDisplayName(entry), entry.schoolYear].map(plainWords).join('|');

/** Other classes of the same school, name and year. */
export const twinsOf = (entry: ClassEntry, entries: readonly ClassEntry[]): readonly ClassEntry[] =>
  entries.filter((other) => other.record.classroom_id !== entry.record.classroom_id && nameOf(other) === nameOf(entry));

/** The classes that have a twin. */
export function twinsAmong(entries: readonly ClassEntry[]): readonly ClassEntry[] {
  const names = entries.map(nameOf);
  return entries.filter((_, index) => names.indexOf(names[index]!) !== names.lastIndexOf(names[index]!));
}

/** What only this phone has noted in a class that goes passes to the pupils of the same name; answers what takes it back. */
export async function passToTwin(app: App, gone: ClassEntry, twin: ClassEntry): Promise<() => Promise<void>> {
  const pupils = gone.record.eleves;
  const pairs = alreadyThere(pupils, twin.record.eleves).flatMap((same, index) =>
    same && twin.record.eleves.includes(same) ? [[pupils[index]!.student_id, same.student_id] as const] : [],
  );
  return passOn(app, gone, twin, new Map(pairs));
}
