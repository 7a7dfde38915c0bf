import type { PrimaryLevel } from '../../core/levels';
import { plainWords } from '../../core/labels';
import { isSameSubject, readLesson } from '../../data/timetableLessons';
import type { ClassLesson } from '../timetable';
import type { JournalTemplate } from './journalTemplates';
import type { JournalCells, JournalColumn, JournalDay, JournalLine } from './journalWeek';

/** What the class's own timetable has on a day. */
export interface PlannedDay {
  readonly lessons: readonly ClassLesson[];
  /** Why there is no class. */
  readonly closed?: string | undefined;
}

/** A line of the journal, with the name by which the timetable would call its lesson. */
interface Entry {
  readonly column: string;
  readonly line: JournalLine;
  readonly name: string;
}

/**
 * The lessons of a week on the days that the class's own timetable gives them: the first day of a subject in the programme
 * is its first day in the class. A day without class says why, and its sessions are held on the next day of their subject:
 * what has no day left is left out.
 */
export function placedWeek(
  template: JournalTemplate,
  columns: readonly JournalColumn[],
  level: PrimaryLevel,
  classDays: readonly PlannedDay[],
): JournalTemplate {
  const entries = template.days.map(({ cells }) =>
    columns.flatMap((column) =>
      (cells[column.key] ?? []).map((line) => ({ column: column.key, line, name: lessonName(line, column, level) })),
    ),
  );
  const placed = classDays.map((): { entry: Entry; at: number }[] => []);
  for (const name of new Set(entries.flat().map((entry) => entry.name))) {
    const days = entries.map((all) => all.filter((entry) => entry.name === name)).filter((found) => found.length > 0);
    const places = classDays.map(({ lessons }) => lessons.findIndex((lesson) => isLessonOf(lesson, name, level)));
    const taught = places.flatMap((at, day) => (at < 0 ? [] : [{ at, day }]));
    const held = taught.filter(({ day }) => !classDays[day]!.closed);
    days.forEach((found, index) => {
      // A subject that the timetable lacks stays where the programme has it.
      const published = { at: Infinity, day: entries.findIndex((all) => all.includes(found[0]!)) };
      // « Remédiation » alone has no session that could be put off.
      const possible = found.some(({ line }) => line.text) ? held : taught;
      const place = taught.length === 0 ? published : possible[Math.min(index, taught.length - 1)];
      if (place) placed[place.day]!.push(...found.map((entry) => ({ entry, at: place.at })));
    });
  }
  return {
    ...template,
    days: template.days.map(({ name }, day): JournalDay => {
      const { closed } = classDays[day]!;
      if (closed) return { name, cells: { [columns[0]!.key]: [{ label: closed, text: '' }] }, closed };
      const inOrder = placed[day]!.toSorted((one, other) => one.at - other.at).map(({ entry }) => entry);
      return { name, cells: cellsOf(inOrder, columns) };
    }),
  };
}

/** « Remédiation » below « Lecture » is « Lecture (Remédiation) ». */
function lessonName({ label }: JournalLine, column: JournalColumn, level: PrimaryLevel): string {
  const { subjects, sheet } = readLesson(label, level);
  return sheet === 'remediation' && subjects.length === 0 ? `${column.label} (Remédiation)` : label;
}

function isLessonOf(lesson: ClassLesson, name: string, level: PrimaryLevel): boolean {
  const { subjects, sheet } = readLesson(name, level);
  if (lesson.sheet !== sheet) return false;
  if (subjects.length === 0) return firstWord(lesson.name) === firstWord(name);
  return subjects.some((subject) => lesson.subjects.some((taught) => isSameSubject(taught, subject)));
}
const firstWord = (text: string) => plainWords(text).split(' ')[0];

const cellsOf = (entries: readonly Entry[], columns: readonly JournalColumn[]): JournalCells =>
  Object.fromEntries(
    columns.flatMap(({ key }) => {
      const lines = entries.filter(({ column }) => column === key).map(({ line }) => line);
      return lines.length > 0 ? [[key, lines]] : [];
    }),
  );
