import { readJsonMap } from '../../../data/json';
import type { Platform } from '../../../platform/platform';
import type { SheetCorrections } from '../model/corrections';

/**
 * Corrections that are not saved with their sheet yet. They lie on the phone from half a second after they were typed,
 * because a phone may end the application at any moment.
 */
export class TypedCorrections {
  readonly #key: string;
  #cancel = () => {};

  constructor(
    private readonly platform: Pick<Platform, 'clock' | 'preferences'>,
    sheetId: string,
  ) {
    this.#key = `fiche_corrections_${sheetId}`;
  }

  read(): SheetCorrections | undefined {
    return readJsonMap(this.platform.preferences.getText(this.#key));
  }

  /** `corrections` are asked for when the typing pauses. */
  keepSoon(corrections: () => string): void {
    this.#cancel();
    this.#cancel = this.platform.clock.after(500, () => void this.keep(corrections()));
  }

  /** Whether they are safely stored. */
  keep(corrections: string): Promise<boolean> {
    this.#cancel();
    return this.platform.preferences.setText(this.#key, corrections);
  }

  forget(): void {
    this.#cancel();
    if (this.platform.preferences.getText(this.#key) !== undefined) void this.platform.preferences.remove(this.#key);
  }
}
