/*
 * Merges the backend's answers about schools, classes, pupils and marks into the phone's tables.
 * The savers turn an answer into rows, pass over records whose key was settled since `begun`, and
 * write the others as upserts; where an answer is taken as the full list, stored rows that it
 * leaves out get `retire = 1` and are not deleted. `begun` has to be taken before the request goes
 * out, since a change settled while the answer travelled is newer than the answer. Long answers
 * are cut into parts, and a finishing step then compares and withdraws.
 */
import { readJsonMap, textOf, type JsonMap } from '../json';
import type { SqlExecutor } from '../sql';
import { upsertDownloaded, type DownloadedRow } from './bulk';
import { noteDeletedElsewhere } from './deletedElsewhere';
import type { MainStore } from './mainStore';
import { recordOf, updateRecord } from './operationRecord';
import { keyOf, pendingPlaces } from './queue';
import { readClassMarksAnswer, readSchoolSnapshot, withTexts } from './serverAnswers';

/** The list of the teacher's schools: what it says of each goes over what the phone knows. */
export async function saveSchoolList(store: MainStore, list: readonly JsonMap[], begun: number): Promise<void> {
  await store.saveDownload('ecoles', begun, async (tx) => {
    // Built inside the transaction, so that the pending operations it goes by are those present
    // when the rows are written.
    const merge = await merging(store, tx, begun);
    // Read without a filter: an entry of the list may build on a withdrawn or locally changed row
    // too. The state is tested further down, where rows are withdrawn.
    const stored = await tx.query<{ school_id: string; donnees: string; etat_local: string; version_serveur: string }>(
      'SELECT school_id, donnees, etat_local, version_serveur FROM ecoles',
    );
    // Each entry is laid over the stored record, so a member that only the phone holds survives,
    // and the stored version is passed on with it. The rank is the position in the answer: where
    // the second of three entries has no identifier, the other two get ranks 0 and 2.
    const known = new Map(stored.map((row) => [row.school_id, row]));
    const listed = new Set<string>();
    const row = rowAt(store.now());
    const rows: DownloadedRow[] = [];
    list.forEach((entry, rang) => {
      const school_id = textOf(entry['school_id']);
      if (!school_id) return;
      listed.add(school_id);
      const before = known.get(school_id);
      const record: JsonMap = { ...readJsonMap(before?.donnees), ...withTexts(entry) };
      delete record['classes'];
      if (merge.keepsSchool(school_id, record)) return;
      rows.push({ school_id, ...row(record, rang, before?.version_serveur) });
    });
    const writes = upsertDownloaded('ecoles', ['school_id'], rows);
    // Only a synchronised school without pending work or a recent settlement can be withdrawn. An
    // empty list therefore withdraws every school that meets these conditions.
    for (const { school_id, etat_local } of stored)
      if (etat_local === 'synchronise' && !listed.has(school_id) && !merge.keepsSchool(school_id))
        writes.push(noteDeletedElsewhere('classes', 'school_id', school_id), [
          'UPDATE ecoles SET retire = 1 WHERE school_id = ?',
          [school_id],
        ]);
    await tx.batch(writes);
  });
}

/** Every school has found room: what is still missing are marks, of classes that are there, and what was changed since. */
export async function forgetMissingOfGone(store: MainStore, begun: number): Promise<void> {
  if (!store.missing.has()) return;
  // The scopes are spelled as in `saveClassMarks`. A class's own year wins, and an empty one
  // counts as absent: class C1 with '' in a school of 2026-2027 gives `notes:C1|2026-2027`. Where
  // neither has a year the result is NULL, which matches no scope.
  const rows = await store.db.query<{ scope: string }>(
    `SELECT 'notes:' || classroom_id || '|' ||
       COALESCE(NULLIF(classes.donnees ->> 'annee_scolaire', ''), ecoles.donnees ->> 'annee_scolaire') AS scope
     FROM classes JOIN ecoles USING (school_id) WHERE classes.retire = 0 AND ecoles.retire = 0`,
  );
  const here = new Set(rows.map(({ scope }) => scope));
  // `here` holds scopes of marks alone, so a missing scope of another kind stays only if it was
  // settled since `begun`.
  store.missing.keep((scope) => here.has(scope) || store.settledSince(scope, begun));
}

/** So many rows are written without letting anybody pass: a tenth of a second on a slow phone. */
const rowsInPart = { pupils: 100, marks: 400 };

