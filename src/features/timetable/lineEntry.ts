/*
 * Turns a stored timetable line into the texts of a form and back. An entry is filled from the
 * line, replaced by a new one at each change, with the duration kept in step with the times, and
 * at last checked and built into a line, or answered with the message to show. Until that last
 * step an entry may hold unfinished or impossible times.
 */
import { capitalizeFirst } from '../../core/names';
import { numberProblem, typedNumber } from '../../core/numbers';
import { normaliseClockText, parseClockMinutes, timeText } from './clockTexts';
import { isSection, type TimetableLine } from './timetable';

/** A line as it is typed. */
export interface LineEntry {
  readonly isSeparator: boolean;
  readonly label: string;
  readonly start: string;
  readonly end: string;
  readonly activity: string;
  readonly duration: string;
  /** The duration was typed: the times leave it alone. */
  readonly manualDuration: boolean;
}

/**
 * Takes back, for display, the upper case that lineOf gives a separator: `APRÈS-MIDI` becomes
 * `Après-midi`.
 */
export const lowerCaseButFirst = (text: string): string => capitalizeFirst(text.toLowerCase());

const empty: LineEntry = {
  isSeparator: false,
  label: '',
  start: '',
  end: '',
  activity: '',
  duration: '',
  manualDuration: false,
};

export function entryOf(line: TimetableLine | undefined): LineEntry {
  if (!line) return empty;
  if (isSection(line)) return { ...empty, isSeparator: true, label: lowerCaseButFirst(line.section) };
  const { debut, fin, activite, duree_min } = line;
  // A stored duration that differs from its times counts as typed: 07H30 to 08H00 with 20 minutes
  // keeps its 20 when a time changes, while with 30 it follows the times.
  const follows = (parseClockMinutes(fin) ?? 0) - (parseClockMinutes(debut) ?? 0) === duree_min;
  return {
    ...empty,
    start: normaliseClockText(debut),
    end: normaliseClockText(fin),
    activity: activite,
    duration: duree_min > 0 ? String(duree_min) : '',
    manualDuration: duree_min > 0 && !follows,
  };
}

/** What was typed, with the duration that follows from it. */
export function changeEntry(entry: LineEntry, change: Partial<LineEntry>): LineEntry {
  const next = { ...entry, ...change };
  // A change of the duration ends here; otherwise a field that was just cleared would be filled
  // again at once from the times.
  if (change.duration !== undefined) return { ...next, manualDuration: change.duration.trim() !== '' };
  const [start, end] = [parseClockMinutes(next.start), parseClockMinutes(next.end)];
  const filled = !next.manualDuration && start !== undefined && end !== undefined && start < end;
  return filled ? { ...next, duration: String(end - start) } : next;
}

const lastMinute = 24 * 60 - 1;
/** A time that a day has: `8h75` is none. */
export function timeOfDay(text: string): number | undefined {
  const minutes = parseClockMinutes(text);
  // The limit alone would let `8h75` through as 555 minutes, so the last two characters are
  // checked as well; the pattern has already made sure that they are digits.
  return minutes !== undefined && minutes <= lastMinute && Number(text.trim().slice(-2)) < 60 ? minutes : undefined;
}

/** The line that was typed, or what is wrong with it. `edited`: the line that it replaces, whose note it keeps. */
export function lineOf(entry: LineEntry, edited?: TimetableLine): TimetableLine | string {
  if (entry.isSeparator) {
    const label = entry.label.trim();
    return label ? { section: label.toUpperCase() } : 'Indiquez le libellé du séparateur.';
  }
  const [start, end] = [timeOfDay(entry.start), timeOfDay(entry.end)];
  if (start === undefined || end === undefined)
    return "Indiquez l'heure de début et l'heure de fin, par exemple 08:00.";
  if (start >= end) return "L'heure de fin doit suivre l'heure de début.";
  const activite = entry.activity.trim();
  if (!activite) return "Indiquez le nom de l'activité.";
  // Only refused text gives undefined. An empty field comes through as null, and the duration is
  // then the end less the start.
  const typed = typedNumber(entry.duration, { whole: true });
  if (typed === undefined) return numberProblem(entry.duration, { whole: true })!;
  const note = edited && !isSection(edited) ? edited.note : undefined;
  return {
    debut: timeText(start, 'H'),
    fin: timeText(end, 'H'),
    activite,
    duree_min: typed ?? end - start,
    ...(note !== undefined && { note }),
  };
}
