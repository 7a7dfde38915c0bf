/*
 * Takes a canteen report through its life: the figures of a month, closing it, handing stock and
 * dish cycle on to later months, correcting it afterwards and reading it back from JSON. Several
 * tests derive their months from the example November. The functions under test return new reports
 * instead of changing the one given, so a single report can be the start of several branches
 * within a test. With the default parameters a meal takes 0.15 kg of rice and brings in 10 FCFA,
 * 40 percent of 25, from which many expected numbers follow.
 */
import { expect, test } from 'vitest';
import { computeCanteenMonth, shortageRows } from './canteenMonth';
import {
  defaultParameters,
  emptyCanteenMonth,
  emptyStockLine,
  type CanteenDay,
  type CanteenMonth,
  type CanteenMonthlyReport,
  type CanteenStockLine,
} from './canteenReport';
import { exampleCanteenReport, exampleMonth } from './exampleReport';
import { formatCanteenNumber, formatUnitWeight } from './figures';
import {
  closeAndOpenNextMonth,
  closingDoubts,
  dayToAdd,
  generateSchoolDays,
  monthAfter,
  onClassDays,
  monthBefore,
  newCanteenReport,
  openCanteenMonth,
  ownQuantities,
  withCorrectionsCarried,
  withDateOf,
  withDayBack,
  withDays,
  withParameters,
  withoutExample,
  type IsDayOff,
} from './months';
import { buildCanteenReportExport } from './reportExport';
import { canteenReportFromJson, canteenReportToJson } from './storedReport';

const example = exampleCanteenReport();
const november = example.months[exampleMonth]!;
/**
 * A closed day stays closed, since `t && diners` hands null on: the twelve canteen days remain
 * twelve, whatever number of diners is asked for.
 */
const served = (diners: number): CanteenMonth => ({
  ...november,
  jours: november.jours.map(({ date, t }) => ({ date, t: t && diners })),
});
const compute = (month: CanteenMonth, parameters = defaultParameters) =>
  computeCanteenMonth(parameters, month, exampleMonth);
/**
 * Closes the month that `current` names, so a test must set that first. The month to open is left
 * to `monthAfter`, whose choice is thereby tested too.
 */
const closeMonth = (report: CanteenMonthlyReport, isDayOff?: IsDayOff, today = '') =>
  closeAndOpenNextMonth(report, monthAfter(report, report.current, today, isDayOff), { isDayOff });

test('a month gives meals, money, dishes and stocks', () => {
  // November 2026 has 17 class days, five of them Mondays, which leaves 12 days with 190 diners:
  // 2280 meals at 10 FCFA make 22800. Two days of beans and one of fish fill the twelve days
  // exactly four times, so the next month starts at position 0. Fish is 4 × 190 × 0.02 = 15.2 kg,
  // or 121.6 boxes of 0.125 kg.
  const result = compute(november);
  expect(result).toMatchObject({
    meals: 2280,
    schoolDays: 17,
    canteenDays: 12,
    funds: 22800,
    stockDate: '31/10/26',
    fishDays: 4,
    fishKg: 15.2,
    fishBoxes: 121.6,
    beanDays: 8,
    beanKg: 30.4,
    fishRunOutDate: undefined,
    nextCyclePosition: 0,
  });
  // `dayResults` runs parallel to `jours`, which is why the index of a day finds its dish. The
  // closed Mondays don't move the cycle on, so fish falls on the Fridays.
  const fish = november.jours.filter((_, index) => result.dayResults[index]!.dish === 'poisson');
  expect(fish.map(({ date }) => date.slice(8))).toEqual(['06', '13', '20', '27']);
  const rows = (list: typeof result.endStock) => list.map((row) => [row.foodstuff.key, row.kg, row.packages]);
  // Rice: 2280 × 0.15 = 342 kg, which is 6.84 sacks of 50 kg. TSP and salt have no quantity and
  // therefore no row.
  expect(rows(result.consumption)).toEqual([
    ['riz', 342, 6.84],
    ['huile', 22.8, 0.91],
    ['poisson', 15.2, 2.43],
    ['pc', 30.4, 0.61],
  ]);
  expect(rows(result.endStock)).toEqual([
    ['riz', 513, 10.26],
    ['huile', 34.2, 1.37],
    ['poisson', 7.8, 1.25],
    ['pc', 56.6, 1.13],
  ]);
});

