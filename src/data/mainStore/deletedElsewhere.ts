import { readJsonMap, textOf } from '../json';
import type { Statement } from '../sql';
import type { MainStore } from './mainStore';

const mark = 'supprimee_ailleurs:';

/**
 * Before a download withdraws a class, or a school with its classes: the teacher sees them go, and is told why. What was
 * deleted or given up on this phone is withdrawn already.
 */
export const noteDeletedElsewhere = (column: 'school_id' | 'classroom_id', id: string): Statement => [
  `INSERT OR REPLACE INTO meta (cle, valeur)
   SELECT ? || classroom_id, donnees FROM classes
   WHERE ${column} = ? AND retire = 0 AND EXISTS
     (SELECT 1 FROM ecoles WHERE ecoles.school_id = classes.school_id AND ecoles.retire = 0)`,
  [mark, id],
];

/** The names of the classes that went since this was last asked, and have not come back. */
export async function takeDeletedElsewhere({ db }: MainStore): Promise<string[]> {
  const rows = await db.query<{ valeur: string; away: number }>(
    `SELECT valeur, NOT EXISTS (SELECT 1 FROM classes JOIN ecoles USING (school_id)
       WHERE classroom_id = substr(cle, ?) AND classes.retire = 0 AND ecoles.retire = 0) AS away
     FROM meta WHERE cle >= ? AND cle < ? ORDER BY cle`,
    [mark.length + 1, mark, `${mark}~`],
  );
  if (rows.length > 0) await db.execute('DELETE FROM meta WHERE cle >= ? AND cle < ?', [mark, `${mark}~`]);
  return rows.flatMap(({ valeur, away }) => (away ? [textOf(readJsonMap(valeur)?.['nom']) ?? ''] : []));
}
