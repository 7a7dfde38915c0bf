import * as v from 'valibot';
import type { App } from '../../app';
import type { Day } from '../../core/clock';
import type { PrimaryLevel } from '../../core/levels';
import { mondayOfClassWeek, type SchoolYearCalendar } from '../calendar';
import type { JournalCells, JournalColumn, JournalDay } from './journalWeek';

export interface ProgrammeWeek {
  readonly week: number;
  readonly revision: boolean;
}
/** What the programme foresees for a week of class, before the teacher corrects it. */
export interface JournalTemplate extends ProgrammeWeek {
  /** As the school calendar has it. */
  readonly monday?: Day | undefined;
  readonly days: readonly JournalDay[];
}
export interface LevelJournal {
  readonly columns: readonly JournalColumn[];
  readonly weeks: readonly ProgrammeWeek[];
  /** Nothing for a week that the level doesn't have. The days of a whole year would keep a slow phone busy. */
  readonly templateOf: (week: number) => JournalTemplate | undefined;
}

const pair = v.tuple([v.string(), v.string()]);
const day = v.pipe(
  v.object({ nom: v.string(), cases: v.record(v.string(), v.array(pair)) }),
  v.transform(({ nom, cases }): JournalDay => {
    const cells = Object.entries(cases).map(([key, lines]) => [key, lines.map(([label, text]) => ({ label, text }))]);
    return { name: nom, cells: Object.fromEntries(cells) as JournalCells };
  }),
);
const levelJournal = v.object({
  colonnes: v.pipe(v.array(pair), v.minLength(1)),
  semaines: v.array(v.object({ n: v.pipe(v.number(), v.integer()), rev: v.boolean(), jours: v.unknown() })),
});

export function readLevelJournal(file: unknown, level: PrimaryLevel): LevelJournal {
  const found = v.parse(v.object({ niveaux: v.record(v.string(), v.unknown()) }), file).niveaux[level];
  if (found === undefined) return { columns: [], weeks: [], templateOf: () => undefined };
  const { colonnes, semaines } = v.parse(levelJournal, found);
  return {
    columns: colonnes.map(([key, label]) => ({ key, label })),
    weeks: semaines.map(({ n, rev }) => ({ week: n, revision: rev })),
    templateOf(week) {
      const own = semaines.find(({ n }) => n === week);
      return own && { week, revision: own.rev, days: v.parse(v.array(day), own.jours) };
    },
  };
}

/** With the weeks in which a year's classes go on after the programme: nothing but their dates is proposed. */
export function withLaterWeeks(journal: LevelJournal, year: SchoolYearCalendar | undefined): LevelJournal {
  const later: ProgrammeWeek[] = [];
  const last = journal.templateOf(journal.weeks.at(-1)?.week ?? 0);
  if (!year || !last) return journal;
  for (let week = last.week + 1; mondayOfClassWeek(year, week); week++) later.push({ week, revision: false });
  const days = last.days.map(({ name }) => ({ name, cells: {} }));
  return {
    ...journal,
    weeks: [...journal.weeks, ...later],
    templateOf(week) {
      const own = later.find((one) => one.week === week);
      return own ? { ...own, days } : journal.templateOf(week);
    },
  };
}

/** `app.service(journalTemplates)`: the weeks of each level, read once; a reading that failed is tried again. */
export const journalTemplates = ({ platform }: App) => {
  let file: unknown;
  return {
    async ofLevel(level: PrimaryLevel): Promise<LevelJournal> {
      file ??= JSON.parse(await platform.readAsset('data/journal_classe.json'));
      return readLevelJournal(file, level);
    },
  };
};

/**
 * The week after the one that was last made into a document, but none that is over: an old one may have been printed again,
 * or the weeks since were only sent.
 */
export function defaultJournalWeek(
  weeks: readonly ProgrammeWeek[],
  last: number | undefined,
  ofCalendar?: number,
): number {
  const next = Math.max((last ?? 0) + 1, ofCalendar ?? 0);
  return (weeks.find(({ week }) => week >= next) ?? weeks.at(-1))?.week ?? 1;
}