test('too little fish gives beans; too little of anything else is carried over as missing', () => {
  // Each fish day now needs 380 × 0.02 = 7.6 kg. Three of them take 22.8 of the 23 kg, and the 0.2
  // kg left can't feed the fourth, on the 27th, which turns to beans.
  const result = compute(served(380));
  expect(result).toMatchObject({ fishRunOutDate: '2026-11-27', fishDays: 3, beanDays: 9 });
  expect(result.dayResults.filter(({ fishReplaced }) => fishReplaced)).toHaveLength(1);

  const report = { ...example, months: { [exampleMonth]: served(500) } };
  // 6000 meals need 900 kg of rice where 855 are in stock, and 60 kg of oil where there are 57.
  // Fish lasts two days at 10 kg, so beans are served on ten days and need 100 kg of the 87. Fish
  // itself is not short, because its missing days were replaced.
  const missing = shortageRows(compute(served(500)));
  expect(missing.map(({ foodstuff, kg }) => [foodstuff.key, kg])).toEqual([
    ['riz', -45],
    ['huile', -3],
    ['pc', -13],
  ]);
  const closed = closeMonth(report);
  expect(closed.current).toBe('2026-12');
  expect(closed.months[exampleMonth]!.clos).toBe(true);
  expect(closed.months['2026-12']).toMatchObject({ recu: 'novembre', cycleStart: 0, clos: false });
  expect(closed.months['2026-12']!.s2.riz).toEqual({ u: 50, emb: 'Sac', total: -45 });
  // A foodstuff without a row in the last stock is handed on as an empty line, not as a zero.
  expect(closed.months['2026-12']!.s2.sel).toEqual(emptyStockLine);
  // going back and on again closes nothing and takes nothing away
  const again = closeMonth({ ...closed, current: exampleMonth });
  // December already holds carried stock and so counts as begun, which makes `monthAfter` choose
  // it again. November is closed, so the call does no more than show December.
  expect(again).toEqual(closed);
  expect(closeMonth(closed).current).toBe('2027-01');
  // the next month was only looked at
  const { months } = closeMonth({ ...openCanteenMonth(report, '2026-12'), current: exampleMonth });
  // December was opened while November was still open and so began without stock. Closing fills it
  // in just as if it had not existed.
  expect(months).toEqual(closed.months);
});

// Each row gives the cycle, the position it starts from, the dishes of four days and the position
// for the next month. Position 4 in a cycle of three counts as 1, hence H, P, H, H, and 4 + 4 = 8
// leaves 2. Position -1 counts as 2, the fish day. A cycle without any days gives beans
// throughout.
test.each([
  ['no cycle', { cycH: 0, cycP: 0 }, 0, 'HHHH', 0],
  ['whole days only', { cycH: 2.9, cycP: 1 }, 0, 'HHPH', 1],
  ['a negative count', { cycH: -1, cycP: 1 }, 0, 'PPPP', 0],
  ['begun beyond its length', {}, 4, 'HPHH', 2],
  ['begun before its start', {}, -1, 'PHHP', 0],
])('the dish cycle: %s', (_, cycle, cycleStart, dishes, next) => {
  // entered in any order, served by date
  const jours = ['2026-11-05', '2026-11-02', '2026-11-06', '2026-11-03'].map((date) => ({ date, t: 1 }));
  const result = compute({ ...november, jours, cycleStart }, { ...defaultParameters, ...cycle });
  // Puts the results, which stand in the order of entry, into that of the dates: the 2nd was
  // entered at index 1, the 3rd at 3, the 5th at 0 and the 6th at 2.
  const byDate = [1, 3, 0, 2].map((index) => result.dayResults[index]!.dish[0]!.toUpperCase());
  expect(byDate.join('')).toBe(dishes);
  expect(result.nextCyclePosition).toBe(next);
});

