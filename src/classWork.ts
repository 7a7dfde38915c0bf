import type { App } from './app';
import type { ClassEntry } from './data/records';

/** Whom the work that was noted for each pupil passes to, by their identifiers. */
export type Pairs = ReadonlyMap<string, string>;

/** What one feature keeps of a class. */
export interface ClassWork {
  /**
   * How a list names it: `2 jours d'appel`; nothing where nothing is noted. `onlyHere`: other phones' work is not asked for.
   */
  noted(app: App, entry: ClassEntry, onlyHere: boolean): Promise<string | undefined>;
  /**
   * Two classes become one, or two entries of a child in one class (then `from` is `to`): what was noted passes to those who
   * stay, where they have nothing of the kind. Answers what takes that back. Without it the work stays with the class, and
   * comes back with it.
   */
  passOn?(app: App, from: ClassEntry, to: ClassEntry, pairs: Pairs): Promise<(() => Promise<unknown>) | undefined>;
  /** The pupils for whom something is noted that can't pass to another entry of them. */
  bound?(app: App, entry: ClassEntry): Promise<readonly string[]>;
}

/** Whatever is kept by class or pupil has its line here: it is named before a class is deleted, and passes on by it. */
const classWork: readonly (() => Promise<ClassWork>)[] = [
  async () => (await import('./features/marks/marksOfClass')).marksOfClass,
  async () => (await import('./data/moduleRecords/recordsOfClass')).kindergartenOfClass,
  async () => (await import('./data/moduleRecords/recordsOfClass')).remediationOfClass,
  async () => (await import('./features/direction/attachmentOfClass')).attachmentOfClass,
  async () => (await import('./features/register/callsOfClass')).callsOfClass,
  async () => (await import('./features/journal/journalOfClass')).journalOfClass,
  async () => (await import('./features/classSummary/recapOfClass')).recapOfClass,
  async () => (await import('./features/handouts/handoutsOfClass')).handoutsOfClass,
  async () => (await import('./features/epsGroups/groupsOfClass')).groupsOfClass,
  async () => (await import('./features/pupils/photos/photosOfClass')).photosOfClass,
];
const everyWork = (): Promise<readonly ClassWork[]> => Promise.all(classWork.map((load) => load()));

/** What is noted in a class: what would stay with it, and what another one could take over. */
export async function notedIn(
  app: App,
  entry: ClassEntry,
  onlyHere = false,
): Promise<{ readonly staying: readonly string[]; readonly passing: readonly string[] }> {
  const all = await Promise.all(
    (await everyWork()).map(async (work) => ({
      text: await work.noted(app, entry, onlyHere),
      passes: 'passOn' in work,
    })),
  );
  const texts = (passing: boolean) => all.flatMap(({ text, passes }) => (text && passes === passing ? text : []));
  return { staying: texts(false), passing: texts(true) };
}

/** Lets all that can pass on do so; answers what takes it back. */
export async function passOn(app: App, from: ClassEntry, to: ClassEntry, pairs: Pairs): Promise<() => Promise<void>> {
  const takeBack: ((() => Promise<unknown>) | undefined)[] = [];
  for (const work of await everyWork()) takeBack.push(await work.passOn?.(app, from, to, pairs));
  return async () => {
    for (const each of takeBack) await each?.();
  };
}

/** Of the pupils of a class, those who can't be put away as the double of another. */
export async function boundPupils(app: App, entry: ClassEntry): Promise<ReadonlySet<string>> {
  const bound = new Set<string>();
  for (const work of await everyWork()) for (const pupil of (await work.bound?.(app, entry)) ?? []) bound.add(pupil);
  return bound;
}
