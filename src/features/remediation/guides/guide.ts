import type { JsonMap } from '../../../data/json';
import type { Discipline } from '../module/paths';

/** The guide documents that come with the application, named in French as their files are. */
export interface PnapasGuide {
  /** What a record is made from is kept with it as `ressource_version`. */
  readonly version: string;
  readonly lecture: ReadingGuide;
  readonly mathematiques: MathematicsGuide;
  readonly soutien: CpSupportGuide;
  readonly corrections: readonly GuideCorrection[];
  /** By activity under `activites`; empty where the application comes without them. */
  readonly printableActivities: JsonMap;
}

/** What the guides of CE1 to CM2 have in common. */
export interface CourseGuide {
  /** The levels on which a test places a pupil. */
  readonly niveaux_aser: readonly AserLevel[];
  readonly protocoles: readonly Protocol[];
  /** The two groups of a class taught by its own teacher. */
  readonly groupes: readonly GuideGroup[];
  readonly activites: readonly Activity[];
  readonly versions: readonly ActivityVersion[];
  /** For groups of one level, whose pupils come from several classes of the school. */
  readonly plans_groupes_niveau?: {
    readonly avertissement?: string;
    readonly groupes?: readonly LevelGroup[];
    readonly liste?: readonly LevelGroupPlan[];
  };
}
export interface ReadingGuide extends CourseGuide {
  readonly progression: {
    readonly avertissement?: string;
    readonly mois: readonly { readonly id: string; readonly objectifs_groupes: readonly GroupText[] }[];
    readonly semaines: readonly ReadingWeek[];
  };
  readonly supports: readonly { readonly id: string; readonly titre: string }[];
  readonly seances: readonly ReadingSession[];
}
export interface MathematicsGuide extends CourseGuide {
  readonly plans: { readonly avertissement?: string; readonly liste: readonly MathematicsPlan[] };
}

export interface AserLevel {
  readonly id: string;
  readonly nom: string;
  readonly ordre: number;
}
export interface Protocol {
  readonly id: string;
  readonly libelle: string;
  readonly mot_saute?: string;
  readonly description?: string;
}
export interface GuideGroup {
  readonly id: string;
  readonly libelle: string;
  /** The levels whose pupils it takes. */
  readonly niveaux_ids: readonly string[];
}
export interface LevelGroup extends GuideGroup {
  readonly code: string;
}
export interface Activity {
  readonly id: string;
  readonly intitule: string;
  readonly deroulement: readonly { readonly texte: string }[];
  readonly versions_ids: readonly string[];
  readonly objectif?: string;
  readonly organisation?: string;
  readonly materiel?: string;
  readonly duree_minutes?: number;
  readonly provenance?: string;
  /** From CE1 to CM2: the levels of the tests that it is for. */
  readonly niveaux_ids?: readonly string[];
  /** In CP: the class levels and disciplines. */
  readonly niveaux?: readonly string[];
  readonly disciplines?: readonly string[];
  /** `jeu`, `exercice`… */
  readonly nature_ludique?: string;
  /** Proposed, and not yet approved. */
  readonly en_reserve?: boolean;
}
export interface ActivityVersion {
  readonly id: string;
  readonly activite_id: string;
  readonly document_id?: string;
  readonly objectifs?: string | readonly string[];
  readonly materiels?: string | readonly string[];
  readonly texte_integral: string;
}

interface GroupText {
  readonly groupe_id: string;
  readonly texte: string;
}
export interface ReadingWeek {
  readonly id: string;
  readonly numero: number;
  readonly mois_id: string;
  readonly theme?: string;
  readonly objectifs_groupes: readonly GroupText[];
}
export interface ReadingSession {
  readonly id: string;
  /** Its place in the year, from 1. */
  readonly ordre: number;
  readonly semaine_id: string;
  readonly jour: string;
  readonly objectif_commun: string;
  readonly activite_commune: ReadingStep & { readonly support_id: string | null };
  /** What the pupils of each level do. */
  readonly parcours: readonly {
    readonly groupe_id: string;
    readonly niveau_id: string;
    readonly objectif: string;
    readonly organisation: string;
    readonly etapes: readonly ReadingStep[];
  }[];
  readonly bilan?: string;
  readonly references?: readonly GuideReference[];
  readonly provenance: string;
  readonly validation_humaine_requise: boolean;
}
export interface GuideReference {
  readonly document_id: string;
  readonly page_pdf: number;
}
interface ReadingStep {
  readonly activite_id: string;
  readonly duree_minutes: number;
  readonly consigne: string;
  readonly indicateur?: string;
  readonly materiel?: string;
}

interface PlanDay {
  readonly jour: string;
  readonly lignes: readonly GuideRow[];
}
export interface GuideRow {
  readonly role: string;
  readonly activite_id: string;
  readonly objectif: string;
  readonly intitule: string;
  readonly strategies: string;
  readonly materiel: string;
  readonly duree_minutes: number;
  readonly adaptation?: string;
}
export interface MathematicsPlan {
  readonly id: string;
  /** The week that it is for, from 1. */
  readonly rang: number;
  readonly jours?: readonly PlanDay[];
  readonly objectifs: readonly {
    readonly groupe_id: string;
    readonly objectif_mois?: string;
    readonly objectif_semaine?: string;
  }[];
  readonly evaluation?: boolean;
  readonly provenance: string;
}
export interface LevelGroupPlan {
  readonly id: string;
  readonly groupe_id: string;
  readonly rang: number;
  readonly jours?: readonly PlanDay[];
  readonly objectif_mois?: string;
  readonly objectif_semaine?: string;
  readonly evaluation: boolean;
  readonly controle: boolean;
  readonly provenance: string;
}

/** For CP1 and CP2: no test places the pupils, the teacher observes what they have acquired. */
export interface CpSupportGuide {
  readonly etats_diagnostic?: readonly DiagnosticState[];
  readonly acquisitions: readonly Acquisition[];
  readonly activites: readonly Activity[];
  readonly versions: readonly ActivityVersion[];
  readonly fiches: readonly CpSheetModel[];
  readonly maths_cp2: { readonly raison: string };
}
/** A support sheet, written out or to be completed. */
export interface CpSheetModel {
  readonly id: string;
  readonly niveau: string;
  readonly discipline: string;
  readonly titre: string;
  readonly type: string;
  readonly duree_minutes: number;
  readonly theme?: string;
  readonly seance?: string;
  readonly objectif?: string;
  readonly materiel?: string | readonly string[];
  readonly references?: readonly GuideReference[];
  readonly acquisitions_ids?: readonly string[];
  readonly provenance: string;
  readonly phases: readonly CpPhase[];
  /** What each group of needs does in the phase that differs between them. */
  readonly groupes: readonly {
    readonly nom?: string;
    readonly code: string;
    readonly aide?: string;
    readonly tache?: string;
    readonly trace?: string;
  }[];
}
export interface CpPhase {
  readonly nom: string;
  readonly action_enseignant?: string;
  readonly duree: number;
  readonly tache_eleves?: string;
}
export interface DiagnosticState {
  readonly code: string;
  readonly libelle: string;
}
export interface Acquisition {
  readonly id: string;
  readonly libelle: string;
  readonly discipline: Discipline;
  readonly niveaux: readonly string[];
}
export interface GuideCorrection {
  readonly id: string;
  readonly constat_id: string;
  readonly ressource_id: string;
  readonly champ: string;
  readonly texte_source: string;
  readonly texte_corrige: string;
  readonly justification?: string;
}
