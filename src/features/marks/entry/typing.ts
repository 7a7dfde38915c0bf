import { networkErrorMessage } from '../../../core/failureMessages';
import { Notifier } from '../../../core/notifier';
import { readNumber } from '../../../core/numbers';
import { applyKey, backspace, type Key } from './keypad';

export interface Notice {
  readonly text: string;
  readonly isError?: boolean;
  /** No mark comes after this one. */
  readonly isEnd?: boolean;
}

/**
 * The mark being typed, one after the other. A key pressed while the one before is being stored waits for it: a lost
 * first digit would turn 15 into 5.
 */
export class Typing {
  readonly text = new Notifier('');
  readonly notice = new Notifier<Notice | undefined>(undefined);
  readonly busy = new Notifier(false);
  #waiting: (() => void)[] = [];
  #storing = Promise.resolve();

  /** `total`: of the mark that is being typed now. */
  constructor(readonly total: () => number) {}

  /** Nothing where nothing is typed. */
  get mark(): number | undefined {
    return readNumber(this.text.value);
  }

  readonly press = (key: Key): void => {
    if (this.busy.value) {
      this.#waiting.push(() => this.press(key));
      return;
    }
    if (key === 'effacer') return this.#accept(backspace(this.text.value));
    const typed = applyKey(this.text.value, key, this.total());
    if ('text' in typed) this.#accept(typed.text);
    else this.notice.value = { text: typed.refusal, isError: true };
  };

  #accept(text: string): void {
    this.text.value = text;
    this.notice.value = undefined;
  }

  /** Begins the next mark. */
  begin(notice?: string, isEnd = false): void {
    this.text.value = '';
    this.notice.value = notice === undefined ? undefined : { text: notice, isEnd };
  }

  /** Goes on with a mark that was typed before the phone ended the application. */
  takeUp(typed: string): void {
    this.text.value = typed;
    this.notice.value = { text: "Note reprise : elle n'était pas encore enregistrée." };
  }

  /**
   * What confirms the mark, or passes over one where nothing is typed. While another is being stored it waits like a key:
   * lost, it would give the next mark to an absent pupil. `anew`: it cannot be the second half of a double tap.
   */
  confirm(action: () => void, anew = false): void {
    if (!this.busy.value) action();
    else if (anew || this.#waiting.length > 0) this.#waiting.push(() => this.confirm(action, true));
  }

  /** Stores or erases; a failure is told after `failed`, and what was typed stays. */
  store(work: () => Promise<void>, failed = ''): Promise<void> {
    return (this.#storing = this.#store(work, failed));
  }

  /** Ends once nothing is being stored. */
  async settled(): Promise<void> {
    while (this.busy.value) await this.#storing;
  }

  async #store(work: () => Promise<void>, failed: string): Promise<void> {
    this.notice.value = undefined;
    this.busy.value = true;
    try {
      await work();
    } catch (failure) {
      this.#waiting = [];
      this.notice.value = { text: failed + networkErrorMessage(failure), isError: true };
    }
    this.busy.value = false;
    for (const press of this.#waiting.splice(0)) press();
  }
}
