import type { MarksBySubject, SubjectTotal } from './classResults';

/**
 * What the backend answers in the director's space, one type for each answer. The backend makes every member; a phone
 * reads them as `Received`, where any may be missing.
 */

/** What is told of an account and the schools that it belongs to. */
export interface DirectorState {
  /** Only of a director. */
  readonly directeur: Direction | undefined;
  /** The last request for the role. */
  readonly demande: RoleRequest | undefined;
  /** The classes that this account attached to schools. */
  readonly mes_rattachements: readonly OwnAttachment[];
  readonly consentement: SharingConditions;
}
export interface Direction {
  readonly etablissement: Establishment;
  readonly role: DirectorRole;
  /** The attachments whose names may stay on this phone. */
  readonly rattachements_nominatifs: readonly Id[];
  readonly journaux_a_viser: number;
  readonly demandes_rattachement: number;
  readonly code_rattachement_defini: boolean;
}
/** By which title, name and civility a director is known. */
export interface DirectorRole {
  readonly titre: string;
  readonly nom: string;
  readonly civilite: string;
}
export interface Establishment {
  readonly id: Id;
  readonly nom: string;
  readonly annee_scolaire: string;
  readonly code_officiel: string;
  readonly drena: string;
  readonly iepp: string;
  readonly localite: string;
}
export interface RoleRequest {
  readonly statut: string;
  readonly cree_le: string;
  readonly nom_etablissement: string;
  readonly motif: string | null;
  /** Nothing while the proof is missing. */
  readonly preuve_type: string | undefined;
}
/** What a teacher agrees to when a class is attached. */
export interface SharingConditions {
  readonly version: string;
  /** What the direction may read. */
  readonly perimetre: readonly string[];
  /** What it never gets. */
  readonly exclus: readonly string[];
}
/** A class in a school, or the request for it, as its teacher sees it. */
export interface OwnAttachment {
  readonly id: Id;
  readonly statut: AttachmentStatus;
  readonly classe: string | null;
  readonly niveau: string | null;
  readonly classroom_id: string;
  readonly etablissement: string | null;
  readonly etablissement_id: Id;
  /** Who directs it; nothing before the class is accepted. */
  readonly role: DirectorRole | undefined;
  /** As the direction reads it. */
  readonly nom_enseignant: string;
  readonly civilite: string;
  readonly demande_le: string;
  readonly consentement_valide: boolean;
  /** The conditions name more by now of what this class has: that waits for a new agreement. */
  readonly consentement_a_completer: boolean;
  readonly motif: string | null;
  /** The weeks of its journal that were sent back and not sent again. */
  readonly semaines_a_revoir: readonly number[];
}
export type AttachmentStatus = 'DEMANDE' | 'ACTIF' | 'REFUSE' | 'ANNULE' | 'REVOQUE' | 'TERMINE';
/** Asked for or granted, and not ended since. */
export const isOpenAttachment = ({ statut }: { readonly statut?: AttachmentStatus | undefined }): boolean =>
  statut === 'DEMANDE' || statut === 'ACTIF';

/** To the request for it; names the school. */
export interface RequestedAnswer {
  readonly etablissement: string;
}
/** By which teachers attach their classes. */
export interface CodeAnswer {
  readonly code: string;
}

/** An attachment as the director sees it. */
export interface AttachmentEntry {
  readonly id: Id;
  readonly statut: AttachmentStatus;
  readonly enseignant_ref: Id;
  readonly nom_enseignant: string | null;
  readonly civilite_enseignant: string | null;
  readonly classe: string | null;
  readonly niveau: string | null;
  readonly annee_scolaire: string | null;
  readonly effectif: number;
  readonly demande_le: string;
  readonly decide_le: string | null;
  readonly consentement_valide: boolean;
}
export interface AttachmentsAnswer {
  readonly rattachements: readonly AttachmentEntry[];
}

