/*
 * Describes the results of a class as they arrive, for kindergarten observations and for marks
 * alike, and builds a person's full name. All fields of the answer are optional, so a reader must
 * expect any of them to be missing.
 */
import type { SubjectTotal } from '../../../core/classResults';

interface Names {
  readonly nom?: string | null;
  readonly prenoms?: string | null;
}
/**
 * Trimming removes the space left by a missing half: `nom` 'A' with null `prenoms` gives 'A'. With
 * neither, or without an argument, the result is ''.
 */
export const fullName = ({ nom, prenoms }: Names = {}): string => `${nom ?? ''} ${prenoms ?? ''}`.trim();

/** One attached class in one period, as far as the director may see it. */
export interface ClassResultsAnswer {
  readonly evaluations_disponibles?: readonly unknown[];
  /** The teacher shares names. */
  readonly nominatif?: boolean;
  /** `qualitatif` in kindergarten. */
  readonly nature?: string;
  readonly derniere_synchro?: string | null;
  readonly nombre_observations?: number;
  readonly observations?: readonly {
    readonly eleve?: Names;
    readonly donnees?: Readonly<
      Record<'date' | 'critere' | 'fait_observe' | 'appreciation', string | null | undefined>
    >;
  }[];
  readonly donnees_disponibles?: boolean;
  readonly statistiques?: {
    readonly base?: number;
    readonly moyenne?: number | null;
    readonly taux_reussite?: number | null;
    readonly avec_moyenne?: number;
    readonly effectif?: number;
    readonly plus_forte?: number | null;
    readonly plus_faible?: number | null;
  };
  readonly par_sexe?: Readonly<Partial<Record<'filles' | 'garcons', { readonly taux_reussite?: number | null }>>>;
  readonly chiffres_masques?: boolean;
  readonly eleves?: readonly PupilRow[];
  readonly matieres?: readonly SubjectTotal[];
}
export interface PupilRow {
  readonly eleve?: Names;
  /**
   * The rank is wrapped in an object of the same name, and may be a text as well as a number.
   */
  readonly rang?: { readonly rang?: string | number } | null;
  readonly redoublant?: boolean;
  readonly observation?: string | null;
  readonly moyenne?: number | null;
  /**
   * A subject can be present with null, so having the key does not prove a mark.
   */
  readonly notes?: Readonly<Record<string, number | null>>;
  readonly total?: number | null;
  readonly total_bareme?: number | null;
}
