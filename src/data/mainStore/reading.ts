import type { Mark } from '../../core/classResults';
import type { CustomTotals } from '../../core/evaluations';
import { decodeJsonMap } from '../json';
import type {
  ClassRecord,
  ClassTree,
  CommentRecord,
  MarkRecord,
  PupilRecord,
  SchoolRecord,
  SchoolTree,
} from '../records';
import type { Row, Statement } from '../sql';
import { dateOf, type MainStore } from './mainStore';
import { classOfOperation } from './queue';

/** A stored value with the time of its last download; no time where it was made on this phone. */
export type StoredCopy<T> = readonly [value: T, receivedAt: Date | undefined];

const record = <T extends object>(row: Row): T => decodeJsonMap<T>(row['donnees']);

/** Thousands of marks come as one text and are read at once. */
const parseList = <T>(rows: readonly Row[] | undefined) => JSON.parse(String(rows?.[0]?.['list'])) as T[];

/** The schools that are not withdrawn, in their order. */
export async function readSchoolList(store: MainStore): Promise<SchoolRecord[]> {
  const rows = await store.db.query('SELECT donnees FROM ecoles WHERE retire = 0 ORDER BY rang, school_id');
  return rows.map(record<SchoolRecord>);
}

/** One school with its classes and pupils; nothing while only its name is known. */
export async function readStoreSnapshot(store: MainStore, schoolId: string): Promise<SchoolTree | undefined> {
  const [schools = [], classes = [], pupils = []] = await store.db.read([
    [
      `SELECT donnees FROM ecoles WHERE school_id = ?1 AND retire = 0
       AND (etat_local = 'nouveau' OR EXISTS (SELECT 1 FROM synchronisations WHERE portee = 'ecole:' || ?1))`,
      [schoolId],
    ],
    [
      `SELECT classroom_id, donnees FROM classes WHERE school_id = ? AND retire = 0 ORDER BY rang, classroom_id`,
      [schoolId],
    ],
    [
      `SELECT classroom_id, donnees FROM eleves WHERE retire = 0
       AND classroom_id IN (SELECT classroom_id FROM classes WHERE school_id = ? AND retire = 0)
       ORDER BY rang, student_id`,
      [schoolId],
    ],
  ]);
  if (!schools[0]) return undefined;
  const pupilsOf = new Map<unknown, PupilRecord[]>(classes.map((row) => [row['classroom_id'], []]));
  for (const row of pupils) pupilsOf.get(row['classroom_id'])?.push(record<PupilRecord>(row));
  return {
    ...record<SchoolRecord>(schools[0]),
    classes: classes.map((row): ClassTree => ({
      ...record<ClassRecord>(row),
      eleves: pupilsOf.get(row['classroom_id']) ?? [],
    })),
  };
}

/** Whose a class is: the names of its school and school year, also once it lies in the trash. */
export async function readPlaceNames(
  store: MainStore,
  classId: string,
): Promise<{ readonly schoolName: string; readonly schoolYear: string } | undefined> {
  const [row] = await store.db.query(
    `SELECT classes.donnees AS class, ecoles.donnees AS school
     FROM classes LEFT JOIN ecoles ON ecoles.school_id = classes.school_id WHERE classroom_id = ?`,
    [classId],
  );
  if (!row) return undefined;
  const schoolClass = decodeJsonMap<ClassRecord>(row['class']);
  const school = decodeJsonMap<SchoolRecord>(row['school']);
  return { schoolName: school.nom ?? '', schoolYear: schoolClass.annee_scolaire || school.annee_scolaire || '' };
}

export type SchoolWithDetails = readonly [school: SchoolRecord, tree: SchoolTree];

/** Every school that was received whole, with the oldest time of the downloads. */
export async function readSchoolsWithDetails(store: MainStore): Promise<StoredCopy<SchoolWithDetails[]> | undefined> {
  const listedAt = await store.lastSyncOf('ecoles');
  const list = await readSchoolList(store);
  if (!listedAt && list.length === 0) return undefined;
  const pairs: SchoolWithDetails[] = [];
  const dates = [listedAt];
  for (const school of list) {
    const tree = await readStoreSnapshot(store, school.school_id);
    if (!tree) continue;
    pairs.push([school, tree]);
    dates.push(await store.lastSyncOf(`ecole:${school.school_id}`));
  }
  if (list.length > 0 && pairs.length === 0) return undefined; // an empty list would say that there is none
  const known = dates.flatMap((date) => (date ? [date.getTime()] : []));
  return [pairs, known.length > 0 ? new Date(Math.min(...known)) : undefined];
}

