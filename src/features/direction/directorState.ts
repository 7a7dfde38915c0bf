/** What the backend tells of an account and the schools it belongs to. Any part may be missing. */
export interface DirectorState {
  /** Only of a director. */
  readonly directeur?: Direction | null;
  /** The last request for the role. */
  readonly demande?: RoleRequest | null;
  /** The classes that this account attached to schools. */
  readonly mes_rattachements?: readonly AttachmentRecord[];
  readonly consentement?: SharingConditions;
}

/** What a teacher agrees to when a class is attached. */
export interface SharingConditions {
  readonly version?: string | number;
  /** What the direction may read. */
  readonly perimetre?: readonly string[];
  /** What it never gets. */
  readonly exclus?: readonly string[];
}

/** A class in a school, or the request for it, as the teacher sees it. */
export interface AttachmentRecord {
  readonly id: string | number;
  readonly statut: string;
  readonly classe?: string | null;
  readonly classroom_id?: string;
  readonly etablissement?: string | null;
  readonly etablissement_id?: string | number;
  readonly demande_le?: string;
  readonly consentement_valide?: boolean;
  readonly motif?: string | null;
}

export interface Direction {
  readonly etablissement: Establishment;
  readonly role?: { readonly titre?: string | null; readonly nom?: string | null } | null;
  /** The attachments whose names may stay on this phone. */
  readonly rattachements_nominatifs?: readonly (string | number)[];
  readonly journaux_a_viser?: number | null;
  readonly demandes_rattachement?: number | null;
  readonly code_rattachement_defini?: boolean;
}

export interface Establishment {
  readonly id: string | number;
  readonly nom: string;
  readonly annee_scolaire?: string;
  readonly code_officiel?: string | null;
  readonly drena?: string;
  readonly iepp?: string;
  readonly localite?: string;
}

export interface RoleRequest {
  readonly statut: string;
  readonly cree_le?: string;
  readonly nom_etablissement?: string;
  readonly motif?: string | null;
  readonly preuve_type?: string | null;
}
