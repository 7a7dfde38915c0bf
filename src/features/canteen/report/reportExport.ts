/*
 * Turns the current month of a canteen report into the rows, totals and texts that its documents
 * print. buildCanteenReportExport has computeCanteenMonth work out the figures once, then joins
 * them with what was entered: day rows draw on both, opening and received stock on the entered
 * lines, consumed and closing stock on the computed balances. The four stock tables are all laid
 * out over canteenFoodstuffs, so one position means the same foodstuff in each. dishNames and
 * fundsInWords also serve the entry screen, and fundsInWords the text summary, so their wording
 * stays the same everywhere.
 */
import type { Day } from '../../../core/clock';
import { shortDayMonth, type YearMonth } from '../../../core/days';
import { amountInFrenchWords } from '../../../core/frenchWords';
import { computeCanteenMonth, type CanteenDish, type FoodstuffBalance } from './canteenMonth';
import {
  byDate,
  canteenFoodstuffs,
  type CanteenMonthlyReport,
  type CanteenParameters,
  type CanteenReportHeader,
  type CanteenStock,
  type CanteenStockLine,
} from './canteenReport';
import { roundToCents } from './figures';
import { parametersOf } from './months';
import { canteenMonthTitle } from './wording';

/** One month as its documents show it: the three formats have the same figures. */
export interface CanteenReportExport {
  readonly header: CanteenReportHeader;
  readonly parameters: CanteenParameters;
  readonly monthKey: YearMonth;
  readonly monthLabel: string;
  readonly stockDateLabel: string;
  readonly receptionMonth: string;
  readonly days: readonly CanteenExportDay[];
  readonly schoolDays: number;
  readonly canteenDays: number;
  readonly mealsServed: number;
  readonly fundsTotal: number;
  readonly fundsInWords: string;
  /** Each stock has a row for every foodstuff, in their order: the formulas of the Excel file count on it. */
  readonly openingStock: readonly CanteenExportStockRow[];
  readonly receivedStock: readonly CanteenExportStockRow[];
  readonly consumedStock: readonly CanteenExportStockRow[];
  readonly closingStock: readonly CanteenExportStockRow[];
  readonly fishDays: number;
  readonly fishKg: number;
  readonly fishBoxes: number;
  readonly beanDays: number;
  readonly beanKg: number;
}
export interface CanteenExportDay {
  readonly isoDate: Day;
  /**
   * Filled on closed days too, where canteenDate has its « x ».
   */
  readonly schoolDate: string;
  /** « x » where the canteen was closed. */
  readonly canteenDate: string;
  readonly dish: string;
  /**
   * Undefined where no count was entered, which is not the same as zero.
   */
  readonly rationnaires: number | undefined;
  /**
   * Left undefined on a closed day, whatever the computed result holds for it.
   */
  readonly contribution: number | undefined;
}
export interface CanteenExportStockRow {
  readonly label: string;
  readonly unitWeight: number | undefined;
  readonly totalWeight: number | undefined;
  readonly parcels: number | undefined;
  readonly packaging: string;
}

export function buildCanteenReportExport(report: CanteenMonthlyReport): CanteenReportExport {
  const { header, months, current } = report;
  const parameters = parametersOf(report, current);
  // current must be a key of months; canteenReportFromJson sees to that for a report read back
  // from storage.
  const month = months[current]!;
  const result = computeCanteenMonth(parameters, month, current);
  // Results belong to days by position, so both are joined before undated days are dropped and the
  // rest sorted. Filtering first would shift them: with an undated first day, the second day would
  // take the first one's dish.
  const days = month.jours
    .map((day, index) => ({ ...day, ...result.dayResults[index]! }))
    .filter(({ date }) => date !== '')
    .toSorted(byDate)
    .map(({ date, t, open, dish, contribution }): CanteenExportDay => ({
      isoDate: date,
      schoolDate: shortDayMonth(date),
      canteenDate: open ? shortDayMonth(date) : 'x',
      dish: dishNames[dish],
      rationnaires: t ?? undefined,
      contribution: open ? contribution : undefined,
    }));
  return {
    header,
    parameters,
    monthKey: current,
    monthLabel: month.exemple ? `${canteenMonthTitle(current)} (EXEMPLE)` : canteenMonthTitle(current),
    stockDateLabel: result.stockDate,
    receptionMonth: month.recu,
    days,
    schoolDays: result.schoolDays,
    canteenDays: result.canteenDays,
    mealsServed: result.meals,
    fundsTotal: result.funds,
    fundsInWords: fundsInWords(result.funds),
    openingStock: storedStockRows(month.s2),
    receivedStock: storedStockRows(month.s3),
    consumedStock: computedStockRows(result.consumption),
    closingStock: computedStockRows(result.endStock),
    fishDays: result.fishDays,
    fishKg: result.fishKg,
    fishBoxes: result.fishBoxes,
    beanDays: result.beanDays,
    beanKg: result.beanKg,
  };
}

/**
 * A day without a dish gets an empty text, so its column stays blank.
 */
export const dishNames: Readonly<Record<CanteenDish, string>> = { aucun: '', haricot: 'Haricot', poisson: 'Poisson' };

/** `vingt-deux mille huit cents francs CFA` */
export const fundsInWords = (amount: number): string =>
  `${amountInFrenchWords(amount)} ${amount < 2 ? 'franc' : 'francs'} CFA`;

/** How many packages a line stands for. */
export const linePackages = ({ u, total }: CanteenStockLine): number | undefined =>
  u !== null && u > 0 && total !== null ? roundToCents(total / u) : undefined;

/**
 * Rows of a stock that was typed in. With u 50 and total 1310, linePackages gives 26.2 parcels;
 * with u null or 0 there are no parcels, though a unit weight of 0 is still passed on as 0.
 */
const storedStockRows = (stock: CanteenStock): CanteenExportStockRow[] =>
  canteenFoodstuffs.map(({ key, label }) => {
    const line = stock[key];
    return {
      label,
      unitWeight: line.u ?? undefined,
      totalWeight: line.total ?? undefined,
      parcels: linePackages(line),
      packaging: line.emb,
    };
  });

/**
 * Rows of a computed stock. Unlike the typed ones, a unit weight of 0 becomes undefined here,
 * while 0 kg and 0 packages remain 0.
 */
const computedStockRows = (balances: readonly FoodstuffBalance[]): CanteenExportStockRow[] =>
  canteenFoodstuffs.map(({ key, label }) => {
    // Looked up by key, so the order of balances does not matter and a foodstuff without a balance
    // still gets its row, with only a label.
    const row = balances.find(({ foodstuff }) => foodstuff.key === key);
    return {
      label,
      unitWeight: row?.unitWeight || undefined,
      totalWeight: row?.kg,
      parcels: row?.packages,
      packaging: row?.packaging ?? '',
    };
  });