/** The whole school, from the classes attached to it. */
export interface DashboardAnswer {
  readonly nb_classes: number;
  readonly nb_classes_disponibles: number;
  readonly nb_classes_sans_accord: number;
  readonly nb_enseignants: number;
  readonly effectifs: Headcount;
  readonly resultats_consolides: Consolidated;
  readonly par_niveau: readonly (Headcount & {
    readonly niveau: string;
    readonly classes: number;
    readonly taux_reussite: number | null;
  })[];
  /** Nothing while no mark is entered. */
  readonly periode: PeriodResults | undefined;
  readonly periodes_disponibles: readonly (PeriodChoice & { readonly taux_reussite: number | null })[];
  readonly couverture: Coverage;
  /** The school years that have classes, the latest first. */
  readonly annees: readonly string[];
  readonly suivi_saisie: readonly MarksCompleteness[];
  readonly alertes: readonly { readonly niveau: string; readonly classe: string; readonly texte: string }[];
  readonly dernieres_synchronisations: readonly {
    readonly classe: string;
    readonly niveau: string;
    readonly le: string | null;
    readonly statut: ContactStatus;
  }[];
}
export interface Headcount {
  readonly effectif: number;
  /** Nothing where it is not known of every pupil: a part would be taken for the whole. */
  readonly filles: number | null;
  readonly garcons: number | null;
  readonly redoublants: number | null;
  /** Of how many pupils it is not known. */
  readonly sans_genre: number;
  readonly sans_scolarite: number;
}
/** Several classes as one. */
export interface Consolidated {
  readonly base: number;
  readonly moyenne: number | null;
  readonly taux_reussite: number | null;
  readonly effectif_avec_moyenne: number;
  /** Hidden, because the marks of a few pupils could be worked out from it. */
  readonly masque: boolean;
}
export interface PeriodChoice {
  readonly type_evaluation: string;
  readonly libelle: string;
}
export interface PeriodResults extends PeriodChoice, Consolidated {
  readonly par_niveau: readonly (Consolidated & { readonly niveau: string })[];
}
export interface Coverage {
  /** As the director tells it. */
  readonly classes_declarees: number | null;
  readonly classes_rattachees: number;
}
/** How far the marks of one evaluation are entered. */
export interface MarksCompleteness extends PeriodChoice {
  readonly completes: number;
  readonly classes_concernees: number;
  readonly incompletes: readonly { readonly classe: string; readonly avancement: number }[];
  readonly sans_note: readonly { readonly classe: string }[];
}
export type ContactStatus = 'A_JOUR' | 'ANCIENNE' | 'JAMAIS';

/** Nothing where the teacher shares no names. */
export interface SharedTeacher {
  readonly enseignant: string | null;
  readonly civilite_enseignant: string | null;
}

export interface ClassesAnswer {
  readonly classes: readonly ClassEntry[];
  readonly periodes_disponibles: readonly PeriodChoice[];
}
/** A class that a teacher attached to the school. */
export type ClassEntry = UnavailableClass | PastClass | MarkedClass | ObservedClass;
interface AnyClass {
  readonly rattachement_id: Id;
  /** Its figures are shown, and it can be opened. */
  readonly disponible: boolean;
  readonly statut: AttachmentStatus;
  readonly nominatif_autorise: boolean;
  readonly niveau: string;
  readonly statut_synchro: ContactStatus;
  readonly dernier_contact: string | null;
}
interface UnavailableClass extends AnyClass {
  readonly raison: 'INDISPONIBLE';
}
interface NamedClass extends AnyClass, SharedTeacher {
  readonly nom: string;
  readonly annee_scolaire: string;
}
interface PastClass extends NamedClass {
  readonly raison: 'ANNEE_DIFFERENTE';
}
interface MarkedClass extends NamedClass, Headcount {
  readonly resultats_annuels: { readonly moyenne_classe: number | null; readonly taux_reussite: number | null };
  /** `null` while no mark is entered. */
  readonly derniere_periode: (PeriodChoice & Partial<ClassFigures>) | null;
}
interface ObservedClass extends NamedClass, Headcount {
  readonly resultats_annuels: { readonly nature: 'qualitatif'; readonly nombre_observations: number };
}
export interface ClassFigures {
  readonly base: number;
  readonly avec_moyenne: number;
  readonly effectif: number;
  readonly moyenne: number | null;
  readonly taux_reussite: number | null;
  readonly plus_forte: number | null;
  readonly plus_faible: number | null;
}

/** Every class in one evaluation. */
export interface ComparisonAnswer {
  readonly classes: readonly ComparedClass[];
}
export interface ComparedClass {
  readonly classe: string;
  readonly niveau: string;
  readonly donnees_disponibles: boolean;
  readonly statistiques: Pick<ClassFigures, 'moyenne' | 'base' | 'taux_reussite'> | undefined;
  readonly par_sexe: SuccessBySex | undefined;
}
export interface SuccessBySex {
  readonly filles: { readonly taux_reussite: number | null };
  readonly garcons: { readonly taux_reussite: number | null };
  readonly masque: boolean;
}

