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

export interface DeletedElsewhere {
  readonly classes: readonly ClassRecord[];
  readonly pupils: readonly PupilRecord[];
  /** Once the teacher was told. */
  readonly forget: () => Promise<void>;
}

/** What went and has not come back, as long as it is not forgotten. */
export async function deletedElsewhere({ db }: MainStore): Promise<DeletedElsewhere> {
  const seen: string[] = [];
  const gone = async <Record extends object>(table: Deleted): Promise<Record[]> => {
    const mark = marks[table];
    const rows = await db.query<{ cle: string; valeur: string; back: number }>(
      `SELECT cle, valeur, EXISTS (SELECT 1 FROM ${places[table]}
         WHERE ${table}.${names[table]} = substr(cle, ${mark.length + 1}) AND ${inSight(table)}) AS back
       FROM meta WHERE cle >= ? AND cle < ? ORDER BY cle`,
      [mark, `${mark}~`],
    );
    seen.push(...rows.map(({ cle }) => cle));
    return rows.flatMap(({ valeur, back }) => (back ? [] : ((readJsonMap(valeur) ?? []) as Record)));
  };
  return {
    classes: await gone<ClassRecord>('classes'),
    pupils: await gone<PupilRecord>('eleves'),
    async forget() {
      await db.execute('DELETE FROM meta WHERE cle IN (SELECT value FROM json_each(?))', [JSON.stringify(seen)]);
    },
  };
}

/**
 * Of doubles that were put away, each with the one who stays: those for whom an appreciation was ever entered, or a mark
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