test('a day without a date counts its meals and its money, and is not listed', () => {
  const jours = [
    { date: '', t: 10 },
    { date: '2026-11-05', t: 20 },
    { date: '2026-11-03', t: null },
  ];
  const month = { ...november, jours };
  // The undated row adds its 10 diners to meals and funds, 30 and 300, but neither to the class
  // days nor to the canteen days.
  expect(compute(month)).toMatchObject({ meals: 30, funds: 300, schoolDays: 2, canteenDays: 1 });
  const { days } = buildCanteenReportExport({ ...example, months: { [exampleMonth]: month } });
  expect(days.map((day) => [day.schoolDate, day.canteenDate, day.dish, day.rationnaires, day.contribution])).toEqual([
    ['03/11', 'x', '', undefined, undefined],
    ['05/11', '05/11', 'Haricot', 20, 200],
  ]);
});

test('what a month ended with goes on into the next one, whatever was entered there before', () => {
  // Without the mark of the example the month counts as the manager's own, and `monthBefore` can
  // find it.
  const march = { ...november, exemple: undefined } as unknown as CanteenMonth;
  const isDayOff = (day: string) => day >= '2026-12-18';
  const report = { ...example, months: { [exampleMonth]: march } };
  const begun = openCanteenMonth(report, '2026-12', isDayOff);
  expect(begun.months['2026-12']!.jours.at(-1)!.date).toBe('2026-12-17');
  const diners = [{ date: '2026-12-01', t: 180 }];
  const months = { ...begun.months, '2026-12': { ...begun.months['2026-12']!, jours: diners } };
  // December was begun before November was closed, so its stock is still empty here. Closing
  // brings in the 513 kg of rice and leaves the diners already typed.
  const closed = closeMonth({ ...begun, months, current: exampleMonth });
  expect(closed.months['2026-12']).toMatchObject({ jours: diners, recu: 'novembre', s2: { riz: { total: 513 } } });

  // corrected afterwards: one day less
  const fewer = { ...closed.months[exampleMonth]!, jours: november.jours.toSpliced(1, 1) };
  const corrected = withCorrectionsCarried(closed, { ...closed, months: { ...closed.months, [exampleMonth]: fewer } });
  expect(corrected.months['2026-12']!.s2.riz.total).toBe(541.5);
  // a quantity that was counted anew stays, and that one alone
  const own = { ...closed.months['2026-12']!, s2: { ...closed.months['2026-12']!.s2, riz: emptyStockLine } };
  const counted = { ...closed, months: { ...closed.months, '2026-12': own } };
  const later = withCorrectionsCarried(counted, { ...counted, months: { ...counted.months, [exampleMonth]: fewer } });
  expect(later.months['2026-12']!.s2).toMatchObject({ riz: { total: null }, huile: { total: 36.1 } });
  // where only the dish cycle was set by hand, the stock still follows
  const turned = {
    ...closed,
    months: { ...closed.months, '2026-12': { ...closed.months['2026-12']!, cycleStart: 1 } },
  };
  // Stock and cycle are compared separately with what was carried: position 1 differs from the
  // carried 0 and stays, while the rice still matches and is corrected.
  const followed = withCorrectionsCarried(turned, { ...turned, months: { ...turned.months, [exampleMonth]: fewer } });
  expect(followed.months['2026-12']).toMatchObject({ cycleStart: 1, s2: { riz: { total: 541.5 } } });
});

