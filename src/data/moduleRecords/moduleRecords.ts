import { counted } from '../../core/numbers';
import { apiPath } from '../../api/apiPath';
import { ServerRefusal } from '../../core/errors';
import { networkErrorMessage } from '../../core/failureMessages';
import { isWithin } from '../../core/clock';
import { inTurn } from '../../core/inTurn';
import { withTimeLimit } from '../../core/timeLimit';
import { Notifier } from '../../core/notifier';
import { BatchSize, notUnderstood } from '../batchSize';
import type { ApiClient } from '../client/apiClient';
import { SharedOpenings } from '../identityDatabases';
import { isJsonMap, listIn, mapsIn, textsIn, type JsonMap } from '../json';
import { pendingCreations } from '../mainStore/queue';
import type { Statement } from '../sql';
import { settleAlone } from './decisions';
import { kindergarten, remediation, type RecordModule } from './modules';
import { openRecordStore, recordStoreFileName, type RecordStore } from './recordStore';
import { applyResults, applyServerRecord, setAside } from './results';
import { selectSendableOperations } from './sending';

export interface ModuleSyncResult {
  /** Operations in conflict or refused. */
  readonly problems: number;
  /** All operations of the queue. */
  readonly pending: number;
  /** False where the backend does not know the module. */
  readonly available: boolean;
  /** The French text of the failure that stopped the run. */
  readonly error?: string;
}

export interface ClassPlace {
  readonly school_id: string;
  readonly classroom_id: string;
}

const EXCHANGES = 20;

/** The records of one module in this application: `app.service(kindergartenRecords)`, `app.service(remediationRecords)`. */
export class ModuleRecords {
  /** Counts the exchanges with the backend: each may have changed any record. */
  readonly exchanges = new Notifier(0);
  readonly #openings: SharedOpenings<RecordStore>;
  readonly #oneRunAtATime = inTurn();
  readonly #batchSize: BatchSize;
  /** When the records of each class came last. */
  readonly #receivedAt = new Map<string, number>();

  constructor(
    readonly module: RecordModule,
    private readonly client: ApiClient,
  ) {
    const { databases, clock, random } = client.around;
    this.#batchSize = new BatchSize(clock);
    const around = { clock, random, edited: () => client.localChanges.tell() };
    this.#openings = new SharedOpenings((identity) => openRecordStore(databases, module, identity, around));
  }

  async open(): Promise<RecordStore> {
    return this.#openings.open(await this.client.around.identity());
  }
  /** Nothing where the module was never used, as on most phones: no file is made to find that out. */
  async openIfUsed(): Promise<RecordStore | undefined> {
    const { databases, identity } = this.client.around;
    const name = await recordStoreFileName(this.module, await identity());
    return (await databases.list()).includes(name) ? this.open() : undefined;
  }

