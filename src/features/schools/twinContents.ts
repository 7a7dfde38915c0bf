import type { App } from '../../app';
import { notedIn } from '../../classWork';
import { counted } from '../../core/numbers';
import { pupilCountOf, type ClassEntry } from './classEntries';
import { twinsAmong, twinsOf } from './twinClasses';

/** What tells a class from another one of its name: `22 élèves, 7 notes`; and how much would be missed with it. */
export async function describeClass(
  app: App,
  entry: ClassEntry,
): Promise<{ readonly contents: string; readonly weight: number }> {
  const { staying, passing } = await notedIn(app, entry);
  const noted = [...staying, ...passing];
  return {
    contents: [counted(pupilCountOf(entry), 'élève'), ...(noted.length > 0 ? noted : ['rien de noté'])].join(', '),
    weight: staying.length > 0 ? 2 : pupilCountOf(entry) + passing.length > 0 ? 1 : 0,
  };
}

/** The classes, each twin with what is in it. */
export async function withContents(app: App, entries: readonly ClassEntry[]): Promise<readonly ClassEntry[]> {
  // together: on a silent network each waits for a moment
  const described = new Map(
    await Promise.all(twinsAmong(entries).map(async (entry) => [entry, await describeClass(app, entry)] as const)),
  );
  return entries.map((entry) => {
    const own = described.get(entry);
    if (!own) return entry;
    const isMain = twinsOf(entry, entries).some((twin) => described.get(twin)!.weight < own.weight);
    return { ...entry, contents: own.contents, isMain };
  });
}