test('a closed month keeps the prices and rations of its report, until it is corrected itself', () => {
  const { exemple: _, ...own } = november;
  const closed = closeMonth({ ...example, months: { [exampleMonth]: own } });
  const change = (report: typeof closed, changes: Parameters<typeof withParameters>[1]) =>
    withCorrectionsCarried(report, withParameters(report, changes));
  // The first change stores the old parameters in the closed month as `p`. The second must not
  // overwrite them with the price of 50 that applies by then, which is why two changes are made in
  // a row.
  const raised = change(change(closed, { prix: 50 }), { riz: 0.1 });
  const reportOf = (report: typeof closed, current: string) => buildCanteenReportExport({ ...report, current });
  expect(reportOf(raised, exampleMonth)).toEqual(reportOf(closed, exampleMonth));
  expect(raised.months['2026-12']).toEqual(closed.months['2026-12']);
  expect(reportOf(raised, '2026-12').parameters).toMatchObject({ prix: 50, riz: 0.1 });
  expect(canteenReportFromJson(JSON.parse(JSON.stringify(canteenReportToJson(raised))))).toEqual(raised);

  // With the closed month shown, a change goes into its own `p` and leaves the parameters of the
  // open months alone. December's rice still equals what was carried, so it follows: 855 - 456 =
  // 399.
  const corrected = change({ ...raised, current: exampleMonth }, { riz: 0.2 });
  expect(corrected.parameters).toEqual(raised.parameters);
  expect(reportOf(corrected, exampleMonth)).toMatchObject({ fundsTotal: 22800, parameters: { prix: 25, riz: 0.2 } });
  expect(corrected.months['2026-12']!.s2.riz.total).toBe(855 - 2280 * 0.2);
});

test('months begin with their class days', () => {
  const days = generateSchoolDays('2026-09').map(({ date }) => Number(date.slice(8)));
  // Wednesdays and weekends are missing: the month starts on a Tuesday, and the 2nd is left out.
  expect(days).toEqual([1, 3, 4, 7, 8, 10, 11, 14, 15, 17, 18, 21, 22, 24, 25, 28, 29]);
  expect(generateSchoolDays('2028-02').at(-1)).toEqual({ date: '2028-02-29', t: null });
  // Opening May from March creates no April in between.
  const report = openCanteenMonth(newCanteenReport('2027-03-15'), '2027-05');
  expect([Object.keys(report.months), report.current]).toEqual([['2027-03', '2027-05'], '2027-05']);
  // the example makes way for the real month
  const real = openCanteenMonth(example, exampleMonth).months[exampleMonth]!;
  expect([real.exemple, real.jours.some(({ t }) => t !== null)]).toEqual([undefined, false]);
});

test('a stock goes on over months in which the canteen was closed', () => {
  const isDayOff = (day: string) => day >= '2027-07-30' && day <= '2027-09-12';
  const rice = { ...november.s3, riz: { u: 50, emb: 'Sac', total: 400 } };
  const july = { ...newCanteenReport('2027-07-01', isDayOff) };
  const fed = { ...july, months: { '2027-07': { ...july.months['2027-07']!, s3: rice } } };
  // Nothing was served, so the whole delivery of 400 kg is left over and goes past August into
  // September.
  const closed = closeMonth(fed, isDayOff);
  expect(closed.current).toBe('2027-09'); // August has no class days
  expect(closed.months['2027-09']!.s2.riz.total).toBe(400);

  // September was begun first, and July is only closed then
  const begun = openCanteenMonth(fed, '2027-09', isDayOff);
  // A month hands its stock on when it is opened only if the one before is closed. July is found
  // as the source, but its stock arrives with its closing.
  expect([begun.months['2027-09']!.s2.riz.total, monthBefore(begun, '2027-09')]).toEqual([null, '2027-07']);
  const late = closeMonth({ ...begun, current: '2027-07' }, isDayOff);
  expect(late.months['2027-09']!.s2.riz.total).toBe(400);
  // June was, and July had no canteen: it is neither begun nor waited for
  const june = { ...begun, months: { '2027-06': begun.months['2027-07']!, '2027-09': begun.months['2027-09']! } };
  // September has no entries yet, but it lies no later than the month of the date given, and so it
  // is preferred to creating July.
  const autumn = closeMonth({ ...june, current: '2027-06' }, isDayOff, '2027-09-14');
  expect([autumn.current, autumn.months['2027-09']!.s2.riz.total]).toEqual(['2027-09', 400]);
  // Without September, the next month with classes is July. It stays open and empty, yet September
  // gets the 400 kg: `monthBefore` looks through a month that served and received nothing and
  // holds the same stock as it was given.
  const inTime = closeMonth({ ...june, months: { '2027-06': june.months['2027-06'] }, current: '2027-06' }, isDayOff);
  expect([inTime.current, openCanteenMonth(inTime, '2027-09').months['2027-09']!.s2.riz.total]).toEqual([
    '2027-07',
    400,
  ]);

  // nobody had opened October, nor November
  const months = { ...late.months, '2027-09': { ...late.months['2027-09']!, clos: true } };
  // October and November don't exist in the report, so the search goes straight back to September,
  // and through it to July, whose 400 kg were merely handed on.
  const december = openCanteenMonth({ ...late, months }, '2027-12', isDayOff);
  expect(december.months['2027-12']!.s2.riz.total).toBe(400);
});

