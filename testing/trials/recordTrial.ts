/*
 * Plays a seeded run of edits, syncs, kills, resets and decisions on simulated phones and their
 * backend, then checks what is left. Two ledgers carry the proof: the history gains a text when
 * the backend stores a changed one, and a map per phone holds the text last seen queued for each
 * record. Each step ends by updating that map, and decisions and resets mark entries whose text
 * need not arrive. The end phase makes every phone send, compares the stored rows, and only then
 * matches the two ledgers by text.
 */
import { isDeepStrictEqual } from 'node:util';
import { firstAccount, keepSchool, sampleSchool } from '../../backend/sample/sampleSchool';
import type { ModuleRow } from '../../backend/data/model';
import type { Change } from '../../backend/data/tables';
import { loadSchools } from '../../src/data/client/schoolData';
import { createClassLocally } from '../../src/data/mainStore/schoolEdits';
import { retryRefused } from '../../src/data/mainStore/decisions';
import { selectBlockedOperations } from '../../src/data/mainStore/queue';
import { acceptServerVersion, keepLocalVersion, listProblemOperations } from '../../src/data/moduleRecords/decisions';
import { kindergartenRecords, type ClassPlace } from '../../src/data/moduleRecords/moduleRecords';
import type { RecordEdits } from '../../src/data/moduleRecords/recordEdits';
import type { RecordRow, StoredRecord } from '../../src/data/moduleRecords/recordReader';
import { takeAccount } from '../secondPhone';
import { Values, year } from './randomEdits';
import { play, Surroundings } from './surroundings';
import { otherDates, turns, unlessFull, type TrialPhone } from './trialPhone';

/**
 * The phones of one account write the records of kindergarten classes, some of which the backend does not know yet. At
 * the end all hold the same records, and whatever was typed last in one reached the backend once, or was dropped by a
 * decision that was noted.
 */
export async function runRecordTrial(seed: number, steps: number): Promise<void> {
  await play(await RecordTrial.begin(seed), steps);
}

/** What was typed last in one record on one phone. */
interface Typed {
  /**
   * Matched against the history by this text alone, so two edits must not share one.
   */
  readonly text: string;
  dropped?: boolean;
}

class RecordTrial {
  readonly #values = new Values();
  /**
   * Per phone, then per record id. A newly queued text replaces the entry, so a dropped mark lasts
   * only until the record is written again.
   */
  readonly #typed = new Map<TrialPhone, Map<string, Typed>>();
  /** Of phones that were reset since. */
  readonly #former: (readonly [string, Typed])[][] = [];

  private constructor(
    readonly around: Surroundings,
    /** Every text that the backend has held, for each time that it came. */
    private readonly history: string[],
  ) {}

  static async begin(seed: number): Promise<RecordTrial> {
    const history: string[] = [];
    // The last text per key: a row stored again with the same text, say with only a new version,
    // adds nothing. A, A, B gives the history A, B, but A, B, A gives all three and fails the
    // check for duplicates at the end.
    const held = new Map<string, string>();
    const around = await Surroundings.begin(seed, (changes: readonly Change[]) => {
      for (const [table, key, row] of changes) {
        if (table !== 'moduleRecords') continue;
        const text = textOf((row as ModuleRow).record.donnees);
        if (held.get(key) !== text) history.push(text);
        held.set(key, text);
      }
    });
    // The school goes straight into the backend, so each phone has to load it before it has a
    // class to write for.
    const account = firstAccount(around.backend.data);
    keepSchool(around.backend.data, account, sampleSchool({ classes: { GS: 3 } }));
    around.network.calm = true;
    for (const phone of around.phones) {
      await takeAccount(phone.app);
      await loadSchools(phone.app.api);
    }
    around.network.calm = false;
    return new RecordTrial(around, history);
  }

