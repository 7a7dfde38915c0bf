import { compareTexts } from '../../../core/compareTexts';
import type { Day } from '../../../core/clock';
import type { YearMonth } from '../../../core/days';
import type { TeacherProfile } from '../../../data/teacherProfile';

/** What the canteen's manager enters: one record for each phone, whatever the school. Its members are those kept. */
export interface CanteenMonthlyReport {
  readonly header: CanteenReportHeader;
  /** Those of every month that has none of its own. */
  readonly parameters: CanteenParameters;
  readonly months: Readonly<Record<YearMonth, CanteenMonth>>;
  /** The month shown, always one of `months`. */
  readonly current: YearMonth;
}

export const fundingSources = ['GVT', 'PAM MGD', 'COMMUNAUTE', 'AUTRE'] as const;
export interface CanteenReportHeader {
  readonly drena: string;
  readonly mrpc: string;
  readonly iepp: string;
  readonly ecole: string;
  readonly source: (typeof fundingSources)[number];
}

/** The head of the report: the profile's, but for what the manager has written there. */
export const headerWith = (
  { drena, iepp, ecole, ...header }: CanteenReportHeader,
  profile: Pick<TeacherProfile, 'drena' | 'iepp' | 'school'>,
): CanteenReportHeader => ({
  ...header,
  drena: drena || profile.drena,
  iepp: iepp || profile.iepp,
  ecole: ecole || profile.school,
});

/** Rations are kilograms for each diner and day. */
export interface CanteenParameters {
  /** Of a meal, in FCFA. */
  readonly prix: number;
  /** The part of it that the community pays, in percent. */
  readonly taux: number;
  readonly riz: number;
  readonly huile: number;
  readonly poisson: number;
  readonly haricot: number;
  /** A box of fish, in kilograms. */
  readonly boite: number;
  /** Days with beans, then days with fish, again and again. */
  readonly cycH: number;
  readonly cycP: number;
}

export interface CanteenMonth {
  /** In the order in which they were added. */
  readonly jours: readonly CanteenDay[];
  /** The class days whose row the manager took out. */
  readonly otes?: readonly Day[];
  /** In stock when the month began. */
  readonly s2: CanteenStock;
  /** Received. */
  readonly s3: CanteenStock;
  /** The month of the deliveries, in words. */
  readonly recu: string;
  /** Where the dish cycle stands on the first day of canteen. */
  readonly cycleStart: number;
  readonly clos: boolean;
  /** What the month was reported with, where prices or rations have changed since it was closed. */
  readonly p?: CanteenParameters;
  /** Invented figures, to show what a report looks like. */
  readonly exemple?: true;
}
export interface CanteenDay {
  /** Empty where what was kept is damaged. */
  readonly date: Day;
  /** Diners, at least one; none while the canteen is closed. */
  readonly t: number | null;
}

/** Whether the manager has entered anything in the month; one that was only opened does not count as begun. */
export const hasEntries = ({ jours, s2, s3, recu, exemple }: CanteenMonth): boolean =>
  !exemple &&
  (recu !== '' ||
    jours.some(({ t }) => t !== null) ||
    [s2, s3].some((stock) =>
      Object.values(stock).some(({ u, emb, total }) => u !== null || total !== null || emb !== ''),
    ));

/** A line without a total is no stock. */
export const hasQuantity = (stock: CanteenStock): boolean => Object.values(stock).some(({ total }) => total !== null);
/** Without one nothing can be short: the manager has still to note what there is. */
export const hasStock = ({ s2, s3 }: CanteenMonth): boolean => hasQuantity(s2) || hasQuantity(s3);

/** In the calendar's order; days of the same date stay as they stood. */
export const byDate = (one: { readonly date: Day }, other: { readonly date: Day }): number =>
  compareTexts(one.date, other.date);

export const canteenFoodstuffs = [
  { key: 'riz', label: 'Riz' },
  { key: 'huile', label: 'Huile' },
  { key: 'poisson', label: 'Poisson' },
  { key: 'tsp', label: 'TSP' },
  { key: 'pc', label: 'Pois cassé', longLabel: 'Pois cassé (haricot)' },
  { key: 'sel', label: 'Sel' },
] as const satisfies readonly { key: string; label: string; longLabel?: string }[];
export type CanteenFoodstuff = (typeof canteenFoodstuffs)[number];
export type FoodstuffKey = CanteenFoodstuff['key'];
export type CanteenStock = Readonly<Record<FoodstuffKey, CanteenStockLine>>;
export interface CanteenStockLine {
  /** One package, in kilograms. */
  readonly u: number | null;
  readonly emb: string;
  /** Kilograms; below zero where a month ended with too little. */
  readonly total: number | null;
}

export const foodstuffName = (foodstuff: CanteenFoodstuff): string =>
  'longLabel' in foodstuff ? foodstuff.longLabel : foodstuff.label;

export const defaultHeader: CanteenReportHeader = { drena: '', mrpc: '', iepp: '', ecole: '', source: 'GVT' };
export const defaultParameters: CanteenParameters = {
  prix: 25,
  taux: 40,
  riz: 0.15,
  huile: 0.01,
  poisson: 0.02,
  haricot: 0.02,
  boite: 0.125,
  cycH: 2,
  cycP: 1,
};

export const stockOf = (line: (key: FoodstuffKey) => CanteenStockLine): CanteenStock =>
  Object.fromEntries(canteenFoodstuffs.map(({ key }) => [key, line(key)])) as CanteenStock;
export const emptyStockLine: CanteenStockLine = { u: null, emb: '', total: null };
export const emptyCanteenStock = stockOf(() => emptyStockLine);
export const emptyCanteenMonth: CanteenMonth = {
  jours: [],
  s2: emptyCanteenStock,
  s3: emptyCanteenStock,
  recu: '',
  cycleStart: 0,
  clos: false,
};
