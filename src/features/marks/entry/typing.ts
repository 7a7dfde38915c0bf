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
  /** Why the last key was refused: what is typed is not the mark that was meant. */
  #refusal: string | undefined;
  #waiting: (() => void)[] = [];
  #storing = Promise.resolve();

  /** `total`: of the mark that is being typed now. */
  constructor(readonly total: () => number) {}

  get isRefused(): boolean {
    return this.#refusal !== undefined;
  }

  /**
   * Answers how to take the key back: the finger may have meant a scroll, or the way back. Whatever came after a refused key
   * would make another mark of what is left, and so would the first digits of the next one: only « Effacer » goes on, and
   * takes back the last key, as it always does.
   */
  readonly press = (key: Key): (() => void) => {
    if (this.busy.value) {
      let takeBack = (): void => void (this.#waiting = this.#waiting.filter((each) => each !== press));
      const press = () => void (takeBack = this.press(key));
      this.#waiting.push(press);
      return () => takeBack();
    }
    const [text, notice, refusal] = [this.text.value, this.notice.value, this.#refusal];
    this.#type(key);
    const [typed, told] = [this.text.value, this.notice.value];
    return () => {
      if (this.text.value !== typed || this.notice.value !== told) return;
      this.#refusal = refusal;
      this.text.value = text;
      this.notice.value = notice;
    };
  };

  #type(key: Key): void {
    if (key === 'effacer') return this.#accept(backspace(this.text.value));
    if (this.isRefused) return this.#refuse();
    const typed = applyKey(this.text.value, key, this.total());
    if ('text' in typed) return this.#accept(typed.text);
    this.#refusal = typed.refusal; // first: whoever hears of the text asks whether it was refused
    this.text.value += key;
    this.notice.value = { text: typed.refusal, isError: true };
  }

  #accept(text: string): void {
    this.#refusal = undefined;
    this.text.value = text;
    this.notice.value = undefined;
  }

  #refuse(): void {
    this.notice.value = { text: `Note non enregistrée : effacez-la. ${this.#refusal}`, isError: true };
  }

  /** Begins the next mark. */
  begin(notice?: string, isEnd = false): void {
    this.#refusal = undefined;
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
   * lost, it would give the next mark to an absent pupil.
   */
  confirm(action: () => void): void {
    if (this.busy.value) this.#waiting.push(() => this.confirm(action));
    else action();
  }

  /**
   * Whatever leaves a mark comes through here: what is typed is stored first, if anything is. Where it was refused or
   * can't be stored, the mark is not left.
   */
  async storeThen(save: (mark: number) => Promise<void>, goOn: () => void, failed = ''): Promise<void> {
    const mark = readNumber(this.text.value);
    if (this.isRefused) return this.#refuse();
    if (mark === undefined) return goOn();
    await this.store(async () => {
      await save(mark);
      goOn();
    }, failed);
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
