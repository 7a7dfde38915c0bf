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
  canteenFoodstuffs,
  defaultHeader,
  defaultParameters,
  emptyCanteenMonth,
  emptyStockLine,
  hasEntries,
  hasQuantity,
  hasStock,
  stockOf,
  type CanteenDay,
  type CanteenFoodstuff,
  type CanteenMonth,
  type CanteenMonthlyReport,
  type CanteenParameters,
  type CanteenStock,
  type CanteenStockLine,
} from './canteenReport';
import { formatCanteenNumber } from './figures';

/** Whether the school has no class on a day. */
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

export function newCanteenReport(day: Day, isDayOff?: IsDayOff): CanteenMonthlyReport {
  const key = monthOfDay(day);
  return {
    header: defaultHeader,
    parameters: defaultParameters,
    months: { [key]: newMonth(key, isDayOff) },
    current: key,
  };
}

/** The months of the manager's own on one side of this one, in their order. */
const monthsWhere = ({ months }: CanteenMonthlyReport, isMeant: (key: YearMonth) => boolean): readonly YearMonth[] =>
  Object.keys(months)
    .filter((key) => isMeant(key) && !months[key]!.exemple)
    .toSorted();

/** The foodstuffs of which two stocks hold different quantities: a line without a total is no stock. */
export const otherQuantities = (one: CanteenStock, two: CanteenStock): readonly CanteenFoodstuff[] =>
  canteenFoodstuffs.filter(({ key }) => (one[key].total ?? 0) !== (two[key].total ?? 0));
const isSameStock = (one: CanteenStock, two: CanteenStock) => otherQuantities(one, two).length === 0;

/**
 * The month whose last stock a month begins with. One in which nothing was served nor received only hands on what it was
 * given: the canteen was closed.
 */
export function monthBefore(report: CanteenMonthlyReport, key: YearMonth): YearMonth | undefined {
  const last = monthsWhere(report, (each) => each < key).at(-1);
  if (!last) return undefined;
  const { jours, s2, s3 } = report.months[last]!;
  if (jours.some(({ t }) => t !== null) || hasQuantity(s3)) return last;
  const before = monthBefore(report, last);
  return !hasQuantity(s2) || (before && isSameStock(s2, carriedFrom(report, before).s2)) ? before : last;
}

/** The months that begin with what this one has left, as far as they are begun. */
const monthsSupplied = (report: CanteenMonthlyReport, key: YearMonth): readonly YearMonth[] =>
  monthsWhere(report, (each) => each > key && (monthBefore(report, each) ?? '') <= key);