/** One attached class in one period, as far as the director may see it. */
export type ClassResultsAnswer = ObservedResults | MissingResults | MarkedResults;
interface AnyResults {
  /** The teacher shares names. */
  readonly nominatif: boolean;
  readonly derniere_synchro: string | null;
}
/** In kindergarten. */
interface ObservedResults extends AnyResults {
  readonly nature: 'qualitatif';
  readonly nombre_observations: number;
  /** Only where the agreement names them. */
  readonly observations: readonly SeenObservation[] | undefined;
}
export interface SeenObservation {
  readonly eleve: Names;
  readonly eleve_ref: Id;
  readonly donnees: Readonly<Record<'date' | 'critere' | 'fait_observe' | 'appreciation', string | undefined>>;
}
interface Names {
  readonly nom: string | null | undefined;
  readonly prenoms: string | null | undefined;
}
interface MissingResults extends AnyResults {
  readonly evaluations_disponibles: readonly PeriodChoice[];
  readonly donnees_disponibles: false;
}
interface MarkedResults extends AnyResults {
  readonly evaluations_disponibles: readonly PeriodChoice[];
  readonly donnees_disponibles: true;
  readonly statistiques: ClassFigures;
  readonly par_sexe: SuccessBySex;
  readonly chiffres_masques: boolean;
  /** By rank; like `matieres` only with names. */
  readonly eleves: readonly RankedPupil[] | undefined;
  readonly matieres: readonly SubjectTotal[] | undefined;
}
export interface RankedPupil {
  readonly eleve: Names;
  readonly rang: { readonly rang: string } | null;
  readonly redoublant: boolean;
  readonly moyenne: number | null | undefined;
  /** What follows is nothing for the whole year. */
  readonly observation: string | null | undefined;
  readonly notes: MarksBySubject | undefined;
  /** Subject → total, for marks on another one than that of the class. */
  readonly anciens_baremes: MarksBySubject | undefined;
  readonly total: number | null | undefined;
  readonly total_bareme: number | null | undefined;
}

/** The journals of all attached classes, the latest week first. */
export interface JournalsAnswer {
  readonly semaines: readonly WeekOfJournals[];
}
export interface WeekOfJournals {
  readonly semaine: number;
  readonly lundi: string;
  readonly a_viser: number;
  readonly visees: number;
  readonly non_soumis: number;
  readonly classes: readonly ClassJournal[];
}
export interface ClassJournal extends SharedTeacher {
  /** `null` where the class sent nothing. */
  readonly journal_id: Id | null;
  readonly rattachement_id: Id;
  readonly classe: string;
  readonly statut: JournalStatus | 'NON_SOUMIS';
}
export type JournalStatus = 'SOUMIS' | 'VISE' | 'A_REVOIR';

/** One week of one class, as it was last sent. */
export interface SubmittedJournal {
  readonly id: Id;
  readonly rattachement_id: Id;
  readonly semaine: number;
  readonly lundi: string;
  readonly contenu: Partial<SentJournal>;
  readonly registre: WeeklyRegister | null;
  /** Counts how often the teacher sent the week. */
  readonly version: number;
  readonly statut: JournalStatus;
  readonly soumis_le: string;
  readonly decide_le: string | null;
  readonly visa_nom: string | null;
  readonly visa_titre: string | null;
  readonly commentaire: string | null;
}
export interface JournalAnswer extends SubmittedJournal, SharedTeacher {}
/** To the teacher; `null` where the week was never sent. */
export interface SubmissionAnswer {
  readonly soumission: SubmittedJournal | null;
}
/** A week of a class's journal, as its teacher sends it. */
export interface SentJournal {
  readonly niveau: string;
  readonly revision: boolean;
  readonly periode: string;
  readonly colonnes: readonly (readonly [key: string, label: string])[];
  readonly jours: readonly SentDay[];
}
export interface SentDay {
  readonly nom: string;
  readonly date: string;
  readonly cases: SentCells;
}
export type SentCells = Readonly<Record<string, readonly (readonly [label: string, text: string])[]>>;
/** The attendance of one week, as the teacher's phone counted it when the journal was sent. */
export interface WeeklyRegister {
  readonly jours_ouvres: number;
  readonly jours_renseignes: number;
  readonly taux_classe: number | null;
  readonly taux_garcons: number | null;
  readonly taux_filles: number | null;
  readonly seuil: number;
  /** Nothing where the teacher shares no names. */
  readonly a_surveiller?: readonly { readonly nom: string; readonly assiduite: number }[];
}

