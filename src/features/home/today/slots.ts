import { minutesOf, type TimetableActivity } from '../../timetable';

/** The part of the day's activities around the one under way, or around the next. */
export interface DayAtAGlance {
  readonly rows: readonly { readonly slot: TimetableActivity; readonly state: 'past' | 'now' | 'later' }[];
  /** How many others there are. */
  readonly hidden: number;
  /** Everything has ended. */
  readonly over: boolean;
}
const shownAtMost = 4;

export function dayAtAGlance(slots: readonly TimetableActivity[], minute: number, all = false): DayAtAGlance {
  const next = slots.findIndex(({ fin }) => (minutesOf(fin) ?? -1) > minute);
  const first = all ? 0 : Math.max(0, next - 1);
  const rows = slots.slice(first, all ? undefined : first + shownAtMost).map((slot, index) => {
    const start = minutesOf(slot.debut);
    const isNow = first + index === next && start !== undefined && start <= minute;
    return { slot, state: isNow ? 'now' : first + index < next ? 'past' : 'later' } as const;
  });
  return { rows, hidden: slots.length - rows.length, over: next < 0 && slots.length > 0 };
}

export const slotCountText = (count: number): string =>
  count === 0 ? 'Aucune séance' : `${count} séance${count < 2 ? '' : 's'}`;
