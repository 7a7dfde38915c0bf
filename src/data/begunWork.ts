import type { Platform, Preferences } from '../platform/platform';
import { readJsonMap, type JsonMap } from './json';

/**
 * What was typed and is kept nowhere else yet, under a key of its own. It lies on the phone from half a second after the
 * last keystroke, because a phone may end the application at any moment.
 */
export class BegunWork {
  #cancel = () => {};

  constructor(
    private readonly platform: Pick<Platform, 'clock' | 'lifecycle'> & {
      readonly preferences: Pick<Preferences, 'getText' | 'setText' | 'remove'>;
    },
    private readonly key: string,
  ) {}

  read(): JsonMap | undefined {
    return readJsonMap(this.platform.preferences.getText(this.key));
  }

  /** The fields of a form. */
  readTexts(): Readonly<Record<string, string>> | undefined {
    const isText = (field: [string, unknown]): field is [string, string] => typeof field[1] === 'string';
    const kept = this.read();
    return kept && Object.fromEntries(Object.entries(kept).filter(isText));
  }

  /** `work` is asked for when the typing pauses, or the teacher leaves the application. */
  keepSoon(work: () => string): void {
    this.#cancel();
    const keep = () => void this.keep(work());
    const ends = [this.platform.clock.after(500, keep), this.platform.lifecycle.onHidden(keep)];
    this.#cancel = () => ends.forEach((end) => end());
  }

  /** Whether it is safely stored. */
  keep(work: string): Promise<boolean> {
    this.#cancel();
    return this.platform.preferences.setText(this.key, work);
  }

  forget(): void {
    this.#cancel();
    if (this.platform.preferences.getText(this.key) !== undefined) void this.platform.preferences.remove(this.key);
  }
}
