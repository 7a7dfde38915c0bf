/** A class that a teacher attached to the school, as the backend lists it. Any part may be missing. */
export interface ClassEntry {
  readonly rattachement_id: string | number;
  /** Its figures are shown, and it can be opened. */
  readonly disponible?: boolean;
  readonly raison?: string;
  readonly nom?: string;
  readonly annee_scolaire?: string;
  readonly niveau?: string;
  /** Nothing where the teacher shares no names. */
  readonly enseignant?: string | null;
  readonly civilite_enseignant?: string | null;
  readonly effectif?: number;
  readonly filles?: number;
  readonly garcons?: number;
  readonly resultats_annuels?: {
    readonly nature?: string;
    readonly nombre_observations?: number;
    readonly moyenne_classe?: number | null;
    readonly taux_reussite?: number | null;
  };
  /** Nothing while no mark is entered. */
  readonly derniere_periode?: {
    readonly type_evaluation?: string;
    readonly libelle?: string;
    readonly moyenne?: number | null;
    readonly base?: number;
    readonly taux_reussite?: number | null;
  } | null;
  readonly statut_synchro?: string;
  readonly dernier_contact?: string | null;
}
export interface ClassesAnswer {
  readonly classes?: readonly ClassEntry[];
  readonly periodes_disponibles?: readonly unknown[];
}
