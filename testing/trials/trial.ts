import { loadSchools, refreshClassMarks } from '../../src/data/client/schoolData';
import { archiveClass, archiveSchool, restoreClass, restoreSchool } from '../../src/data/client/schoolEdits';
import { loadTrash } from '../../src/data/client/trash';
import {
  abandonRefused,
  dependentsOf,
  keepLocalVersion,
  keepServerVersion,
  retryRefused,
} from '../../src/data/mainStore/decisions';
import type { Operation } from '../../src/data/mainStore/queue';
import { takeAccount } from '../secondPhone';
import type { BadNetwork } from './badNetwork';
import {
  checkEachEditOnce,
  checkLastMarks,
  checkNeverOlder,
  checkSameData,
  checkStaysDecided,
  checkUnsentKept,
  checkWorthAsking,
  isCorrectedTotal,
  History,
} from './checks';
import type { Dice } from './dice';
import { editApart, randomEdit, Values, yearOf } from './randomEdits';
import { play, Surroundings } from './surroundings';
import { otherDates, turns, unlessFull, type Edit, type TrialPhone } from './trialPhone';

/**
 * Two or three phones of one account, random edits, a bad network, kills and decisions, all drawn from the seed; now and
 * then what a teacher does once a year: a phone is reset and joins the others again, classes and schools are deleted and
 * restored, a school year is corrected. At the end all phones and the backend must hold the same data, and every edit must
 * have been applied exactly once, dropped by a decision that was noted, or lost with a phone before it was sent.
 */
export async function runTrial(seed: number, steps: number): Promise<void> {
  await play(await Trial.begin(seed), steps);
}

class Trial {
  readonly #values = new Values();
  readonly #dice: Dice;
  readonly #network: BadNetwork;
  readonly #phones: readonly TrialPhone[];
  /** Classes put away or brought back: the backend does that by itself, no queue has it. */
  readonly #trashed: Pick<Edit, 'cle'>[] = [];

  private constructor(
    readonly around: Surroundings,
    private readonly history: History,
  ) {
    this.#dice = around.dice;
    this.#network = around.network;
    this.#phones = around.phones;
  }

  static async begin(seed: number): Promise<Trial> {
    const history = new History();
    return new Trial(await Surroundings.begin(seed, (changes) => history.add(changes)), history);
  }

