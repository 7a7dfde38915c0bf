import type { AttachmentStatus, DirectorRole, SubmittedJournal } from '../../src/core/directorAnswers';
import type { SendingType, SentCategory } from '../../src/core/sentCategories';
import type { MonthlyReportContent } from '../../src/features/monthlyReport/content/reportContent';

/** What the backend keeps for the directions of schools, and of what teachers send to them. */

/** A school under the direction of one account. Teachers attach their classes to it. */
export interface Establishment {
  readonly id: string;
  readonly account: string;
  readonly active: boolean;
  readonly nom: string;
  readonly code_officiel: string;
  readonly drena: string;
  readonly iepp: string;
  readonly groupe_scolaire: string;
  readonly localite: string;
  readonly annee_scolaire: string;
  readonly role: DirectorRole;
  /** By which teachers ask for the attachment of their class. */
  readonly code: string | null;
  readonly classes_declarees: number | null;
  /** Further texts for the head of its documents. */
  readonly complements: Readonly<Record<string, string>>;
}

/** One account's last request to direct a school. */
export interface RoleRequest {
  /** `REMISE`: the school has passed to a successor, whom `motif` names. */
  readonly statut: 'EN_ATTENTE' | 'REFUSEE' | 'ANNULEE' | 'ACCEPTEE' | 'REMISE';
  readonly cree_le: string;
  readonly motif: string | null;
  readonly fields: Readonly<Record<string, string>> & { readonly nom_etablissement: string };
  readonly preuve: RoleProof | null;
}
export interface RoleProof {
  readonly preuve_type: 'AVIS_NOMINATION' | 'CONSEILLER';
  /** The photograph, in Base64, until the request is decided. */
  readonly piece?: string | undefined;
  readonly cp_nom?: string | undefined;
  readonly cp_contact?: string | undefined;
}

/** A teacher's class in the school of a direction. */
export interface Attachment {
  readonly id: string;
  readonly account: string;
  readonly school_id: string;
  readonly classroom_id: string;
  readonly etablissement_id: string;
  readonly statut: AttachmentStatus;
  readonly nom_enseignant: string;
  readonly civilite: string;
  /** The version of the conditions under which names are shared; nothing once that is withdrawn. */
  readonly accord: string | null;
  readonly demande_le: string;
  readonly decide_le: string | null;
  readonly motif: string | null;
}

/** A week of a class's journal, as it was last sent. */
export interface Journal extends SubmittedJournal {
  readonly id: string;
  readonly rattachement_id: string;
}

/** A personnel sheet or the office of a committee, as it was last sent. */
export interface Sending {
  readonly account: string;
  readonly etablissement_id: string;
  readonly type: SendingType;
  readonly activite: string;
  readonly annee_scolaire: string;
  readonly contenu: Readonly<Record<string, unknown>>;
  readonly envoye_le: string;
  /** A sheet's own number, and the phone that sent it last; missing in those of the first version. */
  readonly fiche?: string | undefined;
  readonly telephone?: string | undefined;
}

/** The last copy of a document that a teacher sent. */
export interface SentDocument {
  readonly id: string;
  readonly account: string;
  readonly etablissement_id: string;
  readonly categorie: SentCategory;
  readonly titre: string;
  readonly reference: string;
  readonly nom_fichier: string;
  readonly format: string;
  readonly annee_scolaire: string;
  /** That it is about; missing in those of the first version, whose reference names it. */
  readonly classroom_id?: string | undefined;
  /** The file, in Base64. */
  readonly octets: string;
  readonly recu_le: string;
}

/** A version of a school's report of one month. */
export interface MonthlyReport {
  readonly id: string;
  readonly etablissement_id: string;
  readonly mois: string;
  readonly version: number;
  /** Grows with every change of the month's report, whatever its version. */
  readonly revision: number;
  readonly statut: 'BROUILLON' | 'A_COMPLETER' | 'FINALISE' | 'REMPLACE';
  readonly contenu: MonthlyReportContent;
  readonly modifie_le: string;
  readonly finalise_le: string | null;
  readonly motif_correction: string | null;
  /** Nothing is typed in it: it only keeps count of the revisions. */
  readonly vide?: boolean;
}
