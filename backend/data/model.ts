import type { Level } from '../../src/core/levels';
import type { FieldsOf, pupilFields } from '../../src/data/records';

/** The rows that the backend keeps. A `record` is exactly what phones receive. */

export interface Device {
  readonly account: string;
  /** Digests. Each token handed out counts until one of them is used: the answer that carried it may have been lost. */
  readonly tokens: readonly string[];
  readonly enrolled: boolean;
  readonly signedOut: boolean;
  /** One of the makers' phones. */
  readonly administrator?: boolean;
}

export interface Account {
  /** The one device on which the account is open. */
  readonly openOn: string | null;
  /** The digest of the code by which another device may join, and whose phone gave it. */
  readonly link: { readonly code: string; readonly expires: string; readonly teacher?: string | undefined } | null;
  /** Whose phones have it, its own teacher first: told as they are joined. */
  readonly teachers?: readonly string[];
  readonly activeSchool: string | null;
  readonly profile: Readonly<Record<string, string>>;
  readonly profileVersion: number;
  /** When a phone of the account was last heard of, by the hour. */
  readonly lastContact?: string;
  readonly consent: { readonly version: number; readonly decision: string; readonly recu_le: string } | null;
}

export interface Versioned<Record> {
  readonly version: number;
  readonly record: Record;
}

/**
 * What went with a record that was put away because it was there twice: each class and pupil, with the one that stays. The
 * other phones of the account let pass to those what they alone have noted.
 */
interface PutAway {
  readonly doublons?: Readonly<Record<string, string>> | undefined;
}

export interface School extends Versioned<SchoolRecord> {
  readonly account: string;
}
export interface SchoolRecord extends PutAway {
  readonly school_id: string;
  readonly nom: string;
  readonly annee_scolaire: string;
  readonly code_ecole: string | null;
  readonly localite: string | null;
  readonly active: boolean;
}

export type Class = Versioned<ClassRecord>;
export interface ClassRecord extends PutAway {
  readonly classroom_id: string;
  readonly school_id: string;
  readonly nom: string;
  readonly niveau: string;
  readonly annee_scolaire: string;
  readonly active: boolean;
  readonly baremes_personnalises?: object;
}

export type Pupil = Versioned<PupilRecord>;
export interface PupilRecord extends PupilFields, PutAway {
  readonly student_id: string;
  readonly classroom_id: string;
  readonly school_id: string;
  readonly active: boolean;
}
export type PupilFields = Readonly<
  FieldsOf<typeof pupilFields, { text: string; number: number; years: number | ''; profile: string }>
>;

export interface Mark {
  readonly key: string;
  readonly version: number;
  readonly classroom_id: string;
  readonly annee_scolaire: string;
  /** Nothing once it is erased: only the version stays. */
  readonly record: MarkRecord | null;
  /** Of the mark that was erased, for « Annuler » puts it back. */
  readonly erasedTotal?: number;
  /** It came for a double that was put away, while who stays had a mark of his own there: that one no longer follows it. */
  readonly apart?: true;
}
export interface MarkRecord {
  readonly student_id: string;
  readonly classroom_id: string;
  readonly annee_scolaire: string;
  readonly niveau: string;
  readonly type_evaluation: string;
  readonly discipline: string;
  readonly note_obtenue: number;
  readonly bareme: number;
  readonly statut: 'SAISIE';
}

export interface Appreciation extends Versioned<AppreciationRecord> {
  readonly classroom_id: string;
}
export interface AppreciationRecord {
  readonly student_id: string;
  readonly annee_scolaire: string;
  readonly texte: string;
}

/** What became of an operation, until the phone has confirmed that it knows. */
export interface AppliedOperation {
  readonly version: number;
  readonly valeur: object | null;
}

/** A record of the remediation or kindergarten module. */
export interface ModuleRow extends Versioned<ModuleRecord> {
  readonly module: string;
  /** The device that made it. */
  readonly auteur: string;
}
export interface ModuleRecord {
  readonly id: string;
  readonly type: string;
  readonly school_id: string;
  readonly classroom_id: string;
  readonly student_id?: string | undefined;
  /** The record that this one corrects. */
  readonly remplace_id?: string | undefined;
  readonly ressource_version?: string | undefined;
  readonly supprime: boolean;
  readonly cree_le: string;
  readonly donnees: Readonly<Record<string, unknown>>;
}

