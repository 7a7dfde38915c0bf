import type { App } from '../../app';
import { notedIn } from '../../classWork';
import { counted } from '../../core/numbers';
import { markedAlone } from '../../data/mainStore/deletedElsewhere';
import { kindergartenRecords, remediationRecords } from '../../data/moduleRecords/moduleRecords';
import { pupilCountOf, type ClassEntry } from './classEntries';
import { twinsAmong, twinsOf } from './twinClasses';

/**
 * Of pupils who went from a class, each with the one of that name who stays, those who may be that one: others, for whom work
 * was noted that the one who stays doesn't have, are namesakes who have left.
 */
export async function withoutOwnWork(
  app: App,
  classId: string,
  pairs: ReadonlyMap<string, string>,
): Promise<ReadonlyMap<string, string>> {
  if (pairs.size === 0) return pairs;
  const store = await app.api.getMainStore();
  const assessed = new Set(store && (await markedAlone(store, pairs)));
  for (const module of [kindergartenRecords, remediationRecords]) {
    const records = await app.service(module).openIfUsed();
    for (const id of pairs.keys())
      if ((await records?.listClassRecords(classId, undefined, id))?.length) assessed.add(id);
  }
  return new Map([...pairs].filter(([id]) => !assessed.has(id)));
}

/** The classes, each twin with what is in it. */
export async function withContents(app: App, entries: readonly ClassEntry[]): Promise<readonly ClassEntry[]> {
  const described = new Map<ClassEntry, { readonly contents: string; readonly weight: number }>();
  for (const entry of twinsAmong(entries)) {
    const { staying, passing } = await notedIn(app, entry);
    const noted = [...staying, ...passing];
    described.set(entry, {
      contents: [counted(pupilCountOf(entry), 'élève'), ...(noted.length > 0 ? noted : ['rien de noté'])].join(', '),
      weight: staying.length > 0 ? 2 : pupilCountOf(entry) + passing.length > 0 ? 1 : 0,
    });
  }
  return entries.map((entry) => {
    const own = described.get(entry);
    if (!own) return entry;
    const isMain = twinsOf(entry, entries).some((twin) => described.get(twin)!.weight < own.weight);
    return { ...entry, contents: own.contents, ...(isMain && { isMain }) };
  });
}
