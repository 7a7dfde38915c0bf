import { counted, sumOf } from '../../../core/numbers';
import type { Level } from '../../../core/levels';
import { computedCounts, isCount, type LevelLine, type MonthlyReportContent } from './reportContent';

type Enrolment = Pick<MonthlyReportContent, 'effectifs'>;

/** Boys and girls; nothing where one of them is missing. */
export const enrolmentLineTotal = ({ garcons, filles }: LevelLine): number | undefined =>
  isCount(garcons) && isCount(filles) ? garcons + filles : undefined;

export function enrolmentLineNonRepeaters(line: LevelLine): number | undefined {
  const total = enrolmentLineTotal(line);
  return total !== undefined && isCount(line.redoublants) ? total - line.redoublants : undefined;
}

/** What can't be, of one level: `50 redoublants pour 41 élèves`. */
export function impossibleCounts(line: LevelLine): string[] {
  const total = enrolmentLineTotal(line);
  if (total === undefined) return [];
  const of = (count: number | null, word: string) =>
    isCount(count) && count > total ? [`${counted(count, word)} pour ${counted(total, 'élève')}`] : [];
  return [...of(line.redoublants, 'redoublant'), ...of(line.abandons, 'abandon')];
}

/** Over the lines of these levels; a sum is missing as soon as one of them lacks its value. */
export function enrolmentTotals({ effectifs }: Enrolment, levels: readonly Level[]) {
  const lines = effectifs.lignes.filter(({ niveau }) => levels.includes(niveau));
  const sum = (valueOf: (line: LevelLine) => number | null | undefined): number | undefined => {
    const values = lines.map(valueOf);
    return values.length > 0 && values.every(isCount) ? sumOf(values) : undefined;
  };
  return {
    garcons: sum(({ garcons }) => garcons),
    filles: sum(({ filles }) => filles),
    total: sum(enrolmentLineTotal),
    redoublants: sum(({ redoublants }) => redoublants),
    non_redoublants: sum(enrolmentLineNonRepeaters),
    abandons: sum(({ abandons }) => abandons),
  };
}

/** The levels whose counts are not those of the class lists: the director says why. */
export const manualCorrectionLevels = ({ effectifs }: Enrolment): Level[] =>
  effectifs.lignes.filter(isCorrectedByHand).map(({ niveau }) => niveau);

export const isCorrectedByHand = (line: LevelLine): boolean =>
  computedCounts.some((count) => {
    const computed = line.calcul?.[count];
    return computed !== undefined && computed !== null && computed !== line[count];
  });
