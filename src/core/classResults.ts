import type { AvailableEvaluation, CustomTotals, SchoolMonth } from './evaluations';

/**
 * The results of a class as the phone computes them, the backend answers them and the phone keeps their copies: one
 * shape for the three, with the names of the exchange.
 */
export type ResultStatus = 'COMPLETE' | 'PARTIELLE' | 'NON_CALCULABLE' | 'A_RECALCULER';

export interface Average {
  readonly valeur: number | null;
  readonly statut: ResultStatus;
}
/** A pupil's average in one evaluation. */
export interface EvaluationAverage extends Average {
  readonly total_points: number | null;
  readonly total_bareme: number | null;
  readonly bareme_complet: number;
}
export interface Rank {
  readonly rang: number;
  readonly effectif_classe: number;
}
export interface SubjectTotal {
  readonly discipline: string;
  readonly bareme: number;
}
export type MarksBySubject = Readonly<Record<string, number>>;

export interface PupilEntry {
  readonly student_id: string;
  readonly nom?: string | null;
  readonly prenoms?: string | null;
  readonly sexe?: string | null;
  readonly contacts?: string | null;
}
export interface Mark {
  readonly student_id: string;
  readonly type_evaluation: string;
  readonly discipline: string;
  readonly note_obtenue: number | null;
  readonly bareme: number;
  readonly classroom_id?: string | null;
  readonly annee_scolaire?: string | null;
}

export interface PupilEvaluationRow extends PupilEntry {
  readonly nom: string;
  readonly prenoms: string;
  readonly notes: MarksBySubject;
  /** Subject → total, for marks on another one than that of the class. */
  readonly anciens_baremes?: MarksBySubject;
  readonly total: number | null;
  readonly total_bareme: number | null;
  readonly moyenne: EvaluationAverage | Average;
  readonly observation: string | null;
  readonly rang: Rank | null;
}
export interface EvaluationResults {
  readonly base_moyenne: number;
  readonly type_evaluation: string;
  readonly libelle: string;
  readonly mensuelle: boolean;
  readonly evaluations_disponibles: readonly AvailableEvaluation[];
  readonly evaluations_saisies: readonly string[];
  /** What the class was marked on. */
  readonly matieres: readonly SubjectTotal[];
  /** Subjects of the class that were no part of it, each with its place in the whole list: a mark can still be entered. */
  readonly matieres_a_part?: readonly (SubjectTotal & { readonly rang: number })[];
  readonly eleves: readonly PupilEvaluationRow[];
  readonly statistiques: {
    readonly effectif: number;
    readonly effectif_classe: number | null;
    readonly moyenne_classe: number | null;
    readonly plus_forte: number | null;
    readonly plus_faible: number | null;
    readonly nb_moyenne: number | null;
  };
  readonly a_recalculer?: boolean;
}
export interface MonthlyResults extends EvaluationResults {
  readonly mois: SchoolMonth;
  readonly mois_disponibles: readonly SchoolMonth[];
  readonly mois_saisis: readonly SchoolMonth[];
}

export interface AnnualSummary {
  readonly moyenne_compositions: Average;
  /** CM2 only. */
  readonly moyenne_examens_blancs?: Average;
  /** Every other level. */
  readonly moyenne_passage?: EvaluationAverage;
  readonly mga: Average;
  readonly evaluations: Readonly<Record<string, EvaluationAverage>>;
}
export interface MonthOfPupil {
  readonly mois: SchoolMonth;
  readonly notes: MarksBySubject;
  readonly moyenne: EvaluationAverage;
  readonly rang: Rank | null;
  readonly observation: string | null;
}
export interface Transcript {
  readonly base_moyenne: number;
  readonly eleve: PupilEntry;
  readonly notes: readonly (Pick<Mark, 'type_evaluation' | 'discipline' | 'note_obtenue' | 'bareme'> & {
    readonly statut: string;
  })[];
  readonly resultats: AnnualSummary;
  readonly rang: Rank | null;
  readonly appreciation: string;
  readonly compositions_mensuelles: readonly MonthOfPupil[];
  readonly rangs_evaluations: Readonly<Record<string, Rank | null>>;
  /** The compositions in which the pupil lacks a mark, or all, in subjects that the class has marks in. */
  readonly notes_manquantes?: readonly string[];
  /** As the class has them now, with those that were taken out since a composition that counts them. */
  readonly matieres: readonly SubjectTotal[];
  /** Composition → subject → total on which the class was marked. */
  readonly baremes?: Readonly<Record<string, MarksBySubject>>;
  readonly a_recalculer?: boolean;
}
export interface ClassStatistics {
  readonly base_moyenne: number;
  readonly effectif: number;
  readonly effectif_avec_moyenne: number | null;
  readonly moyenne_generale: number | null;
  readonly meilleure_note: number | null;
  readonly evolution_par_evaluation: Readonly<Record<string, EvaluationAverage>>;
  readonly resultats_par_eleve: Readonly<Record<string, AnnualSummary>>;
  readonly classement: Readonly<Record<string, Rank>>;
  readonly a_recalculer?: boolean;
}

export interface ResultsDocuments {
  releveEleve: Transcript;
  resultatsEvaluation: EvaluationResults;
  statistiquesClasse: ClassStatistics;
  compositionMensuelle: MonthlyResults;
}
export type ResultsKind = keyof ResultsDocuments;

/** A class and its year as the phone holds them: what the results are computed from. */
export interface ClassSnapshot {
  readonly classroom_id: string;
  readonly annee_scolaire: string;
  readonly niveau: string;
  readonly eleves: readonly PupilEntry[];
  readonly notes: readonly Mark[];
  /** The evaluations that have marks, where `notes` holds those of a few alone. */
  readonly evaluations_saisies?: readonly string[];
  /** Pupil → appreciation. */
  readonly appreciations: Readonly<Record<string, string>>;
  /** The phone holds every mark of this class and year. */
  readonly notes_completes: boolean;
  /** Marks erased here and not yet on the server. */
  readonly effacees: readonly Pick<Mark, 'student_id' | 'type_evaluation' | 'discipline'>[];
  readonly baremes_personnalises?: CustomTotals | null;
}
/** Which document is wanted. */
export interface ResultsRequest<K extends ResultsKind = ResultsKind> {
  readonly kind: K;
  readonly student_id?: string;
  readonly type_evaluation?: string;
  readonly mois?: string;
}