test('a month that is typed late still goes on into the next one, whose own stock is not given up by itself', () => {
  // Each such month serves 1000 meals on one day, so it uses 150 kg of rice and 10 kg of oil. No
  // oil is ever noted, which takes its total below zero.
  const month = (key: string, riz: Partial<CanteenStockLine> = {}): CanteenMonth => ({
    ...emptyCanteenMonth,
    jours: [{ date: `${key}-05`, t: 1000 }], // 150 kg of rice
    s2: { ...emptyCanteenMonth.s2, riz: { ...emptyStockLine, ...riz } },
  });
  const withMonth = (report: CanteenMonthlyReport, key: string, changes: Partial<CanteenMonth>) => ({
    ...report,
    months: { ...report.months, [key]: { ...report.months[key]!, ...changes } },
  });
  const novemberRice = ({ months }: CanteenMonthlyReport) => months['2026-11']!.s2.riz;

  // November was begun before September was closed, and October after that
  const months = { '2026-09': month('2026-09', { total: 1850 }), '2026-11': month('2026-11') };
  // October is absent and November has diners, so November is supplied directly: 1850 - 150 =
  // 1700.
  const september = closeMonth({ ...example, months, current: '2026-09' });
  expect(novemberRice(september).total).toBe(1700);
  const { jours } = month('2026-10');
  const october = withMonth(openCanteenMonth(september, '2026-10'), '2026-10', { jours });
  // November holds the same 1700 kg that October began with. That was carried past October and is
  // no count of its own, so closing October may replace it.
  expect(ownQuantities(october, '2026-11')).toEqual([]);
  // The delivery month said « septembre », the name that the earlier closing had put there, and so
  // it moves on to « octobre ». A text of the manager's own would stay.
  expect(closeMonth(october).months['2026-11']).toMatchObject({ recu: 'octobre', s2: { riz: { total: 1550 } } });

  const weighed = withMonth(october, '2026-11', month('2026-11', { u: 25 }));
  // A package weight typed without a total survives, while the missing total is filled in.
  expect(novemberRice(closeMonth(weighed))).toEqual({ u: 25, emb: '', total: 1550 });
  const counted = withMonth(october, '2026-11', month('2026-11', { total: 1600 }));
  expect(ownQuantities(counted, '2026-11')).toMatchObject([{ key: 'riz' }]);
  // Ownership is decided for each foodstuff: the counted rice stays at 1600, while the oil, which
  // has no total in November, takes the shortage of two months.
  expect(closeMonth(counted).months['2026-11']!.s2).toMatchObject({ riz: { total: 1600 }, huile: { total: -20 } });
  // `replaces` gives up the counted 1600 in favour of what October has left, 1700 - 150.
  expect(novemberRice(closeAndOpenNextMonth(counted, '2026-11', { replaces: true })).total).toBe(1550);
});

