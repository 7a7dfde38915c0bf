import { DirectorApi } from '../../api/directorApi';
import type { Received } from '../../api/answerForm';
import type { JsonObject } from '../../api/exchange';
import type { App } from '../../app';
import type { ClassResultsAnswer } from '../../core/directorAnswers';
import { isWithin } from '../../core/clock';
import { NoConnectionError, ServerRefusal } from '../../core/errors';
import { safeParse } from '../../core/safeParse';
import { isJsonMap, readJsonMap } from '../../data/json';
import { directorAccess } from './directorAccess';
import type { Direction, DirectorState } from './directorState';
import { holdsNames, mayHoldNames } from './nominativeCopies';
import { typedByDirector } from './typedReports';

/** What a screen of the director's space shows, and since when it stands. */
export interface DirectorFetchResult<Data = JsonObject> {
  readonly data: Data;
  readonly receivedAt: Date;
  /** The backend is out of reach: nothing may be decided on it. */
  readonly fromOfflineCopy: boolean;
}

/** `app.service(directorStatus)`: every answer of the director's space is read through it, online and offline. */
export const directorStatus = (app: App) => new DirectorStatus(app);

const stateEntry = ['_', 'etat'] as const;
const askedAgainAfter = 600_000;
/** A refusal after which the teacher directs this school no more. */
export const isAccessRefusal = (failure: unknown): boolean =>
  failure instanceof ServerRefusal &&
  ['ROLE_ABSENT', 'ETABLISSEMENT_FERME', 'FONCTION_INACTIVE'].includes(failure.code ?? '');

class DirectorStatus {
  readonly api: DirectorApi;
  #purges = 0;
  #keeping: Promise<unknown> = Promise.resolve();
  #askedAt = -Infinity;

  constructor(private readonly app: App) {
    this.api = new DirectorApi(app.requests);
    // papers name the director as the copy does, and the other phone may have been in use for weeks
    app.navigator.accountIsBack.add(() => {
      this.#askedAt = -Infinity;
      void this.refresh();
    });
  }

  /** Grows with each purge: an answer that was asked for before one is no longer kept. */
  get purges(): number {
    return this.#purges;
  }

  /**
   * For whoever only shows the way to the space: at most every ten minutes, and without a word where it fails. Names
   * that teachers no longer share leave the phone by it, also while its director stays away from the space.
   */
  async refresh(): Promise<void> {
    const { clock } = this.app.platform;
    if (isWithin(askedAgainAfter, this.#askedAt, clock)) return;
    this.#askedAt = clock.now().getTime();
    await this.load().catch(() => {});
  }

  /** The account's state, or the copy of it; nothing where the space is closed, or no copy lies on this phone. */
  load = (): Promise<DirectorFetchResult<DirectorState> | undefined> =>
    this.fetchState().catch((failure: unknown) => {
      if (failure instanceof NoConnectionError) return this.keptState();
      throw failure;
    });

  /** The account's state as the backend has it; nothing where the space is closed. */
  async fetchState(): Promise<DirectorFetchResult<DirectorState> | undefined> {
    const access = this.app.service(directorAccess);
    const key = await this.directorCacheKey(...stateEntry);
    try {
      const data = await this.api.fetchState();
      this.#behind(access.setDirectorAvailable(true));
      this.#behind(data.directeur ? this.#purgeNominativeResults(data) : this.purgeCache());
      this.#behind(this.#saveCachedCopy(key, data));
      return this.#fresh(data);
    } catch (failure) {
      if (!(failure instanceof ServerRefusal && failure.code === 'FONCTION_INACTIVE')) throw failure;
      await access.setDirectorAvailable(false);
      await this.purgeCache({ withState: true });
      return undefined;
    }
  }

  /**
   * The backend's answer, which is kept under its entry (`classes`, `comparaison|Composition 1`…). A refusal that ends the
   * role deletes all copies.
   */
  async fetchAndKeep<Data extends object>(
    establishment: string,
    entry: string,
    fetch: (api: DirectorApi) => Promise<Data>,
  ): Promise<DirectorFetchResult<Data>> {
    const purges = this.#purges;
    const key = await this.directorCacheKey(establishment, entry);
    try {
      const data = await fetch(this.api);
      const [kind, attachment] = entry.split('|');
      if (kind === 'resultats' && (data as Received<ClassResultsAnswer>).nominatif !== true)
        this.#behind(this.#removeNames(establishment, `resultats|${attachment}|`, new Set()));
      if (purges === this.#purges) this.#behind(this.#saveCachedCopy(key, data));
      return this.#fresh(data);
    } catch (failure) {
      if (isAccessRefusal(failure)) await this.purgeCache();
      throw failure;
    }
  }

  /** What was decided here is in the copy too, which may be read before the next answer. */
  changeKeptState = (changes: JsonObject) => this.changeKeptAnswer(...stateEntry, changes);
  async changeKeptAnswer(establishment: string, entry: string, changes: JsonObject): Promise<void> {
    const copy = await this.keptAnswer(establishment, entry);
    if (copy)
      await this.#saveCachedCopy(await this.directorCacheKey(establishment, entry), { ...copy.data, ...changes });
  }

  /** What the phone keeps of the two, to be read while the backend is asked, and where it is out of reach. */
  keptState = async () => this.#readCachedCopy<DirectorState>(await this.directorCacheKey(...stateEntry));
  keptAnswer = async <Data = JsonObject>(establishment: string, entry: string) =>
    this.#readCachedCopy<Data>(await this.directorCacheKey(establishment, entry));

  /** Where the phone keeps something of one school: copies under such a key go with the role. */
  directorCacheKey = async (establishment: string, entry: string): Promise<string> =>
    `${await this.#ownedBy()}${establishment}::${entry}`;

  /** By which teachers attach their classes, where this phone was the last to make it. */
  keptCode = async ({ etablissement }: Direction): Promise<string | undefined> =>
    this.app.platform.preferences.getText(await this.directorCacheKey(String(etablissement?.id), 'code'));

  /** Deletes all that this phone keeps of the director's space, but the state itself and what only this phone has. */
  async purgeCache({ withState = false } = {}): Promise<void> {
    this.#purges++;
    await this.#removeAll(await this.#ownedBy(), withState ? undefined : await this.directorCacheKey(...stateEntry));
  }

  /** Who waits for an answer does not wait until it is kept: the phone's store may be busy for seconds. */
  #behind(work: Promise<unknown>): void {
    this.#keeping = Promise.allSettled([this.#keeping, work]);
  }

  /** Resolves once all answers until now are kept. */
  settled = (): Promise<unknown> => this.#keeping;

  #fresh<Data>(data: Data): DirectorFetchResult<Data> {
    return { data, receivedAt: this.app.platform.clock.now(), fromOfflineCopy: false };
  }

  async #saveCachedCopy(key: string, donnees: object): Promise<void> {
    const le = this.app.platform.clock.now().toISOString();
    await this.app.platform.texts.write(key, JSON.stringify({ le, donnees }));
  }

