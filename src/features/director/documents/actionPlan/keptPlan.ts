import type { App } from '../../../../app';
import { mapsIn, textOf } from '../../../../data/json';
import { keptObject } from '../../../../data/keptObject';
import { digitsOnlyInt, type ActionPlan, type PlanLine } from './actionPlan';
import { newLine, defaultActionPlan } from './defaultActionPlan';

/** `app.service(actionPlans)`: the plan lives on this phone. Without a line of its own it begins with the template. */
export const actionPlans = (app: App) => {
  const kept = keptObject(app.platform.preferences, 'directeur_pacc_v1');
  return {
    read(): ActionPlan {
      const { subvention, lignes } = kept.read() ?? {};
      const lines = mapsIn(lignes).map((line): PlanLine => {
        const texts = Object.keys(newLine).map((key) => [key, textOf(line[key]) ?? '']);
        return {
          ...(Object.fromEntries(texts) as unknown as PlanLine),
          prix_unitaire: digitsOnlyInt(line['prix_unitaire']),
          quantite: digitsOnlyInt(line['quantite']),
        };
      });
      return { subvention: digitsOnlyInt(subvention), lignes: lines.length > 0 ? lines : defaultActionPlan };
    },
    save: (plan: ActionPlan): Promise<void> => kept.save(plan),
  };
};
