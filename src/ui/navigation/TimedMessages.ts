import type { Clock } from '../../core/clock';
import { networkErrorMessage } from '../../core/failureMessages';
import { Notifier } from '../../core/notifier';

/** One thing to do about a message, such as « Annuler »; where it fails, that is told in turn. */
export interface MessageAction {
  readonly label: string;
  readonly run: () => unknown;
  /** For « Annuler »: what stands there again, such as « Note remise : 30. » Else it says what was taken back. */
  readonly undone?: string;
  /**
   * For what leaves a list: how several read together. One tap takes back all that went while the message stood there, the
   * last first.
   */
  readonly several?: (count: number) => string;
  /** Runs once the message has gone without its action: a decision that leaves only then can be taken back. */
  readonly otherwise?: () => unknown;
  /** `beginWork` of the route that offers it: what `run` tells there is told also to whoever has left. */
  readonly begin?: () => () => void;
}

export interface TimedMessage {
  readonly text: string;
  readonly action?: MessageAction | undefined;
  /** What it tells the state of: a newer one about the same takes its place at once. */
  readonly about?: string;
  /** Nobody waits for it: the next one takes its place at once. */
  readonly givesWay?: boolean;
  /** What it is about stands at the foot of the screen. */
  readonly atTop?: boolean;
  /** How long it is seen when no other waits: 4 unless told. With an action it is never less than 10. */
  readonly seconds?: number;
  /** What it was put together from. */
  readonly parts?: readonly TimedMessage[];
}
const shownAtLeast = 1500;
/** Who trembles, reads slowly or listens to the screen mistaps most, and has to get there. */
const offeredAtLeast = 10_000;
/** For a finger or a focus that has just left. */
const afterLeaving = 3000;

/**
 * One message at a time, each seen: those that wait only shorten the one before them. What can still be done about
 * something stands beside them, the last first, and ends for all of it together.
 */
export class TimedMessages {
  readonly current = new Notifier<TimedMessage | undefined>(undefined);
  /** The last message with an action. */
  readonly offered = new Notifier<TimedMessage | undefined>(undefined);
  /** Grows once the action of a message is done: what is seen behind it may no longer be so. */
  readonly acted = new Notifier(0);
  readonly #clock: Clock;
  #waiting: TimedMessage[] = [];
  #shownAt = 0;
  #shown = 0;
  #stopTimer = () => {};
  #offers: TimedMessage[] = [];
  #offeredAt = 0;
  #stopOffer = () => {};
  readonly #heldBy = new Set<'focus' | 'pointer'>();

  constructor(clock: Clock) {
    this.#clock = clock;
  }

  show(message: TimedMessage): void {
    this.#shown++;
    if (message.action) return this.#offer(message);
    const last = this.#waiting.at(-1) ?? this.current.value;
    if (message.about !== undefined && last?.about === message.about) {
      if (this.#waiting.pop()) return void this.#waiting.push(message);
      return this.#display(message);
    }
    if (last?.text === message.text) {
      if (this.#waiting.length === 0) this.#display(message);
      return;
    }
    if (!last || last.givesWay) return this.#display(message);
    this.#waiting.push(message);
    this.#hurry();
  }

  /** An overlay opens: what told a state is gone, another message stays as long as it takes to be seen. */
  makeRoom(): void {
    this.#withdraw(({ about }) => about !== undefined);
    if (this.current.value?.about === undefined) this.#hurry();
    else this.next();
  }

  /** Ends the message that is shown. */
  next = (): void => this.#display(this.#waiting.shift());

  /** The action that is offered was tapped; the one before it can be taken back next. */
  act = async (): Promise<void> => {
    const done = this.#offers.pop();
    this.#present();
    const shown = this.#shown;
    const end = done?.action?.begin?.();
    const isDone = await this.#run(done?.action?.run);
    end?.();
    this.acted.value++;
    // It may have told more by itself.
    if (isDone && done?.action?.label.startsWith('Annuler') && shown === this.#shown)
      this.show({ text: undoneText(done), givesWay: true });
  };

  /** What was offered would do something else by now, or nothing. */
  withdraw(run: MessageAction['run']): void {
    this.#withdraw(({ action }) => action?.run === run);
  }
  #withdraw(isOver: (message: TimedMessage) => boolean): void {
    const left = this.#offers.filter((message) => !isOver(message));
    if (left.length === this.#offers.length) return;
    this.#offers = left;
    this.#present();
  }

  /** What is offered stays as long as focus or finger is on it. */
  hold = (by: 'focus' | 'pointer', isThere: boolean): void => {
    if (isThere) this.#heldBy.add(by);
    else if (this.#heldBy.delete(by)) this.#endOffers(afterLeaving);
  };

  /** The application is left: what could still be taken back holds now. */
  settle = (): void => {
    const decisions = this.#offers.filter(({ action }) => action?.otherwise);
    if (decisions.length === 0) return;
    this.#offers = this.#offers.filter((message) => !decisions.includes(message));
    this.#present();
    for (const { action } of decisions) void this.#run(action!.otherwise);
  };

  async #run(action: (() => unknown) | undefined): Promise<boolean> {
    try {
      await action?.();
      return true;
    } catch (failure) {
      this.show({ text: networkErrorMessage(failure) });
      return false;
    }
  }

  #offer(message: TimedMessage): void {
    if (message.about !== undefined) this.#offers = this.#offers.filter(({ about }) => about !== message.about);
    const last = this.#offers.at(-1);
    const joined = last && together(last, message);
    if (joined) this.#offers.pop();
    this.#offers.push(joined ?? message);
    this.#present();
  }

  #present(): void {
    this.#stopOffer();
    const last = this.#offers.at(-1);
    this.#offeredAt = this.#clock.now().getTime();
    this.offered.value = last;
    if (last) this.#endOffers(0);
    else this.#heldBy.clear();
  }

  /** Once the last one was there long enough, at the soonest in so many milliseconds. */
  #endOffers(soonest: number): void {
    this.#stopOffer();
    const time = Math.max(offeredAtLeast, (this.#offers.at(-1)?.seconds ?? 0) * 1000);
    // Never longer than that: the phone's date may be put back meanwhile.
    const left = Math.min(time, this.#offeredAt + time - this.#clock.now().getTime());
    this.#stopOffer = this.#clock.after(Math.max(soonest, left), () => {
      if (this.#heldBy.size > 0) return;
      const gone = this.#offers;
      this.#offers = [];
      this.#present();
      for (const { action } of gone) void this.#run(action?.otherwise);
    });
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

const undoneText = ({ text, action, parts }: TimedMessage): string =>
  (!parts && action?.undone) || `Annulé : ${text.charAt(0).toLowerCase()}${text.slice(1)}`;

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
