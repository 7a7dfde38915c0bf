import type { YearMonth } from '../../../core/days';
import { valueAt } from '../../../core/valueAt';
import { isJsonMap, mapIn } from '../../../data/json';
import { inFileName } from '../../../documents/fileNames';
import { textFrom } from './reportContent';

/** A version of a month's report as the backend has it; lists leave out its content. */
export interface MonthlyReportRecord {
  readonly id?: string | null;
  readonly mois: YearMonth;
  readonly version?: number;
  /** Names the state of the month's report: who saves tells which one it was begun from. */
  readonly revision?: number;
  /**
   * `BROUILLON`, `A_COMPLETER`, `FINALISE` or `REMPLACE`; `LOCAL` where only this phone knows the month, `ECARTE` for
   * what was not chosen in a conflict, which lies on this phone alone.
   */
  readonly statut?: string;
  readonly contenu?: object | null;
  readonly finalise_le?: string | null;
  readonly modifie_le?: string | null;
  /** Why a finalised report was corrected by this version. */
  readonly motif_correction?: string | null;
  readonly libelle_mois?: string;
  /** What the director should look at before it is final. */
  readonly alertes?: readonly unknown[];
  /** Nothing was typed in it, or nothing is left: it is no report. */
  readonly vide?: boolean;
}

export const recordOf = (value: unknown): MonthlyReportRecord | undefined =>
  isJsonMap(value) ? (value as unknown as MonthlyReportRecord) : undefined;

/** Finalised, whether or not a corrected version followed: it never changes again. */
export const isFinalVersion = ({ statut }: Pick<MonthlyReportRecord, 'statut'>): boolean =>
  statut === 'FINALISE' || statut === 'REMPLACE';

const statusTexts = {
  BROUILLON: 'Brouillon',
  A_COMPLETER: 'À compléter',
  FINALISE: 'Finalisé',
  REMPLACE: 'Remplacé par une version corrigée',
  LOCAL: 'Synchronisation en attente',
  ECARTE: 'Version non retenue',
} satisfies Readonly<Record<string, string>>;
export const reportStatusText = (status: string | undefined): string =>
  valueAt(statusTexts, status ?? '') ?? status ?? '';

/** `Rapport_mensuel_EPP_Cocody_3_2026-10_v1.pdf` */
export function reportFileName(record: MonthlyReportRecord, extension: 'pdf' | 'docx'): string {
  const { contenu, mois, version = 1, statut } = record;
  const identification = mapIn(mapIn(contenu)['identification']);
  const school = inFileName(textFrom(identification['etablissement'] ?? 'ecole'));
  return `Rapport_mensuel_${school}_${mois}_v${version}${statut === 'ECARTE' ? '_non_retenue' : ''}.${extension}`;
}
