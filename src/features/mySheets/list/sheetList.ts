import type { App } from '../../../app';
import { newest } from '../../../core/newest';
import { Notifier } from '../../../core/notifier';
import { textOf } from '../../../data/json';
import type { StoredRecord } from '../../../data/moduleRecords/recordReader';
import { remediationRecords } from '../../../data/moduleRecords/moduleRecords';
import { listSheets, sheetCopies } from '../../sheetCopies';
import { listedSheet, phoneSheetEntry, type ListedSheet } from './sheetTexts';

export interface SheetListState {
  /** Nothing before the first answer, or the phone's copy of an earlier one. */
  readonly sheets?: readonly ListedSheet[] | undefined;
  /** Made on the phone by the remediation module. */
  readonly phoneSheets: readonly ListedSheet[];
  /** The sessions that it planned, by the lesson of a class that they stand in: `lessonOfDay`. */
  readonly phoneSessions: ReadonlyMap<string, string>;
  /** The list is the phone's copy, received then. */
  readonly offlineSince?: Date | undefined;
  /** Neither the backend nor the phone could give the list; what was shown before stays. */
  readonly failed: boolean;
}

type OnPhone = Pick<SheetListState, 'phoneSheets' | 'phoneSessions'>;
const nothingOnPhone: OnPhone = { phoneSheets: [], phoneSessions: new Map() };

/** The teacher's lesson sheets: `app.service(sheetList)`. */
export const sheetList = (app: App) => new SheetList(app);

class SheetList {
  readonly state = new Notifier<SheetListState>({ ...nothingOnPhone, failed: false });
  readonly loading = new Notifier(false);
  readonly #beginLoad = newest();
  #changes = 0;

  constructor(private readonly app: App) {}

  /** Each part is shown as soon as it is there: what the phone has first, and in place of an answer that doesn't come. */
  load = async (): Promise<void> => {
    const isNewest = this.#beginLoad();
    const known = this.#changes;
    this.loading.value = true;
    const show = (part: Partial<SheetListState>) => {
      if (isNewest()) this.state.value = { ...this.state.value, ...part };
    };
    const onPhone = this.#onPhone().then(show);
    const firstSight = this.state.value.sheets ? undefined : this.#kept();
    void firstSight?.then((kept) => {
      if (kept && !this.state.value.sheets) show({ sheets: kept.sheets });
    });
    const answer = await this.#sheets();
    // One that was on its way does not know a change made since.
    if (isNewest() && known !== this.#changes) return this.load();
    show({ offlineSince: undefined, ...answer });
    await onPhone;
    if (isNewest()) this.loading.value = false;
  };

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

  async #sheets(): Promise<Omit<SheetListState, keyof OnPhone>> {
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

  async #onPhone(): Promise<OnPhone> {
    try {
      const store = await this.app.service(remediationRecords).openIfUsed();
      if (!store) return nothingOnPhone;
      const [sheets, sessions, { oneInEachSlot }] = await Promise.all([
        store.listRecordsOfType('fiche'),
        store.listRecordsOfType('seance'),
        import('../../remediation'),
      ]);
      const lessonOf = ({ classroom_id, donnees }: StoredRecord) => `${classroom_id}|${textOf(donnees['cle_creneau'])}`;
      const lessons = new Map(sessions.map((session) => [session.id, lessonOf(session)]));
      return {
        phoneSheets: sheets.map((sheet) =>
          phoneSheetEntry(sheet, lessons.get(textOf(sheet.donnees['seance_id']) ?? '')),
        ),
        phoneSessions: new Map(oneInEachSlot(sessions).map((session) => [lessonOf(session), session.id])),
      };
    } catch {
      return this.state.value;
    }
  }
}
