import type { Day } from '../../../core/clock';
import type { JsonMap } from '../../../data/json';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import type { SavedObjectives } from '../guides/weekObjectives';
import type { PnapasSheetContent } from '../sessions/sheetContent';

/** What the records of the module hold, in the words that the backend and other phones know. */
export interface RecordContents {
  config_classe: ClassConfiguration;
  evaluation_aser: AserEvaluation;
  observation_cp: CpObservation;
  groupe: Group;
  affectation: Assignment;
  seance: Session;
  fiche: SessionSheetRecord;
  observation_progression: ProgressObservation;
  bilan: Report;
}
export type RecordKind = keyof RecordContents;

/** Records come from other phones too: any member may be missing. */
export type ModuleRecord<Kind extends RecordKind> = Omit<StoredRecord, 'donnees'> & {
  readonly donnees: Readonly<Partial<RecordContents[Kind]>>;
};

/** The choices made for a whole class. */
export interface ClassConfiguration {
  niveau: string;
  parcours: string;
  /** The first day that is programmed; nothing until it is chosen. */
  date_debut: Day | null;
  /** The weeks of the module are counted from it. */
  date_rentree: Day | null;
  /** By discipline, the level group of the school that the class follows; one that is missing is taught in two groups. */
  organisation_pnapas: Readonly<Record<string, unknown>> | null;
  /** The teacher's own objectives of a week, by `planWeekKey`. */
  plans_session: Readonly<Record<string, SavedObjectives | undefined>> | null;
}

export const evaluationPhases = {
  initiale: 'Évaluation initiale',
  mi_parcours: 'Mi-parcours',
  finale: 'Évaluation finale',
  suivi: 'Évaluation de suivi',
} as const;
export type EvaluationPhase = keyof typeof evaluationPhases;

export interface AserEvaluation {
  discipline: string;
  /** Missing in a correction that takes the evaluation back: the pupil was not tested. */
  niveau_id?: string;
  protocole_id: string;
  phase: EvaluationPhase;
  date: Day;
  observation: string | null;
  cas_litigieux: boolean;
  resultats_bruts: null;
  decision: 'enseignant';
}
export interface CpObservation {
  discipline: string;
  acquisition_id: string;
  etat: string;
  date: Day;
  /** Nothing where it was not counted: that is not 0. */
  elements_proposes: number | null;
  elements_reussis: number | null;
  aide: string | null;
  commentaire: null;
  activite_version_id: null;
  decision: 'enseignant';
}

export interface Group {
  discipline: string;
  nom: string;
  origine: 'besoin_cp' | 'adaptation' | 'documente';
  /** The group of the guide that it stands for. */
  code: string | null;
  niveaux_ids: readonly string[];
  acquisitions_ids: readonly string[];
  objectif: string | null;
  avertissement: string | null;
}
export interface Assignment {
  discipline: string;
  /** Nothing where the pupil was taken out of all groups. */
  groupe_id: string | null;
  origine: 'auto' | 'manuel';
  date: Day;
  motif: string | null;
  evaluation_reference_id: null;
}

export type SessionSource =
  | {
      readonly type: 'bibliotheque';
      /** The place of the session in the guide, from 1. */
      readonly ordre: number;
      readonly id: string;
      readonly automatique?: boolean;
      /** The level group whose plans it follows. */
      readonly groupe_niveau?: string;
    }
  | { readonly type: 'fiche_cp'; readonly fiche_modele_id: string };
export interface Session {
  discipline: string;
  date: Day;
  debut: string;
  fin: string;
  /** `slotKey` of the slot that it stands in: a class has one session in each. */
  cle_creneau: string;
  vendredi_partage: boolean;
  source: SessionSource;
  statut: 'prevue' | 'effectuee' | 'non_realisee' | 'reportee';
  groupes_ids: readonly string[];
  semaine_scolaire: number | null;
  semaine_scolaire_confirmee: boolean | null;
  fiche_id: string | null;
  observations: string | null;
  /** The teacher's changes to what the guide plans: `readPlanEdits` reads them. */
  plan?: JsonMap;
}

export interface SessionSheetRecord {
  seance_id: string;
  niveau: string;
  discipline: string;
  titre: string;
  date: Day | null;
  /** The sheet as it was made. */
  contenu: PnapasSheetContent;
  /** The teacher's corrections, kept beside it. */
  modifications: JsonMap;
}

/** What the teacher saw of a pupil's progress. */
export type ProgressObservation = {
  discipline: string;
  texte: string;
  date: Day;
  seance_id: null;
};

export interface Report {
  discipline: string;
  periode: string;
  contenu: JsonMap;
  commentaire: null;
}
