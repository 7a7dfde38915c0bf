/*
 * Keeps one action plan for each school year in the phone's preferences and shares it with the
 * screens that show it. `plan` and `change` both go through `open`, which reads a year's plan at
 * first use and then hands out the same form. `lastKept` looks at the storage itself, so it tells
 * a saved plan from a template that was merely opened.
 */
import { wholeNumberIn } from '../../../../core/numbers';
import type { App } from '../../../../app';
import { firstSchoolYear, keyInYear, yearsLater, type SchoolYear } from '../../../../core/schoolYears';
import type { Notifier } from '../../../../core/notifier';
import { onceForEach } from '../../../../core/onceForEach';
import { mapsIn, textOf } from '../../../../data/json';
import { keptObject } from '../../../../data/keptObject';
import { openedForm, type OpenedForm } from '../../../../data/openedForm';
import { type ActionPlan, type PlanLine } from './actionPlan';
import { newLine, defaultActionPlan } from './defaultActionPlan';

export interface PlanOfYear extends ActionPlan {
  readonly year: SchoolYear;
}

/** `app.service(actionPlans)`: the plans live on this phone. Without a line of its own one begins with the template. */
export const actionPlans = ({ platform: { preferences } }: App) => {
  // Each year is stored under its own key, so beginning a new plan leaves the older ones as they
  // were.
  const kept = (year: SchoolYear) => keptObject(preferences, keyInYear('directeur_pacc_v1', year));
  /** The year itself, or the last one before it that has a plan. */
  const lastKept = (year: SchoolYear): SchoolYear | undefined => {
    // Goes back a year at a time and stops at `firstSchoolYear`, without which a phone with no
    // plan would never end the loop. With plans for 2026-2027 and 2028-2029, asking for 2027-2028
    // gives 2026-2027.
    for (let one = year; one >= firstSchoolYear; one = yearsLater(one, -1)) if (kept(one).read()) return one;
    return undefined;
  };
  const plans = onceForEach<OpenedForm<PlanOfYear>>();
  // The year is not saved with the plan, as the key already tells it.
  const open = (year: SchoolYear) =>
    plans(year, () => openedForm(read(year), ({ subvention, lignes }) => kept(year).save({ subvention, lignes })));
  return {
    lastKept,
    /** That of the year as it stands, for every screen. */
    plan: (year: SchoolYear): Notifier<PlanOfYear> => open(year).current,
    // The edit gets the plan as it stands and returns just the parts to replace; an empty object
    // keeps them all and still passes through the saving form.
    change: (year: SchoolYear, edit: (plan: PlanOfYear) => Partial<PlanOfYear>): Promise<void> =>
      open(year).change((plan) => ({ ...plan, ...edit(plan) })),
  };

  function read(year: SchoolYear): PlanOfYear {
    const { subvention, lignes } = kept(year).read() ?? {};
    // Stored data is not taken to be complete: a text that is missing becomes empty, an amount
    // that can't be read becomes 0, and keys that `newLine` lacks are dropped.
    const lines = mapsIn(lignes).map((line): PlanLine => {
      const texts = Object.keys(newLine).map((key) => [key, textOf(line[key]) ?? '']);
      return {
        ...(Object.fromEntries(texts) as unknown as PlanLine),
        prix_unitaire: wholeNumberIn(line['prix_unitaire']),
        quantite: wholeNumberIn(line['quantite']),
      };
    });
    return { year, subvention: wholeNumberIn(subvention), lignes: lines.length > 0 ? lines : defaultActionPlan };
  }
};
