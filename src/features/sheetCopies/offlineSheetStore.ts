import type { Clock } from '../../core/clock';
import { FileError } from '../../core/errors';
import { inTurn } from '../../core/inTurn';
import { isJsonMap, mapIn, readJsonMap } from '../../data/json';
import type { PrivateFiles } from '../../platform/platform';
import type { SheetFormat } from '../../data/client/sheets';
import { isWholeDocument } from './isWholeDocument';
import { copiesEnd, storedMoment, type SheetEntry } from './storedSheets';

export interface OfflineCopy {
  readonly fichier: string;
  readonly taille: number;
  readonly telecharge_le: Date;
  /** The sheet was corrected on this phone since. */
  readonly perimee?: boolean | undefined;
}
export interface OfflineIndexEntry {
  readonly date_generation: Date;
  readonly copies: Readonly<Partial<Record<SheetFormat, OfflineCopy>>>;
}
export type OfflineIndex = ReadonlyMap<string, OfflineIndexEntry>;

export interface KeptList {
  readonly sheets: readonly SheetEntry[];
  readonly updated: Date;
}

/** The last list of a teacher's sheets and the copies of their files, in one folder. Its changes run one by one. */
export class OfflineSheetStore {
  readonly #inTurn = inTurn();
  readonly #index: string;

  constructor(
    private readonly files: PrivateFiles,
    private readonly folder: string,
    private readonly clock: Clock,
  ) {
    this.#index = `${folder}/index.json`;
  }

