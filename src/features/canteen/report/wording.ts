import { monthAndYear, type YearMonth } from '../../../core/days';
import { foodstuffName, type CanteenFoodstuff, type CanteenStock } from './canteenReport';
import { formatCanteenNumber } from './figures';

/** `NOVEMBRE 2026` */
export const canteenMonthTitle = (key: YearMonth): string => monthAndYear(key).toUpperCase();

/** `Riz 1 310 kg, Huile 0 kg` */
export const quantitiesIn = (stock: CanteenStock, foodstuffs: readonly CanteenFoodstuff[]): string =>
  foodstuffs.map((one) => `${foodstuffName(one)} ${formatCanteenNumber(stock[one.key].total ?? 0)} kg`).join(', ');
