import { App } from '../../src/app';
import { AppError, SQLITE_FULL, SqlError, TimeoutError } from '../../src/core/errors';
import { memoryDatabases, type MemoryDatabases } from '../../src/data/memoryDatabases';
import type { MainStore } from '../../src/data/mainStore/mainStore';
import type { Operation } from '../../src/data/mainStore/queue';
import { SimulatedClock } from '../../src/platform/simulated/simulatedClock';
import { newPhoneStorage, simulatedPhone, type SimulatedPhone } from '../../src/platform/simulated/simulatedPhone';
import { documents } from '../documents';
import type { Dice } from './dice';
import { asQueued } from './onlineEdits';

/** Lets what is under way go on for a few turns, faster than timers would. */
export const turns = async (count = 10): Promise<void> => {
  for (let turn = 0; turn < count; turn++) await new Promise((resolve) => setImmediate(resolve));
};

/** What a cheap phone believes after it was without power. */
export const otherDates = ['2020-01-01T00:00:00Z', '2026-10-04T08:00:00Z', '2031-05-05T00:00:00Z'];

/** On a full phone the teacher is told, and nothing of the edit is kept. */
export function unlessFull(failure: unknown): void {
  const full = failure instanceof SqlError ? failure.code === SQLITE_FULL : (failure as AppError).code === 'plein';
  if (!full) throw failure;
}

/** Marks keep their name where the year of their class is corrected. */
export const withoutYear = (key: string): string => key.replace(/\|20\d\d-20\d\d/, '');

/** An edit that was written on the phone, known by its place in the queue. */
export interface Edit {
  readonly ordre: number;
  readonly type: string;
  /** Without the year of marks. */
  readonly cle: string;
  donnees: Readonly<Record<string, unknown>>;
  /** What stood in the record where it was changed. */
  readonly seen: Readonly<Record<string, unknown>> | undefined;
  /** The teacher decided against it. */
  dropped: boolean;
  /** She wanted it, whatever another phone had written. */
  insisted: boolean;
  /** No queue had it: a full phone has sent it at once, and may not know it itself. */
  readonly online?: boolean;
}

/** What stood in the record where a queued change was made. */
const seenBy = ({ reponse }: Operation): Edit['seen'] =>
  reponse === null ? undefined : (JSON.parse(reponse) as { valeur: Edit['seen'] }).valeur;

/** One of the teacher's phones: the application without its screens, killed and started again at will. */
export class TrialPhone {
  /** Since the phone was new, or reset. */
  edits: Edit[] = [];
  /** Of before that. */
  readonly former: Edit[] = [];
  /** Record → the version that it showed last. */
  readonly shown = new Map<string, number>();
  app!: App;
  phone!: SimulatedPhone;
  store!: MainStore;
  storage;
  #databases: MemoryDatabases = memoryDatabases();
  #resets = 0;
  #isFull = false;
  /** What it queues may have been sent before the edit has ended. */
  #isEditing = false;

  constructor(
    readonly name: string,
    private readonly carry: (device: string, request: Request) => Promise<Response>,
    private readonly dice: Dice,
  ) {
    this.storage = newPhoneStorage(name);
  }

  async start(time: string): Promise<void> {
    const clock = new SimulatedClock(time, turns);
    this.phone = simulatedPhone((request) => this.#send(request), {
      storage: this.storage,
      seed: this.dice.below(1e7), // never the same identifiers again after a restart
      clock,
    });
    this.app = new App({
      platform: this.phone,
      databases: this.#databases,
      documents,
      backendUrl: 'http://backend.test',
    });
    this.store = (await this.app.api.getMainStore(true))!;
    this.#isFull = false;
    await this.noteEdits();
    this.app.sync.start();
  }

  async #send(request: Request): Promise<Response> {
    if (this.#isEditing) await this.noteEdits();
    return this.carry(this.name, request);
  }

  /** Writes and asks nothing more; what had left the phone still arrives. */
  async goQuiet(): Promise<void> {
    Object.assign(this.phone, { full: true, offline: true });
    await turns(30);
  }

  async kill(time: string): Promise<void> {
    Object.assign(this.phone, { full: true, offline: true }); // what was under way there writes and asks nothing more
    this.#databases = this.#databases.restart();
    await this.start(time);
  }

  /** All that was on the phone is gone, and it is another one for the backend. `arrived`: what had reached it in time. */
  async reset(time: string, arrived: (operation: string) => boolean): Promise<void> {
    await this.goQuiet();
    await this.noteEdits();
    const queued = await this.store.db.query<Operation>('SELECT * FROM operations');
    for (const { ordre, op_id } of queued)
      if (!arrived(op_id)) this.edits.find((edit) => edit.ordre === ordre)!.dropped = true;
    this.former.push(...this.edits);
    this.edits = [];
    this.shown.clear();
    await this.close();
    this.storage = newPhoneStorage(`${this.name} ${++this.#resets}`);
    this.#databases = memoryDatabases();
    await this.start(time);
  }

  /** The store cannot grow: most edits fail, and so does much of what comes from the backend. */
  setFull(full: boolean, db = this.store.db): Promise<unknown> {
    this.#isFull = full;
    return db.execute(`PRAGMA max_page_count = ${full ? 1 : 1_000_000}`);
  }

  async close(): Promise<void> {
    const files = this.#databases.restart();
    for (const name of await files.list()) await files.delete(name);
  }

  /**
   * What the teacher does on it, noted with all that it queues. The network is away meanwhile where the phone is full: what it
   * sends at once instead is in no queue.
   */
  async edit(work: () => Promise<unknown>): Promise<void> {
    const { offline } = this.phone;
    this.phone.offline ||= this.lacksRoom;
    this.#isEditing = true;
    await work().catch(unlessFull);
    await this.noteEdits();
    this.#isEditing = false;
    this.phone.offline = offline;
  }

  get lacksRoom(): boolean {
    return this.#isFull || this.app.api.missing.has();
  }

  /** The same on a full phone that has a network: what finds no room goes to the backend at once, or is refused in words. */
  async editOnline(work: () => Promise<unknown>): Promise<void> {
    const { api } = this.app;
    const { post } = api;
    this.#isEditing = true;
    api.post = async (path, body, ...more) => {
      const answer = await post(path, body, ...more);
      const edit = asQueued(path, { ...body }, answer);
      const ordre = this.edits.at(-1)?.ordre ?? 0;
      if (edit)
        this.edits.push({
          ...edit,
          ...{ ordre, cle: withoutYear(edit.cle), seen: undefined, dropped: false, insisted: true, online: true },
        });
      return answer;
    };
    await work().catch((failure: unknown) => {
      // it may still wait for an answer that was late before
      if (!(failure instanceof AppError || failure instanceof TimeoutError)) unlessFull(failure);
    });
    api.post = post;
    await this.noteEdits();
    this.#isEditing = false;
  }

  /** Notes what has been queued since. */
  async noteEdits(): Promise<void> {
    const rows = await this.store.db.query<Operation>('SELECT * FROM operations WHERE ordre > ? ORDER BY ordre', [
      this.edits.at(-1)?.ordre ?? 0,
    ]);
    for (const row of rows) {
      const { ordre, type, cle, donnees } = row;
      if (ordre <= (this.edits.at(-1)?.ordre ?? 0)) continue; // noted meanwhile
      this.edits.push({
        ordre,
        type,
        cle: withoutYear(cle),
        donnees: JSON.parse(donnees) as Edit['donnees'],
        seen: seenBy(row),
        dropped: false,
        insisted: false,
      });
    }
  }
}
