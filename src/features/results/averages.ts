import { averageBase } from '../../core/evaluations';
import type { Rank } from '../marks';
import { formatDecimalComma, rankWords } from '../reportCards';

/** What averages are out of: as the results say, else as the level has it. */
export const averageBaseOf = (
  results: { readonly base_moyenne?: unknown } | undefined,
  level: string | undefined,
): number => (results?.base_moyenne === 10 || results?.base_moyenne === 20 ? results.base_moyenne : averageBase(level));

/** `12,35 / 20` */
export const averageText = (average: unknown, base: number): string => `${formatDecimalComma(average)} / ${base}`;

/** `3ᵉ / 45`; nothing where there is no rank. */
export const rankOnScreen = (rank: Rank | null | undefined, sex: string | null | undefined): string | undefined =>
  typeof rank?.rang === 'number' ? `${rankWords(rank.rang, sex, 'ᵉ')} / ${rank.effectif_classe}` : undefined;
