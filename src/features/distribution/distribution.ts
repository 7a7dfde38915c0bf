import { dequal } from 'dequal';
import type { Day } from '../../core/clock';
import { addDays, formatShortDate, twoDigits } from '../../core/days';
import { schoolMonths as monthsOfCompositions } from '../../core/evaluations';
import { counted } from '../../core/numbers';
import { yearOfPlannedMonth, type SchoolYear } from '../../core/schoolYears';
import { mapIn, mapsIn, numberIn, textOf, type JsonMap } from '../../data/json';
import type { DayRange } from '../../ui/dates/pickers';
import { classWeekAfter, classWeeksOfMonth, type SchoolYearCalendar } from '../calendar';
import { weekNumberOf, type LevelProgramme } from '../programme';
import { weekContentsByDiscipline } from './programmeTexts';

export const schoolMonths = ['Septembre', ...monthsOfCompositions] as const;
export type SchoolMonth = (typeof schoolMonths)[number];
/** 9 is September. */
const numberOf = (month: SchoolMonth): number => ((schoolMonths.indexOf(month) + 8) % 12) + 1;
/** In July and August the year to come is prepared. */
export const schoolMonthOf = (month: number): SchoolMonth =>
  schoolMonths.find((name) => numberOf(name) === month) ?? 'Septembre';

export const yearOfMonth = (month: SchoolMonth, ofClass: string, today: Day): SchoolYear =>
  yearOfPlannedMonth(numberOf(month), ofClass, today);

/** As many columns as a document has room for. */
export const mostColumns = 5;

export interface WeekColumn {
  /** Of the programme. */
  readonly week: number;
  readonly dates?: DayRange | undefined;
  /** What is printed, by the key of the section; the teacher may have changed it. */
  readonly texts: Readonly<Record<string, string>>;
}
/** The programme of a month, a column for each of its weeks. */
export interface Distribution {
  readonly month: SchoolMonth;
  readonly weekCount: number;
  /** Always five: the first `weekCount` are shown and printed. */
  readonly columns: readonly WeekColumn[];
  /** How the weeks were taken from the school calendar. */
  readonly notice?: string | undefined;
}
/** What a distribution is made from. */
export interface Sources {
  readonly programme: LevelProgramme;
  readonly year: SchoolYearCalendar | undefined;
  /** The programme's week that the last distribution of the level ended with; 0 without one. */
  readonly lastWeek: number;
}

export const usedColumns = ({ columns, weekCount }: Distribution): readonly WeekColumn[] => columns.slice(0, weekCount);

/** The last week that the programme names, with or without content. */
export function highestWeek({ entries, missingWeeks }: LevelProgramme): number {
  return Math.max(...entries.map(({ semaine }) => weekNumberOf(semaine)), ...missingWeeks.map(weekNumberOf), 0) || 30;
}

/** The class weeks of the month; where the calendar has none, the weeks that follow the last distribution. */
export function distributionOf(month: SchoolMonth, sources: Sources, weekCount = 4): Distribution {
  const { programme, year, lastWeek } = sources;
  const highest = highestWeek(programme);
  const column = (week: number, used: boolean, dates?: DayRange): WeekColumn => {
    const shown = Math.min(highest, week);
    return { week: shown, dates, texts: used ? weekContentsByDiscipline(programme, shown) : {} };
  };
  const weeks = year ? classWeeksOfMonth(year, numberOf(month)) : [];
  const columns: WeekColumn[] = [];
  if (!year || weeks.length === 0) {
    const first = Math.max(1, Math.min(lastWeek + 1, highest - weekCount + 1));
    for (let index = 0; index < mostColumns; index++) columns.push(column(first + index, index < weekCount));
    return { month, weekCount, columns };
  }
  for (let index = 0; index < mostColumns; index++) {
    // a column that is added later goes on after the holidays
    const week = weeks[index] ?? classWeekAfter(year, columns.at(-1)?.dates?.last ?? '');
    const dates = week && { first: week.firstClassDay, last: week.lastClassDay };
    columns.push(
      index < weeks.length ? column(weeks[index]!.number, true, dates) : column(columns.at(-1)!.week + 1, false, dates),
    );
  }
  return {
    month,
    weekCount: Math.min(mostColumns, weeks.length),
    columns,
    notice: noticeOf(month, year, weeks.length),
  };
}

function noticeOf(month: SchoolMonth, year: SchoolYearCalendar, weeks: number): string {
  const [first, rentreeMonth] = year.rentree.split('-').map(Number) as [number, number];
  const civilYear = numberOf(month) < rentreeMonth ? first + 1 : first;
  const name = `${civilYear}-${twoDigits(numberOf(month))}`;
  const holidays = year.conges
    .filter(({ debut, fin }) => debut.slice(0, 7) <= name && name <= fin.slice(0, 7))
    .map(({ nom, debut, fin }) => `${nom} (du ${formatShortDate(debut)} au ${formatShortDate(fin)})`);
  const shown = Math.min(mostColumns, weeks);
  return [
    `${counted(shown, 'semaine')} de classe en ${month.toLowerCase()} d'après le calendrier scolaire`,
    ...(holidays.length > 0 ? [`congés pris en compte : ${holidays.join(', ')}`] : []),
    ...(weeks > mostColumns ? ['seules les 5 premières semaines tiennent dans le document'] : []),
  ].join(' ; ').concat('.'); // prettier-ignore
}

