import { groupThousands } from '../../../../core/numbers';

/** How a school's committee spends the year's subsidy, in francs. */
export interface ActionPlan {
  readonly subvention: number;
  readonly lignes: readonly PlanLine[];
}
export interface PlanLine {
  readonly rubrique: string;
  readonly resultat: string;
  readonly activite: string;
  readonly periode: string;
  readonly responsable: string;
  readonly ressource: string;
  readonly source: string;
  readonly prix_unitaire: number;
  readonly quantite: number;
}

export const rubrics = ['PÉDAGOGIE', 'ÉQUIPEMENT', 'CHARGES FIXES', 'SENSIBILISATION'] as const;

export const lineCost = ({ prix_unitaire, quantite }: PlanLine): number => prix_unitaire * quantite;
export const costOf = (lines: readonly PlanLine[]): number => lines.reduce((sum, line) => sum + lineCost(line), 0);

/** A tenth of the subsidy runs the committee's office. */
const cogesShare = (subvention: number): number => Math.round(subvention / 10);

export function planTotals({ subvention, lignes }: ActionPlan) {
  const office = cogesShare(subvention);
  const expenses = costOf(lignes) + office;
  return { office, expenses, left: subvention - expenses };
}

/** The lines by rubric: the four that every plan has, then whatever others its lines name. */
export function linesByRubric(lines: readonly PlanLine[]): (readonly [rubric: string, lines: readonly PlanLine[]])[] {
  const names = new Set([...rubrics, ...lines.map(({ rubrique }) => rubrique)]);
  return [...names].flatMap((rubric) => {
    const own = lines.filter(({ rubrique }) => rubrique === rubric);
    return own.length > 0 ? [[rubric, own] as const] : [];
  });
}

/** A new line goes below the others of its rubric; one that was changed stays in its place. */
export function withLine(lines: readonly PlanLine[], line: PlanLine, edited?: PlanLine): readonly PlanLine[] {
  if (edited) return lines.map((one) => (one === edited ? line : one));
  const last = lines.findLastIndex(({ rubrique }) => rubrique === line.rubrique);
  return last < 0 ? [...lines, line] : lines.toSpliced(last + 1, 0, line);
}

export const formatAmount = (amount: number): string => `${groupThousands(String(amount))}\u00A0F`;
