import type { JsonObject } from '../../api/exchange';
import type { RequestClient } from '../../api/requestClient';
import type { Clock } from '../../core/clock';
import { AppError, SqlError, SQLITE_CORRUPT, SQLITE_FULL } from '../../core/errors';
import { isConnectionFailure } from '../../core/failureMessages';
import { Listeners } from '../../core/listeners';
import { Notifier } from '../../core/notifier';
import type { Random } from '../../core/random';
import type { Preferences } from '../../platform/platform';
import { PatientOpening, SharedOpenings } from '../identityDatabases';
import { openMainStore, type DamagedFile, type MainStore } from '../mainStore/mainStore';
import { hasPendingChange } from '../mainStore/queue';
import type { StoredCopy } from '../mainStore/reading';
import { Missing } from '../missing';
import { isDamaged, type SqlDatabases } from '../sql';
import { isFullPhone, StoreError, StoreValidationError } from '../storeErrors';

export interface ClientSurroundings {
  readonly requests: RequestClient;
  /** Whether the backend can be reached now; the answer is kept for a while. */
  readonly probe: { isBackendReachable(): Promise<boolean>; forgetBackendProbe(): void };
  /** What became of the openings of the store; the backend is told. */
  readonly health: {
    recordStorageFailure(failure: unknown): void;
    recordStorageRecovered(): void;
    readonly isFull: boolean;
  };
  /** Fails where the phone has no usable identity. */
  readonly identity: () => Promise<string>;
  readonly databases: SqlDatabases;
  readonly preferences: Preferences;
  readonly clock: Clock;
  readonly random: Random;
}

/** What a load gives, and where it comes from. */
export interface LoadResult<T> {
  readonly value: T;
  /** The value comes from the phone and not from a fresh answer. */
  readonly fromLocalCopy: boolean;
  /** When the copy was received. */
  readonly localCopyDate: Date | undefined;
  /** The figures are the backend's last ones, and marks have changed since. */
  readonly resultsToRecompute: boolean;
  /** The figures were computed on the phone. */
  readonly computedOnPhone: boolean;
  /** Computed on the phone while changes wait to be sent. */
  readonly computedWithPendingChanges: boolean;
  /** The phone holds only the marks that were typed on it, if any, and the backend gave no others. */
  readonly lacksMarks?: 'some' | 'all';
}

/** Neither the backend nor the phone can give the data. */
export class NoLocalCopy extends AppError {
  override name = 'NoLocalCopy';
  constructor() {
    super(
      "Pas de connexion, et ces informations n'ont pas encore été enregistrées sur ce téléphone. Une première connexion est nécessaire pour les charger.",
    );
  }
}

export interface ReadThrough<T> {
  fetch(): Promise<T>;
  /** `begun` goes to the store with the answer, see `MainStore.beginDownload`. */
  save(store: MainStore, value: T, begun: number): Promise<void>;
  readLocal(store: MainStore): Promise<StoredCopy<T> | undefined>;
  /** Gives the value as stored, so that changes not yet sent stay visible. */
  reread?(store: MainStore): Promise<T | undefined>;
  /** The value found no room: lays over it what the phone has changed since. */
  layOver?(store: MainStore, value: T, begun: number): Promise<T>;
  /** The backend does not know the subject yet. */
  offlineOnly?: boolean;
}

export interface Edit {
  /** What the phone has only in part where the edit found no room there: the scope of a download. */
  readonly scope: string;
  /** The record that is changed, as the queue names it; nothing where it is new. */
  readonly record?: string;
}