  async step(): Promise<void> {
    const { dice, phones, network } = this.around;
    const phone = dice.pick(phones)!;
    // The weights are relative: they add up to 110, so an edit comes up in about 36 of 100 steps
    // and a reset in fewer than one.
    const kinds = {
      edit: 40,
      killedEdit: 3,
      kill: 2,
      sync: 25,
      release: 12,
      time: 8,
      offline: 2,
      decide: 10,
      class: 1,
      full: 2,
      date: 1,
      reset: 1,
      join: 3,
    };
    switch (dice.weighted(kinds)) {
      case 'edit':
        await this.#edit(phone).catch(unlessFull);
        break;
      case 'killedEdit':
        // Not awaited, so that the kill can fall into the middle of the write; a write cut off in
        // this way may fail, which is no fault here.
        void this.#edit(phone).catch(() => {});
        // Each turn lets one round of microtasks pass, which puts the kill at a random point
        // between the awaits of the edit.
        for (let tick = dice.below(120); tick > 0; tick--) await Promise.resolve();
        await phone.kill(this.around.now());
        break;
      case 'kill':
        await phone.kill(this.around.now());
        break;
      case 'sync': {
        const run = takeAccount(phone.app).then(() => synchronise(phone));
        // now and then it goes on while other things happen
        await Promise.race([run.catch(() => {}), turns(dice.pick([0, 100]))]);
        break;
      }
      case 'release':
        await network.release();
        break;
      case 'time':
        await this.around.advance(dice.pick([400, 5_000, 20_000])!);
        break;
      case 'offline':
        phone.phone.offline = !phone.phone.offline;
        break;
      case 'decide':
        await this.#decide(phone).catch(unlessFull);
        break;
      case 'reset':
        await this.#reset(phone);
        break;
      case 'join':
        // Both may be the same phone: the accounts are then equal and only the refresh is left to
        // do.
        void this.#join(phone, dice.pick(phones)!).catch(() => {});
        break;
      case 'full':
        await phone.setFull(dice.below(2) === 0, (await open(phone)).db);
        break;
      case 'date':
        await phone.kill(dice.pick(otherDates)!);
        break;
      case 'class': {
        const [place] = await placesOf(phone);
        if (!place) break;
        // Only the phone's own store gets the class, so its records can be queued before the
        // backend has the class.
        await createClassLocally(phone.store, place.school_id, {
          nom: this.#values.text(),
          niveau: 'PS',
          annee_scolaire: year,
        });
      }
    }
    // Work left running by this or earlier steps gets a little further before the ledger is
    // updated.
    await turns(dice.below(12));
    await this.#note(phone);
  }

