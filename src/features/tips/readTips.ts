/*
 * Keeps the list of read tips as JSON text in the preferences and turns it back into tips for
 * display. Loading tolerates damaged entries, saving writes the whole list, and the sorting joins
 * the ids with the entries of the tips file.
 */
import { localMomentText } from '../../core/days';
import { safeParse } from '../../core/safeParse';
import { isJsonMap } from '../../data/json';
import { replaceText } from '../../data/keptObject';
import type { Preferences } from '../../platform/platform';
import type { TipEntry } from './tipsFile';

export interface ReadTip {
  readonly id: string;
  /**
   * The epoch, 1 January 1970, where the stored date can't be read; such a tip sorts last.
   */
  readonly dateLecture: Date;
}

const key = 'bon_a_savoir_lus';

/** The tips that the teacher has read, in the order of their first reading. */
export const loadReadTips = (preferences: Preferences): readonly ReadTip[] => {
  const tips = new Map<string, ReadTip>();
  for (const item of storedList(preferences.getText(key)) ?? []) {
    // Skipping an id already seen keeps its first reading when the list holds it twice.
    if (!isJsonMap(item) || typeof item['id'] !== 'string' || tips.has(item['id'])) continue;
    const { id, dateLecture } = item;
    const moment = typeof dateLecture === 'string' ? safeParse(dateLecture) : undefined;
    tips.set(id, { id, dateLecture: moment ?? new Date(0) });
  }
  return [...tips.values()];
};

/**
 * Replaces what is stored, so the caller passes the earlier readings along with the new one.
 */
export async function saveReadTips(preferences: Preferences, tips: readonly ReadTip[]): Promise<void> {
  const items = tips.map(({ id, dateLecture }) => ({ id, dateLecture: localMomentText(dateLecture) }));
  await replaceText(preferences, key, JSON.stringify(items), storedList);
}

function storedList(text: string | undefined): unknown[] | undefined {
  try {
    // A missing text becomes '', which JSON.parse refuses, so it ends as undefined like broken
    // JSON.
    const list: unknown = JSON.parse(text ?? '');
    return Array.isArray(list) ? list : undefined;
  } catch {
    return undefined;
  }
}

/** The latest first; a tip that is no longer in the file is left out. */
export function readTipsNewestFirst(state: { entries: readonly TipEntry[]; read: readonly ReadTip[] }): TipEntry[] {
  const entries = new Map(state.entries.map((entry) => [entry.id, entry]));
  // Sorts a copy, leaving the state's order of first reading alone; an unknown id gives an empty
  // array, which flatMap drops.
  return state.read
    .toSorted((one, other) => other.dateLecture.getTime() - one.dateLecture.getTime())
    .flatMap(({ id }) => entries.get(id) ?? []);
}
