import type { Clock } from '../../core/clock';
import { Notifier } from '../../core/notifier';

export interface TimedMessage {
  readonly text: string;
  /** One thing to do about it, such as « Annuler »; where it fails, that is told in turn. */
  readonly action?: { readonly label: string; readonly run: () => unknown } | undefined;
  /** What it tells the state of: a newer one about the same takes its place at once. */
  readonly about?: string;
  /** How long it is seen when no other waits: 4 unless told. */
  readonly seconds?: number;
}
const shownAtLeast = 1500;

/** One message at a time, each seen: those that wait only shorten the one before them. */
export class TimedMessages {
  readonly current = new Notifier<TimedMessage | undefined>(undefined);
  readonly #clock: Clock;
  readonly #waiting: TimedMessage[] = [];
  #shownAt = 0;
  #stopTimer = () => {};

  constructor(clock: Clock) {
    this.#clock = clock;
  }

  show(message: TimedMessage): void {
    const last = this.#waiting.at(-1) ?? this.current.value;
    if (last?.text === message.text && this.#waiting.length > 0) return;
    if (message.about !== undefined && last?.about === message.about) {
      if (this.#waiting.pop()) return void this.#waiting.push(message);
      return this.#display(message);
    }
    if (!last || last.text === message.text) return this.#display(message);
    this.#waiting.push(message);
    this.#hurry();
  }

  /** An overlay opens: what told a state is gone, another message stays as long as it takes to be seen. */
  makeRoom(): void {
    if (this.current.value?.about === undefined) this.#hurry();
    else this.next();
  }

  /** Ends the message that is shown. */
  next = (): void => this.#display(this.#waiting.shift());

  #hurry(): void {
    if (this.current.value) this.#endAt(this.#shownAt + shownAtLeast);
  }

  #display(message: TimedMessage | undefined): void {
    this.#stopTimer();
    this.current.value = message;
    this.#shownAt = this.#clock.now().getTime();
    if (message) this.#endAt(this.#shownAt + (this.#waiting.length > 0 ? shownAtLeast : (message.seconds ?? 4) * 1000));
  }

  #endAt(moment: number): void {
    this.#stopTimer();
    this.#stopTimer = this.#clock.after(Math.max(0, moment - this.#clock.now().getTime()), this.next);
  }
}