  /** What waits to be sent, in one line; nothing where all was. */
  async unsentSummary(): Promise<string | undefined> {
    const result = await this.#unsent();
    return result && moduleSyncSentence(this.module, result);
  }
  countUnsent = async (): Promise<number> => (await this.#unsent())?.pending ?? 0;
  /** Those that wait for the teacher's decision. */
  countProblems = async (): Promise<number> => (await this.#unsent())?.problems ?? 0;

  async #unsent(): Promise<ModuleSyncResult | undefined> {
    const store = await this.openIfUsed();
    const result = store && (await outcome(store));
    return result && result.pending > 0 ? result : undefined;
  }

  /**
   * Sends what waits, then brings back the records of the classes. Whatever fails, the changes stay queued. `retry`: also
   * what was refused, for the teacher who asks may have mended the cause.
   */
  synchronise(classes: readonly ClassPlace[], { retry = false } = {}): Promise<ModuleSyncResult> {
    return this.#oneRunAtATime(async () => {
      const store = await this.open();
      try {
        if (retry) await store.db.execute(queueRefusedAgain);
        const types = await this.#probeCapabilities();
        if (!types) return await outcome(store, { available: false });
        await this.#send(store, types);
        const unknown = await this.#unknownPlaces();
        for (const place of classes)
          if (!unknown?.classes.includes(place.classroom_id)) await this.#download(store, place);
        return await outcome(store);
      } catch (failure) {
        return await outcome(store, { error: networkErrorMessage(failure) });
      } finally {
        this.exchanges.value++;
      }
    });
  }

  /**
   * Before a paper or a list tells of a class, or a pupil is put away: another phone may have written records of it. A
   * silent network holds nobody up for longer than `patience`, in seconds. Tells whether all that the backend has is here.
   */
  async bringUpToDate(classes: readonly ClassPlace[], patience = 3): Promise<boolean> {
    const { clock, probe } = this.client.around;
    const isOld = ({ classroom_id }: ClassPlace) =>
      !isWithin(60_000, this.#receivedAt.get(classroom_id) ?? -Infinity, clock);
    const asked = classes.filter(isOld);
    if (asked.length === 0) return true;
    return withTimeLimit(clock, patience, async () => {
      if (!(await probe.isBackendReachable())) return false;
      // most phones never use the module: no file is made to find out that there is nothing
      if (!(await this.openIfUsed()) && !(await this.#hasAny(asked))) return true;
      return (await this.synchronise(asked)).error === undefined;
    }).catch(() => false);
  }

  async #hasAny(classes: readonly ClassPlace[]): Promise<boolean> {
    if (!(await this.#probeCapabilities())) return false;
    const unknown = await this.#unknownPlaces();
    const known = classes.filter(({ classroom_id }) => !unknown?.classes.includes(classroom_id));
    const lists = await Promise.all(known.map((place) => this.#fetch(place)));
    if (lists.some((list) => list.length > 0)) return true;
    for (const { classroom_id } of known) this.#received(classroom_id);
    return false;
  }

  /** The kinds of records that the backend takes; nothing where it does not know the module. */
  async #probeCapabilities(): Promise<string[] | undefined> {
    const { path, refused } = this.module;
    try {
      const { types } = await this.client.get(`/sync/${path}/capacites`, refused);
      return textsIn(types);
    } catch (failure) {
      if (failure instanceof ServerRefusal && failure.code === 'SERVICE_INDISPONIBLE') return undefined;
      throw failure;
    }
  }

  /** The classes and pupils that wait to be sent themselves; nothing where the phone cannot tell. */
  readonly #unknownPlaces = async () => {
    const main = await this.client.getMainStore();
    return main && pendingCreations(main);
  };

  async #send(store: RecordStore, types: readonly string[]): Promise<void> {
    for (let exchange = 0; exchange < EXCHANGES; exchange++) {
      const { operations, acknowledged } = await selectSendableOperations(
        store,
        types,
        this.#unknownPlaces,
        this.#batchSize.current,
      );
      if (operations.length === 0 && acknowledged.length === 0) return;
      const { path, refused } = this.module;
      const body = { device_id: store.identity, operations, acquitter: acknowledged };
      const answer = await this.#batchSize
        .send(operations.length, () => this.client.post(`/sync/${path}`, body, refused))
        .catch(async (failure: unknown) => {
          const [operation] = operations;
          const reason = notUnderstood(failure);
          if (!operation || !reason) throw failure;
          await store.db.batch([setAside(operation.op_id, 'refusee', { message: reason }, store.nowStamp())]);
        });
      if (!answer) continue;
      const { resultats, acquittes } = answer;
      const isDone = !(await applyResults(store, mapsIn(resultats), listIn(acquittes)));
      if (!(await settleAlone(store)) && isDone) return;
    }
  }

  async #fetch({ school_id, classroom_id }: ClassPlace): Promise<readonly unknown[]> {
    const { path, notDownloaded } = this.module;
    const query = apiPath`?school_id=${school_id}&classroom_id=${classroom_id}`;
    return listIn((await this.client.get(`/sync/${path}${query}`, notDownloaded))['enregistrements']);
  }
  readonly #received = (classroom_id: string) =>
    this.#receivedAt.set(classroom_id, this.client.around.clock.now().getTime());

  async #download(store: RecordStore, place: ClassPlace): Promise<void> {
    const { classroom_id } = place;
    const records = await this.#fetch(place);
    const now = store.nowStamp();
    const ofClass = (record: unknown): record is JsonMap =>
      isJsonMap(record) && record['classroom_id'] === classroom_id;
    await store.db.batch([
      ...records
        .filter(ofClass)
        .map((record) => applyServerRecord(this.module, record, record['version'], { now }))
        .filter((statement): statement is Statement => statement !== undefined),
      [
        'INSERT OR REPLACE INTO synchronisations (portee, derniere_reussite) VALUES (?, ?)',
        [`classe:${classroom_id}`, now],
      ],
    ]);
    this.#received(classroom_id);
  }
}

const queueRefusedAgain =
  "UPDATE operations SET etat = 'en_attente', message = NULL, reponse = NULL WHERE etat = 'refusee'";

async function outcome(
  store: RecordStore,
  how: { readonly available?: false; readonly error?: string } = {},
): Promise<ModuleSyncResult> {
  return { available: true, ...(await store.countOperations()), ...how };
}

/** The line that tells the teacher how a run ended. */
export function moduleSyncSentence(
  { name }: RecordModule,
  { available, error, problems, pending }: ModuleSyncResult,
): string {
  const kept = 'vos saisies restent enregistrées sur cet appareil.';
  if (!available) return `Le serveur ne gère pas encore le module ${name} : ${kept}`;
  if (error !== undefined) return `Synchronisation ${name} reportée : ${kept}`;
  if (problems === 1) return `1 élément ${name} à vérifier (modifié ailleurs ou refusé).`;
  if (problems > 1) return `${problems} éléments ${name} à vérifier (modifiés ailleurs ou refusés).`;
  return pending < 1 ? `Données ${name} à jour.` : `${counted(pending, 'saisie')} ${name} en attente d'envoi.`;
}

type Client = { readonly api: ApiClient };
export const remediationRecords = ({ api }: Client): ModuleRecords => new ModuleRecords(remediation, api);
export const kindergartenRecords = ({ api }: Client): ModuleRecords => new ModuleRecords(kindergarten, api);
