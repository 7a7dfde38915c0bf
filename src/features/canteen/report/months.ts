import { dequal } from 'dequal';
import { isImpossibleDay, type Day } from '../../../core/clock';
import {
  addDays,
  addMonths,
  isClassDay,
  frenchMonthName,
  monthOfDay,
  shortDayMonth,
  weekday,
  type YearMonth,
} from '../../../core/days';
import { withDe } from '../../../core/frenchWords';
import { capitalizeFirst } from '../../../core/names';
import { computeCanteenMonth } from './canteenMonth';
import {
  defaultHeader,
  defaultParameters,
  emptyCanteenMonth,
  emptyCanteenStock,
  emptyStockLine,
  hasEntries,
  stockOf,
  type CanteenDay,
  type CanteenMonth,
  type CanteenMonthlyReport,
  type CanteenParameters,
} from './canteenReport';
import { formatCanteenNumber } from './figures';

/** Whether the class has no lessons on a day. */
export type IsDayOff = (day: Day) => boolean;
const noneOff: IsDayOff = () => false;

/** The class days of a month: the canteen serves on no others, unless the teacher adds one. */
export function generateSchoolDays(key: YearMonth, isDayOff = noneOff): CanteenDay[] {
  return daysOfMonth(key)
    .filter((date) => isClassDay(date) && !isDayOff(date))
    .map((date) => ({ date, t: null }));
}
const newMonth = (key: YearMonth, isDayOff?: IsDayOff): CanteenMonth => ({
  ...emptyCanteenMonth,
  jours: generateSchoolDays(key, isDayOff),
});

export function newCanteenReport(day: Day, isDayOff?: IsDayOff, header = defaultHeader): CanteenMonthlyReport {
  const key = monthOfDay(day);
  return { header, parameters: defaultParameters, months: { [key]: newMonth(key, isDayOff) }, current: key };
}

/** The months in which something was entered: between them the canteen was closed. */
const enteredMonths = ({ months }: CanteenMonthlyReport): readonly YearMonth[] =>
  Object.keys(months)
    .filter((key) => hasEntries(months[key]!))
    .toSorted();

/** The month whose last stock a month begins with. */
export const monthBefore = (report: CanteenMonthlyReport, key: YearMonth): YearMonth | undefined =>
  enteredMonths(report).findLast((entered) => entered < key);

/** The month that takes the last stock of this one: the next one entered, else the next one with classes. */
export function monthAfter(report: CanteenMonthlyReport, key: YearMonth, isDayOff?: IsDayOff): YearMonth {
  const entered = enteredMonths(report).find((each) => each > key);
  if (entered) return entered;
  const next = [1, 2, 3].map((months) => addMonths(key, months));
  return next.find((each) => generateSchoolDays(each, isDayOff).length > 0) ?? next[0]!;
}

/** Shows a month. One that is not begun, or stands there as the example, begins with what the last one closed has left. */
export function openCanteenMonth(
  report: CanteenMonthlyReport,
  key: YearMonth,
  isDayOff?: IsDayOff,
): CanteenMonthlyReport {
  const known = report.months[key];
  if (known && !known.exemple) return { ...report, current: key };
  const before = monthBefore(report, key);
  const left = before && report.months[before]!.clos ? carriedFrom(report, before) : {};
  return { ...report, months: { ...report.months, [key]: { ...newMonth(key, isDayOff), ...left } }, current: key };
}

/** Without the class days that have none any more, such as a public holiday; what was entered stays, and closed months. */
export function withoutDaysOff(report: CanteenMonthlyReport, isDayOff: IsDayOff): CanteenMonthlyReport {
  const isGone = ({ date, t }: CanteenDay) => t === null && isClassDay(date) && isDayOff(date);
  const months = Object.entries(report.months).map(([key, month]) => {
    const isOpen = !month.clos && !month.exemple && month.jours.some(isGone);
    return [key, isOpen ? { ...month, jours: month.jours.filter((day) => !isGone(day)) } : month] as const;
  });
  return months.every(([key, month]) => month === report.months[key])
    ? report
    : { ...report, months: Object.fromEntries(months) };
}

