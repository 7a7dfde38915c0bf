import type { CustomTotals } from '../core/evaluations';
import type { JsonMap } from './json';

// The records as the backend, the store and the screens exchange them. All but the identifiers may be missing.

export interface SchoolRecord extends JsonMap {
  school_id: string;
  nom?: string | null;
  annee_scolaire?: string | null;
  code_ecole?: string | null;
  localite?: string | null;
  active?: boolean;
}
export interface ClassRecord extends JsonMap {
  classroom_id: string;
  school_id?: string;
  nom?: string | null;
  niveau?: string | null;
  annee_scolaire?: string | null;
  active?: boolean;
  baremes_personnalises?: CustomTotals | null;
}
export interface PupilRecord extends JsonMap, PupilFields {
  student_id: string;
  classroom_id?: string;
  school_id?: string;
  active?: boolean;
}

/** What the phone may change of each record. A missing or null value leaves the stored one; an empty text erases it. */
export interface SchoolFields {
  nom?: string | null;
  annee_scolaire?: string | null;
  code_ecole?: string | null;
  localite?: string | null;
}
export interface ClassFields {
  nom?: string | null;
  niveau?: string | null;
  annee_scolaire?: string | null;
  baremes_personnalises?: CustomTotals | null;
}
export interface PupilFields {
  nom?: string | null;
  prenoms?: string | null;
  /** `F` or `M`. */
  sexe?: string | null;
  date_naissance?: string | null;
  lieu_naissance?: string | null;
  contacts?: string | null;
  matricule?: string | null;
  conduite?: string | null;
  ordre?: number | null;
  profil_apprenants?: unknown;
  /** Older records hold texts. */
  scolarite_classe?: number | string | null;
  scolarite_totale?: number | string | null;
  nationalite?: string | null;
  groupe_eps?: string | null;
  sans_extrait?: string | null;
  nom_parent?: string | null;
}

/** A school with its classes and their pupils, none of them withdrawn. */
export interface SchoolTree extends SchoolRecord {
  classes: ClassTree[];
}
export interface ClassTree extends ClassRecord {
  eleves: PupilRecord[];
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
