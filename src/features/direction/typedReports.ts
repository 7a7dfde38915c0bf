import { readJsonMap, type JsonMap } from '../../data/json';

/** Members of a month's kept entry that hold what the director typed, and what it was begun from. */
const typed = ['local', 'local_le', 'base', 'depart', 'envoi', 'actualise_le', 'ecartees'];

/**
 * What stays of a kept entry when the role ends, were it for a moment: copies of the backend's answers go, but a report that
 * the director typed and the backend never had is nowhere else.
 */
export function typedByDirector(entry: string, text: string | undefined): string | undefined {
  if (!entry.startsWith('rapport_mensuel|')) return undefined;
  const kept: JsonMap = readJsonMap(text) ?? {};
  if (!(kept['local'] || kept['ecartees'])) return undefined;
  return JSON.stringify(Object.fromEntries(typed.flatMap((name) => (name in kept ? [[name, kept[name]]] : []))));
}