/** One school with its classes and their pupils. Only a complete answer withdraws what it no longer lists. */
export async function saveSchoolSnapshot(store: MainStore, answer: JsonMap, begun: number): Promise<void> {
  const snapshot = readSchoolSnapshot(answer);
  const { school_id } = snapshot;
  const row = rowAt(store.now());
  // The pupils of all classes go into one flat list, but ranks start again in each class: classes
  // of two and three pupils give 0, 1, 0, 1, 2.
  const pupils = snapshot.classes.flatMap(({ classroom_id, pupils: eleves }) =>
    eleves.map(({ student_id, record, version }, rang): DownloadedRow & { student_id: string } => ({
      ...{ student_id, classroom_id, school_id },
      ...row(record, rang, version),
    })),
  );
  // Settlements are looked up when a part runs, not when it is cut. A pupil settled while earlier
  // parts were being written is thus still left out.
  const parts = inParts(pupils, rowsInPart.pupils).map((part) => (tx: SqlExecutor) => {
    const unsettled = part.filter(({ student_id }) => !store.settledSince(keyOf.pupil(student_id), begun));
    return tx.batch(upsertDownloaded('eleves', ['student_id'], unsettled, '0'));
  });
  const finish = async (tx: SqlExecutor) => {
    const merge = await merging(store, tx, begun);
    // The last two queries choose the candidates for withdrawal: rows with unsent changes never
    // appear among them, so an answer that does not list them cannot take them away.
    const [schoolRows = [], classRows = [], pupilRows = []] = await tx.read([
      ['SELECT rang FROM ecoles WHERE school_id = ?', [school_id]],
      ["SELECT classroom_id FROM classes WHERE school_id = ? AND etat_local = 'synchronise'", [school_id]],
      [
        `SELECT student_id, classroom_id FROM eleves
         WHERE school_id = ? AND retire = 0 AND etat_local = 'synchronise'`,
        [school_id],
      ],
    ]);
    // Class identifiers join the pupils' in the loop below, which has to finish before the
    // withdrawals look here. A pupil who moved to another class of the school is still listed, and
    // so is not withdrawn.
    const listed = new Set<unknown>(pupils.map(({ student_id }) => student_id));
    const schools: DownloadedRow[] = [];
    const classes: DownloadedRow[] = [];
    if (!merge.keepsSchool(school_id, snapshot.record)) {
      // The snapshot does not say where the school stands in the list, so its stored rank is
      // written back; a school not stored yet gets 0.
      const rank = Number(schoolRows[0]?.['rang'] ?? 0);
      schools.push({ school_id, ...row(snapshot.record, rank, snapshot.version) });
    }
    snapshot.classes.forEach(({ classroom_id, record, version }, rang) => {
      listed.add(classroom_id);
      if (!merge.keepsClass(classroom_id, record))
        classes.push({ classroom_id, school_id, ...row(record, rang, version) });
    });
    const writes = [
      ...upsertDownloaded('ecoles', ['school_id'], schools),
      ...upsertDownloaded('classes', ['classroom_id'], classes, '0'),
    ];
    if (snapshot.complete) {
      for (const { classroom_id } of classRows as { classroom_id: string }[])
        if (!listed.has(classroom_id) && !merge.keepsClass(classroom_id))
          writes.push(noteDeletedElsewhere('classes', 'classroom_id', classroom_id), [
            'UPDATE classes SET retire = 1 WHERE classroom_id = ?',
            [classroom_id],
          ]);
      // The class tested here is the one stored with the pupil. If that class is kept because work
      // waits in it, its unlisted pupils stay as well, else the class would remain but be emptied.
      for (const { student_id, classroom_id } of pupilRows as { student_id: string; classroom_id: string }[])
        if (
          !listed.has(student_id) &&
          !merge.keepsClass(classroom_id) &&
          !store.settledSince(keyOf.pupil(student_id), begun)
        )
          writes.push(noteDeletedElsewhere('eleves', 'student_id', student_id), [
            'UPDATE eleves SET retire = 1 WHERE student_id = ?',
            [student_id],
          ]);
    }
    await tx.batch(writes);
  };
  await store.saveDownload(`ecole:${school_id}`, begun, finish, parts);
}

/**
 * 250 rows in parts of 100 give three slices, the last with 50 rows. An empty list gives no part
 * at all.
 */
