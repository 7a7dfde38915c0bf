import type { App } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { isWithin } from '../../core/clock';
import { newest } from '../../core/newest';
import { Notifier } from '../../core/notifier';
import { textOf } from '../../data/json';
import type { StoredRecord } from '../../data/moduleRecords/recordReader';
import { remediationRecords } from '../../data/moduleRecords/moduleRecords';
import { listedSheet, phoneSheetEntry, type ListedSheet } from './listedSheet';
import { listSheets } from './listSheets';
import { sheetCopies } from './sheetCopies';

export interface SheetListState {
  /** Nothing before the first answer, or the phone's copy of an earlier one. */
  readonly sheets?: readonly ListedSheet[] | undefined;
  /** Made on the phone by the remediation module. */
  readonly phoneSheets: readonly ListedSheet[];
  /** The list is the phone's copy, received then. */
  readonly offlineSince?: Date | undefined;
  /** Neither the backend nor the phone could give the list; what was shown before stays. */
  readonly failed: boolean;
}

/** The teacher's lesson sheets: `app.service(sheetList)`. */
export const sheetList = (app: App) => new SheetList(app);

class SheetList {
  readonly state = new Notifier<SheetListState>({ phoneSheets: [], failed: false });
  readonly loading = new Notifier(false);
  readonly #beginQuestion = newest();
  readonly #beginReading = newest();
  #changes = 0;
  /** The question that is under way: who asks for the same meanwhile gets its answer. */
  #asked: { readonly knows: string; readonly answer: Promise<void> } | undefined;
  /** When the backend answered last, and the changes that it knew. */
  #answered: { readonly knows: string; readonly at: number } | undefined;

  constructor(private readonly app: App) {
    // Until then each sheet opens as the phone's copy, which lacks later corrections.
    const askAgain = () => {
      const { failed, offlineSince } = this.state.value;
      if (failed || offlineSince) void this.load();
    };
    app.platform.network.onChange((connected) => connected && askAgain());
    app.navigator.accountIsBack.add(askAgain);
  }

  load = async (): Promise<void> => {
    this.loading.value = true;
    await Promise.all([this.#readPhone(), this.#ask()]);
    if (!this.#asked) this.loading.value = false;
  };

  /** For whoever comes back to a list: the backend is asked once sheets were made or corrected here, else after minutes. */
  refresh = (): Promise<void> => {
    const { knows, at = 0 } = this.#answered ?? {};
    const { offlineSince } = this.state.value;
    const isKnown = !offlineSince && knows === this.#known() && isWithin(5 * 60_000, at, this.app.platform.clock);
    return isKnown ? this.#readPhone() : this.load();
  };

  /** What was changed on this phone so far: in the list, and in sheets that were made or corrected. */
  readonly #known = (): string => `${this.#changes}|${this.app.service(sheetCopies).made.value}`;

  async #readPhone(): Promise<void> {
    const isNewest = this.#beginReading();
    const phoneSheets = await this.#onPhone();
    if (isNewest()) this.state.value = { ...this.state.value, phoneSheets };
  }

  /** Adds the sheets of remediation that were made for a class on another phone. */
  async receiveOf({ schoolId: school_id, classId: classroom_id }: ActiveClass): Promise<void> {
    const records = this.app.service(remediationRecords);
    if (await records.bringUpToDate([{ school_id, classroom_id }], 30)) await this.#readPhone();
  }

  #ask(): Promise<void> {
    const knows = this.#known();
    if (this.#asked?.knows === knows) return this.#asked.answer;
    const answer = this.#question(knows).finally(() => {
      if (this.#asked?.answer === answer) this.#asked = undefined;
    });
    this.#asked = { knows, answer };
    return answer;
  }

  /** What the phone has is shown until the answer comes, and in place of one that doesn't. */
  async #question(knows: string): Promise<void> {
    const isNewest = this.#beginQuestion();
    const show = (part: Partial<SheetListState>) => {
      if (isNewest()) this.state.value = { ...this.state.value, ...part };
    };
    const firstSight = this.state.value.sheets ? undefined : this.#kept();
    void firstSight?.then((kept) => {
      if (kept && !this.state.value.sheets) show({ sheets: kept.sheets });
    });
    const answer = await this.#sheets();
    // One that was on its way does not know a change made since.
    if (isNewest() && knows !== this.#known()) return this.#ask();
    show({ offlineSince: undefined, ...answer });
    if (!answer.failed && !answer.offlineSince) this.#answered = { knows, at: this.app.platform.clock.now().getTime() };
  }

  /** Shows a change at once; the backend is told by whoever makes it. */
  change(of: (sheets: readonly ListedSheet[]) => readonly ListedSheet[]): void {
    this.#changes++;
    const { sheets } = this.state.value;
    if (!sheets) return;
    const changed = of(sheets);
    this.state.value = { ...this.state.value, sheets: changed };
    // without network the list is the phone's: what was deleted must not come back
    void this.app
      .service(sheetCopies)
      .open()
      .then((store) => store.cacheSheetList(changed.map(({ entry }) => entry)))
      .catch(() => undefined);
  }

  async #sheets(): Promise<Omit<SheetListState, 'phoneSheets'>> {
    try {
      return { sheets: (await listSheets(this.app)).map(listedSheet), failed: false };
    } catch {
      return (await this.#kept()) ?? { failed: true };
    }
  }

  async #kept() {
    try {
      const kept = await (await this.app.service(sheetCopies).open()).readCachedSheetList();
      return kept && { sheets: kept.sheets.map(listedSheet), offlineSince: kept.updated, failed: false };
    } catch {
      return undefined; // the backend may still answer
    }
  }

  async #onPhone(): Promise<readonly ListedSheet[]> {
    try {
      const store = await this.app.service(remediationRecords).openIfUsed();
      if (!store) return [];
      const [sheets, sessions] = await Promise.all([store.listSheetHeads(), store.listRecordsOfType('seance')]);
      const lessonOf = ({ classroom_id, donnees }: StoredRecord) => `${classroom_id}|${textOf(donnees['cle_creneau'])}`;
      const lessons = new Map(sessions.map((session) => [session.id, lessonOf(session)]));
      return sheets.map((sheet) => phoneSheetEntry(sheet, lessons.get(textOf(sheet.donnees['seance_id']) ?? '')));
    } catch {
      return this.state.value.phoneSheets;
    }
  }
}
