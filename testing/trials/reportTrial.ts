/*
 * Lets the phones of a director edit one month's report at random and checks that no stored word
 * disappears. Each typed word is a numbered mark such as M12, so reports can be compared as sets
 * of words. Words enter the kept set when the backend stores a report and when a step finds them
 * in a phone's storage; a word that was only on the screen is not owed. Resolving a conflict moves
 * the losing side's own words to the given up set. At the end every kept word must be in the
 * newest report or given up, and all phones must show that report.
 */
import type { MonthlyReport } from '../../backend/data/direction';
import { directorStatus, type Direction } from '../../src/features/direction';
import type { MonthlyReportContent } from '../../src/features/monthlyReport/content/reportContent';
import { openReport, type ReportEditing } from '../../src/features/monthlyReport/editor/reportEditing';
import { monthlyReports, type DirectorReportStore } from '../../src/features/monthlyReport/store/directorReportStore';
import { isReportFinalised } from '../../src/features/monthlyReport/store/loadResult';
import { filledReport, reportedMonth as month } from '../directorWithReports';
import { keepDirection } from '../../backend/sample/sampleDirection';
import { firstAccount } from '../../backend/sample/sampleSchool';
import { takeAccount } from '../secondPhone';
import { play, Surroundings } from './surroundings';
import { turns, type TrialPhone } from './trialPhone';

/**
 * The phones of a director write the report of one month, each going on from what it shows: a text only grows, word by
 * word. At the end the report holds every word that a phone has ever stored, but those that the director gave up by
 * choosing between two reports.
 */
export async function runReportTrial(seed: number, steps: number): Promise<void> {
  await play(await ReportTrial.begin(seed), steps);
}

class ReportTrial {
  /**
   * Filled and emptied together with the map of endings below; a phone has at most one open
   * editor.
   */
  readonly #editors = new Map<TrialPhone, ReportEditing>();
  readonly #ends = new Map<TrialPhone, () => void>();
  readonly #givenUp = new Set<string>();
  /**
   * One counter for all phones, so no two of them type the same word.
   */
  #words = 0;

  private constructor(
    readonly around: Surroundings,
    private readonly direction: Direction,
    /** Every word that a phone has stored, or the backend taken. */
    private readonly kept: Set<string>,
  ) {}

  static async begin(seed: number): Promise<ReportTrial> {
    const kept = new Set<string>();
    const around = await Surroundings.begin(seed, (changes) => {
      // Counts a word as kept once the backend has it, even if the phone that typed it is killed
      // before a note finds it there.
      for (const [table, , row] of changes)
        if (table === 'monthlyReports') for (const word of wordsOf((row as MonthlyReport).contenu)) kept.add(word);
    });
    const { network, phones, backend } = around;
    network.calm = true;
    keepDirection(backend.data, firstAccount(backend.data));
    await takeAccount(phones[0]!.app);
    // Loaded once on the first phone and then used for the report stores of all phones.
    const state = await phones[0]!.app.service(directorStatus).load();
    network.calm = false;
    return new ReportTrial(around, state!.data.directeur!, kept);
  }

  async step(): Promise<void> {
    const { dice, phones, network } = this.around;
    const phone = dice.pick(phones)!;
    const editing = this.#editors.get(phone);
    const kinds = {
      ...{ open: 15, close: 4, type: 40, save: 12, finalise: 2, correct: 4, decide: 8, sendPending: 6 },
      ...{ session: 12, release: 12, time: 15, offline: 4, full: 2, kill: 3, closing: 2, look: 4 },
    };
    switch (dice.weighted(kinds)) {
      case 'open':
        // Most actions here are not awaited, so that they overlap with later steps. Their failures
        // are expected on a bad network and ignored; what matters is checked at the end.
        if (!editing) void this.#open(phone).catch(() => {});
        break;
      case 'close':
        this.#close(phone);
        break;
      case 'type':
        if (editing) this.#type(editing);
        break;
      case 'save':
        void editing?.save().catch(() => {});
        break;
      case 'finalise':
        if (editing && !editing.state.value.busy) void editing.finalise().catch(() => {});
        break;
      case 'correct':
        if (editing && !editing.state.value.busy && isReportFinalised(editing.state.value.result))
          void editing.correct('Effectif').catch(() => {});
        break;
      case 'decide':
        if (editing) void this.#decide(editing, dice.below(2) === 0).catch(() => {});
        break;
      case 'sendPending':
        void (await this.#reports(phone)).sendPendingReports().catch(() => {});
        break;
      case 'session':
        void takeAccount(phone.app).catch(() => {});
        break;
      case 'release':
        await network.release();
        break;
      case 'time':
        await this.around.advance(dice.pick([700, 5_000, 20_000])!);
        break;
      case 'offline':
        phone.phone.offline = !phone.phone.offline;
        break;
      case 'closing':
        this.#setActive(dice.below(2) === 0);
        break;
      case 'look': // a refusal there ends the role on this phone
        void phone.app
          .service(directorStatus)
          .fetchAndKeep(String(this.direction.etablissement?.id), 'classes', (api) => api.fetchClasses())
          .catch(() => {});
        break;
      case 'full':
        phone.phone.full = !phone.phone.full;
        break;
      case 'kill':
        // The editor belonged to the app that is being killed, so it is forgotten without its
        // ending being called.
        this.#editors.delete(phone);
        this.#ends.delete(phone);
        await phone.kill(this.around.now());
    }
    await turns(dice.below(12));
    this.#note(phone);
  }

  /** The maker's desk closes the school for a moment. */
  #setActive(active: boolean): void {
    const { data } = this.around.backend;
    const [school] = data.establishments.all();
    // Only the active flag changes; the rest of the row is copied.
    data.transaction(() => data.establishments.set(school!.id, { ...school!, active }));
  }