const changed = (distribution: Distribution, index: number, changes: Partial<WeekColumn>): Distribution => ({
  ...distribution,
  columns: distribution.columns.map((column, at) => (at === index ? { ...column, ...changes } : column)),
});

export const withText = (distribution: Distribution, index: number, section: string, text: string): Distribution =>
  changed(distribution, index, { texts: { ...distribution.columns[index]!.texts, [section]: text } });

/** Another week of the programme brings its texts. */
export const withWeek = (distribution: Distribution, index: number, week: number, programme: LevelProgramme) =>
  changed(distribution, index, { week, texts: weekContentsByDiscipline(programme, week) });

const later = ({ first, last }: DayRange, weeks: number): DayRange => ({
  first: addDays(first, 7 * weeks),
  last: addDays(last, 7 * weeks),
});

/**
 * Each column that comes to the others goes on from the one before it. Where it was only hidden, and its week still
 * follows, it comes back as the teacher left it.
 */
export function withWeekCount(distribution: Distribution, weekCount: number, programme: LevelProgramme): Distribution {
  let next = { ...distribution, weekCount };
  for (let index = distribution.weekCount; index < weekCount; index++) {
    const before = next.columns[index - 1]!;
    const hidden = next.columns[index]!;
    const week = Math.min(highestWeek(programme), before.week + 1);
    const isBack = hidden.week === week && Object.keys(hidden.texts).length > 0;
    const dates = before.dates && later(before.dates, 1);
    // the calendar's own dates pass over the holidays
    const keepsDates = before.dates && hidden.dates && hidden.dates.first > before.dates.last;
    next = changed(isBack ? next : withWeek(next, index, week, programme), index, {
      dates: keepsDates ? hidden.dates : dates,
    });
  }
  return next;
}

/** What the teacher has written in a column. */
function ownTexts({ week, texts }: WeekColumn, programme: LevelProgramme): WeekColumn['texts'] {
  const proposed = weekContentsByDiscipline(programme, week);
  return Object.fromEntries(Object.entries(texts).filter(([section, text]) => text !== (proposed[section] ?? '')));
}
export const hasOwnTexts = (column: WeekColumn, programme: LevelProgramme): boolean =>
  Object.keys(ownTexts(column, programme)).length > 0;

/** A newer programme has come: what the teacher has not written follows it. */
export const withProgramme = (
  distribution: Distribution,
  before: LevelProgramme,
  now: LevelProgramme,
): Distribution => ({
  ...distribution,
  columns: distribution.columns.map((column) =>
    Object.keys(column.texts).length === 0
      ? column
      : { ...column, texts: { ...weekContentsByDiscipline(now, column.week), ...ownTexts(column, before) } },
  ),
});

/**
 * What the teacher has changed in a month, as it is kept while no document has it: the rest is proposed anew, for the
 * programme or the calendar may be another one by then.
 */
export function begunDistribution(
  { month, weekCount, columns }: Distribution,
  proposal: Distribution,
  programme: LevelProgramme,
): JsonMap {
  return {
    mois: month,
    ...(weekCount !== proposal.weekCount && { nombre: weekCount }),
    colonnes: columns.map((column, at) => {
      const { week, dates } = column;
      return {
        semaine: week,
        ...(week !== proposal.columns[at]!.week && { choisie: true }),
        ...(!dequal(dates, proposal.columns[at]!.dates) && { dates: dates ?? null }),
        textes: ownTexts(column, programme),
      };
    }),
  };
}

/** The month with what was begun in it; nothing where that can't be read. */
export function resumedDistribution(
  begun: JsonMap | undefined,
  propose: (month: SchoolMonth) => Distribution,
  programme: LevelProgramme,
): Distribution | undefined {
  const month = schoolMonths.find((name) => name === begun?.['mois']);
  const columns = mapsIn(begun?.['colonnes']);
  if (!month || columns.length !== mostColumns) return undefined;
  const proposal = propose(month);
  let next = withWeekCount(proposal, numberIn(begun?.['nombre']) ?? proposal.weekCount, programme);
  for (const [place, column] of columns.entries()) {
    const [week, texts] = [numberIn(column['semaine']), Object.entries(mapIn(column['textes']))];
    if (!week || (texts.length === 0 && !('choisie' in column) && !('dates' in column))) continue;
    // a holiday that was published since may have moved the week to another column
    const found = 'choisie' in column ? -1 : next.columns.findIndex((one) => one.week === week);
    const at = found < 0 ? place : found;
    if (next.columns[at]!.week !== week) next = withWeek(next, at, week, programme);
    for (const [section, text] of texts) next = withText(next, at, section, String(text));
    const [first, last] = ['first', 'last'].map((name) => textOf(mapIn(column['dates'])[name]));
    if ('dates' in column) next = changed(next, at, { dates: first && last ? { first, last } : undefined });
  }
  return next;
}

/** What the choice of a column's dates begins with. */
export function proposedDates({ columns }: Distribution, index: number): DayRange | undefined {
  const before = columns[index - 1]?.dates;
  return columns[index]!.dates ?? (before && later(before, 1));
}

/** The columns after it that have no dates get theirs, a week later each. */
export const withDates = (distribution: Distribution, index: number, dates: DayRange): Distribution => ({
  ...distribution,
  columns: distribution.columns.map((column, at) =>
    at === index || (at > index && !column.dates) ? { ...column, dates: later(dates, at - index) } : column,
  ),
});

export const withoutDates = (distribution: Distribution): Distribution => ({
  ...distribution,
  columns: distribution.columns.map((column) => ({ ...column, dates: undefined })),
});
