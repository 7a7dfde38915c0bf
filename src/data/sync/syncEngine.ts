import { sumOf } from '../../core/numbers';
import type { Clock } from '../../core/clock';
import { ServerRefusal, SqlError, SQLITE_FULL } from '../../core/errors';
import { isConnectionFailure, networkErrorMessage } from '../../core/failureMessages';
import { Notifier } from '../../core/notifier';
import { withTimeLimit } from '../../core/timeLimit';
import type { Lifecycle, Network } from '../../platform/platform';
import { BatchSize, notUnderstood } from '../batchSize';
import type { ApiClient } from '../client/apiClient';
import type { MainStore } from '../mainStore/mainStore';
import { countOperations } from '../mainStore/queue';
import { applySyncResults } from '../mainStore/syncResults';
import { exchange, forgetAcknowledged, selectPendingBatch, setAside } from './exchange';
import { countOldIdentityOperations } from './oldIdentities';
import { reasonForServerCode, type SyncFailureReason, type SyncStatus } from './status';

const AFTER_AN_EDIT = 400;
const PERIOD = 120_000;

type Outcome = Partial<Pick<SyncStatus, 'state' | 'cause' | 'message' | 'justSent'>>;

/** Sends the queue of the main store to the backend. It never fails towards its callers: it publishes how it stands. */
export class SyncEngine {
  /** Nothing while the store cannot be opened. */
  readonly status = new Notifier<SyncStatus | undefined>(undefined);
  /** Counts what the teacher decided about changes that the backend did not take: open screens read again. */
  readonly decisions = new Notifier(0);
  #run: Promise<void> | undefined;
  #again = false;
  #cancelSoon = () => {};
  #triggers: (() => void)[] = [];
  #orphans: Promise<number> | undefined;
  readonly #batchSize: BatchSize;

