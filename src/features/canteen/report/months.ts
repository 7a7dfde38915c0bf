import { dequal } from 'dequal';
import type { Day } from '../../../core/clock';
import {
  addDays,
  addMonths,
  isClassDay,
  frenchMonthName,
  monthOfDay,
  weekday,
  type YearMonth,
} from '../../../core/days';
import { safeParse } from '../../../core/safeParse';
import { computeCanteenMonth } from './canteenMonth';
import {
  defaultHeader,
  defaultParameters,
  emptyCanteenMonth,
  emptyCanteenStock,
  emptyStockLine,
  stockOf,
  type CanteenDay,
  type CanteenMonth,
  type CanteenMonthlyReport,
  type CanteenParameters,
} from './canteenReport';

export const nextMonthKey = (key: YearMonth): YearMonth => addMonths(key, 1);

/** Whether the school calendar has holidays on a day. */
export type IsHoliday = (day: Day) => boolean;
const noHolidays: IsHoliday = () => false;

/** The class days of a month: the canteen serves on no others, unless the teacher adds one. */
export function generateSchoolDays(key: YearMonth, isHoliday = noHolidays): CanteenDay[] {
  const days: CanteenDay[] = [];
  for (let date = `${key}-01`; monthOfDay(date) === key; date = addDays(date, 1))
    if (isClassDay(date) && !isHoliday(date)) days.push({ date, t: null });
  return days;
}
const newMonth = (key: YearMonth, isHoliday?: IsHoliday): CanteenMonth => ({
  ...emptyCanteenMonth,
  jours: generateSchoolDays(key, isHoliday),
});

export function newCanteenReport(day: Day, isHoliday?: IsHoliday, header = defaultHeader): CanteenMonthlyReport {
  const key = monthOfDay(day);
  return { header, parameters: defaultParameters, months: { [key]: newMonth(key, isHoliday) }, current: key };
}

/** Shows a month, begun empty where there is none: nothing is carried over. */
export const openCanteenMonth = (
  report: CanteenMonthlyReport,
  key: YearMonth,
  isHoliday?: IsHoliday,
): CanteenMonthlyReport => ({
  ...report,
  months: report.months[key] ? report.months : { ...report.months, [key]: newMonth(key, isHoliday) },
  current: key,
});

/** Takes the example out again; where it was all there is, this month begins. */
export function withoutExample(report: CanteenMonthlyReport, today: Day, isHoliday?: IsHoliday): CanteenMonthlyReport {
  const months = Object.fromEntries(Object.entries(report.months).filter(([, { exemple }]) => !exemple));
  const current = months[report.current] ? report.current : Object.keys(months).toSorted().at(-1);
  return current
    ? { ...report, months, current }
    : openCanteenMonth({ ...report, months }, monthOfDay(today), isHoliday);
}

export const parametersOf = ({ parameters, months }: CanteenMonthlyReport, key: YearMonth): CanteenParameters =>
  months[key]!.p ?? parameters;

/** Changes prices and rations for all open months; a closed one, whose report was handed in, keeps its own until it is corrected itself. */
export function withParameters(
  report: CanteenMonthlyReport,
  changes: Partial<CanteenParameters>,
): CanteenMonthlyReport {
  const { parameters, months, current } = report;
  const changed = { ...parametersOf(report, current), ...changes };
  if (months[current]!.clos)
    return { ...report, months: { ...months, [current]: { ...months[current]!, p: changed } } };
  const kept = Object.entries(months).map(([key, month]) => [key, month.clos ? { p: parameters, ...month } : month]);
  return { ...report, parameters: changed, months: Object.fromEntries(kept) as typeof months };
}

/** What the next month's Tableau 2 takes from the Tableau 5 of a month, and where its dish cycle begins. */
export function carriedFrom(report: CanteenMonthlyReport, key: YearMonth) {
  const { endStock, nextCyclePosition } = computeCanteenMonth(parametersOf(report, key), report.months[key]!, key);
  const s2 = stockOf((foodstuff) => {
    const left = endStock.find((row) => row.foodstuff.key === foodstuff);
    return left ? { u: left.unitWeight || null, emb: left.packaging, total: left.kg } : emptyStockLine;
  });
  return { s2, cycleStart: nextCyclePosition };
}

/** Whether the month has a stock of its own to begin with; days and deliveries may be entered before. */
export const hasOpeningStock = (month: CanteenMonth | undefined): boolean =>
  month !== undefined && !month.exemple && !dequal(month.s2, emptyCanteenStock);

/** Closes the month shown, whose last stock begins the next one. One that has a stock already is only opened. */
export function closeAndOpenNextMonth(report: CanteenMonthlyReport, isHoliday?: IsHoliday): CanteenMonthlyReport {
  const { months, current } = report;
  const next = nextMonthKey(current);
  if (hasOpeningStock(months[next])) return { ...report, current: next };
  const begun = months[next]?.exemple ? undefined : months[next];
  const opened = { ...(begun ?? newMonth(next, isHoliday)), ...carriedFrom(report, current) };
  return {
    ...report,
    months: {
      ...months,
      [current]: { ...months[current]!, clos: true },
      [next]: { ...opened, recu: opened.recu || frenchMonthName(current) },
    },
    current: next,
  };
}

/** What was corrected in a closed month goes on into the next one, as long as its stock stands as it was carried. */
export function withCorrectionsCarried(
  before: CanteenMonthlyReport,
  after: CanteenMonthlyReport,
): CanteenMonthlyReport {
  let report = after;
  for (const key of Object.keys(after.months).toSorted()) {
    const [was, now, next] = [before.months[key], report.months[key]!, report.months[nextMonthKey(key)]];
    if (!was?.clos || !now.clos || !next || was === now) continue;
    const carried = carriedFrom(before, key);
    if (!dequal(carried.s2, next.s2)) continue;
    const { s2, cycleStart } = carriedFrom(report, key);
    const corrected = { ...next, s2, ...(next.cycleStart === carried.cycleStart && { cycleStart }) };
    report = { ...report, months: { ...report.months, [nextMonthKey(key)]: corrected } };
  }
  return report;
}

/** What « Ajouter un jour » proposes: the first weekday after the last day entered. */
export function nextDayToAdd(days: readonly CanteenDay[], key: YearMonth): Day {
  const dates = days.map(({ date }) => date).filter((date) => safeParse(date));
  let day = dates.length > 0 ? dates.toSorted().at(-1)! : addDays(`${key}-01`, -1);
  do day = addDays(day, 1);
  while (weekday(day) > 5);
  return day;
}
