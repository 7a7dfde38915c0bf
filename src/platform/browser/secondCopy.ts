import type { PreferenceValue } from '../mirroredPreferences';
import type { Preferences, PrivateFiles } from '../platform';

type Entries = readonly (readonly [string, PreferenceValue])[];
interface PhoneCopy {
  readonly identifier: string | undefined;
  readonly preferences: Entries;
}

const path = 'copie/telephone.json';
const damagedPath = 'copie/telephone.illisible.json';
/** Stands among the preferences once there is a copy: where it is missing, they were emptied since. */
const copiedKey = 'copie_faite';

/**
 * A browser that finds its IndexedDB damaged, as a power cut may leave it, empties it without a word. The private files
 * survive that, so that a copy there gives back what nobody could type again: settings, forms, and the identifier
 * under which the databases are found.
 */
export class SecondCopy {
  #isOld = true;

  constructor(private readonly files: Pick<PrivateFiles, 'read' | 'write'>) {}

  /** Nothing on a new phone. */
  async identifier(): Promise<string | undefined> {
    return (await this.#read())?.identifier;
  }

  /** The preferences that were stored once and are gone. */
  async lost(stored: Entries): Promise<Entries> {
    const known = new Set(stored.map(([key]) => key));
    if (known.has(copiedKey)) return [];
    return (await this.#read())?.preferences.filter(([key]) => !known.has(key)) ?? [];
  }

  /** A preference has changed: the next `renew` has work to do. */
  markOld(): void {
    this.#isOld = true;
  }

  async renew(preferences: Preferences, identifier: Promise<string | undefined>): Promise<void> {
    if (!this.#isOld) return;
    this.#isOld = false;
    try {
      const copy = { identifier: await identifier, preferences: entriesOf(preferences) };
      if (!copy.identifier) throw new Error('no identifier to copy');
      await this.files.write(path, new TextEncoder().encode(JSON.stringify(copy)));
      if (!preferences.getFlag(copiedKey)) await preferences.setFlag(copiedKey, true);
    } catch {
      this.#isOld = true; // the former copy stands until the next occasion
    }
  }

  async #read(): Promise<PhoneCopy | undefined> {
    const bytes = await this.files.read(path);
    if (!bytes) return undefined;
    const text = new TextDecoder().decode(bytes);
    try {
      return JSON.parse(text) as PhoneCopy;
    } catch {
      // What damaged the databases may have cut it too. The application starts all the same, and the identifier, with
      // which the text begins, still finds the marks.
      await this.files.write(damagedPath, bytes).catch(() => {});
      return { identifier: /^{"identifier":"([^"]+)"/.exec(text)?.[1], preferences: [] };
    }
  }
}

const entriesOf = (preferences: Preferences): Entries =>
  preferences.keys().map((key) => {
    const value =
      preferences.getText(key) ?? preferences.getNumber(key) ?? preferences.getFlag(key) ?? preferences.getList(key);
    return [key, value!];
  });
