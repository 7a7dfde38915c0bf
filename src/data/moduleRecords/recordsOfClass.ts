/*
 * Tells what a module's store holds for one class, as a short text or as the pupils concerned, and
 * makes this pair of functions for kindergarten and for remediation. Both functions start from the
 * same counts by type and pupil, taken on this phone without reading the records. The text alone
 * may ask the backend, when nothing is found here and another phone could have noted something.
 */
import { classLevelOf, isKindergartenLevel, isPrimaryLevel, type Level } from '../../core/levels';
import { counted } from '../../core/numbers';
import type { Preferences } from '../../platform/platform';
import { hasOtherPhones } from '../otherPhones';
import type { ClassEntry } from '../records';
import { kindergartenRecords, remediationRecords, type ModuleRecords } from './moduleRecords';

type Client = Parameters<typeof kindergartenRecords>[0];
interface Around extends Client {
  service<T>(make: (app: Client) => T): T;
  readonly platform: { readonly preferences: Preferences };
}

interface Module {
  readonly records: (app: Client) => ModuleRecords;
  /** The levels whose classes it is for. */
  readonly isFor: (level: Level | undefined) => boolean;
  /** How a note is called. */
  readonly one: string;
  /**
   * Needed where the plural changes inside the words, as in `résultats de remédiation`.
   */
  readonly many?: string;
  /** Where another phone may have noted something, and the backend can't be asked. */
  readonly notReceived?: string;
}

/** What a module noted for the pupils of a class, and its sheets: they stay with their class. */
const recordsOfClass = ({ records: module, isFor, one, many, notReceived }: Module) => {
  // A module whose store `openIfUsed` does not give counts as one without notes.
  const countsOf = async (app: Around, { record }: ClassEntry) =>
    (await (await app.service(module).openIfUsed())?.countClassRecords(record.classroom_id)) ?? [];
  return {
    // An empty text means that nothing was noted. When the backend can't be asked the result is
    // `notReceived`, which is undefined for a module that sets none, so callers must keep the two
    // apart.
    async noted(app: Around, entry: ClassEntry, onlyHere: boolean): Promise<string | undefined> {
      let counts = await countsOf(app, entry);
      const mayLack = !onlyHere && isFor(classLevelOf(entry.record)) && hasOtherPhones(app.platform.preferences);
      // A single row found here is enough to skip the request.
      if (counts.length === 0 && mayLack) {
        const place = { school_id: entry.schoolId, classroom_id: entry.record.classroom_id };
        if (!(await app.service(module).bringUpToDate([place]))) return notReceived;
        counts = await countsOf(app, entry);
      }
      const sum = (which: (row: (typeof counts)[number]) => boolean) =>
        counts.reduce((total, row) => total + (which(row) ? row.count : 0), 0);
      // Rows with a pupil are notes whatever their type: 2 for one pupil, 4 for another and 3
      // `fiche` rows without a pupil give 6 notes and 3 sheets.
      const notes = sum(({ student_id }) => student_id !== null);
      const sheets = sum(({ type }) => type === 'fiche');
      return [notes > 0 && counted(notes, one, many), sheets > 0 && counted(sheets, 'fiche')]
        .filter(Boolean)
        .join(', ');
    },
    // Rows without a pupil drop out. A pupil with records of two types comes twice, since the
    // counts are grouped by type as well.
    bound: async (app: Around, entry: ClassEntry): Promise<string[]> =>
      (await countsOf(app, entry)).flatMap(({ student_id }) => student_id ?? []),
  };
};

export const kindergartenOfClass = recordsOfClass({
  records: kindergartenRecords,
  isFor: isKindergartenLevel,
  one: 'observation',
  notReceived: 'observations non chargées',
});
export const remediationOfClass = recordsOfClass({
  records: remediationRecords,
  isFor: isPrimaryLevel,
  one: 'résultat de remédiation',
  many: 'résultats de remédiation',
});