export interface TrashedPupil extends PupilRecord {
  nom_classe?: string | null;
  nom_ecole?: string | null;
}

/** The pupils put away; those of a class or school that is itself put away come back with it. */
export async function listTrashedPupilsLocal(store: MainStore): Promise<TrashedPupil[]> {
  const rows = await store.db.query(
    `SELECT e.donnees, e.school_id, e.classroom_id, c.donnees AS classe, s.donnees AS ecole FROM eleves e
     LEFT JOIN classes c ON c.classroom_id = e.classroom_id
     LEFT JOIN ecoles s ON s.school_id = e.school_id
     WHERE e.retire = 1 AND COALESCE(c.retire, 0) = 0 AND COALESCE(s.retire, 0) = 0`,
  );
  return rows.flatMap((row) => {
    const pupil = record<PupilRecord>(row);
    if (pupil.active !== false) return [];
    const { school_id, classroom_id, classe, ecole } = row as Record<string, string | null>;
    return [
      {
        ...pupil,
        school_id: school_id!,
        classroom_id: classroom_id!,
        ...(classe !== null && { nom_classe: decodeJsonMap<ClassRecord>(classe).nom }),
        ...(ecole !== null && { nom_ecole: decodeJsonMap<SchoolRecord>(ecole).nom }),
      },
    ];
  });
}

/** All that the results of a class are computed from. */
export interface ClassMarks {
  readonly classroom_id: string;
  readonly annee_scolaire: string;
  readonly niveau: string;
  readonly baremes_personnalises: CustomTotals | null;
  readonly eleves: readonly PupilRecord[];
  readonly notes: readonly Mark[];
  readonly effacees: readonly Mark[];
  readonly evaluations_saisies?: readonly string[];
  /** Pupil → text. */
  readonly appreciations: Readonly<Record<string, string>>;
  /** The phone holds every mark of this class and year. */
  readonly notes_completes: boolean;
  /** Marks of this class wait to be sent. */
  readonly en_attente: boolean;
}

const pendingMarks = `SELECT 1 FROM operations WHERE ${classOfOperation} = ?
  AND type IN ('enregistrer_note', 'effacer_note') LIMIT 1`;

/** A row where the phone has every mark of `class|year`. */
const allMarksKnown = `SELECT 1 FROM meta WHERE cle = 'notes_locales_completes:' || ?1
  UNION ALL SELECT 1 FROM synchronisations WHERE portee = 'notes:' || ?1`;

type MarkInList = [
  erased: 0 | 1,
  pupil: string,
  evaluation: string,
  subject: string,
  values: [mark: number | null, total: number],
];

/** With a list of evaluations, their marks alone; the others are only named, in `evaluations_saisies`. */
export async function readClassMarks(
  store: MainStore,
  classId: string,
  schoolId: string,
  year: string,
  evaluations?: readonly string[],
): Promise<ClassMarks> {
  const place = [classId, schoolId];
  const classAndYear = [classId, year];
  const [classes = [], pupils = [], markRows, comments = [], complete = [], waiting = [], entered = []] =
    await store.db.read([
      ['SELECT donnees, etat_local FROM classes WHERE classroom_id = ? AND school_id = ? AND retire = 0', place],
      [
        `SELECT donnees FROM eleves WHERE classroom_id = ? AND school_id = ? AND retire = 0 ORDER BY rang, student_id`,
        place,
      ],
      [
        `SELECT json_group_array(json_array(retire, student_id, type_evaluation, discipline,
           json_extract(donnees, '$.note_obtenue', '$.bareme'))) AS list
         FROM notes WHERE classroom_id = ? AND annee_scolaire = ?
         ${evaluations ? 'AND type_evaluation IN (SELECT value FROM json_each(?))' : ''}`,
        evaluations ? [...classAndYear, JSON.stringify(evaluations)] : classAndYear,
      ],
      [
        'SELECT student_id, texte FROM appreciations WHERE classroom_id = ? AND annee_scolaire = ? AND retire = 0',
        classAndYear,
      ],
      [allMarksKnown, [classAndYear.join('|')]],
      [pendingMarks, [classId]],
      ...(evaluations ? [[enteredEvaluations, classAndYear] satisfies Statement] : []),
    ]);
  const classRecord = classes[0] && record<ClassRecord>(classes[0]);
  const eleves = pupils.map(record<PupilRecord>);
  // a pupil in the trash counts in no rank and no headcount
  const present = new Set(eleves.map((pupil) => pupil.student_id));
  const notes: Mark[] = [];
  const effacees: Mark[] = [];
  for (const [erased, student_id, type_evaluation, discipline, values] of parseList<MarkInList>(markRows)) {
    if (!present.has(student_id)) continue;
    const [note_obtenue, bareme] = values;
    (erased ? effacees : notes).push({ student_id, type_evaluation, discipline, note_obtenue, bareme });
  }
  const isNew = classes[0]?.['etat_local'] === 'nouveau' && classRecord?.annee_scolaire === year;
  // of a school that found no room the phone may lack pupils, or still have some that are gone
  const hadNoRoom = ['ecole', `notes:${classAndYear.join('|')}`].some((scope) => store.missing.has(scope));
  return {
    classroom_id: classId,
    annee_scolaire: year,
    niveau: classRecord?.niveau ?? '',
    baremes_personnalises: classRecord?.baremes_personnalises ?? null,
    eleves,
    notes,
    effacees,
    ...(evaluations && { evaluations_saisies: entered.map((row) => String(row['name'])) }),
    appreciations: Object.fromEntries(comments.map((row) => [row['student_id'], row['texte'] ?? ''])),
    notes_completes: (complete.length > 0 || isNew) && !hadNoRoom,
    en_attente: waiting.length > 0,
  };
}

