import type { App } from '../../app';
import { localMomentText } from '../../core/days';
import { Notifier } from '../../core/notifier';
import { isJsonMap, readJsonMap, textOf, type JsonMap } from '../../data/json';
import { setAsideDamaged } from '../../data/keptObject';

const key = 'fiches_programme_v1';

/**
 * Which lessons of the programme have a lesson sheet already, by their `lessonKey`:
 * `app.service(programmeSheets).programmeSheetIdOf(key)`. `sheets` tells screens of every change.
 */
export const programmeSheets = ({ platform: { clock, preferences } }: App) => {
  const read = readJsonMap(preferences.getText(key));
  void setAsideDamaged(preferences, key);
  const sheets = new Notifier<ReadonlyMap<string, JsonMap>>(
    new Map(Object.entries(read ?? {}).filter((entry): entry is [string, JsonMap] => isJsonMap(entry[1]))),
  );
  const saveProgrammeSheetIndex = (changed: ReadonlyMap<string, JsonMap>) => {
    sheets.value = changed;
    return preferences.setText(key, JSON.stringify(Object.fromEntries(changed)));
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
    /** The sheet no longer exists. */
    async forgetProgrammeSheet(lesson: string): Promise<void> {
      const left = new Map(sheets.value);
      if (left.delete(lesson)) await saveProgrammeSheetIndex(left);
    },
  };
};
