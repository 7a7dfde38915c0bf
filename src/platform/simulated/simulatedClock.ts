import { dayOf, type Clock } from '../../core/clock';

/** Time that stands still until a test moves it. */
export class SimulatedClock implements Clock {
  #now: number;
  #timers = new Set<{ at: number; every?: number; work: () => void }>();

  /** `pause` lets what a timer has begun go on before the next one. */
  constructor(
    start = '2026-10-05T08:00:00',
    private readonly pause: () => Promise<void> = settle,
  ) {
    this.#now = new Date(start).getTime();
  }
  now = () => new Date(this.#now);
  today = () => dayOf(this.now());
  after = (milliseconds: number, work: () => void) => this.#add({ at: this.#now + milliseconds, work });
  every = (milliseconds: number, work: () => void) =>
    this.#add({ at: this.#now + milliseconds, every: milliseconds, work });

  /** Moves time on and runs what falls due, in order; between two timers the promises they started go on. */
  async advance(milliseconds: number): Promise<void> {
    const end = this.#now + milliseconds;
    for (;;) {
      const due = [...this.#timers].filter((timer) => timer.at <= end).sort((a, b) => a.at - b.at)[0];
      if (!due) break;
      this.#now = Math.max(this.#now, due.at);
      if (due.every) due.at += due.every;
      else this.#timers.delete(due);
      due.work();
      await this.pause();
    }
    this.#now = end;
    await this.pause();
  }

  #add(timer: { at: number; every?: number; work: () => void }) {
    this.#timers.add(timer);
    return () => void this.#timers.delete(timer);
  }
}

/** Lets what is under way go on for a few turns of the event loop. */
export const settle = async (turns = 5): Promise<void> => {
  for (let turn = 0; turn < turns; turn++) await new Promise((resolve) => setTimeout(resolve, 0));
};
