/** The school's figures as the backend makes them. Any part may be missing. */
export interface DashboardAnswer {
  readonly nb_classes?: number;
  readonly nb_enseignants?: number;
  readonly nb_classes_disponibles?: number;
  readonly nb_classes_sans_accord?: number;
  readonly effectifs?: Headcount;
  readonly resultats_consolides?: Consolidated;
  /**
   * LevelsCard shows this rate only while the answer has no periode.
   */
  readonly par_niveau?: readonly (Headcount & { niveau: string; classes?: number; taux_reussite?: number | null })[];
  readonly periode?: Period;
  readonly periodes_disponibles?: readonly PeriodChoice[];
  /**
   * Without a number in classes_declarees nothing can be compared, and coverageText asks for the
   * total instead. With 12 declared and 10 attached, the rest of 2 means that the school is not
   * covered.
   */
  readonly couverture?: { readonly classes_declarees?: number | null; readonly classes_rattachees?: number };
  readonly suivi_saisie?: readonly MarksCompleteness[];
  readonly alertes?: readonly { readonly niveau?: string; readonly classe?: string; readonly texte?: string }[];
  readonly dernieres_synchronisations?: readonly {
    readonly classe?: string;
    readonly niveau?: string;
    readonly le?: string | null;
    readonly statut?: string;
  }[];
}
interface Headcount {
  readonly effectif?: number;
  readonly filles?: number;
  readonly garcons?: number;
  readonly redoublants?: number;
}
interface Consolidated {
  readonly taux_reussite?: number | null;
  /**
   * An exact 0 takes a level out of the period's list; a missing count leaves it in.
   */
  readonly effectif_avec_moyenne?: number;
  /** Hidden, because the marks of a few pupils could be worked out from it. */
  readonly masque?: boolean;
}
export interface PeriodChoice {
  readonly type_evaluation: string;
  readonly libelle: string;
  readonly taux_reussite?: number | null;
}
export interface Period extends PeriodChoice, Consolidated {
  readonly taux_reussite?: number | null;
  /**
   * The average is out of base, which the period card takes as 20 when it is missing.
   */
  readonly par_niveau?: readonly (Consolidated & { niveau: string; moyenne?: number | null; base?: number })[];
}
/** How far the marks of one evaluation are entered. */
export interface MarksCompleteness {
  readonly libelle?: string;
  readonly completes?: number;
  readonly classes_concernees?: number;
  /**
   * A share from 0 to 1, not a percentage. The texts hold it between 0.01 and 0.99, so 0.998 is
   * shown as 0.99 would be.
   */
  readonly incompletes?: readonly { readonly classe?: string; readonly avancement?: number }[] | null;
  readonly sans_note?: readonly { readonly classe?: string }[] | null;
}
