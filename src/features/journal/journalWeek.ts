import type { Day } from '../../core/clock';
import { classDaysOf, formatShortDate } from '../../core/days';
import type { SentCells, SentJournal } from '../../core/directorAnswers';

export interface JournalColumn {
  readonly key: string;
  readonly label: string;
}
/** One lesson of a cell. Either text may be empty. */
export interface JournalLine {
  readonly label: string;
  readonly text: string;
}
/** By the key of their column. */
export type JournalCells = Readonly<Record<string, readonly JournalLine[]>>;
export interface JournalDay {
  /** `Lundi` */
  readonly name: string;
  readonly cells: JournalCells;
  /** Why there is no class: « Congés de Toussaint ». */
  readonly closed?: string;
}
/** A week as the teacher leaves it: what is printed and what the direction receives. */
export interface JournalWeekDocument {
  readonly level: string;
  readonly week: number;
  readonly revision: boolean;
  readonly columns: readonly JournalColumn[];
  /** Monday, Tuesday, Thursday and Friday; only cells with lines. */
  readonly days: readonly JournalDay[];
  readonly monday?: Day | undefined;
}

const formatJournalLine = ({ label, text }: JournalLine): string =>
  label && text ? `${label} : ${text}` : label || text;

/** A cell as it is typed: a line for each lesson. */
export const journalCellText = (lines: readonly JournalLine[]): string => lines.map(formatJournalLine).join('\n');

/** Reads back what was typed. What was left as proposed keeps its lines, whatever signs they hold. */
export function parseJournalCell(typed: string, proposed: readonly JournalLine[]): readonly JournalLine[] {
  if (typed === journalCellText(proposed)) return proposed;
  return typed
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
    .map((line) => {
      const end = line.indexOf(' : ');
      return end < 0
        ? { label: line, text: '' }
        : { label: line.slice(0, end).trim(), text: line.slice(end + 3).trim() };
    });
}

const noDate = '…… / …… / ……';

export const journalDayDate = ({ monday }: Pick<JournalWeekDocument, 'monday'>, index: number): Day | undefined =>
  monday && classDaysOf(monday)[index];

/** `05/10/26`, or dots to write on. */
export const journalDayDateText = (week: JournalWeekDocument, index: number): string => {
  const day = journalDayDate(week, index);
  return day ? formatShortDate(day) : noDate;
};

/** `DU LUNDI 05 / 10 / 26 AU VENDREDI 09 / 10 / 26` */
export function journalPeriodText(week: JournalWeekDocument): string {
  const [first, last] = [0, 3].map((index) => {
    const day = journalDayDate(week, index);
    return day ? formatShortDate(day).replaceAll('/', ' / ') : noDate;
  });
  return `DU LUNDI ${first} AU VENDREDI ${last}`;
}

/** The same as the direction gets it. */
export const journalWeekToJson = (week: JournalWeekDocument): SentJournal => ({
  niveau: week.level,
  revision: week.revision,
  periode: journalPeriodText(week),
  colonnes: week.columns.map(({ key, label }) => [key, label]),
  jours: week.days.map(({ name, cells }, index) => ({
    nom: name,
    date: week.monday ? journalDayDateText(week, index) : '',
    cases: sentCells(cells),
  })),
});

const sentCells = (cells: JournalCells): SentCells =>
  Object.fromEntries(
    Object.entries(cells).map(([key, lines]) => [key, lines.map(({ label, text }) => [label, text] as const)]),
  );
