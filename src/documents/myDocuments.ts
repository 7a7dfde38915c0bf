import { dayOf, isImpossibleDay } from '../core/clock';
import { FileError } from '../core/errors';
import { inTurn } from '../core/inTurn';
import { Notifier } from '../core/notifier';
import { surelyPast } from '../data/surelyPast';
import { StorageFullError, type PickedFile, type Platform } from '../platform/platform';
import { documentCategoryTitle } from './categories';
import { DocumentIndex, type DocumentIndexEntry, type KeptDocuments } from './documentIndex';
import { addTimestampToFileName, freeFileName, safeFileName } from './fileNames';
import { downloadsFolder, type SaveResult } from './saveMessage';

/** A document as it was saved: ready to be opened, shared or sent, also where no copy could be kept. */
export interface SavedDocument extends PickedFile {
  readonly copies: SaveResult;
}

const folder = 'documents/mes_documents';
const day = 24 * 60 * 60 * 1000;
const keepPeriod = 30 * day;

type Phone = Pick<Platform, 'clock' | 'downloads' | 'files' | 'preferences'>;

/** When the time of a document is over. */
export const endOfDocument = ({ cree_le }: Pick<DocumentIndexEntry, 'cree_le'>): Date =>
  new Date(Date.parse(cree_le) + keepPeriod);

/** The documents that this phone made, kept for 30 days: `app.service(myDocuments)`. */
export const myDocuments = ({ platform }: { platform: Phone }) => new MyDocumentsStore(platform);

class MyDocumentsStore {
  /** Grows with each document that is kept or deleted. */
  readonly myDocumentsRevision = new Notifier(0);
  readonly #index: DocumentIndex;
  /** Changes of the index: each reads it whole and writes it whole. */
  readonly #alone = inTurn();

  constructor(private readonly platform: Phone) {
    this.#index = new DocumentIndex(platform.files, folder);
  }

  /**
   * Keeps a copy here, and one in the public Downloads folder where the phone allows it. Never fails: `copies` tells
   * what was done. `subFolder` is the word of the document's kind (`releves`, `registres`…).
   */
  copyToDownloads(name: string, bytes: Uint8Array<ArrayBuffer>, subFolder = ''): Promise<SavedDocument> {
    return this.#alone(async () => {
      const { clock, downloads } = this.platform;
      const stamped = addTimestampToFileName(safeFileName(name), clock.now());
      const kept = await this.#index.read().catch(() => undefined);
      const document = { name: kept ? freeFileName(stamped, kept.files) : stamped, bytes };
      const path = await downloads.save(document.name, bytes, downloadsFolder).catch(() => undefined);
      const copied = await this.#keep(kept, document, subFolder, path).then(
        () => ({ savedInMyDocuments: true }),
        (failure: unknown) => ({ savedInMyDocuments: false, phoneFull: failure instanceof StorageFullError }),
      );
      return { ...document, copies: { ...copied, ...(path !== undefined && { downloadsCopyPath: path }) } };
    });
  }

  /** What is kept, newest first, once the documents whose time is over are gone. */
  listMyDocuments(): Promise<DocumentIndexEntry[]> {
    return this.#alone(async () => {
      const { kept } = await this.#purge();
      return kept.toReversed().toSorted((one, other) => Date.parse(other.cree_le) - Date.parse(one.cree_le));
    });
  }

  /** Deletes the documents whose 30 days are over, and answers how many. */
  purgeMyDocuments(): Promise<number> {
    return this.#alone(async () => (await this.#purge()).expired);
  }

  /** Nothing where the file has vanished. */
  async read({ fichier }: Pick<DocumentIndexEntry, 'fichier'>): Promise<PickedFile | undefined> {
    const bytes = await this.platform.files.read(`${folder}/${fichier}`);
    return bytes && { name: fichier, bytes };
  }

  /** The copy in the public Downloads folder stays. */
  deleteMyDocument({ fichier }: DocumentIndexEntry): Promise<void> {
    return this.#alone(async () => {
      const { entries } = await this.#index.read();
      const deleted = await this.#deleteFile(fichier);
      try {
        await this.#index.writeDocumentIndex(entries.filter((entry) => entry.fichier !== fichier));
      } catch (failure) {
        // a full phone must be able to make room; an entry without its file is not listed
        if (!deleted) throw failure;
      }
      this.myDocumentsRevision.value++;
    });
  }

  async #keep(
    kept: KeptDocuments | undefined,
    { name, bytes }: PickedFile,
    subFolder: string,
    telechargements: string | undefined,
  ): Promise<void> {
    if (!kept) throw new FileError('The kept documents cannot be read');
    await this.platform.files.write(`${folder}/${name}`, bytes);
    const entry: DocumentIndexEntry = {
      fichier: name,
      type: documentCategoryTitle(name, subFolder),
      cree_le: this.platform.clock.now().toISOString(),
      taille: bytes.length,
      ...(telechargements !== undefined && { telechargements }),
    };
    try {
      await this.#index.writeDocumentIndex([...kept.entries, entry]);
    } catch (failure) {
      await this.#deleteFile(name);
      throw failure;
    }
    this.myDocumentsRevision.value++;
  }

  async #purge(): Promise<{ kept: DocumentIndexEntry[]; expired: number }> {
    const { clock } = this.platform;
    const now = clock.now().getTime();
    const { entries: stored, files } = await this.#index.read();
    const entries = isImpossibleDay(clock.today()) ? stored : stored.map((entry) => withPossibleDate(entry, now));
    const past = surelyPast(this.platform).getTime();
    const isExpired = (entry: DocumentIndexEntry) => past >= endOfDocument(entry).getTime();
    const expired = entries.filter(isExpired);
    const current = entries.filter((entry) => !isExpired(entry));
    for (const { fichier } of expired) await this.#deleteFile(fichier);
    // what cannot be written now is found expired again
    if (expired.length || entries.some((entry, place) => entry !== stored[place]))
      await this.#index.writeDocumentIndex(current).catch(() => undefined);

    const named = new Set(entries.map(({ fichier }) => fichier));
    for (const { name, modified } of files.values())
      if (!named.has(name) && past - modified.getTime() > day) await this.#deleteFile(name);
    return { kept: current.filter(({ fichier }) => files.has(fichier)), expired: expired.length };
  }

  /** Whether it is gone. */
  #deleteFile(name: string): Promise<boolean> {
    return this.platform.files.delete(`${folder}/${name}`).then(
      () => true,
      () => false,
    );
  }
}

/** One that was made while the phone's date was wrong: its 30 days begin now that it is right. */
const withPossibleDate = (entry: DocumentIndexEntry, now: number): DocumentIndexEntry =>
  isImpossibleDay(dayOf(new Date(entry.cree_le))) ? { ...entry, cree_le: new Date(now).toISOString() } : entry;