/** The road to the teacher's data: the store on the phone first, the backend behind it. */
export class ApiClient {
  readonly requests: RequestClient;
  /** An edit was written on the phone. */
  readonly localChanges = new Listeners();
  /** The phone has received the marks of a class, or taken an erasure back: screens may show results without them. */
  readonly marksChanged = new Listeners<{ readonly why: 'received' | 'restored'; readonly classId: string }>();
  /** When the marks of a class and year were last asked for. */
  readonly marksAskedAt = new Map<string, number>();
  /** The store was damaged, and another has taken its place, which may lack something: the teacher is told. */
  readonly storeReplaced = new Notifier(false);
  /** What finds no room on this phone. */
  readonly missing: Missing;
  #inUse: MainStore | undefined;
  /** The damaged file that was in use, once it is closed. */
  #givenUp: Promise<DamagedFile | undefined> = Promise.resolve(undefined);
  /** Another could not take its place without. */
  #needsBackend = false;
  readonly #openings: SharedOpenings<MainStore>;
  readonly #store: PatientOpening<MainStore>;

  constructor(readonly around: ClientSurroundings) {
    this.requests = around.requests;
    this.missing = new Missing(around.preferences);
    this.missing.scopes.subscribe(this.#reportRoom);
    this.#openings = new SharedOpenings((identity) => this.#openStore(identity));
    this.#store = new PatientOpening(() => this.#openRecordingHealth(), around.clock);
  }

  /** Nothing where the store cannot be opened now. `force` tries again at once after a failure: writes need it. */
  getMainStore(force = false): Promise<MainStore | undefined> {
    return this.#store.get(force);
  }

  async #openStore(identity: string): Promise<MainStore> {
    const around = { ...this.around, missing: this.missing };
    const { databases, health } = around;
    const damaged = await this.#givenUp;
    const store = await openMainStore(databases, identity, around, damaged).catch((failure: unknown) => {
      if (!damaged) throw failure;
      // there is no room for another, or no backend to complete its lists: what can still be read serves on
      this.#givenUp = Promise.resolve(undefined);
      this.#needsBackend = true;
      return openMainStore(databases, identity, around);
    });
    this.#inUse = store;
    store.db.onDamaged = () => void this.#replace(store);
    if (store.isReplaced) {
      health.recordStorageFailure(new SqlError('the file before was damaged', SQLITE_CORRUPT));
      this.storeReplaced.value = true;
    }
    return store;
  }

