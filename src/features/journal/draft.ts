import { dequal } from 'dequal/lite';
import type { Day } from '../../core/clock';
import { mapIn, textOf, type JsonMap } from '../../data/json';
import type { JournalTemplate } from './journalTemplates';
import {
  journalCellText,
  parseJournalCell,
  type JournalCells,
  type JournalColumn,
  type JournalLine,
  type JournalWeekDocument,
} from './journalWeek';

/** A week while the teacher corrects it. */
export interface JournalDraft {
  readonly template: JournalTemplate;
  readonly columns: readonly JournalColumn[];
  /** What each cell was filled with, by its `cellKey`. */
  readonly filled: Readonly<Record<string, readonly JournalLine[]>>;
  /** What stands in it now. */
  readonly texts: Readonly<Record<string, string>>;
  readonly monday?: Day | undefined;
  /** What the teacher has changed: the direction's answer, which may take long, leaves it alone. */
  readonly changed: ReadonlySet<string>;
}

export const cellKey = (day: number, column: string): string => `${day}|${column}`;
const mondayKey = 'lundi';

export function draftOf(template: JournalTemplate, columns: readonly JournalColumn[]): JournalDraft {
  const filled = linesByCell(template.days.map(({ cells }) => cells), columns); // prettier-ignore
  return {
    template,
    columns,
    filled,
    texts: textsOf(filled),
    monday: template.monday,
    changed: new Set(),
  };
}

function linesByCell(
  days: readonly JournalCells[],
  columns: readonly JournalColumn[],
  wanted: (key: string) => boolean = () => true,
): JournalDraft['filled'] {
  const lines = days.flatMap((cells, day) => columns.map(({ key }) => [cellKey(day, key), cells[key] ?? []] as const));
  return Object.fromEntries(lines.filter(([key]) => wanted(key)));
}
const textsOf = (filled: JournalDraft['filled']): JournalDraft['texts'] =>
  Object.fromEntries(Object.entries(filled).map(([key, lines]) => [key, journalCellText(lines)]));

export const withCell = (draft: JournalDraft, key: string, text: string): JournalDraft => ({
  ...draft,
  texts: { ...draft.texts, [key]: text },
  changed: new Set([...draft.changed, key]),
});

/** Whether the teacher has written anything in the week. */
export const hasOwnTexts = ({ filled, texts }: JournalDraft): boolean =>
  Object.entries(filled).some(([key, lines]) => texts[key] !== journalCellText(lines));

export const withMonday = (draft: JournalDraft, monday: Day | undefined): JournalDraft => ({
  ...draft,
  monday,
  changed: new Set([...draft.changed, mondayKey]),
});

/** What the teacher has changed, as it is kept while no document has it. */
export const begunDraft = ({ template, texts, monday, changed }: JournalDraft): JsonMap => ({
  semaine: template.week,
  textes: Object.fromEntries([...changed].flatMap((key) => (key in texts ? [[key, texts[key]]] : []))),
  ...(changed.has(mondayKey) && { [mondayKey]: monday ?? null }),
});

/** The week with what was begun in it; the same draft where that belongs to another one. */
export function resumeDraft(draft: JournalDraft, begun: JsonMap | undefined): JournalDraft {
  if (begun?.['semaine'] !== draft.template.week) return draft;
  const texts = Object.entries(mapIn(begun['textes'])).filter(
    ([key, text]) => key in draft.texts && text !== undefined,
  );
  const resumed = texts.reduce((before, [key, text]) => withCell(before, key, String(text)), draft);
  return mondayKey in begun ? withMonday(resumed, textOf(begun[mondayKey])) : resumed;
}

/** What the direction has of the week: all of it, or nothing where it can't be read. */
export interface ReceivedWeek {
  readonly days: readonly JournalCells[];
  readonly monday?: Day | undefined;
}

export function withReceived(draft: JournalDraft, { days, monday }: ReceivedWeek): JournalDraft {
  const { changed, columns } = draft;
  if (days.length !== draft.template.days.length) return draft;
  const received = linesByCell(days, columns, (key) => !changed.has(key));
  return {
    ...draft,
    filled: { ...draft.filled, ...received },
    texts: { ...draft.texts, ...textsOf(received) },
    ...(monday && !changed.has(mondayKey) && { monday }),
  };
}

/** The same week proposed anew, wherever the first proposal still stands. */
export function withProposal(draft: JournalDraft, template: JournalTemplate): JournalDraft {
  const { changed, columns, filled } = draft;
  if (template.week !== draft.template.week) return draft;
  const before = linesByCell(draft.template.days.map(({ cells }) => cells), columns); // prettier-ignore
  const stands = (key: string) => !changed.has(key) && dequal(filled[key], before[key]);
  const now = linesByCell(template.days.map(({ cells }) => cells), columns, stands); // prettier-ignore
  return { ...draft, template, filled: { ...filled, ...now }, texts: { ...draft.texts, ...textsOf(now) } };
}

/** Each has a line of its own. */
export const countLessons = ({ columns, texts }: JournalDraft, day: number): number =>
  columns.flatMap(({ key }) => texts[cellKey(day, key)]?.split('\n') ?? []).filter((line) => line.trim()).length;

export function buildJournalWeekColumns(
  { template, columns, filled, texts, monday }: JournalDraft,
  level: string,
): JournalWeekDocument {
  const days = template.days.map(({ name }, day) => {
    const lines = columns.map(({ key }) => {
      const cell = cellKey(day, key);
      return [key, parseJournalCell(texts[cell] ?? '', filled[cell] ?? [])] as const;
    });
    return { name, cells: Object.fromEntries(lines.filter(([, own]) => own.length > 0)) };
  });
  return { level, week: template.week, revision: template.revision, columns, days, monday };
}
