/*
 * Counts the journal weeks kept for a class and copies them to another class, by swapping the key
 * prefix that names the class.
 */
import type { ClassWork } from '../../classWork';
import { counted } from '../../core/numbers';
import { keyOfWeeks } from './weekTexts';

/** What was typed in the weeks of a class's journal. */
export const journalOfClass: ClassWork = {
  async noted({ platform: { texts } }, { record }) {
    const weeks = await texts.keys(keyOfWeeks(record.classroom_id));
    return weeks.length > 0 ? counted(weeks.length, 'semaine de journal', 'semaines de journal') : undefined;
  },
  async passOn({ platform: { texts } }, from, to) {
    const [former, now] = [from, to].map(({ record }) => keyOfWeeks(record.classroom_id)) as [string, string];
    const passed = new Map<string, string>();
    for (const key of former === now ? [] : await texts.keys(former)) {
      const other = now + key.slice(former.length);
      const text = (await texts.read(other)) === undefined ? await texts.read(key) : undefined;
      if (text !== undefined && (await texts.write(other, text))) passed.set(other, text);
    }
    return async () => {
      // Undoes the copying: `passed` holds the new keys, and a copy is removed only if its text is
      // still the one written. Weeks that already had a text were never overwritten, so they
      // aren't listed here.
      for (const [key, text] of passed) if ((await texts.read(key)) === text) await texts.remove(key);
    };
  },
};