/** What a teacher chose on the form: a sheet is generated from it. */
export interface SheetRequest {
  readonly account: string;
  readonly choices: SheetChoices;
  /** Once it is generated: a request repeated after a lost answer gives the same sheet. */
  readonly sheet: string | null;
}
export interface SheetChoices {
  readonly niveau: Level;
  readonly discipline: string;
  readonly modele: string;
  readonly edition: string | null;
  readonly lecon: string;
  readonly seance: number;
  readonly type_fiche: string | null;
  readonly classe_id: string | null;
}

/** A lesson sheet that the teacher generated. */
export interface Sheet {
  readonly account: string;
  readonly active: boolean;
  /** As lists show it. */
  readonly record: SheetRecord;
  /** As it was generated; what the teacher corrected stands beside it. */
  readonly contenu: Readonly<Record<string, unknown>>;
  readonly modifications: Readonly<Record<string, unknown>>;
  readonly reglages_images: object | null;
}
export interface SheetRecord {
  readonly fiche_id: string;
  readonly position: string;
  readonly discipline: string;
  readonly niveau: string;
  readonly seance: string;
  readonly sous_matiere: string | null;
  /** The lesson of the timetable that it is for; nothing where only its discipline tells. */
  readonly creneau: string | null;
  /** When that lesson begins, where the phone told it. */
  readonly heure?: string;
  /** A session of the kindergarten is held in every lesson of its kind until this day. */
  readonly dernier_jour?: string;
  readonly date_generation: string;
  readonly date_validation: string | null;
  readonly date_reglages_images: string | null;
  readonly validee: boolean;
  readonly audit_statut: string;
  readonly duree: string | null;
  readonly semaine: string | null;
  /** On which day it is taught, as the teacher wrote it; missing in older ones. */
  readonly date?: string | null;
  readonly est_evaluation?: boolean;
  /** `exercices`, `approfondissement`; nothing for a session of the lesson itself. */
  readonly type_fiche?: string | null;
  readonly nb_pages: number | null;
  readonly favori: boolean;
  readonly classroom_id: string | null;
}

/** A test whose files a teacher may ask for. */
export interface Subject {
  readonly account: string;
  readonly document: object;
}

export interface Announcement {
  readonly id: string;
  readonly titre: string;
  readonly texte: string;
  readonly lien: string | null;
}

export interface Banner {
  readonly id: string;
  readonly largeur: number;
  readonly hauteur: number;
  readonly fin: string;
  readonly description?: string;
  readonly lien?: string;
  /** The picture, in Base64. */
  readonly image: string;
}

/** What a teacher wrote to the customer service. */
export interface SupportMessage {
  readonly account: string;
  readonly email: string;
  /** Of the application that it was written in. */
  readonly version?: string | undefined;
  /** As its teacher reads it. */
  readonly record: {
    readonly id: string;
    readonly categorie: string;
    readonly texte: string;
    readonly cree_le: string;
    readonly reponses: readonly { readonly cree_le: string; readonly texte: string }[];
  };
}

/** Whether a teacher is to be asked for a review, and what they gave. */
export interface ReviewState {
  /** Since when they use the application, or put the question off. */
  readonly since: string;
  readonly refused: boolean;
  /** They put it off: the next question has more time. */
  readonly postponed?: boolean;
  readonly review?: { readonly note: number; readonly prenom: string; readonly commentaire: string };
}

/** What a teacher has reached in the tests of one course. */
export interface TrainingProgress {
  readonly account: string;
  readonly course: string;
  /** In percent. */
  readonly best: number;
  readonly attempts: number;
  readonly medal: boolean;
}

/** The last test that a teacher began in one course on one phone. */
export interface TrainingTest {
  readonly account: string;
  readonly course: string;
  readonly draw: string;
  /** Identifiers of its questions, in their order. */
  readonly questions: readonly string[];
  /** As it was answered: sent again where the phone did not hear of it. */
  readonly result?: object;
}

/** By which a phone's messages reach it; without one it only fetches them. */
export interface PushRegistration {
  readonly jeton: string | null;
}

/** A teacher who brings colleagues. */
export interface Sponsor {
  /** `7K4M-XY2P` */
  readonly code: string;
  readonly commissions: readonly Earning[];
  readonly retraits: readonly Earning[];
  readonly filleuls: readonly { readonly nom: string; readonly date: string; readonly statut: string }[];
}
interface Earning {
  readonly nom?: string;
  readonly montant: number;
  readonly date: string;
  readonly statut: string;
}
