import { readJsonMap, textOf, type JsonMap } from '../json';
import type { SqlExecutor, SqlValue, Statement } from '../sql';
import type { MainStore } from './mainStore';
import { keyOf, pendingPlaces } from './queue';
import { readClassMarksAnswer, readSchoolSnapshot } from './serverAnswers';

/** The list of the teacher's schools: what it says of each goes over what the phone knows. */
export async function saveSchoolList(store: MainStore, list: readonly JsonMap[], begun: number): Promise<void> {
  await store.saveDownload('ecoles', begun, async (tx) => {
    const merge = await merging(store, tx, begun);
    const stored = await tx.query<{ school_id: string; donnees: string; etat_local: string; version_serveur: string }>(
      'SELECT school_id, donnees, etat_local, version_serveur FROM ecoles',
    );
    const known = new Map(stored.map((row) => [row.school_id, row]));
    const listed = new Set<string>();
    const writes: Statement[] = [];
    list.forEach((entry, rang) => {
      const school_id = textOf(entry['school_id']);
      if (!school_id) return;
      listed.add(school_id);
      const before = known.get(school_id);
      const record: JsonMap = { ...readJsonMap(before?.donnees), ...entry };
      delete record['classes'];
      if (merge.keepsSchool(school_id, record)) return;
      writes.push(upsert('ecoles', { school_id }, merge.row(record, rang, before?.version_serveur)));
    });
    for (const { school_id, etat_local } of stored)
      if (etat_local === 'synchronise' && !listed.has(school_id) && !merge.keepsSchool(school_id))
        writes.push(['UPDATE ecoles SET retire = 1 WHERE school_id = ?', [school_id]]);
    await tx.batch(writes);
  });
}

/** One school with its classes and their pupils. Only a complete answer withdraws what it no longer lists. */
export async function saveSchoolSnapshot(store: MainStore, answer: JsonMap, begun: number): Promise<void> {
  const snapshot = readSchoolSnapshot(answer);
  const { school_id } = snapshot;
  await store.saveDownload(`ecole:${school_id}`, begun, async (tx) => {
    const merge = await merging(store, tx, begun);
    const [schoolRows = [], classRows = [], pupilRows = []] = await tx.read([
      ['SELECT rang FROM ecoles WHERE school_id = ?', [school_id]],
      ["SELECT classroom_id FROM classes WHERE school_id = ? AND etat_local = 'synchronise'", [school_id]],
      [
        `SELECT student_id, classroom_id FROM eleves
         WHERE school_id = ? AND retire = 0 AND etat_local = 'synchronise'`,
        [school_id],
      ],
    ]);
    const writes: Statement[] = [];
    if (!merge.keepsSchool(school_id, snapshot.record)) {
      const row = merge.row(snapshot.record, Number(schoolRows[0]?.['rang'] ?? 0), snapshot.version);
      writes.push(upsert('ecoles', { school_id }, row));
    }
    const listed = new Set<unknown>();
    snapshot.classes.forEach(({ classroom_id, record, version, pupils }, rang) => {
      listed.add(classroom_id);
      if (!merge.keepsClass(classroom_id, record))
        writes.push(upsert('classes', { classroom_id }, { school_id, ...merge.row(record, rang, version) }, '0'));
      pupils.forEach((pupil, position) => {
        listed.add(pupil.student_id);
        if (store.settledSince(keyOf.pupil(pupil.student_id), begun)) return;
        const row = { classroom_id, school_id, ...merge.row(pupil.record, position, pupil.version) };
        writes.push(upsert('eleves', { student_id: pupil.student_id }, row, '0'));
      });
    });
    if (snapshot.complete) {
      for (const { classroom_id } of classRows as { classroom_id: string }[])
        if (!listed.has(classroom_id) && !merge.keepsClass(classroom_id))
          writes.push(['UPDATE classes SET retire = 1 WHERE classroom_id = ?', [classroom_id]]);
      for (const { student_id, classroom_id } of pupilRows as { student_id: string; classroom_id: string }[])
        if (
          !listed.has(student_id) &&
          !merge.keepsClass(classroom_id) &&
          !store.settledSince(keyOf.pupil(student_id), begun)
        )
          writes.push(['UPDATE eleves SET retire = 1 WHERE student_id = ?', [student_id]]);
    }
    await tx.batch(writes);
  });
}