/** To a teacher who sent a sheet or an office. */
export interface SendingAnswer {
  /** Its name. */
  readonly etablissement: string;
  readonly envoye_le: string;
}
export interface SendingsAnswer {
  readonly envois: readonly (SendingAnswer &
    Readonly<Record<'type' | 'activite' | 'annee_scolaire', string>> & {
      /** From the phone that asks. */
      readonly ici: boolean;
    })[];
  /** Sheets that whoever stood in for the teacher sent from her account: told to her alone, who can withdraw them. */
  readonly remplacants: readonly Readonly<Record<'nom' | 'matricule' | 'annee_scolaire' | 'envoye_le', string>>[];
}
export interface SentDocumentAnswer {
  readonly etablissement: string;
  /** There was an earlier copy. */
  readonly remplace: boolean;
}

/** The school's staff, from the sheets that teachers sent and the classes that they hold. */
export interface StaffAnswer {
  readonly annee_scolaire: string;
  readonly etablissement: Pick<Establishment, 'id' | 'nom' | 'code_officiel'>;
  /** What the director adds to the head of the school's documents. */
  readonly complements: SchoolComplements;
  readonly total: { readonly enseignants: number; readonly eleves: number } & Pick<
    Headcount,
    'garcons' | 'filles' | 'sans_genre'
  >;
  readonly lignes: readonly StaffMember[];
  /** Those held by somebody on the list, and all that the school has as far as it is known. */
  readonly classes: { readonly listees: number; readonly en_tout: number };
  /** Attached classes whose teacher sent no sheet. */
  readonly sans_fiche: readonly { readonly classe: string | null; readonly enseignant: string | null }[];
}
export type SchoolComplements = Readonly<Partial<Record<ComplementField, string>>>;
export type ComplementField =
  | 'date_creation'
  | 'secteur_pedagogique'
  | 'distance_iep_km'
  | 'nombre_salles'
  | 'code_ecole';
export interface StaffMember extends PersonnelSheet {
  /** Whose line it is: two persons may bear one name. */
  readonly ref: Id;
  readonly numero: number;
  readonly classe_tenue: string;
  /** Of the class held; nothing for whoever holds none, and `null` where it is not known of every pupil. */
  readonly garcons: number | null | undefined;
  readonly filles: number | null | undefined;
  readonly total: number | undefined;
}
/** What teachers tell of themselves for the staff list; an empty text where a field is not filled. */
export type PersonnelSheet = Readonly<Record<SheetField, string>>;
export const sheetFields = [
  ...(['nom', 'genre', 'fonction', 'matricule', 'emploi', 'classe_grade', 'echelon'] as const),
  ...(['date_arrivee', 'date_naissance', 'lieu_naissance', 'contact1', 'contact2'] as const),
];
export type SheetField = (typeof sheetFields)[number];

/** The offices of the school's committees, as their leaders sent them. */
export interface OfficesAnswer {
  readonly annee_scolaire: string;
  readonly bureaux: readonly CommitteeOffice[];
}
export interface CommitteeOffice {
  readonly libelle: string;
  readonly responsable: string;
  readonly envoye_le: string;
  readonly membres: readonly OfficeMember[];
}
export interface OfficeMember {
  readonly categorie: string;
  readonly fonction: string;
  readonly nom: string;
  readonly classe: string;
  readonly contact: string;
  readonly signature?: readonly (readonly (readonly number[])[])[] | undefined;
}

/** The documents that teachers sent, the newest first. */
export interface ReceivedAnswer {
  readonly documents: readonly ReceivedDocument[];
  /** Labels by category, in the order in which they are proposed. */
  readonly categories: Readonly<Record<string, string>>;
}
export interface ReceivedDocument {
  readonly id: Id;
  readonly titre: string;
  readonly categorie: string;
  readonly libelle_categorie: string;
  readonly enseignant: string;
  readonly format: string;
  readonly envoye_le: string;
  readonly nom_fichier: string;
}

/** Texts here; a phone takes numbers too. */
type Id = string | number;
