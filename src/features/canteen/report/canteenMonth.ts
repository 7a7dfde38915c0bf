import { sumOf } from '../../../core/numbers';
import type { Day } from '../../../core/clock';
import { addDays, formatShortDate, type YearMonth } from '../../../core/days';
import {
  byDate,
  canteenFoodstuffs,
  type CanteenFoodstuff,
  type CanteenMonth,
  type CanteenParameters,
  type FoodstuffKey,
} from './canteenReport';
import { roundHalfAway, roundToCents } from './figures';

export type CanteenDish = 'aucun' | 'haricot' | 'poisson';

/** Everything that a month's entries give. Kilograms are rounded to hundredths. */
export interface CanteenMonthResult {
  /** One for each of the month's days, in their order. */
  readonly dayResults: readonly CanteenDayResult[];
  readonly meals: number;
  readonly schoolDays: number;
  readonly canteenDays: number;
  /** What the community pays, and the school hands on, in FCFA. */
  readonly funds: number;
  readonly consumption: readonly FoodstuffBalance[];
  /** Without the foodstuffs that have no figure at all. */
  readonly endStock: readonly FoodstuffBalance[];
  /** The day before the month, `31/10/26`. */
  readonly stockDate: string;
  readonly fishDays: number;
  readonly beanDays: number;
  /** The first day of fish that was served beans. */
  readonly fishRunOutDate: Day | undefined;
  readonly cycleLength: number;
  readonly beanDaysPerCycle: number;
  readonly fishDaysPerCycle: number;
  readonly fishKg: number;
  readonly beanKg: number;
  readonly fishBoxes: number;
  /** Where the next month's cycle begins. */
  readonly nextCyclePosition: number;
}
export interface CanteenDayResult {
  readonly rationnaires: number;
  readonly open: boolean;
  /** FCFA */
  readonly contribution: number;
  readonly dish: CanteenDish;
  /** A day of fish that was served beans because there was too little. */
  readonly fishReplaced: boolean;
}
export interface FoodstuffBalance {
  readonly foodstuff: CanteenFoodstuff;
  /** Kilograms in a package; 0 where no line tells. */
  readonly unitWeight: number;
  readonly packaging: string;
  readonly kg: number;
  readonly packages: number | undefined;
}

export function computeCanteenMonth(
  parameters: CanteenParameters,
  month: CanteenMonth,
  key: YearMonth,
): CanteenMonthResult {
  const { jours, s2, s3 } = month;
  const dishes = serveDishes(parameters, month);
  const dayResults = jours.map(({ date, t }, index): CanteenDayResult => {
    const rationnaires = t ?? 0;
    return {
      rationnaires,
      open: date !== '' && rationnaires >= 1,
      contribution: roundHalfAway((rationnaires * parameters.prix * parameters.taux) / 100),
      dish: 'aucun',
      fishReplaced: false,
      ...dishes.ofDay.get(index),
    };
  });
  const meals = sumOf(dayResults.map(({ rationnaires }) => rationnaires));
  const consumed: Partial<Record<FoodstuffKey, number>> = {
    riz: roundToCents(parameters.riz * meals),
    huile: roundToCents(parameters.huile * meals),
    poisson: roundToCents(dishes.fishKg),
    pc: roundToCents(dishes.beanKg),
  };

  const balance = (foodstuff: CanteenFoodstuff, kg: number): FoodstuffBalance => {
    const [before, received] = [s2[foodstuff.key], s3[foodstuff.key]];
    const unitWeight = [received.u, before.u].find((weight) => weight !== null && weight > 0) ?? 0;
    const packages = unitWeight > 0 ? roundToCents(kg / unitWeight) : undefined;
    return { foodstuff, unitWeight, packaging: received.emb || before.emb, kg, packages };
  };
  const consumption = canteenFoodstuffs.flatMap((foodstuff) => {
    const kg = consumed[foodstuff.key];
    return kg === undefined ? [] : [balance(foodstuff, kg)];
  });
  const endStock = canteenFoodstuffs.flatMap((foodstuff) => {
    const [before, received, used] = [s2[foodstuff.key].total, s3[foodstuff.key].total, consumed[foodstuff.key] ?? 0];
    if (before === null && received === null && used <= 0) return [];
    return [balance(foodstuff, roundToCents((before ?? 0) + (received ?? 0) - used))];
  });

  const canteenDays = dayResults.filter(({ open }) => open).length;
  const { beans, fish, length } = dishCycle(parameters);
  return {
    dayResults,
    meals,
    schoolDays: jours.filter(({ date }) => date !== '').length,
    canteenDays,
    funds: sumOf(dayResults.map(({ contribution }) => contribution)),
    consumption,
    endStock,
    stockDate: formatShortDate(addDays(`${key}-01`, -1)),
    fishDays: dishes.fishDays,
    beanDays: dishes.beanDays,
    fishRunOutDate: dishes.runOut,
    cycleLength: length,
    beanDaysPerCycle: beans,
    fishDaysPerCycle: fish,
    fishKg: roundToCents(dishes.fishKg),
    beanKg: roundToCents(dishes.beanKg),
    fishBoxes: parameters.boite > 0 ? roundToCents(dishes.fishKg / parameters.boite) : 0,
    nextCyclePosition: positionIn(length, month.cycleStart + canteenDays),
  };
}

/** What the month ended without, `kg` below zero. */
export const shortageRows = ({ endStock }: CanteenMonthResult): FoodstuffBalance[] =>
  endStock.filter(({ kg }) => kg < 0);

/** Whole days, whatever was typed. */
export function dishCycle({ cycH, cycP }: CanteenParameters) {
  const whole = (days: number) => (Number.isFinite(days) && days > 0 ? Math.floor(days) : 0);
  const [beans, fish] = [whole(cycH), whole(cycP)];
  return { beans, fish, length: beans + fish };
}

export const positionIn = (length: number, count: number): number =>
  length === 0 ? 0 : ((count % length) + length) % length;

/** Goes through the open days as they come; a day for which the fish does not suffice gets beans. */
function serveDishes(parameters: CanteenParameters, { jours, s2, s3, cycleStart }: CanteenMonth) {
  const { beans, length } = dishCycle(parameters);
  const served = { fishDays: 0, beanDays: 0, fishKg: 0, beanKg: 0, runOut: undefined as Day | undefined };
  const ofDay = new Map<number, Pick<CanteenDayResult, 'dish' | 'fishReplaced'>>();
  let available = (s2.poisson.total ?? 0) + (s3.poisson.total ?? 0);
  const open = jours
    .map(({ date, t }, index) => ({ date, diners: t ?? 0, index }))
    .filter(({ date, diners }) => date !== '' && diners >= 1)
    .toSorted(byDate);
  for (const [rank, { date, diners, index }] of open.entries()) {
    const fishDay = length > 0 && positionIn(length, cycleStart + rank) >= beans;
    const need = parameters.poisson * diners;
    // what was added and subtracted may lack a billionth
    if (fishDay && available + 1e-9 >= need) {
      available -= need;
      served.fishDays++;
      served.fishKg += need;
      ofDay.set(index, { dish: 'poisson', fishReplaced: false });
      continue;
    }
    if (fishDay) served.runOut ??= date;
    served.beanDays++;
    served.beanKg += parameters.haricot * diners;
    ofDay.set(index, { dish: 'haricot', fishReplaced: fishDay });
  }
  return { ...served, ofDay };
}