  #reports = (phone: TrialPhone): Promise<DirectorReportStore> => phone.app.service(monthlyReports)(this.direction);

  async #open(phone: TrialPhone): Promise<void> {
    const { app } = phone;
    const editing = await openReport(app, await this.#reports(phone), month);
    // While the report was loading, the phone may have been restarted with a new app, or another
    // opening may have finished first; this editor is then discarded before it begins.
    if (phone.app !== app || this.#editors.has(phone)) return;
    this.#editors.set(phone, editing);
    // Beginning returns the function that ends the editing, kept for the closing.
    this.#ends.set(phone, editing.begin());
  }

  #close(phone: TrialPhone): void {
    this.#ends.get(phone)?.();
    this.#ends.delete(phone);
    this.#editors.delete(phone);
  }

  /** The director adds a word to what is on the screen. */
  #type(editing: ReportEditing): void {
    const word = `M${++this.#words}`;
    // After M3 the word M8 gives "M3 M8"; on an empty text the trim removes the leading space.
    const longer = (text: string) => `${text} ${word}`.trim();
    // Only the bilan is carried over from the screen; filledReport supplies the other fields.
    editing.change(({ conclusion: { bilan } }) => filledReport(longer(bilan)));
  }

  async #decide(editing: ReportEditing, mine: boolean): Promise<void> {
    const { busy, result } = editing.state.value;
    const theirs = result.conflict?.rapport;
    if (busy || !theirs) return;
    const [here, there] = [wordsOf(editing.content.value), wordsOf(theirs.contenu)];
    // With M1 M2 here and M1 M3 there, keeping mine gives up M3 and taking theirs gives up M2. M1
    // is in both and stays owed.
    for (const word of mine ? there : here) if (!(mine ? here : there).has(word)) this.#givenUp.add(word);
    await editing.resolveConflict(mine, 'Bilan');
  }

  /** What a restart would find on the phone must not be lost any more. */
  #note({ storage }: TrialPhone): void {
    for (const [key, value] of storage.preferences)
      if (key.includes('rapport_mensuel|')) {
        // An entry without a local report yields no words.
        const { local } = JSON.parse(String(value)) as { local?: MonthlyReportContent };
        for (const word of wordsOf(local)) this.kept.add(word);
      }
  }

  async end(): Promise<void> {
    const { network, phones, backend } = this.around;
    network.calm = true;
    // A random step may have left the school closed.
    this.#setActive(true);
    for (const phone of phones) phone.phone.full = false;
    await this.around.advance(60_000); // what waited for a lost answer gives up
    for (const phone of phones) {
      network.loseLateOnes(phone.name);
      phone.phone.offline = false;
      // Closed before the storage is read, with some turns in between for work that is still
      // running.
      this.#close(phone);
      await turns();
      this.#note(phone);
      await takeAccount(phone.app);
      const store = await this.#reports(phone);
      for (let round = 0; ; round++) {
        // Loads until nothing local is pending. A conflict is settled in favour of this phone in
        // even rounds and of the backend in odd ones; after round 20 the trial gives up.
        const { pendingLocal, error } = await store.loadMonthlyReport(month);
        if (!pendingLocal) break;
        if (round > 20) throw new Error(`${phone.name} cannot send: ${error}`);
        // Finds no editor in the way, because each round closes the one it opened.
        await this.#open(phone);
        await this.#decide(this.#editors.get(phone)!, round % 2 === 0);
        this.#close(phone);
      }
    }
    this.around.checkRequests();
    // The highest version comes first. If no report was ever stored, the set of held words is
    // empty and any kept word not given up fails.
    const [report] = backend.data.monthlyReports
      .all()
      .toSorted((one: MonthlyReport, other: MonthlyReport) => other.version - one.version);
    const held = wordsOf(report?.contenu);
    for (const word of this.kept)
      if (!held.has(word) && !this.#givenUp.has(word))
        throw new Error(`${word} was lost: ${report?.contenu.conclusion.bilan}`);
    // Needs its own loop, because a phone that was done early has not seen what the later ones
    // sent.
    for (const phone of phones) {
      await takeAccount(phone.app);
      const { content } = await (await this.#reports(phone)).loadMonthlyReport(month);
      if (report && content.conclusion.bilan !== report.contenu.conclusion.bilan)
        throw new Error(`${phone.name} shows « ${content.conclusion.bilan} »`);
    }
  }
}

/**
 * Takes whole numbers, so M12 is not read as M1. No content or no match gives an empty set.
 */
const wordsOf = (content: object | null | undefined): ReadonlySet<string> =>
  new Set((content as MonthlyReportContent | undefined)?.conclusion.bilan.match(/M\d+/g));