/** Takes the example out again; where it was all there is, this month begins. */
export function withoutExample(report: CanteenMonthlyReport, today: Day, isDayOff?: IsDayOff): CanteenMonthlyReport {
  const months = Object.fromEntries(Object.entries(report.months).filter(([, { exemple }]) => !exemple));
  const current = months[report.current] ? report.current : Object.keys(months).toSorted().at(-1);
  return current
    ? { ...report, months, current }
    : openCanteenMonth({ ...report, months }, monthOfDay(today), isDayOff);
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
export function closeAndOpenNextMonth(report: CanteenMonthlyReport, isDayOff?: IsDayOff): CanteenMonthlyReport {
  const { months, current } = report;
  const next = monthAfter(report, current, isDayOff);
  if (hasOpeningStock(months[next])) return { ...report, current: next };
  const begun = months[next]?.exemple ? undefined : months[next];
  const opened = { ...(begun ?? newMonth(next, isDayOff)), ...carriedFrom(report, current) };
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
    const nextKey = monthAfter(after, key);
    const [was, now, next] = [before.months[key], report.months[key]!, report.months[nextKey]];
    if (!was?.clos || !now.clos || !next || was === now) continue;
    const carried = carriedFrom(before, key);
    if (!dequal(carried.s2, next.s2)) continue;
    const { s2, cycleStart } = carriedFrom(report, key);
    const corrected = { ...next, s2, ...(next.cycleStart === carried.cycleStart && { cycleStart }) };
    report = { ...report, months: { ...report.months, [nextKey]: corrected } };
  }
  return report;
}

const daysOfMonth = (key: YearMonth): readonly Day[] => {
  const days: Day[] = [];
  for (let day = `${key}-01`; monthOfDay(day) === key; day = addDays(day, 1)) days.push(day);
  return days;
};

/**
 * What « Ajouter un jour » proposes: a weekday of the month that is not listed, after those with diners where there is one,
 * and a Wednesday rather than a day of holidays; nothing where all are listed.
 */
export function dayToAdd(days: readonly CanteenDay[], key: YearMonth, isDayOff = noneOff): Day | undefined {
  const free = daysOfMonth(key).filter((day) => weekday(day) <= 5 && !days.some(({ date }) => date === day));
  const last = days.reduce((latest, { date, t }) => (t !== null && date > latest ? date : latest), '');
  // the day before a Wednesday tells whether it lies in holidays
  const usual = free.filter((day) => !isDayOff(isClassDay(day) ? day : addDays(day, -1)));
  return usual.find((day) => day > last) ?? usual.at(-1) ?? free.find((day) => day > last) ?? free.at(-1);
}

/**
 * The month's days with one of them on another date. A date that is listed keeps its one row, which takes the diners that
 * were typed beside the wrong date; where both have some, nothing changes.
 */
export function withDateOf(days: readonly CanteenDay[], day: CanteenDay, date: Day): readonly CanteenDay[] {
  const place = days.indexOf(day);
  const listed = days.find((each) => each !== day && each.date === date);
  if (place < 0 || date === day.date || (listed && listed.t !== null && day.t !== null)) return days;
  if (!listed) return days.with(place, { ...day, date });
  const taken = days.with(days.indexOf(listed), { ...listed, t: listed.t ?? day.t });
  return isClassDay(day.date) ? taken.with(place, { ...day, t: null }) : taken.toSpliced(place, 1);
}

/** What can't be right in a month that is about to be closed, or is a slip at least. */
export function closingDoubts(month: CanteenMonth, key: YearMonth, today: Day): readonly string[] {
  const open = month.jours.filter(({ t }) => t !== null);
  const dates = open.map(({ date }) => date);
  const usual = open.map(({ t }) => t!).toSorted((one, other) => one - other)[Math.floor(open.length / 2)] ?? 0;
  return [
    ...(monthOfDay(today) <= key && !isImpossibleDay(today)
      ? [`${capitalizeFirst(frenchMonthName(key))} n'est pas encore terminé.`]
      : []),
    ...[...new Set(dates.filter((date, index) => dates.indexOf(date) !== index))].map(
      (date) => `Le ${shortDayMonth(date)} est inscrit deux fois.`,
    ),
    ...dates
      .filter((date) => monthOfDay(date) !== key)
      .map((date) => `Le ${shortDayMonth(date) || date} n'est pas un jour ${withDe(frenchMonthName(key))}.`),
    ...open
      .filter(({ t }) => t! > 4 * usual)
      .map(
        ({ date, t }) =>
          `${formatCanteenNumber(t)} rationnaires le ${shortDayMonth(date)}, bien plus que les autres jours.`,
      ),
  ];
}
