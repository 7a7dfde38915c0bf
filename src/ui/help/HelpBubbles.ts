import { Notifier } from '../../core/notifier';
import type { Preferences } from '../../platform/platform';

/** The bubble that points to the help: on one screen at a time, until the teacher closes it for good. */
export class HelpBubbles {
  /** Nothing until it was first read. */
  readonly closed = new Notifier<boolean | undefined>(undefined);
  #shown = 0;
  constructor(private readonly preferences: Preferences) {}

  close(): void {
    this.closed.value = true;
    void this.preferences.setFlag('bulle_aide_fermee', true);
  }

  /** For a screen that may show the bubble, as long as it is open: `show` is told when to. */
  attend(show: (shown: boolean) => void): () => void {
    let mine = false;
    const apply = () => {
      const next = this.closed.value === false && (mine || this.#shown === 0);
      if (next === mine) return;
      mine = next;
      this.#shown += mine ? 1 : -1;
      show(mine);
    };
    const stop = this.closed.subscribe(apply);
    this.closed.value ??= this.preferences.getFlag('bulle_aide_fermee') ?? false;
    apply();
    return () => {
      stop();
      if (mine) this.#shown--;
    };
  }
}
