/*
 * Creating, archiving and restoring a pupil write the row and queue the matching operation in one
 * transaction; field changes are handed to changeFields. All of them use the key `eleve:<id>`, by
 * which the queue links each operation to the previous one on the same pupil, so an edit made
 * right after a creation waits for it.
 */
import { newLocalId } from '../../core/random';
import type { JsonMap } from '../json';
import { pupilFields, type PupilFields } from '../records';
import { changeFields, keepFields, nextRank, requireField, requireRow, changedRow, type Target } from './edits';
import type { MainStore } from './mainStore';
import { enqueueOperation, keyOf } from './queue';
import { classes } from './schoolEdits';

export const pupils: Target = {
  table: 'eleves',
  column: 'student_id',
  missing: 'Élève introuvable sur ce téléphone',
};

/** Gives the new pupil's identifier. */
export async function createPupilLocally(
  store: MainStore,
  school_id: string,
  classroom_id: string,
  fields: PupilFields,
): Promise<string> {
  const student_id = newLocalId(store.random, 'STU-');
  await store.db.transaction(async (tx) => {
    await requireRow(tx, classes, classroom_id);
    const champs = keepFields(fields, pupilFields);
    champs['nom'] = requireField(champs, 'nom', 'Le nom est');
    champs['prenoms'] = requireField(champs, 'prenoms', 'Les prénoms sont');
    const rank = await nextRank(tx, 'eleves', { column: 'classroom_id', value: classroom_id });
    const record = { student_id, classroom_id, ...champs, active: true };
    // The ids stay at the top level, where the queue's SQL looks for `classroom_id`; the fields
    // stay under `champs`, where changedSince overlays later edits.
    const payload = { school_id, classroom_id, student_id, champs };
    await enqueueOperation(store, tx, { type: 'creer_eleve', key: keyOf.pupil(student_id), payload }, [
      [
        `INSERT INTO eleves (student_id, classroom_id, school_id, donnees, rang, recu_le, etat_local)
         VALUES (?, ?, ?, ?, ?, ?, 'nouveau')`,
        [student_id, classroom_id, school_id, JSON.stringify(record), rank, store.now()],
      ],
    ]);
  });
  return student_id;
}

export const changePupilLocally = (
  store: MainStore,
  school_id: string,
  classroom_id: string,
  student_id: string,
  fields: PupilFields,
): Promise<void> =>
  changeFields(store, pupils, {
    type: 'modifier_eleve',
    key: keyOf.pupil(student_id),
    ids: { school_id, classroom_id, student_id },
    id: student_id,
    fields: keepFields(fields, pupilFields),
  });

/** Puts a pupil away, or takes one back from the trash. */
export async function setPupilActiveLocally(
  store: MainStore,
  school_id: string,
  classroom_id: string,
  student_id: string,
  active: boolean,
  more: JsonMap = {},
): Promise<void> {
  await store.db.transaction(async (tx) => {
    const row = await requireRow(tx, pupils, student_id);
    // `seen` is the state before the change: archiving passes active = false, so `{ active: true
    // }` is kept. The version counts only if no earlier operation on this pupil is queued.
    const operation = {
      type: active ? 'restaurer_eleve' : 'archiver_eleve',
      key: keyOf.pupil(student_id),
      payload: { school_id, classroom_id, student_id, ...more },
      serverVersion: row.version_serveur,
      seen: { active: !active },
    } as const;
    // The state lives twice, as `active` in the JSON and as `retire` in its column, and both must
    // change together. With retire = 1 but `active` still true, the pupil would be missing from
    // the class and from the trash list too.
    await enqueueOperation(store, tx, operation, [
      changedRow(pupils, student_id, row, { active }),
      ['UPDATE eleves SET retire = ? WHERE student_id = ?', [active ? 0 : 1, student_id]],
    ]);
  });
}
