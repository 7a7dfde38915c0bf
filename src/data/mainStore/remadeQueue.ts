/*
 * Builds a new list of operations from the rows of a store whose queue is damaged. Each row not
 * yet synchronised goes through the entry of changes for its table, which gives its key and the
 * operations that bring the backend to the row's state. Surviving operations are added only for
 * keys that got none this way, and a sort puts creations first. The result is only returned, not
 * written, and the caller passes in the time and the source of random numbers.
 */
import { newOperationId, type Random } from '../../core/random';
import { readJsonMap, versionIn, type JsonMap } from '../json';
import { classFields, pupilFields, schoolFields } from '../records';
import type { KeptRows } from '../identityDatabases';
import type { Row } from '../sql';
import { keepFields } from './edits';
import { keyOf, type OperationType } from './queue';

/**
 * The queue of a damaged file of which a part is lost: what follows that part could never be sent. The rows that wait hold
 * all that was typed, so that each gives its operations anew. Others stay where their row is lost, and creations come first:
 * whatever is in them needs them.
 */
export function remadeQueue(kept: KeptRows, random: Random, now: string): Row[] {
  // Marks and appreciations have no school_id column, so theirs is found through their class.
  const schoolOf = new Map(kept['classes']!.map(({ classroom_id, school_id }) => [classroom_id, school_id]));
  const remade = Object.entries(changes).flatMap(([table, changesOf]) =>
    kept[table]!.flatMap((row): Row[] => {
      const school_id = row['school_id'] ?? schoolOf.get(row['classroom_id']!);
      // A row skipped here adds no key, so the operations that survived for it are kept further
      // down.
      if (row['etat_local'] === 'synchronise' || !school_id) return [];
      // The columns are spread over the JSON of donnees, so where both have a name the column
      // decides.
      const [cle, made] = changesOf({ ...readJsonMap(row['donnees']), ...row, school_id });
      let before: string | null = null;
      return made.map(([type, payload]) => {
        // Only the first operation of a record can name a version; a later one names its
        // predecessor instead. A pupil changed and put away at version 4 gives modifier_eleve
        // expecting 4 with no predecessor, then archiver_eleve expecting null and following it.
        // Both values must be read before the new identifier overwrites the former one.
        const expected = before || type.startsWith('creer_') ? null : versionIn(row['version_serveur']);
        const apres_op = before;
        before = newOperationId(random);
        const operation = { op_id: before, type, cle, donnees: JSON.stringify(payload), apres_op };
        const asNew = { etat: 'en_attente', message: null, reponse: null, tentatives: 0, cree_le: now, maj_le: now };
        return { ...operation, version_attendue: expected, ...asNew };
      });
    }),
  );
  const keys = new Set(remade.map(({ cle }) => cle));
  const others = kept['operations']!.filter(({ cle }) => !keys.has(cle!));
  // The ranks are 2 for creer_ecole, 1 for creer_classe, 0 for creer_eleve and -1 for the rest,
  // sorted from high to low. toSorted is stable, so a record's later operations keep their order
  // behind its creation.
  const early = ({ type }: Row) => ['creer_eleve', 'creer_classe', 'creer_ecole'].indexOf(String(type));
  return [...remade, ...others.map(({ ordre: _order, ...row }) => row)].toSorted(
    (one, other) => early(other) - early(one),
  );
}

type Changes = (record: Record<string, any>) => [key: string, made: readonly (readonly [OperationType, JsonMap])[]];

/** What brings a record to the backend as the phone has it, by its table. */
const changes = {
  ecoles(school) {
    const ids = only(school, 'school_id');
    const created = { ...ids, ...only(school, 'nom', 'annee_scolaire', 'code_ecole', 'localite') };
    const changed = { ...ids, champs: keepFields(school, schoolFields) };
    return [
      keyOf.school(school['school_id']),
      [isNew(school) ? ['creer_ecole', created] : ['modifier_ecole', changed]],
    ];
  },
  classes(schoolClass) {
    const ids = only(schoolClass, 'school_id', 'classroom_id');
    const changed = ['modifier_classe', { ...ids, champs: keepFields(schoolClass, classFields) }] as const;
    const created = ['creer_classe', { ...ids, ...only(schoolClass, 'nom', 'niveau', 'annee_scolaire') }] as const;
    // The payload of a creation doesn't carry the totals, so a new class that has them needs a
    // second operation after it.
    const hasTotals = schoolClass['baremes_personnalises'];
    return [
      keyOf.class(schoolClass['classroom_id']),
      isNew(schoolClass) ? [created, ...(hasTotals ? [changed] : [])] : [changed],
    ];
  },
  eleves(pupil) {
    const ids = only(pupil, 'school_id', 'classroom_id', 'student_id');
    const written = { ...ids, champs: keepFields(pupil, pupilFields) };
    return [
      keyOf.pupil(pupil['student_id']),
      [
        [isNew(pupil) ? 'creer_eleve' : 'modifier_eleve', written],
        ...(pupil['retire'] ? [['archiver_eleve', ids] as const] : []),
      ],
    ];
  },
  notes(mark) {
    const { student_id, annee_scolaire, type_evaluation, discipline } = mark;
    const place = {
      ...only(mark, 'school_id', 'classroom_id'),
      ...{ student_id, annee_scolaire, type_evaluation, discipline },
    };
    const entered = { ...place, ...only(mark, 'niveau', 'note_obtenue', 'bareme') };
    // An erasure sends only what identifies the mark; niveau, note_obtenue and bareme go with an
    // entered one alone.
    return [
      keyOf.mark(student_id, annee_scolaire, type_evaluation, discipline),
      [mark['retire'] ? ['effacer_note', place] : ['enregistrer_note', entered]],
    ];
  },
  appreciations(comment) {
    const written = only(comment, 'school_id', 'classroom_id', 'student_id', 'annee_scolaire', 'texte');
    return [keyOf.comment(comment['student_id'], comment['annee_scolaire']), [['enregistrer_appreciation', written]]];
  },
} satisfies Readonly<Record<string, Changes>>;

/** It keeps its state while other changes wait, also once the backend has it. */
const isNew = (record: JsonMap): boolean => record['etat_local'] === 'nouveau' && record['version_serveur'] === null;
/**
 * A name that the record lacks gives undefined, which JSON.stringify leaves out of donnees, while
 * a stored null is sent as null.
 */
const only = (record: JsonMap, ...names: readonly string[]): JsonMap =>
  Object.fromEntries(names.map((name) => [name, record[name]]));