  constructor(
    private readonly client: ApiClient,
    private readonly phone: { readonly clock: Clock; readonly network: Network; readonly lifecycle: Lifecycle },
  ) {
    this.#batchSize = new BatchSize(phone.clock);
    client.localChanges.add(() => this.#notifyLocalChange());
  }

  /** From now on it also runs by itself: at once, every two minutes while something can be sent, and when the network returns. */
  start(): void {
    if (this.#triggers.length > 0) return;
    const { clock, network, lifecycle } = this.phone;
    this.#triggers = [
      clock.every(PERIOD, this.#check),
      lifecycle.onResumed(this.#check), // timers of a hidden page stand still
      network.onChange((connected) => connected && void this.requestSync()),
    ];
    void this.publishStatus().then(() => this.requestSync());
  }

  /** A run under way goes on to its end. */
  stop(): void {
    this.#again = false;
    this.#cancelSoon();
    for (const end of this.#triggers) end();
    this.#triggers = [];
  }

  /** Resolves when a run that began after this call has ended. */
  requestSync(): Promise<void> {
    this.#cancelSoon();
    if (this.#run) this.#again = true;
    return (this.#run ??= this.#runUntilQuiet());
  }

  /** Tries to send everything, for at most this long, and tells whether nothing is left. */
  async hasNoUnsyncedChanges(seconds = 20): Promise<boolean> {
    const store = await this.client.getMainStore();
    if (!store) return true;
    await withTimeLimit(this.phone.clock, seconds, () => this.requestSync()).catch(() => {});
    return (await countOperations(store)) === 0;
  }

  /** Counts the queue again and publishes. Without a state, the counts tell it. */
  async publishStatus(outcome: Outcome = {}): Promise<void> {
    const { cause, message } = outcome;
    if (message) console.info(`[synchronisation] ${cause} : ${message}`);
    const store = await this.client.getMainStore();
    if (!store) return;
    const counts = await this.#count(store).catch(() => undefined);
    const before = this.status.value;
    const { pendingCount, blockedCount, orphanCount } = counts ?? before ?? nothing;
    // an unreadable queue must not leave "en cours" behind, nor pass for an empty one
    const counted = blockedCount > 0 ? 'aResoudre' : pendingCount > 0 ? 'enAttente' : 'aJour';
    const state = outcome.state ?? (counts ? counted : 'impossible');
    const stopped = state === 'impossible' || state === 'suspendue';
    const justSent = outcome.justSent ?? false;
    const lastSuccessAt = justSent && pendingCount === 0 ? this.phone.clock.now() : before?.lastSuccessAt;
    this.status.value = {
      state,
      pendingCount,
      blockedCount,
      orphanCount,
      justSent,
      ...(lastSuccessAt && { lastSuccessAt }),
      ...(message && { message }),
      ...(stopped && cause && { cause }),
    };
  }

  async #count(store: MainStore) {
    const [row] = await store.db.query<{ pendingCount: number; blockedCount: number }>(
      "SELECT COUNT(*) AS pendingCount, COUNT(CASE WHEN etat != 'en_attente' THEN 1 END) AS blockedCount FROM operations",
    );
    // the files of older identities never change
    this.#orphans ??= countOldIdentityOperations(this.client.around.databases, store).then(
      (counts) => sumOf([...counts.values()]),
      () => 0,
    );
    return { ...row!, orphanCount: await this.#orphans };
  }

  readonly #check = () => {
    const { pendingCount, blockedCount } = this.status.value ?? { pendingCount: 1, blockedCount: 0 };
    if (blockedCount < pendingCount) void this.requestSync();
  };

  #notifyLocalChange(): void {
    const { state, cause } = this.status.value ?? nothing;
    // without network the line about it would change with every edit, until the next try
    void this.publishStatus(state === 'impossible' ? { state, ...(cause && { cause }) } : {});
    this.#cancelSoon();
    this.#cancelSoon = this.phone.clock.after(AFTER_AN_EDIT, () => void this.requestSync());
  }

  async #runUntilQuiet(): Promise<void> {
    do {
      this.#again = false;
      await this.#runSync().catch((failure: unknown) =>
        this.publishStatus({ state: 'impossible', cause: causeOf(failure), message: networkErrorMessage(failure) }),
      );
    } while (this.#again);
    this.#run = undefined; // at once: a request made from now on begins a run of its own
  }

  async #runSync(): Promise<void> {
    const store = await this.client.getMainStore();
    if (!store) return;
    const { requests, around } = this.client;
    let justSent = false;
    let answered = '';
    for (;;) {
      if ((await around.identity()) !== store.identity)
        return this.publishStatus({
          state: 'suspendue',
          cause: 'ancienneIdentite',
          message: "Ces modifications appartiennent à une ancienne identité de l'appareil.",
        });
      const batch = await selectPendingBatch(store, this.#batchSize.current);
      const sending = batch.operations.length > 0;
      if (!sending && batch.acknowledged.length === 0) break;
      const names = batch.operations.map(({ op_id }) => op_id).join();
      if (sending && names === answered) break; // none of them was settled
      if (!(await around.probe.isBackendReachable()))
        return this.publishStatus({ ...(sending && { state: 'impossible' }), cause: 'connexion' });
      if (sending) this.#publishSending(await countOperations(store));
      let results;
      try {
        results = await this.#batchSize.send(batch.operations.length, () => exchange(requests, store, batch));
      } catch (failure) {
        const [operation] = batch.operations;
        const reason = notUnderstood(failure);
        if (!operation || !reason) return this.#publishFailure(failure);
        await setAside(store, operation, reason);
        break;
      }
      if (!results) {
        around.probe.forgetBackendProbe(); // slow, or gone?
        continue;
      }
      await forgetAcknowledged(store, batch.acknowledged);
      const goesOn = await applySyncResults(store, results);
      justSent ||= sending;
      if (!goesOn) break;
      answered = names;
    }
    await this.publishStatus({ justSent });
  }

  #publishSending(pendingCount: number): void {
    const { cause: _cause, message: _message, ...before } = this.status.value ?? nothing;
    this.status.value = { ...before, pendingCount, state: 'enCours', justSent: false };
  }

  #publishFailure(failure: unknown): Promise<void> {
    if (failure instanceof ServerRefusal) {
      const { code, message } = failure;
      return this.publishStatus({
        state: 'suspendue',
        cause: reasonForServerCode(code),
        message: code ? `${message} (${code})` : message,
      });
    }
    this.client.around.probe.forgetBackendProbe();
    return this.publishStatus({
      state: 'impossible',
      cause: causeOf(failure),
      message: networkErrorMessage(failure),
    });
  }
}

function causeOf(failure: unknown): SyncFailureReason {
  if (failure instanceof SqlError && failure.code === SQLITE_FULL) return 'telephonePlein';
  return isConnectionFailure(failure) ? 'connexion' : 'indisponible';
}

const nothing: SyncStatus = {
  state: 'aJour',
  pendingCount: 0,
  blockedCount: 0,
  orphanCount: 0,
  justSent: false,
};
