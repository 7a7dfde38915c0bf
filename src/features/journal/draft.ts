import { dequal } from 'dequal/lite';
import type { Day } from '../../core/clock';
import { joinChanges } from '../../data/joinChanges';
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
  /** What the teacher's own texts took the place of: what the direction has by now is compared with it. */
  readonly replaced: Readonly<Record<string, string>>;
  /** The direction has the week: its sessions stay on the days that it was sent with. */
  readonly isSent?: boolean | undefined;
  /** Of a week that was sent: for which sessions its typed texts were written, wherever these went since. */
  readonly sessions?: JsonMap | undefined;
  /** The teacher has just chosen another Monday: the texts still stand on the days of the template's. */
  readonly isMoving?: boolean | undefined;
}

export const cellKey = (day: number, column: string): string => `${day}|${column}`;
const mondayKey = 'lundi';

export function draftOf(template: JournalTemplate, columns: readonly JournalColumn[]): JournalDraft {
  const filled = linesByCell(template.days.map(({ cells }) => cells), columns); // prettier-ignore
  return { template, columns, filled, texts: textsOf(filled), monday: template.monday, replaced: {} };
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

const hasSentMonday = ({ isSent, monday, replaced }: JournalDraft): boolean =>
  !!isSent && (replaced[mondayKey] ?? monday) === monday;

/** Why there is no class on a day. For the Monday that it was sent with, a week keeps the days off that it was sent with. */
export function closedOn(draft: JournalDraft, day: number): string | undefined {
  const { template, columns, monday, replaced, texts } = draft;
  const { closed, cells } = template.days[day]!;
  const isOff = ({ key }: JournalColumn) =>
    [replaced, texts].some((known) => known[cellKey(day, key)] === journalCellText(cells[key] ?? []));
  return closed && monday === template.monday && (!hasSentMonday(draft) || columns.every(isOff)) ? closed : undefined;
}

/** What a cell says on paper: a day without class has its reason alone, whatever was typed before it was closed. */
function linesOf(draft: JournalDraft, key: string): readonly JournalLine[] {
  const [day = '', column = ''] = key.split('|');
  return closedOn(draft, Number(day))
    ? (draft.template.days[Number(day)]!.cells[column] ?? [])
    : parseJournalCell(draft.texts[key] ?? '', draft.filled[key] ?? []);
}

/** All that can be typed in the week, as it is read back once it was sent. */
const writtenIn = (draft: JournalDraft): JournalDraft['texts'] => ({
  ...Object.fromEntries(Object.keys(draft.texts).map((key) => [key, journalCellText(linesOf(draft, key))])),
  [mondayKey]: draft.monday ?? '',
});

/** Typed back to what it was, a text is nobody's own. */
function replacing({ replaced }: JournalDraft, key: string, before: string, now: string): JournalDraft['replaced'] {
  const { [key]: first = before, ...others } = replaced;
  return first === now ? others : { ...others, [key]: first };
}

export const withCell = (draft: JournalDraft, key: string, text: string): JournalDraft => ({
  ...draft,
  texts: { ...draft.texts, [key]: text },
  replaced: replacing(draft, key, draft.texts[key] ?? '', text),
});

export const withMonday = (draft: JournalDraft, monday: Day | undefined): JournalDraft => ({
  ...draft,
  monday,
  isMoving: monday !== draft.template.monday,
  replaced: replacing(draft, mondayKey, draft.monday ?? '', monday ?? ''),
});

export const hasOwnTexts = ({ replaced }: JournalDraft): boolean => Object.keys(replaced).length > 0;

/** A week that was sent may have been proposed otherwise since, without anything that was typed. */
export function isAsProposed({ template, columns, texts, monday }: JournalDraft): boolean {
  const proposed = draftOf(template, columns);
  return monday === proposed.monday && dequal(texts, proposed.texts);
}

/** What the teacher has typed, as the phone keeps it for the week. */
export const ownTexts = ({ template, texts, monday, replaced, isSent, sessions }: JournalDraft): JsonMap => ({
  semaine: template.week,
  textes: Object.fromEntries(Object.keys(replaced).flatMap((key) => (key in texts ? [[key, texts[key]]] : []))),
  ...(mondayKey in replaced && { [mondayKey]: monday ?? null }),
  remplace: replaced,
  ...(isSent && { envoyee: true, seances: sessions }),
});

/** The Monday that the teacher gave to a week, or `null` where she took its date out. */
export const keptMonday = (own: JsonMap | undefined): Day | null | undefined =>
  own && mondayKey in own ? (textOf(own[mondayKey]) ?? null) : undefined;

/** The week with what was typed in it before. */
export function resumeDraft(draft: JournalDraft, own: JsonMap | undefined): JournalDraft {
  if (!own) return draft;
  const typed = Object.entries(mapIn(own['textes'])).filter(([key, text]) => key in draft.texts && text !== undefined);
  const hasMonday = mondayKey in own;
  const before: JsonMap = { ...draft.texts, [mondayKey]: draft.monday ?? '', ...mapIn(own['remplace']) };
  const isSent = own['envoyee'] === true;
  const keys = typed.map(([key]) => key);
  const placeOf = isSent ? (key: string) => key : placesBySession(draft, before, keys);
  const replaced = typed.map(([key]) => [placeOf(key), String(before[key])]);
  return {
    ...draft,
    isSent,
    sessions: mapIn(own['seances']),
    texts: { ...draft.texts, ...Object.fromEntries(typed.map(([key, text]) => [placeOf(key), String(text)])) },
    ...(hasMonday && { monday: textOf(own[mondayKey]) }),
    replaced: Object.fromEntries([...replaced, ...(hasMonday ? [[mondayKey, String(before[mondayKey])]] : [])]),
  };
}

/**
 * A session that was put off since takes with it what was written for it. What was written for one that the week has no
 * more stays, or makes way for another and waits on the day that was closed. No two texts ever have one place.
 */
function placesBySession({ template, texts }: JournalDraft, before: JsonMap, typed: readonly string[]) {
  const ofColumn = (key: string) => template.days.map((_, day) => cellKey(day, key.split('|')[1]!));
  const isClosed = (place: string) => template.days[Number(place.split('|')[0])]!.closed !== undefined;
  const places = new Map<string, string>();
  for (const wanted of [
    (key: string) => (['', sessionIn(texts[key])].includes(sessionIn(before[key])) ? [key] : []),
    (key: string) => ofColumn(key).filter((place) => sessionIn(texts[place]) === sessionIn(before[key])),
    (key: string) => [key, ...ofColumn(key).filter(isClosed), ...ofColumn(key)],
  ])
    for (const key of typed) {
      const taken = new Set(places.values());
      const place = places.get(key) ?? wanted(key).find((one) => !taken.has(one));
      if (place) places.set(key, place);
    }
  return (key: string): string => places.get(key)!;
}

/** The remediation beside it is that of the day. */
const sessionIn = (text: unknown): string =>
  String(text)
    .split('\n')
    .filter((line) => !line.startsWith('Remédiation'))
    .join('\n');

/** The proposed texts again. What the direction has of the week stays known: it is replaced by them. */
export function withoutOwnTexts(draft: JournalDraft): JournalDraft {
  const proposed = draftOf(draft.template, draft.columns);
  const now = writtenIn(proposed);
  const before = Object.entries({ ...draft.texts, [mondayKey]: draft.monday ?? '', ...draft.replaced });
  return {
    ...proposed,
    isSent: draft.isSent,
    replaced: Object.fromEntries(
      before.filter(([key, text]) => (draft.isSent || key === mondayKey) && text !== now[key]),
    ),
  };
}

/** What the direction has of the week: all of it, or nothing where it can't be read. */
export interface ReceivedWeek {
  readonly days: readonly JournalCells[];
  readonly monday?: Day | undefined;
}

/** Something that was changed here and elsewhere, each otherwise. */
export interface Disputed {
  readonly key: string;
  readonly here: string;
  readonly there: string;
}

/** What was not changed here takes what was sent. What both have changed stays as it is here, until the teacher chooses. */
export function joinReceived(
  draft: JournalDraft,
  { days, monday }: ReceivedWeek,
): { readonly draft: JournalDraft; readonly disputed: readonly Disputed[] } {
  const { template, columns, replaced } = draft;
  if (days.length !== template.days.length) return { draft, disputed: [] };
  const lines = linesByCell(days, columns);
  const there: JournalDraft['texts'] = { ...textsOf(lines), [mondayKey]: monday ?? draft.monday ?? '' };
  const here = writtenIn(draft);
  const { joined, disputed } = joinChanges({ before: { ...here, ...replaced }, here, there });
  const taken = Object.keys(there).filter((key) => joined[key] === there[key] && !disputed.includes(key));
  const ofCells = taken.filter((key) => key !== mondayKey);
  const changed = ofCells.filter((key) => here[key] !== there[key]);
  return {
    draft: {
      ...draft,
      isSent: true,
      filled: { ...draft.filled, ...pick(lines, ofCells) },
      texts: { ...draft.texts, ...pick(there, changed) },
      ...(taken.includes(mondayKey) && there[mondayKey] && { monday: there[mondayKey] }),
      replaced: { ...replaced, ...pick(there, Object.keys(replaced).filter((key) => !disputed.includes(key))) }, // prettier-ignore
    },
    disputed: disputed.map((key) => ({ key, here: here[key] ?? '', there: there[key] ?? '' })),
  };
}

/** The teacher has chosen one of the two. */
export function withChoice(draft: JournalDraft, { key, there }: Disputed, choice: 'here' | 'there'): JournalDraft {
  const known = { ...draft, replaced: { ...draft.replaced, [key]: there } };
  if (choice === 'here') return known;
  return key === mondayKey ? { ...known, monday: there } : { ...known, texts: { ...draft.texts, [key]: there } };
}

/** The direction has the week as it was sent; the teacher may have gone on typing. */
export function withSent(draft: JournalDraft, sent: JournalDraft): JournalDraft {
  if (draft.template.week !== sent.template.week) return draft;
  const there = writtenIn(sent);
  // What was typed for a day without class was not sent.
  const own = Object.keys(there).filter(
    (key) => key in draft.replaced || (draft.texts[key] ?? there[key]) !== there[key],
  );
  const sessions = draft.isSent ? draft.sessions : draft.replaced;
  return { ...draft, isSent: true, sessions, replaced: pick(there, own) };
}

const pick = <T>(all: Readonly<Record<string, T>>, keys: readonly string[]): Record<string, T> =>
  Object.fromEntries(keys.map((key) => [key, all[key]!]));

/**
 * The same week proposed anew, for the Monday that stands above it. For the one that the direction has, it stays as it was
 * sent, or its visa would be lost; for another one, and back from there, what was typed goes along with its session.
 */
export function withProposal(draft: JournalDraft, template: JournalTemplate): JournalDraft {
  const { columns, texts, monday, replaced } = draft;
  if (template.week !== draft.template.week || template.monday !== monday) return draft;
  const proposed = draftOf(template, columns);
  if (!draft.isSent) return resumeDraft(proposed, ownTexts(draft));
  const isAsSent = hasSentMonday(draft);
  if (isAsSent && !draft.isMoving) return { ...draft, template };
  const before = draftOf(draft.template, columns).texts;
  const typed = Object.keys(texts).filter((key) => texts[key] !== before[key]);
  const own = resumeDraft(proposed, { textes: pick(texts, typed), remplace: { ...before, ...draft.sessions } });
  const others = isAsSent ? { ...texts, ...replaced } : proposed.texts;
  const now = { ...others, ...pick(own.texts, Object.keys(own.replaced)) };
  const next: JournalDraft = { ...draft, template, sessions: own.replaced, isMoving: false };
  return Object.keys(texts).reduce((week, key) => withCell(week, key, now[key]!), next);
}

/** `Jeudi · Mathématiques` */
export function cellLabel({ template, columns }: JournalDraft, key: string): string {
  if (key === mondayKey) return 'Date du lundi';
  const [day = '', column] = key.split('|');
  return `${template.days[Number(day)]?.name} · ${columns.find((one) => one.key === column)?.label}`;
}

/** Each has a line of its own. */
export const countLessons = ({ columns, texts }: JournalDraft, day: number): number =>
  columns.flatMap(({ key }) => texts[cellKey(day, key)]?.split('\n') ?? []).filter((line) => line.trim()).length;

export function buildJournalWeekColumns(draft: JournalDraft, level: string): JournalWeekDocument {
  const { template, columns, monday } = draft;
  const days = template.days.map(({ name }, day) => {
    const lines = columns.map(({ key }) => [key, linesOf(draft, cellKey(day, key))] as const);
    return { name, cells: Object.fromEntries(lines.filter(([, own]) => own.length > 0)) };
  });
  return { level, week: template.week, revision: template.revision, columns, days, monday };
}