const inParts = <T>(rows: readonly T[], size: number): T[][] =>
  Array.from({ length: Math.ceil(rows.length / size) }, (_, part) => rows.slice(part * size, (part + 1) * size));

/**
 * The marks and appreciations of a class and year. The answer lists them all: what it leaves out is withdrawn. A class
 * that comes for the first time has thousands, and arrives in parts.
 */
export async function saveClassMarks(
  store: MainStore,
  classroom_id: string,
  annee_scolaire: string,
  answer: JsonMap,
  begun: number,
): Promise<void> {
  const { marks, comments, versionOfMark } = readClassMarksAnswer(answer, annee_scolaire);
  const scope = `notes:${classroom_id}|${annee_scolaire}`;
  const place = { classroom_id, retire: 0, recu_le: store.now() };
  const keyOfListed = ({ student_id, type_evaluation, discipline }: (typeof marks)[number]) =>
    keyOf.mark(student_id, annee_scolaire, type_evaluation, discipline);
  // Serves the parts and the finishing step alike. The filter runs at each call, so a mark settled
  // between two parts is not overwritten by the later one.
  const upsertMarks = (listed: typeof marks) =>
    upsertDownloaded(
      'notes',
      ['student_id', 'annee_scolaire', 'type_evaluation', 'discipline'],
      listed
        .filter((mark) => !store.settledSince(keyOfListed(mark), begun))
        .map(({ record, version, student_id, type_evaluation, discipline }) => ({
          ...{ student_id, annee_scolaire, type_evaluation, discipline },
          ...{ ...place, donnees: record, version_serveur: version },
        })),
      '0',
    );

  const parts: ((tx: SqlExecutor) => Promise<void>)[] = [];
  // Taken away, as the scope itself, where a refused mark is given up meanwhile: then all are compared again at the end.
  const scopeOfParts = `${scope}|parties`;
  // Applies to a class never synchronised with more than 400 marks: 1000 marks give the marker and
  // then batches of 400, 400 and 200, while exactly 400 are left to the finishing step. The marker
  // goes first, so that its removal at any point during the parts can be noticed at the end.
  if (marks.length > rowsInPart.marks && !(await store.lastSyncOf(scope)))
    parts.push(
      (tx) => store.markSynced(tx, scopeOfParts),
      ...inParts(marks, rowsInPart.marks).map((part) => (tx: SqlExecutor) => tx.batch(upsertMarks(part))),
    );
  const finish = async (tx: SqlExecutor) => {
    // After parts, the scope itself is not recorded yet, so the marker of the parts tells whether
    // equal versions may stand for equal marks.
    const known = await knownMarks(tx, classroom_id, annee_scolaire, parts.length > 0 ? scopeOfParts : scope);
    const changed: (typeof marks)[number][] = [];
    const commentRows: DownloadedRow[] = [];
    for (const mark of marks) {
      const key = keyOfListed(mark);
      const before = known.marks.get(key);
      // Skipping needs all three: the scope recorded, a version in the answer, and the same one
      // stored. Stored 7 against 7 is skipped; a damaged row, whose version reads as null, is
      // written again.
      const unchanged = known.complete && mark.version !== undefined && before?.version === mark.version;
      // A withdrawn row is written even at an equal version, because the answer lists the mark and
      // it has to reappear.
      if (!unchanged || before.retire === 1) changed.push(mark);
      // What is still in the map after the loop is what the answer left out.
      known.marks.delete(key);
    }
    for (const { student_id, texte, version } of comments) {
      const key = keyOf.comment(student_id, annee_scolaire);
      known.comments.delete(key);
      if (store.settledSince(key, begun)) continue;
      commentRows.push({ student_id, annee_scolaire, ...place, texte, version_serveur: version });
    }
    const writes = [
      ...upsertMarks(changed),
      ...upsertDownloaded('appreciations', ['student_id', 'annee_scolaire'], commentRows, '0'),
    ];
    for (const [key, { identity, version: before, retire }] of known.marks) {
      // an erased mark still has a version, which the next mark in its place must name
      const version = versionOfMark(...identity) ?? before;
      // An erased row at version 5 needs no write if the answer still says 5, but takes over a 6.
      // A row that is not withdrawn yet is written in either case.
      if (store.settledSince(key, begun) || (retire === 1 && version === before)) continue;
      writes.push(updateRecord(recordOf({ cle: key }), { retire: 1, version_serveur: version }));
    }
    // Withdrawn appreciations were not read, so each key left here belongs to a row that still has
    // to be withdrawn.
    for (const key of known.comments)
      if (!store.settledSince(key, begun)) writes.push(updateRecord(recordOf({ cle: key }), { retire: 1 }));
    await tx.batch(writes);
  };
  await store.saveDownload(scope, begun, finish, parts);
}

