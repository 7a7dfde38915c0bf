import type { App } from '../../app';
import { dayOf, type Day } from '../../core/clock';
import { Notifier } from '../../core/notifier';
import { greetingForHour } from './greeting';

export interface WelcomeDayState {
  readonly greeting: string;
  readonly today: Day;
}

/** The time as the welcome screen shows it, while it is seen: `app.service(welcomeDay)`. */
export const welcomeDay = ({ platform: { clock, lifecycle } }: App) => {
  const read = (now = clock.now()): WelcomeDayState => ({
    greeting: greetingForHour(now.getHours()),
    today: dayOf(now),
  });
  const day = new Notifier(read());
  const now = new Notifier(clock.now());
  const refresh = (): void => {
    now.value = clock.now();
    const next = read(now.value);
    if (next.greeting !== day.value.greeting || next.today !== day.value.today) day.value = next;
  };
  return {
    /** Changes with the greeting and at midnight. */
    day,
    /** Changes at the start of each minute. */
    now,
    refresh,
    /** Keeps both up to date; the answer ends it. */
    follow(): () => void {
      let stopTimer = () => {};
      const tick = () => {
        stopTimer();
        refresh();
        stopTimer = clock.after(60_020 - (now.value.getTime() % 60_000), tick);
      };
      tick();
      const ends = [lifecycle.onResumed(tick), lifecycle.onHidden(() => stopTimer())];
      return () => {
        stopTimer();
        for (const end of ends) end();
      };
    },
  };
};
