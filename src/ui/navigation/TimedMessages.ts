import type { Clock } from '../../core/clock';
import { networkErrorMessage } from '../../core/failureMessages';
import { Notifier } from '../../core/notifier';

/** One thing to do about a message, such as « Annuler »; where it fails, that is told in turn. */
export interface MessageAction {
  readonly label: string;
  readonly run: () => unknown;
  /**
   * For what leaves a list, whose next line then slides under the finger: how several read together. One tap takes back
   * all that went while the message stood there, the last first.
   */
  readonly several?: (count: number) => string;
  /** Runs once the message has gone without its action: a decision that leaves only then can be taken back. */
  readonly otherwise?: () => unknown;
}

export interface TimedMessage {
  readonly text: string;
  readonly action?: MessageAction | undefined;
  /** What it tells the state of: a newer one about the same takes its place at once. */
  readonly about?: string;
  /** What it is about stands at the foot of the screen. */
  readonly atTop?: boolean;
  /** How long it is seen when no other waits: 4 unless told. */
  readonly seconds?: number;
  /** What it was put together from. */
  readonly parts?: readonly TimedMessage[];
}
const shownAtLeast = 1500;

/** One message at a time, each seen: those that wait only shorten the one before them. */
export class TimedMessages {
  readonly current = new Notifier<TimedMessage | undefined>(undefined);
  /** How many lines have left a list: for a moment after each, a second tap is not meant for the next line. */
  readonly removals = new Notifier(0);
  /** Grows once the action of a message is done: what is seen behind it may no longer be so. */
  readonly acted = new Notifier(0);
  readonly #clock: Clock;
  #waiting: TimedMessage[] = [];
  #shownAt = 0;
  #stopTimer = () => {};

  constructor(clock: Clock) {
    this.#clock = clock;
  }

  show(message: TimedMessage): void {
    if (message.action?.several) this.removals.value++;
    const last = this.#waiting.at(-1) ?? this.current.value;
    const joined = last && together(last, message);
    if (joined || (message.about !== undefined && last?.about === message.about)) {
      if (this.#waiting.pop()) return void this.#waiting.push(joined ?? message);
      return this.#display(joined ?? message);
    }
    if (last && last.text === message.text && !message.action && !last.action) {
      if (this.#waiting.length === 0) this.#display(message);
      return;
    }
    if (!last) return this.#display(message);
    this.#waiting.push(message);
    this.#hurry();
  }

  /** An overlay opens: what told a state is gone, another message stays as long as it takes to be seen. */
  makeRoom(): void {
    if (this.current.value?.about === undefined) this.#hurry();
    else this.next();
  }

  /** Ends the message that is shown. */
  next = (): void => {
    const gone = this.current.value;
    this.#display(this.#waiting.shift());
    void this.#run(gone?.action?.otherwise);
  };

  /** The action of the message that is shown was tapped. */
  act = async (): Promise<void> => {
    const run = this.current.value?.action?.run;
    this.#display(this.#waiting.shift());
    await this.#run(run);
    this.acted.value++;
  };

  /** The application is left: what could still be taken back holds now, also where its message only waits to be shown. */
  settle = (): void => {
    const decisions = this.#waiting.filter(({ action }) => action?.otherwise);
    this.#waiting = this.#waiting.filter((message) => !decisions.includes(message));
    if (this.current.value?.action?.otherwise) this.next();
    for (const { action } of decisions) void this.#run(action!.otherwise);
  };

  async #run(action: (() => unknown) | undefined): Promise<void> {
    try {
      await action?.();
    } catch (failure) {
      this.show({ text: networkErrorMessage(failure) });
    }
  }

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

/** Both removals in one message, where they are of one kind. Each decision leaves by itself, and is told if it can't. */
function together(last: TimedMessage, message: TimedMessage): TimedMessage | undefined {
  const parts = [...(last.parts ?? [last]), message];
  const several = message.action?.several;
  const joins = ({ text, action }: TimedMessage) => action?.several && !action.otherwise && text === message.text;
  if (!several || !parts.every(joins)) return undefined;
  const run = async () => {
    for (const { action } of parts.toReversed()) await action!.run();
  };
  return { text: several(parts.length), action: { ...message.action!, run }, parts };
}
