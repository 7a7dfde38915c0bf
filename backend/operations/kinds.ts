import * as v from 'valibot';
import type { ClassFields, SchoolFields } from '../../src/data/records';
import { given } from '../data/records';
import type { Work } from '../http/route';
import { doublons, level, text, written, year } from '../http/shapes';
import { changeClass, createClass, ownClass, ownTotals } from '../routes/classes';
import {
  appreciationKey,
  eraseMark,
  inYearOfClass,
  markKey,
  markPlace,
  markValue,
  saveAppreciation,
  saveMark,
} from '../routes/marks';
import { changePupil, createPupil, ownPupil, pupilFields, putPupilAway } from '../routes/pupils';
import { changeSchool, createSchool, ownSchool } from '../routes/schools';

interface Row {
  readonly version: number;
  readonly record: object | null;
}
export interface Kind {
  readonly donnees: v.GenericSchema;
  /** The row that the operation changes, as it is now; it refuses where what contains the row is missing. */
  current(work: Work, donnees: unknown): Row | undefined;
  /** `together`: what the batch has of this kind. */
  apply(work: Work, donnees: unknown, current: Row | undefined, together: readonly unknown[]): Row;
}

const kind = <Entries extends v.ObjectEntries>(
  entries: Entries,
  current: (work: Work, donnees: Parsed<Entries>) => Row | undefined,
  apply: (work: Work, donnees: Parsed<Entries>, current: Row | undefined, together: readonly Parsed<Entries>[]) => Row,
): Kind => ({ donnees: v.strictObject(entries), current, apply }) as Kind;
type Parsed<Entries extends v.ObjectEntries> = v.InferOutput<v.StrictObjectSchema<Entries, undefined>>;

/** Some of the fields, at least one; a change never carries `null`. */
const someOf = <Entries extends v.ObjectEntries>(entries: Entries) =>
  v.pipe(
    v.partial(v.strictObject(entries)),
    v.check((fields) => Object.keys(fields).length > 0, 'a change without any field'),
  );
const madeOnPhone = (prefix: string) =>
  v.pipe(text, v.regex(new RegExp(`^${prefix}-[0-9a-f]{32}$`), `an identifier ${prefix}-… expected`));

const inSchool = { school_id: text };
const inClass = { ...inSchool, classroom_id: text };
const ofPupil = { ...inClass, student_id: text };
const schoolFields = {
  nom: text,
  annee_scolaire: year,
  code_ecole: text,
  localite: text,
} satisfies Record<keyof SchoolFields, unknown>;
const classFields = {
  nom: text,
  niveau: level,
  annee_scolaire: year,
  baremes_personnalises: ownTotals,
} satisfies Record<keyof ClassFields, unknown>;

const school = (work: Work, { school_id }: { school_id: string }) => ownSchool(work, school_id);
const schoolClass = (work: Work, at: { school_id: string; classroom_id: string }) =>
  ownClass(work, at.classroom_id, at.school_id);
const place = (at: { school_id: string; classroom_id: string; student_id: string }) => ({
  school: at.school_id,
  class: at.classroom_id,
  pupil: at.student_id,
});
const pupil = (work: Work, at: Parameters<typeof place>[0]) => ownPupil(work, place(at));
const mark = (work: Work, at: Parameters<typeof place>[0] & Parameters<typeof markKey>[0]) =>
  pupil(work, at) && work.data.marks.get(markKey(inYearOfClass(work, at)));

/** What phones queue: the shape of each operation, the row that it is about, and what it does there. */
export const kinds = {
  creer_ecole: kind(
    { ...schoolFields, school_id: madeOnPhone('SCH'), code_ecole: v.nullable(text), localite: v.nullable(text) },
    (work, at) => (work.data.schools.has(at.school_id) ? school(work, at) : undefined),
    (work, { school_id, ...fields }, current) =>
      current
        ? changeSchool(work, school_id, { ...fields, active: true })
        : createSchool(work, { school_id, ...fields }),
  ),
  // Whoever changes what was put away knows it, and wants it back: a phone that does not know is told of a conflict.
  modifier_ecole: kind({ ...inSchool, champs: someOf(schoolFields) }, school, (work, { school_id, champs }) =>
    changeSchool(work, school_id, { ...given(champs), active: true }),
  ),
  creer_classe: kind(
    { ...inSchool, classroom_id: madeOnPhone('CLS'), nom: text, niveau: level, annee_scolaire: year },
    (work, at) => {
      school(work, at);
      return work.data.classes.has(at.classroom_id) ? schoolClass(work, at) : undefined;
    },
    (work, fields, current) =>
      current
        ? changeClass(work, { school: fields.school_id, class: fields.classroom_id }, { ...fields, active: true })
        : createClass(work, fields),
  ),
  modifier_classe: kind(
    {
      ...inClass,
      champs: someOf(classFields),
    },
    schoolClass,
    (work, { school_id, classroom_id, champs }) =>
      changeClass(work, { school: school_id, class: classroom_id }, { ...given(champs), active: true }),
  ),
  creer_eleve: kind(
    { ...inClass, student_id: madeOnPhone('STU'), champs: someOf(pupilFields) },
    (work, at) => {
      schoolClass(work, at);
      return work.data.pupils.has(at.student_id) ? pupil(work, at) : undefined;
    },
    (work, { champs, ...ids }, current) =>
      current
        ? changePupil(work, place(ids), { ...given(champs), active: true })
        : createPupil(work, ids, given(champs)),
  ),
  modifier_eleve: kind({ ...ofPupil, champs: someOf(pupilFields) }, pupil, (work, { champs, ...at }) =>
    changePupil(work, place(at), { ...given(champs), active: true }),
  ),
  archiver_eleve: kind({ ...ofPupil, doublons }, pupil, (work, { doublons: known, ...at }) =>
    putPupilAway(work, place(at), known),
  ),
  restaurer_eleve: kind(ofPupil, pupil, (work, at) => changePupil(work, place(at), { active: true })),
  enregistrer_note: kind(
    { ...ofPupil, ...markPlace, ...markValue },
    mark,
    (work, { school_id, ...entered }, _, together) => saveMark(work, school_id, entered, together),
  ),
  effacer_note: kind({ ...ofPupil, ...markPlace }, mark, (work, { school_id, ...at }) =>
    eraseMark(work, school_id, at),
  ),
  enregistrer_appreciation: kind(
    { ...ofPupil, annee_scolaire: year, texte: written('texte') },
    (work, at) => pupil(work, at) && work.data.appreciations.get(appreciationKey(inYearOfClass(work, at))),
    (work, { school_id, classroom_id, ...written }) => saveAppreciation(work, school_id, classroom_id, written),
  ),
} satisfies Readonly<Record<string, Kind>>;
