import { isPreparatoryLevel } from '../../../core/levels';
import { valueAt } from '../../../core/valueAt';
import type { DistributionSection } from '../sections';

/** What the printed distribution says, whatever its format. Texts that are not known are empty. */
export interface MonthlyDistributionModel {
  readonly level: string;
  readonly iepp: string;
  readonly sector: string;
  readonly school: string;
  readonly className: string;
  readonly month: string;
  readonly schoolYear: string;
  readonly weeks: readonly ColumnDates[];
  readonly rows: readonly DistributionRow[];
  readonly signatures: readonly Signature[];
}
/** The first and the last day, `05/10/26`. */
export interface ColumnDates {
  readonly from: string;
  readonly to: string;
}
export interface DistributionRow extends DistributionSection {
  /** One for each week. */
  readonly texts: readonly string[];
}
export interface Signature {
  readonly caption: string;
  readonly name: string;
}

export const weekRangeLabel = ({ from, to }: ColumnDates): string => `Du ${from || '………'} au ${to || '………'}`;

/** The names that begin a line of a cell. */
export const namedLine = /^(Texte 1|Texte 2|Vocab|Orth|Gram|Conj) : /;

/** What an empty cell offers to write on: lines, or lines below each name. */
export function emptyCell(level: string, key: string): { readonly names: readonly string[]; readonly lines: number } {
  if (!isPreparatoryLevel(level)) {
    if (key === 'lecture') return { names: ['Texte 1', 'Texte 2'], lines: 2 };
    if (key === 'exploitationdetexte1') return { names: ['Vocab', 'Orth'], lines: 2 };
    if (key === 'exploitationdetexte2') return { names: ['Gram', 'Conj'], lines: 3 };
  }
  return { names: [], lines: valueAt(fewerLines, key) ?? 4 };
}
const fewerLines = { eps: 3, aec: 3, ecriture: 2, graphisme: 2, dictee: 2 } satisfies Readonly<Record<string, number>>;
