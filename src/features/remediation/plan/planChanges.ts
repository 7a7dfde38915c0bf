import { RuleError } from '../../../core/errors';
import { valueAt } from '../../../core/valueAt';
import type { AddedLine, LineEdit, PlanEdits } from '../sessions/planEdits';
import type { PlanRow } from './planRow';

/** What the teacher has typed for a line. */
export type TypedLine = Readonly<
  Record<'objectif' | 'activites' | 'organisation' | 'materiel', string> & { duree: number }
>;
export type RowAction = 'retirer' | 'remettre' | 'retablir' | 'supprimer';
export type PlanChange = (plan: PlanEdits) => PlanEdits;

export const addLine =
  (line: AddedLine): PlanChange =>
  (plan) => ({ ...plan, ajouts: [...plan.ajouts, line] });

/** Made on the plan as it is kept: it may have changed since the line was shown. */
export const changeRow =
  (row: PlanRow, change: TypedLine | RowAction): PlanChange =>
  (plan) =>
    row.added === undefined ? changeGuideLine(plan, row, change) : changeAddedLine(plan, row.added, change);

/** Takes an action on a line back, with all that the teacher had written in it; what was written since stays. */
export const restoreRow =
  ({ key, added }: PlanRow, before: PlanEdits): PlanChange =>
  (plan) => {
    if (added !== undefined) return { ...plan, ajouts: plan.ajouts.toSpliced(added, 0, before.ajouts[added]!) };
    const { [key]: now = {}, ...others } = plan.lignes;
    const { retiree: _changed, ...written } = now;
    const edit = { ...before.lignes[key], ...written };
    return { ...plan, lignes: Object.keys(edit).length === 0 ? others : { ...others, [key]: edit } };
  };

function changeGuideLine(plan: PlanEdits, row: PlanRow, change: TypedLine | RowAction): PlanEdits {
  const { [row.key]: known = {}, ...others } = plan.lignes;
  const edit = editedLine(row, known, change);
  return { ...plan, lignes: Object.keys(edit).length === 0 ? others : { ...others, [row.key]: edit } };
}

function editedLine(row: PlanRow, known: LineEdit, change: TypedLine | RowAction): LineEdit {
  if (change === 'retablir') return {};
  const { retiree: _removed, ...present } = known;
  if (change === 'retirer') return { ...present, retiree: true };
  if (typeof change === 'string') return present;
  // what was left as the guide has it follows the guide
  const typed = Object.entries(change).filter(([member, value]) => value !== valueAt(row, member));
  return { ...known, ...Object.fromEntries(typed) };
}

function changeAddedLine(plan: PlanEdits, place: number, change: TypedLine | RowAction): PlanEdits {
  const line = plan.ajouts[place];
  if (!line) throw new RuleError("Cette ligne n'est plus dans le plan.");
  return {
    ...plan,
    ajouts:
      typeof change === 'string' ? plan.ajouts.toSpliced(place, 1) : plan.ajouts.with(place, { ...line, ...change }),
  };
}
