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
  emptyStockLine,
  hasEntries,
  stockOf,
  type CanteenDay,
  type CanteenMonth,
  type CanteenMonthlyReport,
} from './canteenReport';

export const nextMonthKey = (key: YearMonth): YearMonth => addMonths(key, 1);

/** The class days of a month: the canteen serves on no others, unless the teacher adds one. */
export function generateSchoolDays(key: YearMonth): CanteenDay[] {
  const days: CanteenDay[] = [];
  for (let date = `${key}-01`; monthOfDay(date) === key; date = addDays(date, 1))
    if (isClassDay(date)) days.push({ date, t: null });
  return days;
}
const newMonth = (key: YearMonth): CanteenMonth => ({ ...emptyCanteenMonth, jours: generateSchoolDays(key) });

export function newCanteenReport(day: Day, header = defaultHeader): CanteenMonthlyReport {
  const key = monthOfDay(day);
  return { header, parameters: defaultParameters, months: { [key]: newMonth(key) }, current: key };
}

/** Shows a month, begun empty where there is none: nothing is carried over. */
export const openCanteenMonth = (report: CanteenMonthlyReport, key: YearMonth): CanteenMonthlyReport => ({
  ...report,
  months: report.months[key] ? report.months : { ...report.months, [key]: newMonth(key) },
  current: key,
});

/** Takes the example out again; where it was all there is, this month begins. */
export function withoutExample(report: CanteenMonthlyReport, today: Day): CanteenMonthlyReport {
  const months = Object.fromEntries(Object.entries(report.months).filter(([, { exemple }]) => !exemple));
  const current = months[report.current] ? report.current : Object.keys(months).toSorted().at(-1);
  return current ? { ...report, months, current } : openCanteenMonth({ ...report, months }, monthOfDay(today));
}

/** Closes the month shown, whose last stock begins the next one. One that was begun already is only opened. */
export function closeAndOpenNextMonth(report: CanteenMonthlyReport): CanteenMonthlyReport {
  const { months, current, parameters } = report;
  const next = nextMonthKey(current);
  if (months[next] && hasEntries(months[next])) return { ...report, current: next };
  const { endStock, nextCyclePosition } = computeCanteenMonth(parameters, months[current]!, current);
  const stock = stockOf((key) => {
    const left = endStock.find(({ foodstuff }) => foodstuff.key === key);
    return left ? { u: left.unitWeight || null, emb: left.packaging, total: left.kg } : emptyStockLine;
  });
  const opened = { ...newMonth(next), s2: stock, recu: frenchMonthName(current), cycleStart: nextCyclePosition };
  return {
    ...report,
    months: { ...months, [current]: { ...months[current]!, clos: true }, [next]: opened },
    current: next,
  };
}

/** What « Ajouter un jour » proposes: the first weekday after the last day entered. */
export function nextDayToAdd(days: readonly CanteenDay[], key: YearMonth): Day {
  const dates = days.map(({ date }) => date).filter((date) => safeParse(date));
  let day = dates.length > 0 ? dates.toSorted().at(-1)! : addDays(`${key}-01`, -1);
  do day = addDays(day, 1);
  while (weekday(day) > 5);
  return day;
}
