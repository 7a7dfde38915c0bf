import { counted } from '../../core/numbers';
import type { ClassEntry } from '../records';
import { kindergartenRecords, remediationRecords, type ModuleRecords } from './moduleRecords';

type Client = Parameters<typeof kindergartenRecords>[0];
interface Around extends Client {
  service<T>(make: (app: Client) => T): T;
}

/** What a module noted for the pupils of a class, and its sheets: they stay with their class. `one`: how a note is called. */
const recordsOfClass = (module: (app: Client) => ModuleRecords, one: string, many?: string) => {
  const countsOf = async (app: Around, { record }: ClassEntry) =>
    (await (await app.service(module).openIfUsed())?.countClassRecords(record.classroom_id)) ?? [];
  return {
    async noted(app: Around, entry: ClassEntry): Promise<string | undefined> {
      const counts = await countsOf(app, entry);
      const sum = (which: (row: (typeof counts)[number]) => boolean) =>
        counts.reduce((total, row) => total + (which(row) ? row.count : 0), 0);
      const notes = sum(({ student_id }) => student_id !== null);
      const sheets = sum(({ type }) => type === 'fiche');
      return [notes > 0 && counted(notes, one, many), sheets > 0 && counted(sheets, 'fiche')]
        .filter(Boolean)
        .join(', ');
    },
    bound: async (app: Around, entry: ClassEntry): Promise<string[]> =>
      (await countsOf(app, entry)).flatMap(({ student_id }) => student_id ?? []),
  };
};

export const kindergartenOfClass = recordsOfClass(kindergartenRecords, 'observation');
export const remediationOfClass = recordsOfClass(
  remediationRecords,
  'résultat de remédiation',
  'résultats de remédiation',
);