/** What the phone holds of a class and year and has not changed since. */
async function knownMarks(tx: SqlExecutor, classId: string, year: string, scope: string) {
  const where = "WHERE classroom_id = ?1 AND annee_scolaire = ?2 AND etat_local = 'synchronise'";
  // The aggregates return one row even for a class without marks, with the list "[]", so the
  // destructuring holds. Thousands of marks also arrive as a single text instead of as many rows.
  const [[marks], [comments], synced] = (await tx.read([
    [
      // a damaged row has no version: the answer writes it anew, else its class could never be read again
      `SELECT json_group_array(json_array(student_id, type_evaluation, discipline,
         IIF(json_valid(donnees), version_serveur, NULL), retire)) AS list
       FROM notes ${where}`,
      [classId, year],
    ],
    [`SELECT json_group_array(student_id) AS list FROM appreciations ${where} AND retire = 0`, [classId, year]],
    ['SELECT 1 FROM synchronisations WHERE portee = ?', [scope]],
  ])) as [[{ list: string }], [{ list: string }], unknown[]];
  type KnownMark = [pupil: string, evaluation: string, subject: string, version: string | null, retire: number];
  return {
    marks: new Map(
      (JSON.parse(marks.list) as KnownMark[]).map(([pupil, evaluation, subject, version, retire]) => [
        keyOf.mark(pupil, year, evaluation, subject),
        { identity: [pupil, evaluation, subject] as const, version, retire },
      ]),
    ),
    comments: new Set((JSON.parse(comments.list) as string[]).map((pupil) => keyOf.comment(pupil, year))),
    /** Versions tell what has changed; not so where a refused mark was given up and waits for the backend's value. */
    complete: synced.length > 0,
  };
}

/** Pupils that the backend has in its trash. */
export async function storeTrashedPupils(store: MainStore, list: readonly JsonMap[], begun: number): Promise<void> {
  // Being absent from this list means nothing: no pupil is withdrawn or restored for it, and no
  // scope is recorded.
  await store.db.transaction(async (tx) => {
    const row = rowAt(store.now());
    const rows: DownloadedRow[] = [];
    for (const record of list) {
      const { student_id, classroom_id, school_id, _version: version } = record;
      if (typeof student_id !== 'string' || store.settledSince(keyOf.pupil(student_id), begun)) continue;
      const place = { classroom_id: textOf(classroom_id) ?? '', school_id: textOf(school_id) ?? '' };
      // `retire` must follow the spread, which would set it to 0 for a record that does not say
      // `active: false`.
      rows.push({ student_id, ...place, ...row(record, 0, textOf(version)), retire: 1 });
    }
    await tx.batch(upsertDownloaded('eleves', ['student_id'], rows, '0'));
  });
}

/**
 * The first call fixes the time of receipt, shared by all rows of one download. Only an explicit
 * `active: false` withdraws; a record without that member counts as present.
 */
const rowAt = (recu_le: string) => (record: JsonMap, rang: number, version: string | null | undefined) => ({
  donnees: record,
  rang,
  retire: record['active'] === false ? 1 : 0,
  recu_le,
  version_serveur: version,
});

/** Which of the phone's schools and classes a download leaves alone. */
async function merging(store: MainStore, tx: SqlExecutor, begun: number) {
  // Pending work protects a place from disappearing, not from being updated: with an operation
  // waiting in a school, an active record is still written, while an inactive or absent one leaves
  // the row alone. A recent settlement blocks both.
  const { schools, classes } = await pendingPlaces(tx);
  return {
    /** Without a record: whether the school stays although the answer leaves it out. */
    keepsSchool: (id: string, record?: JsonMap) =>
      store.settledSince(keyOf.school(id), begun) || ((!record || record['active'] === false) && schools.has(id)),
    keepsClass: (id: string, record?: JsonMap) =>
      store.settledSince(keyOf.class(id), begun) || ((!record || record['active'] === false) && classes.has(id)),
  };
}