  /** Something that the teacher writes, corrects or withdraws. */
  async #edit(phone: TrialPhone): Promise<void> {
    const { dice } = this.around;
    const store = await open(phone);
    const place = dice.pick(await placesOf(phone));
    if (!place) return; // it was reset, and has not joined the others yet
    const known = dice.pick((await store.listClassRecords(place.classroom_id)).slice(0, 3)); // phones meet often
    const [pupil] = await phone.store.db.query<{ student_id: string }>(
      'SELECT student_id FROM eleves WHERE classroom_id = ? ORDER BY 1',
      [place.classroom_id],
    );
    const texte = this.#values.text();
    const observation = { ...observed, fait_observe: texte };
    // With a known record, 2 to 8 change it and 9 also withdraws it if it is a document; 0 creates
    // an observation and 1 a journal. Without a known record all but 0 create a journal, and so
    // does 0 when the class has no pupil.
    const choice = dice.below(10);
    await store.edit((records): Promise<StoredRecord> => {
      if (known && choice > 1) return change(records, known, texte, choice === 9);
      return pupil && choice === 0
        ? records.createRecord({ ...place, ...pupil, type: 'observation', donnees: observation })
        : records.createRecord({ ...place, type: 'journal', donnees: { texte } });
    });
    // Noted at once, because only queued operations are read and a later sync may empty the queue.
    await this.#note(phone);
  }

  async #reset(phone: TrialPhone): Promise<void> {
    if (!this.around.isShared(phone)) return;
    await phone.goQuiet();
    await this.#note(phone);
    // The backend files applied operations under this identity, so it is read before the reset, as
    // is the queue, which the reset wipes.
    const { identity } = phone.store;
    const queued = await (
      await open(phone)
    ).db.query<{ id: string; op_id: string }>('SELECT enregistrement_id AS id, op_id FROM operations');
    await this.around.reset(phone);
    const typed = this.#typed.get(phone)!;
    // An operation can still be queued although the backend applied it, when the answer was lost;
    // only those that never arrived are dropped. The note above gave every queued record its
    // entry.
    for (const { id, op_id } of queued) if (!this.around.hasArrived(identity, op_id)) typed.get(id)!.dropped = true;
    // The pairs are copied out before the map is emptied, so the final check still sees them.
    this.#former.push([...typed]);
    typed.clear();
  }

  async #join(one: TrialPhone, other: TrialPhone): Promise<void> {
    await this.around.join(one, other);
    // Without the classes loaded here the phone has no place to write a record for.
    await takeAccount(one.app);
    await loadSchools(one.app.api);
  }

  /** Notes what the phone has written since, and that it still shows what it has not sent. */
  async #note(phone: TrialPhone): Promise<void> {
    const { db } = await open(phone);
    const typed = this.#typed.get(phone) ?? new Map<string, Typed>();
    this.#typed.set(phone, typed);
    // Only the newest operation of a record counts: with 4 and 7 queued, the row is compared with
    // 7. Both sides are compared as JSON text, so the order of the keys matters too.
    const rows = await db.query<{ id: string; shown: string; queued: string }>(
      `SELECT record.id, record.donnees AS shown, operations.donnees ->> 'donnees' AS queued
       FROM enregistrements AS record JOIN operations ON enregistrement_id = record.id
       WHERE ordre IN (SELECT MAX(ordre) FROM operations GROUP BY enregistrement_id)`,
    );
    for (const { id, shown, queued } of rows) {
      if (shown !== queued) throw new Error(`${phone.name} shows ${shown} of ${id}, and will send ${queued}`);
      const text = textOf(JSON.parse(shown));
      // An unchanged text keeps its entry, since a new one would lose the dropped mark.
      if (typed.get(id)?.text !== text) typed.set(id, { text });
    }
  }

  /** The teacher settles one record that waits for them. */
  async #decide(phone: TrialPhone): Promise<void> {
    const { dice, network } = this.around;
    // Gives the waiting record an entry, which is needed if it is dropped below.
    await this.#note(phone);
    const store = await open(phone);
    network.loseLateOnes(phone.name);
    // Blocked operations of the main store are retried and never given up, as the ledger here
    // follows only the texts of records.
    for (const { op_id } of await selectBlockedOperations(phone.store)) await retryRefused(phone.store, op_id);
    const waiting = dice.pick(await listProblemOperations(store));
    if (!waiting) return;
    // A refusal that carries a message fails the trial; one without is settled like a conflict, by
    // the dice.
    if (waiting.message && waiting.etat === 'refusee') throw new Error(`${phone.name} was refused: ${waiting.message}`);
    const [operation] = await store.db.query<{ id: string }>(
      'SELECT enregistrement_id AS id FROM operations WHERE op_id = ?',
      [waiting.op_id],
    );
    const record = (await store.getRecord(operation!.id))!;
    const insist = dice.below(2) === 0;
    if (!insist) {
      await acceptServerVersion(store, waiting.op_id);
      // Marked only after the store has accepted the decision: if that throws, the text is still
      // owed to the backend.
      this.#typed.get(phone)!.get(record.id)!.dropped = true;
    } else if (waiting.etat === 'conflit') await keepLocalVersion(store, waiting.op_id);
    else await store.edit((records) => change(records, record, this.#values.text()));
    await this.#note(phone);
  }

  /** The phones take the account in turn and send what is left, then refresh in turn. */
  async end(): Promise<void> {
    const { network, phones, backend } = this.around;
    network.calm = true;
    await this.around.advance(60_000); // what waited for a lost answer gives up
    for (const phone of phones) {
      network.loseLateOnes(phone.name);
      phone.phone.offline = false;
      await phone.setFull(false, (await open(phone)).db);
      // The first phone takes the account because it gives the code if this one has to join; the
      // join then hands the account to this phone.
      await takeAccount(phones[0]!.app);
      await this.#join(phone, phones[0]!);
      for (let round = 0; ; round++) {
        // Read before the records go out: records may depend on a class that was itself still
        // unsent, so the loop ends only if the main store was clear beforehand and no record is
        // pending afterwards.
        const sent = await phone.app.sync.hasNoUnsyncedChanges();
        const result = await synchronise(phone);
        if (sent && result.pending === 0) break;
        if (round > 200) throw new Error(`${phone.name} cannot send: ${JSON.stringify(result)}`);
        // Settles at most one waiting record per round, hence the generous limit.
        await this.#decide(phone);
      }
      await this.#note(phone);
    }
    // A second pass, since the phones that sent first have not seen what the later ones sent.
    for (const phone of phones) {
      await takeAccount(phone.app);
      await loadSchools(phone.app.api);
      const { error } = await synchronise(phone);
      if (error) throw new Error(error);
      await checkSameRecords(phone, backend.data.moduleRecords.all());
    }
    this.around.checkRequests();
    for (const records of [...this.#former, ...this.#typed.values()])
      for (const [id, { text, dropped }] of records) {
        // A last text must have come exactly once. With the history A, B, an entry A passes, while
        // C with no dropped mark fails with 0 times.
        const times = this.history.filter((held) => held === text).length;
        if (times !== 1 && !dropped) throw new Error(`${text} of ${id} came ${times} times`);
      }
    // Covers dropped and overwritten texts too, which the loop above lets through: four different
    // texts among five entries fail.
    if (new Set(this.history).size < this.history.length) throw new Error(`came twice: ${this.history.join()}`);
  }
}

const open = (phone: TrialPhone) => phone.app.service(kindergartenRecords).open();
const synchronise = async (phone: TrialPhone) =>
  phone.app.service(kindergartenRecords).synchronise(await placesOf(phone));

/**
 * The fixed order keeps a draw by the dice repeatable for a seed.
 */
const placesOf = ({ store }: TrialPhone): Promise<ClassPlace[]> =>
  store.db.query<ClassPlace>('SELECT school_id, classroom_id FROM classes WHERE retire = 0 ORDER BY classroom_id');

const observed = {
  ...{ niveau: 'GS', discipline: 'FR', date: '2026-10-05', critere: 'Parle', contexte: 'Accueil' },
  appreciation: 'acquis',
};
/**
 * A journal has its text in one field and an observation in the other; the first that is present
 * counts.
 */
const textOf = (content: unknown): string => {
  const { texte, fait_observe } = content as Record<string, string>;
  return (texte ?? fait_observe)!;
};

/** History is corrected by a new record. */
function change(records: RecordEdits, record: StoredRecord, texte: string, withdraw = false): Promise<StoredRecord> {
  const { id, type, school_id, classroom_id, student_id } = record;
  // A document is changed in place and can be withdrawn; any other record stays as it is and gets
  // a successor that names it, and the withdrawal is ignored.
  if (record.nature === 'document') return records.updateRecord(id, { texte }, withdraw);
  const donnees = { ...observed, fait_observe: texte };
  return records.createRecord({
    ...{ type, school_id, classroom_id, donnees, remplace_id: id },
    student_id: student_id ?? undefined,
  });
}

/** The phone holds what the backend holds; anything more was given up. */
async function checkSameRecords(phone: TrialPhone, held: readonly ModuleRow[]): Promise<void> {
  const { db } = await open(phone);
  const rows = new Map((await db.query<RecordRow>('SELECT * FROM enregistrements')).map((row) => [row.id, row]));
  for (const { record, version } of held) {
    const row = rows.get(record.id);
    // What is left in the map after the loop are the rows that the backend does not hold.
    rows.delete(record.id);
    // A missing row leaves this undefined, which fails the comparison as well. The local state is
    // compared too, so a row still waiting to be sent does not pass.
    const here = row && [JSON.parse(row.donnees), row.supprime === 1, row.version_serveur, row.etat_local];
    if (!isDeepStrictEqual(here, [record.donnees, record.supprime, version, 'synchronise']))
      throw new Error(`${phone.name} holds ${JSON.stringify(row)} in place of ${version}: ${JSON.stringify(record)}`);
  }
  for (const row of rows.values())
    if (row.supprime === 0) throw new Error(`${phone.name} alone holds ${JSON.stringify(row)}`);
}
