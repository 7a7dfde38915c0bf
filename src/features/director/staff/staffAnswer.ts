/** The school's staff as the backend puts it together. */
export interface StaffAnswer {
  readonly annee_scolaire?: string;
  readonly etablissement?: { readonly nom?: string | null; readonly code_officiel?: string | null };
  readonly complements?: SchoolComplements;
  /**
   * Each of the four totals may be missing, so a reader needs a fallback for it.
   */
  readonly total?: Readonly<Partial<Record<'enseignants' | 'garcons' | 'filles' | 'eleves', number>>>;
  /**
   * A destructuring default would replace undefined but let null through; a reader has to cover
   * both.
   */
  readonly lignes?: readonly StaffLine[] | null;
  readonly sans_fiche?: readonly { readonly classe?: string | null; readonly enseignant?: string | null }[];
}

/** Figures may come as numbers. */
export type Text = string | number | null | undefined;

/**
 * Every member may be absent or null, and those of type Text may be numbers: test against null and
 * the empty text where a 0 has to count.
 */
export interface StaffLine {
  readonly numero?: Text;
  readonly nom?: string | null;
  readonly fonction?: Text;
  readonly genre?: Text;
  readonly matricule?: Text;
  readonly emploi?: Text;
  readonly classe_grade?: Text;
  readonly echelon?: Text;
  readonly classe_tenue?: Text;
  readonly garcons?: Text;
  readonly filles?: Text;
  readonly total?: Text;
  readonly date_arrivee?: string | null;
  readonly date_naissance?: string | null;
  readonly lieu_naissance?: Text;
  readonly contact1?: Text;
  readonly contact2?: Text;
}

/** What the director adds to the head of the school's documents. */
export type SchoolComplements = Readonly<Partial<Record<ComplementField, Text>>>;
/**
 * SchoolComplements admits these keys only, so a new field has to be added here first.
 */
export type ComplementField =
  | 'date_creation'
  | 'secteur_pedagogique'
  | 'distance_iep_km'
  | 'nombre_salles'
  | 'code_ecole';
