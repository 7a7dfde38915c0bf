import type { App } from '../../../../app';
import { firstSchoolYear, keyInYear, yearsLater, type SchoolYear } from '../../../../core/schoolYears';
import { mapsIn, textOf } from '../../../../data/json';
import { keptObject } from '../../../../data/keptObject';
import { digitsOnlyInt, type ActionPlan, type PlanLine } from './actionPlan';
import { newLine, defaultActionPlan } from './defaultActionPlan';

export interface PlanOfYear extends ActionPlan {
  readonly year: SchoolYear;
}

/** `app.service(actionPlans)`: the plans live on this phone. Without a line of its own one begins with the template. */
export const actionPlans = ({ platform: { preferences } }: App) => {
  const kept = (year: SchoolYear) => keptObject(preferences, keyInYear('directeur_pacc_v1', year));
  const lastKept = (year: SchoolYear): SchoolYear => {
    for (let one = year; one >= firstSchoolYear; one = yearsLater(one, -1)) if (kept(one).read()) return one;
    return year;
  };
  return {
    /** That of the year; until it is begun, the last one that there is. */
    read(wanted: SchoolYear): PlanOfYear {
      const year = lastKept(wanted);
      const { subvention, lignes } = kept(year).read() ?? {};
      const lines = mapsIn(lignes).map((line): PlanLine => {
        const texts = Object.keys(newLine).map((key) => [key, textOf(line[key]) ?? '']);
        return {
          ...(Object.fromEntries(texts) as unknown as PlanLine),
          prix_unitaire: digitsOnlyInt(line['prix_unitaire']),
          quantite: digitsOnlyInt(line['quantite']),
        };
      });
      return { year, subvention: digitsOnlyInt(subvention), lignes: lines.length > 0 ? lines : defaultActionPlan };
    },
    save: ({ year, ...plan }: PlanOfYear): Promise<void> => kept(year).save(plan),
  };
};