  /** Empty where it cannot be read: nothing is then known to be here. */
  readOfflineIndex = async (): Promise<OfflineIndex> => (await this.#readIndex().catch(() => undefined)) ?? new Map();

  /** The file of a copy; nothing where it is missing, damaged or past its time. */
  async readCopy(sheetId: string, format: SheetFormat): Promise<Uint8Array<ArrayBuffer> | undefined> {
    const entry = (await this.readOfflineIndex()).get(sheetId);
    const copy = entry?.copies[format];
    if (!copy || this.#isPast(entry.date_generation)) return undefined;
    const bytes = await this.files.read(`${this.folder}/${copy.fichier}`).catch(() => undefined);
    return bytes?.length === copy.taille ? bytes : undefined;
  }

  isCopyIntact = async ({ fichier, taille }: OfflineCopy): Promise<boolean> =>
    (await this.files.size(`${this.folder}/${fichier}`).catch(() => undefined)) === taille;

  /**
   * Replaces the copy of a format; an incomplete file is refused, and the old copy stays. `asked`: what changed in the
   * sheet since then may be missing in it; `perimee`: it is.
   */
  storeOfflineCopy(
    sheetId: string,
    generated: Date,
    format: SheetFormat,
    bytes: Uint8Array<ArrayBuffer>,
    { asked = this.clock.now(), perimee = false } = {},
  ): Promise<void> {
    return this.#inTurn(async () => {
      if (!isWholeDocument(format, bytes)) throw new FileError('fichier recu incomplet ou abime');
      if (this.#isPast(generated)) throw new FileError('fiche generee il y a plus de 30 jours');
      const fichier = `${sheetId.replace(/[^\w-]/g, '_')}.${format.toLowerCase()}`;
      await this.files.write(`${this.folder}/${fichier}`, bytes);
      const index = new Map((await this.#readIndex()) ?? (await this.#setIndexAside()));
      const entry = index.get(sheetId) ?? { date_generation: generated, copies: {} };
      const copy = { fichier, taille: bytes.length, telecharge_le: asked, ...(perimee && { perimee }) };
      await this.#writeOfflineIndex(index.set(sheetId, { ...entry, copies: { ...entry.copies, [format]: copy } }));
    });
  }

  /** Its copies lack what was corrected since. They stay: an older one is better than none. */
  outdateCopies(sheetId: string): Promise<void> {
    return this.#inTurn(async () => {
      const index = await this.#readIndex();
      const entry = index?.get(sheetId);
      if (index && entry) await this.#writeOfflineIndex(new Map(index).set(sheetId, outdated(entry)));
    });
  }

  /** Ends the copies that were past their time at that moment, and deletes files that no sheet names. Answers how many sheets ended. */
  purgeOfflineStore(past: Date): Promise<number> {
    return this.#inTurn(async () => {
      const index = await this.#readIndex();
      // Unreadable is not empty: every file would seem to belong to no sheet.
      if (!index) return 0;
      const kept = new Map([...index].filter(([, { date_generation }]) => !this.#isPast(date_generation, past)));
      const named = new Set(
        [...kept.values()].flatMap(({ copies }) => Object.values(copies)).map((copy) => copy.fichier),
      );
      const ended = index.size - kept.size;
      if (ended > 0) await this.#writeOfflineIndex(kept);
      for (const { name } of await this.files.list(this.folder))
        if (/\.(pdf|docx|part)$/.test(name) && !named.has(name))
          await this.files.delete(`${this.folder}/${name}`).catch(() => undefined);
      return ended;
    });
  }

  cacheSheetList(sheets: readonly SheetEntry[]): Promise<void> {
    return this.#inTurn(() => this.#write('liste.json', { mise_a_jour: this.clock.now(), fiches: sheets }));
  }

  /** The last list that the backend gave. */
  async readCachedSheetList(): Promise<KeptList | undefined> {
    const bytes = await this.files.read(`${this.folder}/liste.json`).catch(() => undefined);
    const { mise_a_jour, fiches } = readJsonMap(new TextDecoder().decode(bytes)) ?? {};
    const updated = storedMoment(mise_a_jour);
    return updated && Array.isArray(fiches) ? { updated, sheets: fiches.filter(isJsonMap) } : undefined;
  }

  readonly #isPast = (generated: Date, now = this.clock.now()): boolean => copiesEnd(generated) <= now;

  /** Nothing where it cannot be understood; a file that cannot be reached fails. */
  async #readIndex(): Promise<OfflineIndex | undefined> {
    const bytes = await this.files.read(this.#index);
    if (!bytes) return new Map();
    const stored = readJsonMap(new TextDecoder().decode(bytes));
    return stored && new Map(Object.entries(stored).flatMap(([id, value]) => indexEntry(id, value)));
  }

  async #setIndexAside(): Promise<OfflineIndex> {
    await this.files.move(this.#index, `${this.folder}/index.illisible.json`);
    return new Map();
  }

  #writeOfflineIndex(index: OfflineIndex): Promise<void> {
    return this.#write('index.json', Object.fromEntries(index));
  }

  #write(name: string, content: object): Promise<void> {
    return this.files.write(`${this.folder}/${name}`, new TextEncoder().encode(JSON.stringify(content)));
  }
}

export const outdated = ({ copies, ...entry }: OfflineIndexEntry): OfflineIndexEntry => ({
  ...entry,
  copies: Object.fromEntries(Object.entries(copies).map(([format, copy]) => [format, { ...copy, perimee: true }])),
});

function indexEntry(id: string, value: unknown): [string, OfflineIndexEntry][] {
  const { date_generation, copies } = mapIn(value);
  const generated = storedMoment(date_generation);
  if (!generated) return [];
  const read = Object.entries(mapIn(copies)).flatMap(([format, copy]) => offlineCopy(format, copy));
  return [[id, { date_generation: generated, copies: Object.fromEntries(read) }]];
}

function offlineCopy(format: string, value: unknown): [string, OfflineCopy][] {
  const { fichier, taille, telecharge_le, perimee } = mapIn(value);
  const downloaded = storedMoment(telecharge_le);
  if (typeof fichier !== 'string' || !Number.isInteger(taille) || !downloaded) return [];
  return [[format, { fichier, taille: taille as number, telecharge_le: downloaded, perimee: perimee === true }]];
}