/** The marks and appreciations of a class and year. The answer lists them all: what it leaves out is withdrawn. */
export async function saveClassMarks(
  store: MainStore,
  classroom_id: string,
  annee_scolaire: string,
  answer: JsonMap,
  begun: number,
): Promise<void> {
  const { marks, comments, versionOfMark } = readClassMarksAnswer(answer, annee_scolaire);
  await store.saveDownload(`notes:${classroom_id}|${annee_scolaire}`, begun, async (tx) => {
    const { row } = await merging(store, tx, begun);
    const place = [classroom_id, annee_scolaire];
    const where = "classroom_id = ? AND annee_scolaire = ? AND etat_local = 'synchronise'";
    const [markRows = [], commentRows = []] = await tx.read([
      [`SELECT student_id, type_evaluation, discipline, retire, version_serveur FROM notes WHERE ${where}`, place],
      [`SELECT student_id FROM appreciations WHERE ${where}`, place],
    ]);
    const writes: Statement[] = [];
    const listed = new Set<string>();
    const known = new Map(
      (markRows as Record<string, string>[]).map(
        ({ student_id, type_evaluation, discipline, version_serveur, retire }) => [
          keyOf.mark(student_id!, annee_scolaire, type_evaluation!, discipline!),
          Number(retire) === 0 ? version_serveur : undefined,
        ],
      ),
    );
    for (const { record, version, student_id, type_evaluation, discipline } of marks) {
      const key = keyOf.mark(student_id, annee_scolaire, type_evaluation, discipline);
      listed.add(key);
      // A year of marks is thousands of rows: those that the phone has in this version are not written again.
      if (store.settledSince(key, begun) || (version && known.get(key) === version)) continue;
      const { rang: _, ...columns } = row(record, 0, version);
      const identity = { student_id, annee_scolaire, type_evaluation, discipline };
      writes.push(upsert('notes', identity, { classroom_id, ...columns, retire: 0 }, '0'));
    }
    for (const { student_id, texte, version } of comments) {
      const key = keyOf.comment(student_id, annee_scolaire);
      listed.add(key);
      if (store.settledSince(key, begun)) continue;
      const { rang: _, donnees: __, ...columns } = row({}, 0, version);
      writes.push(
        upsert(
          'appreciations',
          { student_id, annee_scolaire },
          { classroom_id, texte: texte ?? null, ...columns },
          '0',
        ),
      );
    }
    const gone = (key: string) => !listed.has(key) && !store.settledSince(key, begun);
    for (const { student_id, type_evaluation, discipline } of markRows as Record<string, string>[])
      if (gone(keyOf.mark(student_id!, annee_scolaire, type_evaluation!, discipline!)))
        writes.push([
          // an erased mark still has a version, which the next mark in its place must name
          `UPDATE notes SET retire = 1, version_serveur = COALESCE(?, version_serveur)
           WHERE student_id = ? AND annee_scolaire = ? AND type_evaluation = ? AND discipline = ?`,
          [
            versionOfMark(student_id!, type_evaluation!, discipline!) ?? null,
            student_id!,
            annee_scolaire,
            type_evaluation!,
            discipline!,
          ],
        ]);
    for (const { student_id } of commentRows as Record<string, string>[])
      if (gone(keyOf.comment(student_id!, annee_scolaire)))
        writes.push([
          'UPDATE appreciations SET retire = 1 WHERE student_id = ? AND annee_scolaire = ?',
          [student_id!, annee_scolaire],
        ]);
    await tx.batch(writes);
  });
}

/** Pupils that the backend has in its trash. */
export async function storeTrashedPupils(store: MainStore, list: readonly JsonMap[], begun: number): Promise<void> {
  await store.db.transaction(async (tx) => {
    const { row } = await merging(store, tx, begun);
    const writes: Statement[] = [];
    for (const record of list) {
      const { student_id, classroom_id, school_id, _version: version } = record;
      if (typeof student_id !== 'string' || store.settledSince(keyOf.pupil(student_id), begun)) continue;
      const place = { classroom_id: textOf(classroom_id) ?? '', school_id: textOf(school_id) ?? '' };
      const columns = row(record, 0, textOf(version));
      writes.push(upsert('eleves', { student_id }, { ...place, ...columns, retire: 1 }, '0'));
    }
    await tx.batch(writes);
  });
}

type Columns = Record<string, SqlValue>;

/** What all rows of one download share: how they are written, and which of the phone's rows they leave alone. */
async function merging(store: MainStore, tx: SqlExecutor, begun: number) {
  const { schools, classes } = await pendingPlaces(tx);
  const recu_le = store.now();
  return {
    row: (record: JsonMap, rang: number, version: string | null | undefined) => ({
      donnees: JSON.stringify(record),
      rang,
      retire: record['active'] === false ? 1 : 0,
      recu_le,
      etat_local: 'synchronise',
      version_serveur: version ?? null,
    }),
    /** Without a record: whether the school stays although the answer leaves it out. */
    keepsSchool: (id: string, record?: JsonMap) =>
      store.settledSince(keyOf.school(id), begun) || ((!record || record['active'] === false) && schools.has(id)),
    keepsClass: (id: string, record?: JsonMap) =>
      store.settledSince(keyOf.class(id), begun) || ((!record || record['active'] === false) && classes.has(id)),
  };
}

/**
 * Writes a downloaded row, unless the phone's holds changes that were not sent or a newer version. `unversioned` is
 * stored where the answer gives no version.
 */
function upsert(table: string, identity: Columns, columns: Columns, unversioned: string | null = null): Statement {
  const { version_serveur: version = null } = columns;
  const all: Columns = { ...identity, ...columns, version_serveur: version ?? unversioned };
  const names = Object.keys(all);
  const comparable = typeof version === 'string' && /^\d+$/.test(version) ? version : null;
  return [
    `INSERT INTO ${table} (${names.join(', ')}) VALUES (${names.map(() => '?').join(', ')})
     ON CONFLICT (${Object.keys(identity).join(', ')}) DO UPDATE SET
     ${Object.keys({ ...columns, version_serveur: null })
       .map((name) => `${name} = excluded.${name}`)
       .join(', ')}
     WHERE etat_local = 'synchronise'
     AND CAST(COALESCE(version_serveur, 0) AS INTEGER) <= CAST(COALESCE(?, 9e18) AS INTEGER)`,
    [...Object.values(all), comparable],
  ];
}
