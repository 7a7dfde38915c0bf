/*
 * Keeps an index from lesson keys to the sheets made for them, stored as one JSON text in the
 * preferences. The text is read once, when the service is created; from then on the notifier holds
 * the index. Each change copies the map, alters the copy and passes it to
 * `saveProgrammeSheetIndex`, which tells the screens first and then writes.
 */
import type { App } from '../../app';
import { localMomentText } from '../../core/days';
import type { Level } from '../../core/levels';
import { Notifier } from '../../core/notifier';
import { isJsonMap, readJsonMap, textOf, type JsonMap } from '../../data/json';
import { replaceText } from '../../data/keptObject';
import { lessonKey, type LessonReference } from './lessons';
import type { WeekGroup } from './weeks';

const key = 'fiches_programme_v1';

/**
 * Which lessons of the programme have a lesson sheet already, by their `lessonKey`:
 * `app.service(programmeSheets).programmeSheetIdOf(key)`. `sheets` tells screens of every change.
 */
export const programmeSheets = ({ platform: { clock, preferences } }: App) => {
  // Without a readable text the index starts empty, and members that aren't objects are left out.
  const read = readJsonMap(preferences.getText(key));
  const sheets = new Notifier<ReadonlyMap<string, JsonMap>>(
    new Map(Object.entries(read ?? {}).filter((entry): entry is [string, JsonMap] => isJsonMap(entry[1]))),
  );
  const saveProgrammeSheetIndex = (changed: ReadonlyMap<string, JsonMap>) => {
    sheets.value = changed;
    return replaceText(preferences, key, JSON.stringify(Object.fromEntries(changed)));
  };
  return {
    sheets,
    /** The last sheet made for a lesson. */
    programmeSheetIdOf: (lesson: string): string | undefined => textOf(sheets.value.get(lesson)?.['fiche_id']),
    /** `generated` is the moment that the sheet itself tells, as ISO text. */
    recordProgrammeSheet(lesson: string, sheetId: string, generated?: string): Promise<boolean> {
      const sheet = {
        fiche_id: sheetId,
        ...(generated && { date_generation: generated }),
        enregistree_le: localMomentText(clock.now()),
      };
      return saveProgrammeSheetIndex(new Map(sheets.value).set(lesson, sheet));
    },
    /** The programme may move a lesson to another week: its sheet follows it. */
    followLessons(level: Level, weeks: readonly WeekGroup[]): void {
      const known = [...sheets.value].filter(([key]) => key.startsWith(`${level}|`));
      if (known.length === 0) return;
      const taught = new Map(
        weeks.flatMap((week) => lessonsOf(level, week).map((lesson) => [lessonKey(lesson), lesson])),
      );
      const changed = new Map(sheets.value);
      for (const [key, sheet] of known) {
        if (taught.has(key)) continue;
        // The week is the second part of the key: `CM1|3|edhc|x` gives 3, and a key without a week
        // gives 0.
        const week = Number(key.split('|')[1]);
        const away = ([, lesson]: readonly [string, LessonReference]) => Math.abs((lesson.week ?? 0) - week);
        // The same lesson in the nearest week: a sheet of week 3 whose lesson is now in weeks 5
        // and 9 goes to 5. Lessons that have a sheet are passed over, also those that got one
        // earlier in this loop, so no sheet replaces another. Without a match the sheet keeps its
        // old key.
        const [next] = [...taught]
          .filter(([other]) => withoutWeek(other) === withoutWeek(key) && !changed.has(other))
          .toSorted((one, other) => away(one) - away(other));
        if (next && changed.delete(key)) changed.set(next[0], sheet);
      }
      // Only keys can differ here, so comparing them spares a write and a notification when
      // nothing moved.
      if (String([...changed.keys()]) !== String([...sheets.value.keys()])) void saveProgrammeSheetIndex(changed);
    },
    /** The sheet no longer exists. */
    async forgetProgrammeSheet(lesson: string): Promise<void> {
      const left = new Map(sheets.value);
      if (left.delete(lesson)) await saveProgrammeSheetIndex(left);
    },
  };
};

/**
 * `CM1|3|edhc|x` and `CM1||edhc|x` both become `CM1|edhc|x`.
 */
const withoutWeek = (key: string): string => key.replace(/\|\d*\|/, '|');

/**
 * Only the key matters here, so references stay empty. A group whose number isn't above 0 gives
 * its lessons no week.
 */
const lessonsOf = (level: Level, { number, entries }: WeekGroup): readonly LessonReference[] =>
  entries.flatMap(({ discipline, lessons }) =>
    lessons.map((lesson) => ({ level, discipline, lesson, references: [], ...(number > 0 && { week: number }) })),
  );
