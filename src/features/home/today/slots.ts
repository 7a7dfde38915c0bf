import { counted } from '../../../core/numbers';
import { twoDigits } from '../../../core/days';
import { minutesOf, type ClassLesson } from '../../timetable';

export interface SeenSlot {
  readonly slot: ClassLesson;
  /** Among all of the day. */
  readonly position: number;
  readonly state: 'past' | 'now' | 'later';
}
/** The part of the day's activities around the one under way, or around the next. */
export interface DayAtAGlance {
  readonly rows: readonly SeenSlot[];
  /** How many others there are. */
  readonly hidden: number;
  /** The one under way, or the next; nothing once all have ended. */
  readonly next: ClassLesson | undefined;
  readonly isRunning: boolean;
}
const shownAtMost = 4;

export function dayAtAGlance(slots: readonly ClassLesson[], minute: number): DayAtAGlance {
  const next = slots.findIndex(({ end }) => (minutesOf(end) ?? -1) > minute);
  const first = Math.max(0, next - 1);
  const rows = slots.slice(first, first + shownAtMost).map((slot, index) => {
    const start = minutesOf(slot.start);
    const position = first + index;
    const isNow = position === next && start !== undefined && start <= minute;
    return { slot, position, state: isNow ? 'now' : position < next ? 'past' : 'later' } as const;
  });
  return {
    rows,
    hidden: slots.length - rows.length,
    next: slots[next],
    isRunning: rows.some(({ state }) => state === 'now'),
  };
}

export const slotCountText = (count: number): string => (count === 0 ? 'Aucune séance' : counted(count, 'séance'));

export interface TimelinePart {
  /** In hundredths of the day. */
  readonly from: number;
  readonly width: number;
  readonly state: 'past' | 'now' | 'later';
}
export interface DayTimeline {
  readonly parts: readonly TimelinePart[];
  /** Where the present minute stands, in hundredths of the day. */
  readonly progress: number;
  readonly start: string;
  readonly end: string;
}

/** The day as a band; nothing where its times can't be read. */
export function dayTimeline(slots: readonly ClassLesson[], minute: number): DayTimeline | undefined {
  const timed = slots.flatMap((slot) => {
    const [start, end] = [minutesOf(slot.start), minutesOf(slot.end)];
    return start !== undefined && end !== undefined && start < end ? [{ start, end }] : [];
  });
  const [first, last] = [timed[0], timed.at(-1)];
  if (!first || !last || first.start >= last.end) return undefined;
  const share = (minutes: number) => (minutes * 100) / (last.end - first.start);
  return {
    parts: timed.map(({ start, end }) => ({
      from: share(start - first.start),
      width: share(end - start),
      state: minute >= end ? 'past' : minute >= start ? 'now' : 'later',
    })),
    progress: Math.min(100, Math.max(0, share(minute - first.start))),
    start: clockText(first.start),
    end: clockText(last.end),
  };
}

/** Of its day. */
export const minuteOf = (moment: Date): number => moment.getHours() * 60 + moment.getMinutes();

/** `08:05` */
export const clockText = (minute: number): string => `${twoDigits(Math.floor(minute / 60))}:${twoDigits(minute % 60)}`;