test('a date stands once in a month, whatever is added or corrected', () => {
  const february = newCanteenReport('2027-02-02').months['2027-02']!.jours; // without holidays
  const wednesday = dayToAdd(february, '2027-02')!;
  // All class days are listed, so the free weekdays are Wednesdays. With no diners noted, the
  // first one is proposed.
  expect(wednesday).toBe('2027-02-03');
  const isDayOff = (day: string) => day > '2027-02-12';
  const noted = february.map((day) => ({ ...day, t: day.date < '2027-02-16' ? 149 : null }));
  // The last day with diners is the 15th. The Wednesdays after it follow a day off and are
  // dropped, which leaves the 3rd and the 10th, and the later of these is taken.
  expect(dayToAdd(noted, '2027-02', isDayOff)).toBe('2027-02-10'); // the later ones lie in holidays
  const added = { date: wednesday, t: 149 };
  const at = (days: readonly CanteenDay[], date: string) => days.filter((day) => day.date === date).map(({ t }) => t);
  // typed on the new row, then put on its real date
  const moved = withDateOf([...february, added], added, '2027-02-04');
  // The row of the 4th takes the 149 diners. The added row vanishes because its Wednesday is no
  // class day, so the number of rows is that of the start.
  expect([moved.length, at(moved, '2027-02-04')]).toEqual([february.length, [149]]);
  // what is there is never replaced
  const both = [...moved, added];
  // Both rows have diners, so the very same array comes back, and `toBe` checks that identity.
  expect(withDateOf(both, added, '2027-02-04')).toBe(both);
  expect(at(withDateOf(both, added, '2027-02-10'), '2027-02-10')).toEqual([149]);
  // a class day keeps its row
  const wrong = moved.find(({ date }) => date === '2027-02-04')!;
  const right = withDateOf(moved, wrong, '2027-02-05');
  expect([at(right, '2027-02-04'), at(right, '2027-02-05')]).toEqual([[null], [149]]);
  // « Annuler » once the day was listed again
  const [first, ...others] = noted;
  expect(withDayBack(others, 0, first!)).toEqual(noted);
  // An empty row takes the 149 diners of the day put back, while 150 typed since then win over
  // them. The row stays at the end, where it was listed again.
  for (const t of [null, 150])
    expect(withDayBack([...others, { ...first!, t }], 0, first!)).toEqual([...others, { ...first!, t: t ?? 149 }]);
});

test('an open month has a row for each class day of the school, whenever the calendar changes, but for what was eaten or taken out', () => {
  const holidays = (day: string) => day === '2027-04-22' || day === '2027-04-23';
  const begun = newCanteenReport('2027-04-05');
  const eaten = begun.months['2027-04']!.jours.map((day) => (day.date === '2027-04-23' ? { ...day, t: 150 } : day));
  const month = { ...begun.months['2027-04']!, jours: eaten };
  const report = (april: CanteenMonth) => ({ ...begun, months: { '2027-04': april } });
  const late = ({ months }: typeof begun) =>
    months['2027-04']!.jours.map(({ date }) => date.slice(8)).filter((day) => day >= '19' && day <= '26');
  const all = ['19', '20', '22', '23', '26'];
  // The 22nd and 23rd become days off, but diners were noted on the 23rd, so that row stays. The
  // closed copy of the month keeps both.
  const closed = onClassDays(report(month), holidays);
  expect([late(closed), late(onClassDays(report({ ...month, clos: true }), holidays))]).toEqual([
    ['19', '20', '23', '26'],
    all,
  ]);
  expect(late(onClassDays(closed, () => false))).toEqual(all);
  // When no month changes, the report itself is returned, not a copy.
  expect(onClassDays(begun, () => false)).toBe(begun);
  // `withDays` notes the missing 20th in `otes`. That sets it apart from the 22nd, which the
  // calendar takes out and may bring back.
  const without = {
    ...month,
    ...withDays(
      month,
      eaten.filter(({ date }) => date !== '2027-04-20'),
    ),
  };
  expect(late(onClassDays(onClassDays(report(without), holidays), () => false))).toEqual(['19', '22', '23', '26']);
});