  async #readCachedCopy<Data>(key: string): Promise<DirectorFetchResult<Data> | undefined> {
    // One that cannot be read is none: the next answer takes its place.
    const { le, donnees } = readJsonMap(await this.app.platform.texts.read(key)) ?? {};
    const receivedAt = safeParse(String(le));
    if (!isJsonMap(donnees) || !receivedAt) return undefined;
    return { data: donnees as Data, receivedAt, fromOfflineCopy: true };
  }

  /** Names that a teacher no longer shares leave this phone. */
  async #purgeNominativeResults(state: DirectorState): Promise<void> {
    const { etablissement, rattachements_nominatifs } = state.directeur ?? {};
    if (!etablissement?.id || !Array.isArray(rattachements_nominatifs)) return;
    await this.#removeNames(String(etablissement.id), '', new Set(rattachements_nominatifs.map(String)));
  }

  async #removeNames(establishment: string, beginning: string, shared: ReadonlySet<string>): Promise<void> {
    const { texts } = this.app.platform;
    const school = await this.directorCacheKey(establishment, '');
    await texts.settled();
    const entries = (await texts.keys(school + beginning)).map((key) => key.slice(school.length));
    await Promise.all(
      entries
        .filter((entry) => mayHoldNames(entry, shared))
        .map(async (entry) => {
          const copy = await this.#readCachedCopy<JsonObject>(school + entry);
          if (!copy || holdsNames(entry, copy.data, shared)) await texts.remove(school + entry);
        }),
    );
  }

  /** Also what others keep under such a key in the preferences: the code, the monthly reports. */
  async #removeAll(prefix: string, except?: string): Promise<void> {
    const { texts, preferences } = this.app.platform;
    await texts.settled(); // an answer may still be on its way there
    const copies = (await texts.keys(prefix)).filter((key) => key !== except);
    await Promise.all([
      ...copies.map((key) => texts.remove(key)),
      ...preferences.keys(prefix).map((key) => {
        const stays = typedByDirector(key.slice(key.lastIndexOf('::') + 2), preferences.getText(key));
        return stays === undefined ? preferences.remove(key) : preferences.setText(key, stays);
      }),
    ]);
  }

  /** Copies belong to the phone's identity: another one never reads them. */
  async #ownedBy(): Promise<string> {
    const device = await this.app.identity.loadDeviceIdentity();
    return `directeur_v1::${device?.identity ?? 'inconnu'}::`;
  }
}