  async step(): Promise<void> {
    const dice = this.#dice;
    const phone = dice.pick(this.#phones)!;
    const kinds = {
      ...{ edit: 60, apart: 3, killedEdit: 2, kill: 2, release: 12, time: 10, offline: 4, session: 5 },
      ...{ refresh: 6, decide: 6, sync: 3, resume: 2, trashClass: 1, trashSchool: 1, full: 5, date: 1 },
      ...{ reset: 1, join: 3 },
    };
    switch (dice.weighted(kinds)) {
      case 'edit':
        await this.#edit(phone, () => randomEdit(phone, dice, this.#values));
        break;
      case 'apart': {
        const other = dice.pick(this.#phones.filter((one) => one !== phone))!;
        await this.#bringUpToDate(phone, other);
        await phone.edit(() => other.edit(() => editApart(phone, other, dice, this.#values)));
        break;
      }
      case 'killedEdit': {
        phone.phone.offline = true; // a full one would send it at once
        void randomEdit(phone, dice, this.#values).catch(() => {});
        for (let tick = dice.below(120); tick > 0; tick--) await Promise.resolve();
        await phone.kill(this.around.now());
        break;
      }
      case 'kill':
        await phone.kill(this.around.now());
        break;
      case 'release':
        await this.#network.release();
        break;
      case 'time':
        await this.around.advance(dice.pick([100, 400, 5_000, 20_000, 130_000])!);
        break;
      case 'offline':
        phone.phone.offline = !phone.phone.offline;
        break;
      case 'session':
        void takeAccount(phone.app).catch(() => {});
        break;
      case 'refresh':
        void refresh(phone).catch(() => {}); // goes on while other things happen
        break;
      case 'decide':
        await this.#decide(phone);
        break;
      case 'sync':
        void phone.app.sync.requestSync();
        break;
      case 'resume':
        phone.phone.resume();
        break;
      case 'trashClass':
        void this.#trashClass(phone).catch(() => {});
        break;
      case 'trashSchool':
        void this.#trashSchool(phone).catch(() => {});
        break;
      case 'reset':
        await this.around.reset(phone);
        break;
      case 'join':
        void this.around.join(phone, dice.pick(this.#phones)!).catch(() => {});
        break;
      case 'full':
        await phone.setFull(dice.below(2) === 0);
        break;
      case 'date':
        await phone.kill(dice.pick(otherDates)!);
    }
    await turns(dice.below(12));
    await checkUnsentKept(phone);
    if (dice.below(3) === 0) await checkNeverOlder(phone, this.history);
  }

  /** A full phone has a network now and then, and a good one: of an edit that goes at once nobody knows what was lost. */
  async #edit(phone: TrialPhone, work: () => Promise<unknown>): Promise<void> {
    if (!phone.lacksRoom || this.#dice.below(2) === 0) return phone.edit(work);
    await this.#onGoodNetwork(() => phone.editOnline(work));
  }

  /** On a good network; a phone that is full or without any stays behind. */
  async #bringUpToDate(...phones: readonly TrialPhone[]): Promise<void> {
    const inTurn = async () => {
      for (const phone of [...phones, ...phones]) {
        await takeAccount(phone.app);
        await phone.app.sync.requestSync();
        await refresh(phone);
      }
    };
    await this.#onGoodNetwork(() => inTurn().catch(() => {}));
  }

  async #onGoodNetwork(work: () => Promise<void>): Promise<void> {
    this.#network.calm = true;
    let isDone = false;
    const ended = work().finally(() => (isDone = true));
    await turns();
    while (!isDone) await this.around.advance(1_000); // what waits for a lost answer gives up
    this.#network.calm = false;
    await ended;
  }

  /** A class goes into the trash, or comes back, while others may be typing its marks. */
  async #trashClass({ app, store }: TrialPhone): Promise<void> {
    const row = this.#dice.pick(
      await store.db.query<{ schoolId: string; classId: string; retire: number }>(
        'SELECT school_id AS schoolId, classroom_id AS classId, retire FROM classes ORDER BY 2',
      ),
    );
    if (!row) return;
    this.#trashed.push({ cle: `classe:${row.classId}` });
    await (row.retire ? restoreClass : archiveClass)(app.api, row);
  }

  async #trashSchool({ app, store }: TrialPhone): Promise<void> {
    const row = this.#dice.pick(
      await store.db.query<{ id: string; retire: number }>('SELECT school_id AS id, retire FROM ecoles ORDER BY 1'),
    );
    if (!row) return;
    this.#trashed.push({ cle: `ecole:${row.id}` });
    await (row.retire ? restoreSchool : archiveSchool)(app.api, row.id);
  }

  /** The teacher settles one operation that waits for them. */
  async #decide(phone: TrialPhone, last = false): Promise<void> {
    const { store, edits } = phone;
    const blocked = await store.db.query<Operation>(
      "SELECT * FROM operations WHERE etat != 'en_attente' ORDER BY ordre",
    );
    const operation = last ? blocked[0] : this.#dice.pick(blocked);
    if (!operation) return;
    checkWorthAsking(operation, [
      ...this.#trashed,
      ...this.#phones.flatMap((other) => [
        ...other.former,
        ...other.edits.filter(({ online }) => other !== phone || online),
      ]),
    ]);
    this.#network.loseLateOnes(phone.name);
    const alsoGivenUp = await dependentsOf(store.db, operation);
    const ofRecord = () =>
      store.db.query<Operation>('SELECT * FROM operations WHERE cle = ? AND ordre > ?', [
        operation.cle,
        operation.ordre,
      ]);
    const later = await ofRecord();
    // the mark that a corrected total brings along would come a second time
    const insist =
      this.#dice.below(2) === 0 && !isCorrectedTotal(edits.find(({ ordre }) => ordre === operation.ordre)!);
    const decideAs =
      operation.etat === 'conflit'
        ? insist
          ? keepLocalVersion
          : keepServerVersion
        : insist && !last
          ? retryRefused
          : abandonRefused;
    try {
      await decideAs(store, operation.op_id);
    } catch (failure) {
      return unlessFull(failure); // she is told, and nothing is decided
    }
    const isGivenUp = operation.etat === 'conflit' ? !insist : !insist || last;
    if (isGivenUp)
      for (const { ordre } of operation.etat === 'refusee' ? [operation, ...alsoGivenUp] : [operation])
        edits.find((edit) => edit.ordre === ordre)!.dropped = true;
    const left = await ofRecord();
    if (operation.etat === 'conflit' && !insist) checkStaysDecided(operation, left);
    if (operation.etat === 'conflit' && insist) edits.find(({ ordre }) => ordre === operation.ordre)!.insisted = true;
    const now = new Map(left.map(({ ordre, donnees }) => [ordre, donnees]));
    for (const { ordre, donnees } of later) {
      const edit = edits.find((one) => one.ordre === ordre)!;
      const kept = now.get(ordre);
      if (kept === undefined) edit.dropped ||= isGivenUp; // else it has been sent meanwhile
      else if (kept !== donnees) edit.donnees = JSON.parse(kept) as Edit['donnees'];
    }
    void phone.app.sync.requestSync();
  }

  /** The phones take the account in turn and send what is left, then refresh in turn. */
  async end(): Promise<void> {
    this.#network.calm = true;
    await this.around.advance(60_000); // what waited for a lost answer gives up
    const [first] = this.#phones as [TrialPhone];
    for (const phone of this.#phones) {
      this.#network.loseLateOnes(phone.name);
      phone.phone.offline = false;
      phone.app.api.around.probe.forgetBackendProbe(); // no more time passes, and the last one may have found no network
      await phone.setFull(false);
      await takeAccount(first.app);
      await this.around.join(phone, first);
      await takeAccount(phone.app);
      for (let round = 0; !(await phone.app.sync.hasNoUnsyncedChanges()); round++) {
        if (round > 200) throw new Error(`${phone.name} cannot send: ${JSON.stringify(phone.app.sync.status.value)}`);
        await this.#decide(phone, true);
      }
    }
    for (const phone of this.#phones) {
      await takeAccount(phone.app);
      await refresh(phone);
    }
    this.around.checkRequests();
    checkEachEditOnce(
      this.#phones.flatMap(({ edits, former }) => [...former, ...edits]),
      this.history,
    );
    checkLastMarks(this.#phones, this.history);
    for (const phone of this.#phones) await checkSameData(phone, this.around.backend.data);
  }
}

async function refresh({ app, store }: TrialPhone): Promise<void> {
  await loadTrash(app.api);
  const { value } = await loadSchools(app.api);
  for (const [school, tree] of value)
    for (const { classroom_id, annee_scolaire } of tree.classes) {
      const year = (await yearOf(store, classroom_id)) ?? annee_scolaire!;
      await refreshClassMarks(app.api, school.school_id, classroom_id, year);
    }
}
