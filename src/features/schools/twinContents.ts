import type { App } from '../../app';
import { counted } from '../../core/numbers';
import { daysWithCall } from '../../data/attendanceRegister';
import { markedAlone } from '../../data/mainStore/deletedElsewhere';
import { countMarks } from '../../data/mainStore/reading';
import { kindergartenRecords, remediationRecords } from '../../data/moduleRecords/moduleRecords';
import { loadRegister } from '../../data/registerStore';
import { pupilCountOf, type ClassEntry } from './classEntries';
import { twinsAmong, twinsOf } from './twinClasses';

/** What the phone knows to be noted in a class: the marks, unless they were never received, and the days of call. */
export async function notedIn(app: App, { record, schoolYear }: ClassEntry) {
  const { classroom_id } = record;
  const store = await app.api.getMainStore();
  const kept = await loadRegister(app.platform.texts, classroom_id, await app.identity.getDeviceId());
  return {
    marks: store && (await countMarks(store, classroom_id, schoolYear)),
    calls: kept.state === 'valide' ? daysWithCall(kept.register).size : 0,
  };
}
export const callsText = (calls: number): string => counted(calls, "jour d'appel", "jours d'appel");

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
    const { marks, calls } = await notedIn(app, entry);
    const noted = marks === undefined ? 'notes non chargées' : marks === 0 ? 'sans notes' : counted(marks, 'note');
    const parts = [counted(pupilCountOf(entry), 'élève'), noted, calls > 0 && callsText(calls)];
    described.set(entry, {
      contents: parts.filter(Boolean).join(', '),
      weight: marks !== 0 ? 2 : pupilCountOf(entry) + calls > 0 ? 1 : 0,
    });
  }
  return entries.map((entry) => {
    const own = described.get(entry);
    if (!own) return entry;
    const isMain = twinsOf(entry, entries).some((twin) => described.get(twin)!.weight < own.weight);
    return { ...entry, contents: own.contents, ...(isMain && { isMain }) };
  });
}
