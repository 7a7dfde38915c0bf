/*
 * Creates, changes, archives and restores the pupils of a class. The routes gather ids from the
 * address and body, and the functions below check first that the class is the caller's, then that
 * both names are there, and store last. Archiving and restoring are ordinary changes of `active`,
 * so the record itself stays. The import of class lists creates its pupils through the same
 * `createPupil`.
 */
import * as v from 'valibot';
import { newLocalId } from '../../src/core/random';
import type { Pupil, PupilFields, PupilRecord } from '../data/model';
import { own } from '../data/owners';
import { firstVersion, given, nextVersion } from '../data/records';
import { Refusal } from '../http/refusal';
import { account, type Work } from '../http/route';
import { doublons, integer, remark, text } from '../http/shapes';
import { ownClass } from './classes';

/** An empty text empties it, as for every other field. */
const years = v.union([integer, v.literal('')]);

/**
 * `satisfies` makes the compiler ask for a schema for each key of `PupilFields`, while the exact
 * type of each schema stays known for `sent`.
 */
export const pupilFields = {
  nom: text,
  prenoms: text,
  sexe: text,
  date_naissance: text,
  lieu_naissance: text,
  contacts: text,
  matricule: text,
  conduite: remark,
  ordre: integer,
  profil_apprenants: text,
  scolarite_classe: years,
  scolarite_totale: years,
  nationalite: text,
  groupe_eps: text,
  sans_extrait: text,
  nom_parent: text,
} satisfies Record<keyof PupilFields, v.GenericSchema>;
/**
 * Gives back the field names and types that `Object.fromEntries` loses.
 */
type Nullish<Fields> = { [Name in keyof Fields]: v.NullishSchema<Fields[Name] & v.GenericSchema, undefined> };
/**
 * Each pupil field may be missing or null here, `school_id` may not. A pupil without names
 * therefore passes the schema and is stopped by `requireNames`.
 */
const sent = {
  school_id: text,
  ...(Object.fromEntries(
    Object.entries(pupilFields).map(([name, schema]) => [name, v.nullish<v.GenericSchema>(schema)]),
  ) as Nullish<typeof pupilFields>),
};

export const pupilRoutes = [
  account('POST /classes/:class/students', { body: sent }, (call) => {
    const { school_id, ...fields } = call.body;
    const ids = { school_id, classroom_id: call.params.class, student_id: newLocalId(call.random, 'STU-') };
    return { eleve: createPupil(call, ids, given(fields)).record };
  }),
  account('POST /classes/:class/students/:pupil', { body: sent }, (call) => {
    const { school_id, ...fields } = call.body;
    return { eleve: changePupil(call, { ...call.params, school: school_id }, given(fields)).record };
  }),
  account('POST /classes/:class/students/:pupil/archiver', { body: { school_id: text, doublons } }, (call) => {
    const { school_id, doublons: known } = call.body;
    return { eleve: putPupilAway(call, { ...call.params, school: school_id }, known).record };
  }),
  account('POST /classes/:class/students/:pupil/restaurer', { body: { school_id: text } }, (call) => {
    changePupil(call, { ...call.params, school: call.body.school_id }, { active: true });
  }),
];

/**
 * Finds archived pupils too, which restoring depends on. The pupil must be in the very class of
 * the address: his id under another class is answered as unknown.
 */
export function ownPupil(work: Work, at: { school?: string; class: string; pupil: string }): Pupil {
  ownClass(work, at.class, at.school);
  const pupil = work.data.pupils.get(at.pupil);
  // A missing pupil gives undefined here, which differs from the class id and is refused alike.
  if (pupil?.record.classroom_id !== at.class)
    throw new Refusal('Cet élève est introuvable : il a peut-être été supprimé.', 'ELEVE_INCONNU');
  return pupil;
}

export function createPupil(
  work: Work,
  ids: Pick<PupilRecord, 'student_id' | 'classroom_id' | 'school_id'>,
  fields: PupilFields,
): Pupil {
  ownClass(work, ids.classroom_id, ids.school_id);
  requireNames(fields);
  return work.data.pupils.set(ids.student_id, firstVersion({ ...ids, ...fields, active: true }));
}

export function changePupil(
  work: Work,
  at: { school: string; class: string; pupil: string },
  fields: Partial<PupilRecord>,
): Pupil {
  const changed = nextVersion(ownPupil(work, at), fields);
  // Checked on the resulting record, not on `fields`: `{ active: false }` carries no names and
  // passes with those already stored.
  requireNames(changed.record);
  return work.data.pupils.set(at.pupil, changed);
}

/**
 * The double of another goes only while that one is there: two phones that tidy a class apart may each keep the other entry,
 * and the child would be gone. Whoever stays is answered as he is.
 */
export function putPupilAway(
  work: Work,
  at: { school: string; class: string; pupil: string },
  known: PupilRecord['doublons'],
): Pupil {
  // With `known` = { A: 'B' }, A is archived only while B is active; if another phone has already
  // put B away, A comes back unchanged. A pupil without an entry of his own is archived with no
  // comparison.
  const kept = known?.[at.pupil];
  if (kept !== undefined && !own(work, work.data.pupils, kept)?.record.active) return ownPupil(work, at);
  return changePupil(work, at, { active: false, doublons: known });
}

function requireNames({ nom, prenoms }: PupilFields): void {
  if (!nom?.trim()) throw new Refusal('Le nom est obligatoire');
  if (!prenoms?.trim()) throw new Refusal('Les prénoms sont obligatoires');
}