test('what can’t be right is named before a month is closed', () => {
  // The middle value of the six days is 149, so anything above 4 × 149 = 596 is doubtful, and 1490
  // is.
  const jours = ['02', '04', '05', '04'].map((day) => ({ date: `2027-02-${day}`, t: 149 }));
  const month = {
    ...emptyCanteenMonth,
    jours: [...jours, { date: '2027-03-01', t: 149 }, { date: '2027-02-08', t: 1490 }],
  };
  expect(closingDoubts(month, '2027-02', '2027-02-08')).toEqual([
    "Février n'est pas encore terminé.",
    'Le 04/02 est inscrit deux fois.',
    "Le 01/03 n'est pas un jour de février.",
    '1\u00a0490 rationnaires le 08/02, bien plus que les autres jours.',
    'Aucun stock noté dans « Stocks ».',
  ]);
  // A total of 0 is a noted stock, unlike null, and so the last doubt disappears. The first three
  // days have neither the repeated date nor the one in March.
  const s3 = { ...month.s3, riz: { ...month.s3.riz, total: 0 } };
  expect(closingDoubts({ ...month, s3, jours: jours.slice(0, 3) }, '2027-02', '2027-03-01')).toEqual([]);
});

test('what was kept is read back, as far as it is not damaged', () => {
  const json = JSON.stringify(canteenReportToJson(example));
  expect(json).toContain('"jours":[{"date":"2026-11-02","t":null},{"date":"2026-11-03","t":190}');
  expect(canteenReportFromJson(JSON.parse(json))).toEqual(example);
  // The example was the only month, so taking it out leaves none, and the month of the given day
  // is opened in its place.
  expect(withoutExample(example, '2026-12-03')).toEqual(newCanteenReport('2026-12-03'));

  const read = canteenReportFromJson({
    mois: {
      '2026-1': {},
      '2026-10': 'x',
      '2026-11': { jours: [{ date: '2026-11-03', t: 13 }, { date: '2026-11-05', t: 0 }, 7], s3: { riz: [], mil: {} } },
    },
    courant: '2026-12',
    h: { ecole: 'EPP 1', source: 'PAM' },
    p: { prix: 30.5, taux: 'abc', riz: 0 },
  })!;
  // A key that is no proper month is dropped, whereas a month whose content is unusable stays as
  // an empty one.
  expect(Object.keys(read.months)).toEqual(['2026-10', '2026-11']);
  expect(read.current).toBe('2026-11');
  expect(read.months['2026-10']).toEqual(emptyCanteenMonth);
  // Zero diners are read as a closed day, and an entry that is no record keeps its row without a
  // date. The damaged rice line and the unknown foodstuff leave the stock empty.
  expect(read.months['2026-11']).toEqual({
    ...emptyCanteenMonth,
    jours: [
      { date: '2026-11-03', t: 13 },
      { date: '2026-11-05', t: null },
      { date: '', t: null },
    ],
  });
  expect(read.header).toMatchObject({ ecole: 'EPP 1', source: 'GVT' });
  // Each parameter is judged by itself: the text falls back to its default, while 0 is a valid
  // ration and is kept.
  expect(read.parameters).toEqual({ ...defaultParameters, prix: 30.5, riz: 0 });
  // A report needs at least one month that can be read, since `current` has to name one.
  for (const unusable of [undefined, [], {}, { mois: { novembre: {} } }])
    expect(canteenReportFromJson(unusable)).toBeUndefined();
});

test('numbers are written as on paper', () => {
  const written = [22800, 1234.5, 0.2, 3, -12.5, -0.001, NaN, null].map(formatCanteenNumber);
  // -0.001 rounds to zero and loses its minus sign. Thousands are set apart by a no-break space.
  expect(written).toEqual(['22\u00a0800', '1\u00a0234,5', '0,2', '3', '-12,5', '0', '', '']);
  // Three decimals keep 0,125 whole, and trailing zeros are cut. A weight of 0 is written as
  // nothing, like a missing one.
  expect([0.125, 6.25, 50, 0].map(formatUnitWeight), 'a box of fish').toEqual(['0,125', '6,25', '50', '']);
});
