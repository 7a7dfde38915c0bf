/*
 * Finds classes that are there more than once by comparing one key, built from the plain school
 * name, the class name and the year.
 */
import { plainWords } from '../../core/labels';
import { classNameOf } from '../../data/sameClass';
import { classDisplayName, type ClassEntry } from './classEntries';

const nameOf = (entry: ClassEntry): string =>
  [plainWords(entry.schoolName), classNameOf(classDisplayName(entry)), entry.schoolYear].join('|');

/** Other classes of the same school, name and year. */
export const twinsOf = (entry: ClassEntry, entries: readonly ClassEntry[]): readonly ClassEntry[] =>
  entries.filter((other) => other.record.classroom_id !== entry.record.classroom_id && nameOf(other) === nameOf(entry));

/** The classes that have a twin. */
export function twinsAmong(entries: readonly ClassEntry[]): readonly ClassEntry[] {
  const names = entries.map(nameOf);
  // A key whose first and last positions differ occurs at least twice; all its classes are kept,
  // in their order.
  return entries.filter((_, index) => names.indexOf(names[index]!) !== names.lastIndexOf(names[index]!));
}