/** The month that closing this one opens: the next one entered, else the latest one begun, else the next one with classes. */
export function monthAfter(report: CanteenMonthlyReport, key: YearMonth, today: Day, isDayOff?: IsDayOff): YearMonth {
  const later = monthsWhere(report, (each) => each > key);
  const begun =
    later.find((each) => hasEntries(report.months[each]!)) ?? later.findLast((each) => each <= monthOfDay(today));
  if (begun) return begun;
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

/** Whoever comes back to the canteen enters today's diners: a month that is closed, or still to come, gives way to this one. */
export function atThisMonth(report: CanteenMonthlyReport, today: Day): CanteenMonthlyReport {
  const { months, current } = report;
  const present = monthOfDay(today);
  const isDone = months[current]!.clos || (current > present && !months[current]!.exemple);
  const isEntered = months[present] && !months[present].clos && !months[present].exemple;
  return isDone && isEntered ? { ...report, current: present } : report;
}

/**
 * With a row for each class day of the school, as the calendar has them by now. What was entered stays, and closed months;
 * so does what the manager took out.
 */
export function onClassDays(report: CanteenMonthlyReport, isDayOff: IsDayOff): CanteenMonthlyReport {
  const months = Object.entries(report.months).map(([key, month]) => {
    const { jours, otes = [], clos, exemple } = month;
    const isGone = ({ date, t }: CanteenDay) => t === null && isClassDay(date) && isDayOff(date);
    const missing = generateSchoolDays(key, isDayOff).filter(
      ({ date }) => !otes.includes(date) && !jours.some((day) => day.date === date),
    );
    if (clos || exemple || !(missing.length > 0 || jours.some(isGone))) return [key, month] as const;
    const followed = missing.reduce<readonly CanteenDay[]>(
      (days, day) => {
        const next = days.findIndex(({ date }) => date > day.date);
        return days.toSpliced(next < 0 ? days.length : next, 0, day);
      },
      jours.filter((day) => !isGone(day)),
    );
    return [key, { ...month, jours: followed }] as const;
  });
  return months.every(([key, month]) => month === report.months[key])
    ? report
    : { ...report, months: Object.fromEntries(months) };
}

/** The days as the manager has changed them. */
export function withDays({ jours: before, otes = [] }: CanteenMonth, jours: readonly CanteenDay[]) {
  const dates = new Set([...otes, ...before.map(({ date }) => date)]);
  for (const { date } of jours) dates.delete(date);
  return { jours, otes: [...dates].filter(isClassDay) };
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

/**
 * The foodstuffs of which a month begins with another quantity than the month shown has left. What the month shown began
 * with itself is none: it was carried past that month before it was entered.
 */
export function ownQuantities(report: CanteenMonthlyReport, key: YearMonth): readonly CanteenFoodstuff[] {
  const { months, current } = report;
  const month = months[key];
  if (!month || month.exemple || isSameStock(month.s2, months[current]!.s2)) return [];
  return otherQuantities(month.s2, carriedFrom(report, current).s2).filter((one) => month.s2[one.key].total !== null);
}

/** What is carried into a line; what was typed beside its quantity stays. */
const carriedInto = (own: CanteenStockLine, was: CanteenStockLine, now: CanteenStockLine): CanteenStockLine => ({
  u: own.u === was.u ? now.u : own.u,
  emb: own.emb === was.emb ? now.emb : own.emb,
  total: now.total,
});

interface Closing {
  readonly isDayOff?: IsDayOff;
  /** The next month gives up the quantities of its own. */
  readonly replaces?: boolean;
}

/** Closes the month shown, whose last stock begins those after it, and opens the next one. One that is closed stays as it is. */
export function closeAndOpenNextMonth(
  report: CanteenMonthlyReport,
  next: YearMonth,
  { isDayOff, replaces }: Closing = {},
): CanteenMonthlyReport {
  const { months, current } = report;
  const opened = openCanteenMonth(report, next, isDayOff);
  if (months[current]!.clos) return opened;
  const { s2: left, cycleStart } = carriedFrom(report, current);
  const before = monthBefore(report, current);
  const supplied = monthsSupplied(opened, current).map((key) => {
    const month = opened.months[key]!;
    const kept = replaces && key === next ? [] : ownQuantities(report, key).map((one) => one.key);
    const s2 = stockOf((each) => {
      const own = month.s2[each];
      return kept.includes(each) ? own : carriedInto(own, own.total === null ? emptyStockLine : own, left[each]);
    });
    const isPast = !month.recu || (before && month.recu === frenchMonthName(before));
    return [key, { ...month, s2, cycleStart, recu: isPast ? frenchMonthName(current) : month.recu }] as const;
  });
  const closed = { ...months[current]!, clos: true };
  return { ...opened, months: { ...opened.months, ...Object.fromEntries(supplied), [current]: closed } };
}

/** What was corrected in a closed month goes on into those that it supplies, but for quantities that were counted there. */
export function withCorrectionsCarried(
  before: CanteenMonthlyReport,
  after: CanteenMonthlyReport,
): CanteenMonthlyReport {
  let report = after;
  for (const key of Object.keys(after.months).toSorted()) {
    const [was, now] = [before.months[key], report.months[key]!];
    if (!was?.clos || !now.clos || was === now) continue;
    const [carried, corrected] = [carriedFrom(before, key), carriedFrom(report, key)];
    for (const nextKey of monthsSupplied(before, key)) {
      const next = report.months[nextKey];
      if (!next) continue;
      const s2 = stockOf((each) => {
        const [own, given] = [next.s2[each], carried.s2[each]];
        return (own.total ?? 0) === (given.total ?? 0) ? carriedInto(own, given, corrected.s2[each]) : own;
      });
      const cycleStart = next.cycleStart === carried.cycleStart ? corrected.cycleStart : next.cycleStart;
      report = { ...report, months: { ...report.months, [nextKey]: { ...next, s2, cycleStart } } };
    }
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

/** The same with a removed day back in its place. Where its date was listed again since, that row takes its diners. */
export function withDayBack(days: readonly CanteenDay[], place: number, day: CanteenDay): readonly CanteenDay[] {
  const listed = days.findIndex(({ date }) => date !== '' && date === day.date);
  if (listed < 0) return days.toSpliced(place, 0, day);
  return days.with(listed, { ...day, t: days[listed]!.t ?? day.t });
}

/** What speaks against closing a month now. */
export const closingDoubts = (month: CanteenMonth, key: YearMonth, today: Day): readonly string[] => [
  ...(monthOfDay(today) <= key && !isImpossibleDay(today)
    ? [`${capitalizeFirst(frenchMonthName(key))} n'est pas encore terminé.`]
    : []),
  ...slipsIn(month, key),
];

/** What can't be right among the days of a month, or is a slip at least. */
export function slipsIn(month: CanteenMonth, key: YearMonth): readonly string[] {
  const open = month.jours.filter(({ t }) => t !== null);
  const dates = open.map(({ date }) => date);
  const usual = open.map(({ t }) => t!).toSorted((one, other) => one - other)[Math.floor(open.length / 2)] ?? 0;
  return [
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
    ...(open.some(({ t }) => t! > 0) && !hasStock(month) ? ['Aucun stock noté dans « Stocks ».'] : []),
  ];
}
