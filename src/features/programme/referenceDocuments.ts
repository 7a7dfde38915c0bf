import { apiPath } from '../../api/apiPath';
import type { App } from '../../app';
import { sha256 } from '../../core/digest';
import { Notifier } from '../../core/notifier';
import { kindergartenLevels, primaryLevels, type PrimaryLevel } from '../../core/levels';
import { isJsonMap, mapIn, textOf, type JsonMap } from '../../data/json';
import { readTimetable } from '../../data/timetable';
import { receivedDocuments } from './receivedDocuments';

/** What each document is known to hold; its readers look at the elements themselves. */
export interface ReferenceDocument {
  programme: Readonly<Record<PrimaryLevel, { readonly entrees: readonly unknown[] } & JsonMap>>;
  emploi_du_temps: readonly unknown[];
  bon_a_savoir: { readonly entrees: readonly unknown[] };
  tutoriels: { readonly tutoriels: readonly unknown[] } & JsonMap;
}
export type ReferenceKey = keyof ReferenceDocument;

const referenceAssetPaths: Readonly<Record<ReferenceKey, string>> = {
  programme: 'data/programme_de_cours_officiel.json',
  emploi_du_temps: 'data/emploi_du_temps_officiel.json',
  bon_a_savoir: 'data/bon_a_savoir.json',
  tutoriels: 'data/tutoriels.json',
};
const keys = Object.keys(referenceAssetPaths) as ReferenceKey[];

/** One line that cannot be read would take a level's whole timetable away. */
const isWholeTimetable = (value: unknown) => {
  const grids = Array.isArray(value) ? value.map(readTimetable) : [];
  const levels = new Set(grids.map((grid) => grid?.niveau));
  return !levels.has(undefined) && [...kindergartenLevels, ...primaryLevels].every((level) => levels.has(level));
};
const isFilledList = (value: unknown) => Array.isArray(value) && value.length > 0;
const isValidReferential: Readonly<Record<ReferenceKey, (value: unknown) => boolean>> = {
  programme: (value) =>
    isJsonMap(value) && primaryLevels.every((level) => Array.isArray(mapIn(value[level])['entrees'])),
  emploi_du_temps: isWholeTimetable,
  bon_a_savoir: (value) => isJsonMap(value) && isFilledList(value['entrees']),
  tutoriels: (value) => isJsonMap(value) && isFilledList(value['tutoriels']),
};

/**
 * The programme, the timetables, the tips and the tutorials: `app.service(referenceDocuments).read('programme')`. Each
 * comes with the application, and the backend may publish a newer one.
 */
export const referenceDocuments = (app: App): ReferenceDocuments => new ReferenceDocuments(app);

class ReferenceDocuments {
  /** Grows when a refresh has replaced documents: read them again. */
  readonly revision = new Notifier(0);
  readonly #read = new Map<ReferenceKey, Promise<unknown>>();
  #refreshing: Promise<void> | undefined;

  constructor(private readonly app: App) {}

  /** Shared by all who ask: never altered. The copy on this phone; where it is damaged, the one built in. */
  read<Key extends ReferenceKey>(key: Key): Promise<ReferenceDocument[Key]> {
    let document = this.#read.get(key);
    if (!document) {
      document = this.#load(key);
      this.#read.set(key, document);
      document.catch(() => this.#read.delete(key)); // a first visit that lost its network tries again
    }
    return document as Promise<ReferenceDocument[Key]>;
  }

  /** Refreshes as soon as there is a network: an application that was started without one may stay open for weeks. */
  start(): Promise<void> {
    this.app.platform.network.onChange((connected) => connected && void this.refresh());
    return this.refresh();
  }

  /** Fetches what the backend has published since; once in the life of the application. Never fails. */
  refresh(): Promise<void> {
    return (this.#refreshing ??= this.#refresh().catch(() => void (this.#refreshing = undefined)));
  }

  get #received() {
    return this.app.service(receivedDocuments);
  }

  async #load(key: ReferenceKey): Promise<unknown> {
    const bytes = await this.#received.read(key).catch(() => undefined);
    const received = bytes && readDocument(key, bytes);
    if (received) return received;
    if (bytes) await this.#received.forget(key);
    return JSON.parse(await this.app.platform.readAsset(referenceAssetPaths[key]));
  }

  async #refresh(): Promise<void> {
    const published = await this.app.requests.ask('GET', '/referentiels');
    let changed = false;
    for (const key of keys) {
      const version = textOf(mapIn(published[key])['version']);
      if (version) changed = (await this.#update(key, version).catch(() => false)) || changed;
    }
    if (changed) this.revision.value++;
  }

  /** Whether the document was replaced. */
  async #update(key: ReferenceKey, version: string): Promise<boolean> {
    if (version === ((await this.#received.version(key)) ?? (await this.#builtInVersion(key)))) return false;
    const { status, headers, bytes } = await this.app.requests.sendForBytes('GET', apiPath`/referentiels/${key}`);
    const document = status === 200 && readDocument(key, bytes);
    if (!document) return false;
    await this.#received.keep(key, bytes, headers.get('x-version') ?? version);
    this.#read.set(key, Promise.resolve(document));
    return true;
  }

  /** The backend names the version of a text in the same way. */
  async #builtInVersion(key: ReferenceKey): Promise<string> {
    const text = await this.app.platform.readAsset(referenceAssetPaths[key]);
    return (await sha256(text.replaceAll('\r\n', '\n'))).slice(0, 32);
  }
}

/** Nothing where the text is cut, or is not this document. */
function readDocument(key: ReferenceKey, bytes: Uint8Array<ArrayBuffer>): unknown {
  try {
    const value: unknown = JSON.parse(new TextDecoder('utf-8', { fatal: true }).decode(bytes));
    return isValidReferential[key](value) ? value : undefined;
  } catch {
    return undefined;
  }
}
