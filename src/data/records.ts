import type { CustomTotals } from '../core/evaluations';
import type { JsonMap } from './json';

// The records as the backend, the store and the screens exchange them. All but the identifiers may be missing.

/**
 * What the phone may change of each record, with its kind. Everything else that lists these fields is typed from here:
 * a new one is named by the compiler wherever it is missing.
 */
export const schoolFields = { nom: 'text', annee_scolaire: 'text', code_ecole: 'text', localite: 'text' } as const;
export const classFields = {
  nom: 'text',
  niveau: 'text',
  annee_scolaire: 'text',
  baremes_personnalises: 'totals',
} as const;
export const pupilFields = {
  nom: 'text',
  prenoms: 'text',
  /** `F` or `M`. */
  sexe: 'text',
  date_naissance: 'text',
  lieu_naissance: 'text',
  contacts: 'text',
  matricule: 'text',
  conduite: 'text',
  ordre: 'number',
  profil_apprenants: 'profile',
  scolarite_classe: 'years',
  scolarite_totale: 'years',
  nationalite: 'text',
  groupe_eps: 'text',
  sans_extrait: 'text',
  nom_parent: 'text',
} as const;

export type FieldsOf<List, Kinds> = { [Name in keyof List]?: Kinds[List[Name] & keyof Kinds] };
interface Kinds {
  text: string | null;
  number: number | null;
  /** Older records hold texts. */
  years: number | string | null;
  totals: CustomTotals | null;
  profile: unknown;
}
/** A missing or null value leaves the stored one; an empty text erases it. */
export type SchoolFields = FieldsOf<typeof schoolFields, Kinds>;
export type ClassFields = FieldsOf<typeof classFields, Kinds>;
export type PupilFields = FieldsOf<typeof pupilFields, Kinds>;

export interface SchoolRecord extends JsonMap, SchoolFields {
  school_id: string;
  active?: boolean;
}
export interface ClassRecord extends JsonMap, ClassFields {
  classroom_id: string;
  school_id?: string;
  active?: boolean;
}
export interface PupilRecord extends JsonMap, PupilFields {
  student_id: string;
  classroom_id?: string;
  school_id?: string;
  active?: boolean;
}

/** A school with its classes and their pupils, none of them withdrawn. */
export interface SchoolTree extends SchoolRecord {
  classes: ClassTree[];
}
export interface ClassTree extends ClassRecord {
  eleves: PupilRecord[];
}

/** One class as lists of the teacher's classes show it. */
export interface ClassEntry {
  readonly schoolId: string;
  /** Empty where the school has none. */
  readonly schoolName: string;
  /** The class's own; the school's where it has none. */
  readonly schoolYear: string;
  /** With its pupils. */
  readonly record: ClassTree;
  /** What tells it from another one of its school, name and year: `2 élèves, 140 notes`. */
  readonly contents?: string;
  /** Such another one has less to lose. */
  readonly isMain?: boolean;
}

export interface MarkKey {
  student_id: string;
  annee_scolaire: string;
  type_evaluation: string;
  discipline: string;
}
export interface MarkRecord extends JsonMap, MarkKey {
  classroom_id?: string;
  niveau?: string;
  note_obtenue: number | null;
  bareme: number;
  statut?: string;
}
export interface CommentRecord {
  student_id: string;
  annee_scolaire: string;
  texte: string | null;
}
