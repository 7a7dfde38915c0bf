import type { ClassEntry } from '../../schools';
import { classDocuments } from './classDocuments';
import { present, type ClassShortcut } from './classShortcuts';
import { classTools } from './classTools';

/** All that the page of a class offers, each once. */
export function classOffers(entry: ClassEntry): readonly ClassShortcut[] {
  const rows = [...present(classTools(entry)), ...classDocuments(entry).flatMap((section) => section.rows)];
  return [...new Map(rows.map((row) => [row.title, row])).values()];
}
