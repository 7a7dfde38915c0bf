/*
 * Makes, changes and withdraws schools and classes on the phone without asking the backend. A
 * creation writes the row and queues its operation in one transaction, so that neither stays
 * without the other; a change hands its key, identifiers and fields to changeFields. Withdrawing
 * queues nothing, as the backend already has that state, and only marks the row. A school has to
 * be stored before a class can be made in it.
 */
import { newLocalId } from '../../core/random';
import { classFields, schoolFields, type ClassFields, type SchoolFields } from '../records';
import { changeFields, keepFields, nextRank, requireField, requireRow, type Target } from './edits';
import type { MainStore } from './mainStore';
import { enqueueOperation, keyOf } from './queue';

export const schools: Target = {
  table: 'ecoles',
  column: 'school_id',
  missing: 'École introuvable sur ce téléphone',
};
export const classes: Target = {
  table: 'classes',
  column: 'classroom_id',
  missing: 'Classe introuvable sur ce téléphone',
};

/** Gives the new school's identifier. */
export async function createSchoolLocally(store: MainStore, fields: SchoolFields): Promise<string> {
  // Both fields are checked before the transaction begins, so a missing one leaves neither a row
  // nor an operation.
  const nom = requireField({ ...fields }, 'nom', "Le nom de l'école est");
  const annee_scolaire = requireField({ ...fields }, 'annee_scolaire', "L'année scolaire est");
  const school_id = newLocalId(store.random, 'SCH-');
  const { code_ecole = null, localite = null } = fields;
  const school = { school_id, nom, annee_scolaire, code_ecole, localite };
  await store.db.transaction(async (tx) => {
    const rank = await nextRank(tx, 'ecoles');
    // The row starts as 'nouveau' without a version, which is what isNew in remadeQueue.ts looks
    // for. Its JSON has active, which the payload for the backend doesn't.
    await enqueueOperation(store, tx, { type: 'creer_ecole', key: keyOf.school(school_id), payload: school }, [
      [
        "INSERT INTO ecoles (school_id, donnees, rang, recu_le, etat_local) VALUES (?, ?, ?, ?, 'nouveau')",
        [school_id, JSON.stringify({ ...school, active: true }), rank, store.now()],
      ],
    ]);
  });
  return school_id;
}

export const changeSchoolLocally = (store: MainStore, school_id: string, fields: SchoolFields): Promise<void> =>
  changeFields(store, schools, {
    type: 'modifier_ecole',
    key: keyOf.school(school_id),
    ids: { school_id },
    id: school_id,
    fields: keepFields(fields, schoolFields),
  });

/** Gives the new class's identifier. */
export async function createClassLocally(store: MainStore, school_id: string, fields: ClassFields): Promise<string> {
  const classroom_id = newLocalId(store.random, 'CLS-');
  await store.db.transaction(async (tx) => {
    // The check runs in the same transaction as the insert, so the school can't go away between
    // the two.
    await requireRow(tx, schools, school_id);
    const nom = requireField({ ...fields }, 'nom', 'Le nom de la classe est');
    const niveau = requireField({ ...fields }, 'niveau', 'Le niveau est');
    const annee_scolaire = requireField({ ...fields }, 'annee_scolaire', "L'année scolaire est");
    // The rank is asked for among the classes of this school, not over the whole table.
    const rank = await nextRank(tx, 'classes', { column: 'school_id', value: school_id });
    const record = { classroom_id, school_id, nom, niveau, annee_scolaire, active: true };
    const payload = { school_id, classroom_id, nom, niveau, annee_scolaire };
    // Besides the row, a flag is set in meta for this class and year, with a key such as
    // notes_locales_completes:CLS-1|2026-2027. OR REPLACE lets it be set again without an error.
    await enqueueOperation(store, tx, { type: 'creer_classe', key: keyOf.class(classroom_id), payload }, [
      [
        `INSERT INTO classes (classroom_id, school_id, donnees, rang, recu_le, etat_local)
         VALUES (?, ?, ?, ?, ?, 'nouveau')`,
        [classroom_id, school_id, JSON.stringify(record), rank, store.now()],
      ],
      [
        "INSERT OR REPLACE INTO meta (cle, valeur) VALUES (?, '1')",
        [`notes_locales_completes:${classroom_id}|${annee_scolaire}`],
      ],
    ]);
  });
  return classroom_id;
}

export const changeClassLocally = (
  store: MainStore,
  school_id: string,
  classroom_id: string,
  fields: ClassFields,
): Promise<void> =>
  changeFields(store, classes, {
    type: 'modifier_classe',
    key: keyOf.class(classroom_id),
    ids: { school_id, classroom_id },
    id: classroom_id,
    fields: keepFields(fields, classFields),
  });

/** The backend has put a school or a class away: the phone no longer lists it. A load begun before can't bring it back. */
export async function withdrawLocally(
  store: MainStore,
  { schoolId, classId }: { schoolId: string; classId?: string },
): Promise<void> {
  // Only an undefined classId means the school itself. Table and column names can't be bound as
  // parameters, so they come from the two constants above, while the identifier is bound.
  const [{ table, column }, id, key] =
    classId === undefined ? [schools, schoolId, keyOf.school(schoolId)] : [classes, classId, keyOf.class(classId)];
  await store.db.transaction(async (tx) => {
    // The row stays, with retire at 1. An identifier that the phone doesn't have matches no row
    // and raises no error.
    await tx.execute(`UPDATE ${table} SET retire = 1 WHERE ${column} = ?`, [id]);
    store.noteSettled(key);
  });
}