/** Stops at the first mark of each evaluation. */
export const enteredEvaluations = `
  SELECT name FROM (SELECT DISTINCT type_evaluation AS name FROM notes WHERE classroom_id = ?1 AND annee_scolaire = ?2)
  WHERE EXISTS (
    SELECT 1 FROM notes WHERE classroom_id = ?1 AND annee_scolaire = ?2 AND type_evaluation = name AND retire = 0
    AND donnees ->> '$.note_obtenue' IS NOT NULL
    AND student_id IN (SELECT student_id FROM eleves WHERE classroom_id = ?1 AND retire = 0))`;

/** Marks and appreciations in the shape of the backend's answer. */
export interface StoredClassMarks {
  classroom_id: string;
  annee_scolaire: string;
  notes: MarkRecord[];
  appreciations: CommentRecord[];
}

/** The stored copy of a class's marks; nothing where none was received or entered. */
export async function readStoredClassMarks(
  store: MainStore,
  classroom_id: string,
  annee_scolaire: string,
): Promise<StoredCopy<StoredClassMarks> | undefined> {
  const place = [classroom_id, annee_scolaire];
  const [marks, comments = [], known = [], [sync] = []] = await store.db.read([
    [
      `SELECT json_group_array(json(donnees)) AS list FROM (
         SELECT donnees FROM notes WHERE classroom_id = ? AND annee_scolaire = ? AND retire = 0
         ORDER BY student_id, type_evaluation, discipline)`,
      place,
    ],
    [
      `SELECT student_id, annee_scolaire, texte FROM appreciations
       WHERE classroom_id = ? AND annee_scolaire = ? AND retire = 0`,
      place,
    ],
    [
      `SELECT 1 FROM classes WHERE classroom_id = ?1 AND etat_local = 'nouveau'
       UNION ALL SELECT 1 FROM notes WHERE classroom_id = ?1 AND annee_scolaire = ?2 LIMIT 1`,
      place,
    ],
    ['SELECT derniere_reussite FROM synchronisations WHERE portee = ?', [`notes:${place.join('|')}`]],
  ]);
  if (!sync && known.length === 0 && comments.length === 0) return undefined;
  return [
    {
      classroom_id,
      annee_scolaire,
      notes: parseList<MarkRecord>(marks),
      appreciations: comments as unknown as CommentRecord[],
    },
    dateOf(sync?.['derniere_reussite']),
  ];
}

/** How many marks a class has in a year; nothing where the phone does not have them all. */
export async function countMarks(store: MainStore, classId: string, year: string): Promise<number | undefined> {
  const [[counted], complete] = (await store.db.read([
    [
      'SELECT COUNT(*) AS count FROM notes WHERE classroom_id = ? AND annee_scolaire = ? AND retire = 0',
      [classId, year],
    ],
    [allMarksKnown, [`${classId}|${year}`]],
  ])) as unknown as [[{ count: number }], unknown[]];
  return complete.length > 0 ? counted.count : undefined;
}
