import { decodeJsonMap, readJsonMap } from '../json';
import type { ClassRecord, PupilRecord, SchoolRecord, SchoolTree } from '../records';
import type { Statement } from '../sql';
import type { MainStore } from './mainStore';

const marks = { classes: 'classe_supprimee_ailleurs:', eleves: 'eleve_supprime_ailleurs:' } as const;
const names = { classes: 'classroom_id', eleves: 'student_id' } as const;
type Deleted = keyof typeof marks;

/** Where it is seen: in a class and school that are there. */
const inSight = (table: Deleted): string =>
  `${table}.retire = 0 AND ecoles.retire = 0${table === 'eleves' ? ' AND classes.retire = 0' : ''}`;
const places = {
  classes: 'classes JOIN ecoles USING (school_id)',
  eleves: 'eleves JOIN classes USING (classroom_id) JOIN ecoles ON ecoles.school_id = classes.school_id',
};

/**
 * Before a download withdraws a pupil, a class, or a school with its classes: the teacher sees them go, and is told why.
 * What was deleted or given up on this phone is withdrawn already.
 */
export const noteDeletedElsewhere = (
  table: Deleted,
  column: 'school_id' | 'classroom_id' | 'student_id',
  id: string,
): Statement => [
  `INSERT OR REPLACE INTO meta (cle, valeur) SELECT ? || ${table}.${names[table]}, ${table}.donnees
   FROM ${places[table]} WHERE ${table}.${column} = ? AND ${inSight(table)}`,
  [marks[table], id],
];

/** What went since this was last asked, and has not come back. */
export async function takeDeletedElsewhere({
  db,
}: MainStore): Promise<{ classes: readonly ClassRecord[]; pupils: readonly PupilRecord[] }> {
  const taken = async <Record extends object>(table: Deleted): Promise<Record[]> => {
    const mark = marks[table];
    const range = [mark, `${mark}~`];
    const rows = await db.query<{ valeur: string; back: number }>(
      `SELECT valeur, EXISTS (SELECT 1 FROM ${places[table]}
         WHERE ${table}.${names[table]} = substr(cle, ${mark.length + 1}) AND ${inSight(table)}) AS back
       FROM meta WHERE cle >= ? AND cle < ? ORDER BY cle`,
      range,
    );
    if (rows.length > 0) await db.execute('DELETE FROM meta WHERE cle >= ? AND cle < ?', range);
    return rows.flatMap(({ valeur, back }) => (back ? [] : ((readJsonMap(valeur) ?? []) as Record)));
  };
  return { classes: await taken<ClassRecord>('classes'), pupils: await taken<PupilRecord>('eleves') };
}

/** The classes of the pupils who went since `takeDeletedElsewhere` was last asked. */
export async function classesOfDeletedPupils({ db }: MainStore): Promise<ReadonlySet<string>> {
  const rows = await db.query<{ classroom_id: string }>(
    'SELECT DISTINCT classroom_id FROM meta JOIN eleves ON student_id = substr(cle, ?1) WHERE cle >= ?2 AND cle < ?3',
    [marks.eleves.length + 1, marks.eleves, `${marks.eleves}~`],
  );
  return new Set(rows.map(({ classroom_id }) => classroom_id));
}

/**
 * Of pupils who went, each with the one of that name who stays: those for whom an appreciation was ever entered, or a mark
 * that the other doesn't have too. The phone that puts a double away gives its marks to who stays.
 */
export async function markedAlone({ db }: MainStore, pairs: ReadonlyMap<string, string>): Promise<ReadonlySet<string>> {
  const rows = await db.query<{ student_id: string }>(
    `SELECT own.student_id FROM json_each(?1) AS pair JOIN notes AS own ON own.student_id = pair.key
     WHERE NOT EXISTS (SELECT 1 FROM notes AS kept WHERE kept.student_id = pair.value AND kept.retire = 0
       AND kept.annee_scolaire = own.annee_scolaire AND kept.type_evaluation = own.type_evaluation
       AND kept.discipline = own.discipline
       AND json_extract(kept.donnees, '$.note_obtenue', '$.bareme') = json_extract(own.donnees, '$.note_obtenue', '$.bareme'))
     UNION SELECT student_id FROM appreciations WHERE student_id IN (SELECT key FROM json_each(?1))`,
    [JSON.stringify(Object.fromEntries(pairs))],
  );
  return new Set(rows.map(({ student_id }) => student_id));
}

/** One of those classes below its school, with the pupils that it had; nothing where the phone never had it. */
export async function readGoneClass({ db }: MainStore, classId: string): Promise<SchoolTree[]> {
  const [[found], pupils] = (await db.read([
    [
      `SELECT ecoles.donnees AS school, classes.donnees AS class FROM classes JOIN ecoles USING (school_id)
       WHERE classroom_id = ?`,
      [classId],
    ],
    ['SELECT donnees FROM eleves WHERE classroom_id = ? ORDER BY rang', [classId]],
  ])) as unknown as [{ school: string; class: string }[], { donnees: string }[]];
  if (!found) return [];
  const eleves = pupils.map(({ donnees }) => decodeJsonMap<PupilRecord>(donnees));
  const schoolClass = {
    ...decodeJsonMap<ClassRecord>(found.class),
    eleves: eleves.filter(({ active }) => active !== false),
  };
  return [{ ...decodeJsonMap<SchoolRecord>(found.school), classes: [schoolClass] }];
}
