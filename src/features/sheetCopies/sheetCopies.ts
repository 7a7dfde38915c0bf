import type { App } from '../../app';
import { Notifier } from '../../core/notifier';
import { SharedOpenings } from '../../data/identityDatabases';
import { teacherProfile } from '../../data/teacherProfile';
import { exportSheet, type SheetFormat } from '../../data/client/sheets';
import { outdated, type OfflineCopy, type OfflineIndex, type OfflineSheetStore } from './offlineSheetStore';
import { openOfflineSheetStore } from './openOfflineSheetStore';
import { copiesEnd, sheetIdOf, storedMoment, type SheetEntry } from './storedSheets';

export type CopyDownload = 'telechargement' | 'echec';
type Bytes = Uint8Array<ArrayBuffer>;
export interface GeneratedSheet {
  readonly id: string;
  readonly generated: Date;
  /** When it was changed last, as the backend tells it. */
  readonly changed?: Date | undefined;
}

const formats: readonly SheetFormat[] = ['PDF', 'DOCX'];

/** The copies of lesson sheets that can be opened without network: `app.service(sheetCopies)`. */
export const sheetCopies = (app: App) => new SheetCopies(app);

class SheetCopies {
  /** What runs or failed, by `<sheet>|<format>`. */
  readonly offlineCopyTransfers = new Notifier<ReadonlyMap<string, CopyDownload>>(new Map());
  /** Which copies there are; nothing before the folder is open. */
  readonly index = new Notifier<OfflineIndex | undefined>(undefined);
  /** Counts what was made, corrected or restored here: lists of sheets do not know it yet. */
  readonly made = new Notifier(0);
  readonly #running = new Map<string, Promise<boolean>>();
  /** How often each sheet was corrected here: a file that was asked for before lacks the last time. */
  readonly #corrected = new Map<string, number>();
  readonly #openings: SharedOpenings<OfflineSheetStore>;

  constructor(private readonly app: App) {
    this.#openings = new SharedOpenings((identity) => openOfflineSheetStore(app.platform, identity));
  }

  async open(): Promise<OfflineSheetStore> {
    const store = await this.#openings.open(await this.app.identity.getDeviceId());
    if (!this.index.value) await this.#reread(store);
    return store;
  }

  /** The file of a sheet, where the phone has it whole and in time. */
  async read(sheetId: string, format: SheetFormat): Promise<Bytes | undefined> {
    return (await this.open()).readCopy(sheetId, format);
  }

  /** Gets one copy, by default from the backend. Answers whether it is here; a failure is told by `offlineCopyTransfers`. */
  async downloadOfflineCopy(
    sheet: GeneratedSheet,
    format: SheetFormat,
    fetch: () => Promise<Bytes> = () => this.exported(sheet.id, format),
  ): Promise<boolean> {
    const key = `${sheet.id}|${format}`;
    if (copiesEnd(sheet.generated) <= this.app.platform.clock.now() || this.#running.has(key)) return false;
    const running = this.#fetch(sheet, format, fetch).finally(() => this.#running.delete(key));
    this.#running.set(key, running);
    return running;
  }

  /** Keeps a file that was made just now. One that is still on its way may be older: this one replaces it. */
  async keep(sheet: GeneratedSheet, format: SheetFormat, bytes: Bytes): Promise<boolean> {
    const key = `${sheet.id}|${format}`;
    while (this.#running.has(key)) await this.#running.get(key);
    return this.downloadOfflineCopy(sheet, format, () => Promise.resolve(bytes));
  }

  /** Corrections of a sheet were saved: from now on its copies count as older ones. The list tells it later, or never. */
  outdate(sheetId: string): void {
    this.made.value++;
    this.#corrected.set(sheetId, (this.#corrected.get(sheetId) ?? 0) + 1);
    const index = this.index.value;
    const entry = index?.get(sheetId);
    if (entry) this.index.value = new Map(index).set(sheetId, outdated(entry));
    void this.open()
      .then((store) => store.outdateCopies(sheetId))
      .catch(() => undefined); // a full phone: it holds as long as the application runs
  }

  /** Both copies of a sheet, one after the other: a weak network carries one file sooner than two. */
  async downloadAll(sheet: GeneratedSheet): Promise<void> {
    for (const format of formats) await this.downloadOfflineCopy(sheet, format);
  }

  /** Keeps the list that the backend gave, and brings the copies of its sheets up to date. */
  async syncOfflineCopies(sheets: readonly SheetEntry[]): Promise<void> {
    const store = await this.open();
    await store.cacheSheetList(sheets).catch(() => undefined); // a full phone: the older list stays
    for (const sheet of sheets) {
      const id = sheetIdOf(sheet);
      const generated = storedMoment(sheet['date_generation']);
      if (!id || !generated) continue;
      for (const format of formats) {
        if (
          this.offlineCopyTransfers.value.get(`${id}|${format}`) === 'echec' ||
          (await this.#isCurrent(store, sheet, id, format))
        )
          continue;
        await this.downloadOfflineCopy({ id, generated, changed: lastChange(sheet) }, format);
      }
    }
  }

  /** The file as the backend makes it now. */
  async exported(sheetId: string, format: SheetFormat): Promise<Bytes> {
    const { requests, identity } = this.app;
    const teacher = this.app.service(teacherProfile).currentTeacherProfile.value.fullName;
    return exportSheet(requests, await identity.getDeviceId(), sheetId, { format, teacher });
  }

  /** Whether the copy is whole, and made after the sheet's last change. */
  async #isCurrent(store: OfflineSheetStore, sheet: SheetEntry, id: string, format: SheetFormat): Promise<boolean> {
    const copy = this.index.value?.get(id)?.copies[format];
    if (!copy) return false;
    return !isOutdated(copy, sheet) && (await store.isCopyIntact(copy));
  }

  async #fetch(sheet: GeneratedSheet, format: SheetFormat, fetch: () => Promise<Bytes>): Promise<boolean> {
    const { id, generated, changed } = sheet;
    const key = `${id}|${format}`;
    const corrected = this.#corrected.get(id);
    this.#tell(key, 'telechargement');
    try {
      const store = await this.open();
      const now = this.app.platform.clock.now();
      // On a phone whose date is behind, the copy would seem outdated again each time the list comes
      const asked = changed && changed > now ? changed : now;
      const bytes = await fetch();
      await store.storeOfflineCopy(id, generated, format, bytes, {
        asked,
        perimee: corrected !== this.#corrected.get(id),
      });
      await this.#reread(store);
      this.#tell(key, undefined);
      return true;
    } catch {
      this.#tell(key, 'echec');
      return false;
    }
  }

  async #reread(store: OfflineSheetStore): Promise<void> {
    this.index.value = await store.readOfflineIndex();
  }

  #tell(key: string, state: CopyDownload | undefined): void {
    const downloads = new Map(this.offlineCopyTransfers.value);
    if (state) downloads.set(key, state);
    else downloads.delete(key);
    this.offlineCopyTransfers.value = downloads;
  }
}

/** Whether a sheet was corrected, validated, or its pictures resized, after its copy was made. */
export function isOutdated({ perimee, telecharge_le }: OfflineCopy, sheet: SheetEntry): boolean {
  const changed = lastChange(sheet);
  return perimee === true || (changed !== undefined && changed > telecharge_le);
}

export const lastChange = (sheet: SheetEntry): Date | undefined =>
  ['date_validation', 'date_reglages_images']
    .flatMap((key) => storedMoment(sheet[key]) ?? [])
    .toSorted((one, other) => Number(other) - Number(one))[0];
