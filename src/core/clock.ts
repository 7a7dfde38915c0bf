/** A calendar day without hour or zone: `2026-10-05`. Counted as calendar days, never as 24 hours. */
export type Day = string;

/** The only source of time: no other code asks the system. */
export interface Clock {
  now(): Date;
  /** The local calendar day. */
  today(): Day;
  /** Runs `work` once after the delay; the answer cancels it. */
  after(milliseconds: number, work: () => void): () => void;
  /** Runs `work` again and again; the answer stops it. */
  every(milliseconds: number, work: () => void): () => void;
}

export const dayOf = (moment: Date): Day =>
  [
    String(moment.getFullYear()).padStart(4, '0'),
    String(moment.getMonth() + 1).padStart(2, '0'),
    String(moment.getDate()).padStart(2, '0'),
  ].join('-');

/**
 * No phone had the application so early: a cheap one whose battery ran empty begins again years ago, until somebody or
 * the network puts its date right.
 */
export const isImpossibleDay = (day: Day): boolean => day < firstDay;
const firstDay = '2026-08-01';

/** Today, or the first day that it can be: whatever is reckoned in years is still right then. */
export const possibleDay = (today: Day): Day => (isImpossibleDay(today) ? firstDay : today);

/**
 * Whether less than this has passed since that moment. Where the phone's date was put back meanwhile, it has not: what
 * waits for its time to pass would else wait for months.
 */
export function isWithin(milliseconds: number, since: number, clock: Pick<Clock, 'now'>): boolean {
  const passed = clock.now().getTime() - since;
  return passed >= 0 && passed < milliseconds;
}

export const systemClock: Clock = {
  now: () => new Date(),
  today: () => dayOf(new Date()),
  after(milliseconds, work) {
    const timer = setTimeout(work, milliseconds);
    return () => clearTimeout(timer);
  },
  every(milliseconds, work) {
    const timer = setInterval(work, milliseconds);
    return () => clearInterval(timer);
  },
};