  /** Another store takes the place of a damaged one, if it can. Gives the one in use now. */
  async #replace(store: MainStore): Promise<MainStore | undefined> {
    const canBeFilled = await this.around.probe.isBackendReachable();
    if (this.#inUse === store && (canBeFilled || !this.#needsBackend)) {
      this.#inUse = undefined;
      // what is being written is written first, and taken over
      const closed = store.db.close().catch(() => {});
      this.#givenUp = closed.then(() => ({ name: store.fileName, canBeFilled }));
      this.#openings.forget(store.identity);
      this.#store.forget();
    }
    return this.getMainStore(true);
  }

  /** What finds the store damaged is done once more, on the one that takes its place. */
  #onSound = <T>(store: MainStore, work: (open: MainStore) => Promise<T>): Promise<T> =>
    work(store).catch(async (failure: unknown) => {
      const other = isDamaged(failure) && (await this.#replace(store));
      if (!other || other === store) throw failure;
      return work(other);
    });

  async #openRecordingHealth(): Promise<MainStore | undefined> {
    const { health, identity } = this.around;
    try {
      const store = await this.#openings.open(await identity());
      this.missing.found(wholeStore);
      this.#reportRoom();
      return store;
    } catch (failure) {
      health.recordStorageFailure(failure);
      if (health.isFull) this.missing.note(wholeStore);
      return undefined;
    }
  }

  /** Support is told too. */
  #reportRoom = (): void => {
    const { health } = this.around;
    if (this.missing.has()) health.recordStorageFailure(new SqlError('what came found no room', SQLITE_FULL));
    else health.recordStorageRecovered();
  };

  /** The backend's answer, stored on its way; the stored copy where the backend is out of reach. */
  async readThrough<T>(read: ReadThrough<T>): Promise<LoadResult<T>> {
    const store = await this.getMainStore();
    const { health, probe } = this.around;
    if (!store)
      return read.fetch().then(fresh, (failure: unknown) => {
        // what the phone keeps would be shown now
        throw isConnectionFailure(failure) && health.isFull ? new StoreError(fullText, 'plein') : failure;
      });
    if (!read.offlineOnly && (await probe.isBackendReachable())) {
      try {
        return await this.#fetchAndStore(store, read);
      } catch (failure) {
        if (!isConnectionFailure(failure)) throw failure;
        probe.forgetBackendProbe();
      }
    }
    const copy = await this.#onSound(store, (open) => read.readLocal(open));
    if (!copy) throw new NoLocalCopy();
    return storedResult(copy);
  }

  async #fetchAndStore<T>(store: MainStore, read: ReadThrough<T>): Promise<LoadResult<T>> {
    const begun = store.beginDownload();
    const value = await read.fetch();
    try {
      await read.save(store, value, begun);
      return fresh((await read.reread?.(store)) ?? value);
    } catch (failure) {
      console.warn('[téléphone]', failure);
      // shown, though this phone cannot keep it: what it has kept may be an empty list
      if (failure instanceof SqlError) return fresh((await read.layOver?.(store, value, begun)) ?? value);
      const copy = await read.readLocal(store).catch(() => undefined);
      if (copy) return storedResult(copy);
      throw failure;
    }
  }

  /**
   * An edit: on the phone, from where it is sent later. Only where the phone has no room for it, or its store cannot be
   * opened, `online` sends it at once, and never past an older change of the same record, which would undo it.
   */
  async writeLocalFirst<T>(
    { scope, record }: Edit,
    online: () => Promise<T>,
    local: (store: MainStore) => Promise<T>,
  ): Promise<T> {
    const { health, probe } = this.around;
    const store = await this.getMainStore(true);
    if (!store) {
      if (await probe.isBackendReachable()) return online();
      throw new StoreError(health.isFull ? fullText : unavailableText);
    }
    try {
      const result = await this.#onSound(store, local);
      this.localChanges.tell();
      return result;
    } catch (failure) {
      // a full phone may also lack what is changed
      const lacksRecord = this.missing.has() && failure instanceof StoreValidationError;
      if (!isFullPhone(failure) && !lacksRecord) throw failure;
      if (record && (await hasPendingChange(store, record))) throw failure;
      if (!(await probe.isBackendReachable())) throw new StoreError(fullText, 'plein');
      const result = await online();
      store.noteSettled(scope);
      store.missing.note(scope);
      return result;
    }
  }

  /** `requests.ask`; `refused` is shown where the backend gives no reason. */
  post = (path: string, body: object, refused: string, seconds?: number): Promise<JsonObject> =>
    this.requests.ask('POST', path, body, { refused, seconds });
  get = (path: string, refused: string): Promise<JsonObject> => this.requests.ask('GET', path, undefined, { refused });
}

/** What is shown where the backend refuses a request without a reason: "La création de l'élève n'a pas abouti…" */
export const failureText = (what: string): string =>
  `${what} n'a pas abouti. Réessayez ; vérifiez votre connexion si le problème continue.`;

/** Among what is missing: the store itself cannot be opened. */
const wholeStore = 'magasin';

const fullText =
  "La mémoire du téléphone est pleine. Libérez de l'espace (photos, vidéos, WhatsApp) ou connectez-vous à Internet, puis réessayez.";
const unavailableText =
  "Enregistrement sur le téléphone impossible pour le moment. Connectez-vous à Internet (l'enregistrement se fera directement en ligne), puis réessayez.";

const fresh = <T>(value: T): LoadResult<T> => ({
  value,
  fromLocalCopy: false,
  localCopyDate: undefined,
  resultsToRecompute: false,
  computedOnPhone: false,
  computedWithPendingChanges: false,
});
/** What the phone kept of an answer, as a load gives it. */
export const storedResult = <T>([value, localCopyDate]: StoredCopy<T>): LoadResult<T> => ({
  ...fresh(value),
  fromLocalCopy: true,
  localCopyDate,
});
