import type { FileEntry, PrivateFiles } from '../platform/platform';
import { documentCategoryTitle } from './categories';

/** One kept document, as the index stores it. */
export interface DocumentIndexEntry {
  /** The file's name in the folder. */
  readonly fichier: string;
  /** The title of its category. */
  readonly type: string;
  /** ISO-8601, UTC. */
  readonly cree_le: string;
  readonly taille: number;
  /** Where its copy in the public Downloads folder lies. */
  readonly telechargements?: string;
}

export interface KeptDocuments {
  /** In the order in which they were kept. */
  readonly entries: readonly DocumentIndexEntry[];
  /** What lies in the folder, by name; the index's own files left out. */
  readonly files: ReadonlyMap<string, FileEntry>;
}

/** The index of a folder of documents. Documents carry a time stamp, so that none is named like these files. */
export class DocumentIndex {
  readonly #current: string;
  readonly #next: string;
  readonly #unreadable: string;

  constructor(
    private readonly files: PrivateFiles,
    private readonly folder: string,
  ) {
    this.#current = `${folder}/index.json`;
    this.#next = `${folder}/index.nouveau.json`;
    this.#unreadable = `${folder}/index.illisible.json`;
  }

  /**
   * An index that is missing, unreadable or incomplete is made again from the files: a document without its entry would
   * be taken for a leftover, and deleted.
   */
  async read(): Promise<KeptDocuments> {
    const all = await this.files.list(this.folder);
    const files = new Map(all.filter(({ name }) => !name.startsWith('index.')).map((file) => [file.name, file]));
    const { entries, complete } = await this.#readEntries();
    if (complete) return { entries, files };

    const known = new Set(entries.map(({ fichier }) => fichier));
    const found = [...files.values()].filter(({ name }) => !known.has(name)).map(entryOfFile);
    const rebuilt = [...entries, ...found];
    await this.#replace(rebuilt).catch(() => undefined); // a full phone: what was read serves, and is read again
    return { entries: rebuilt, files };
  }

  writeDocumentIndex(entries: readonly DocumentIndexEntry[], path = this.#current): Promise<void> {
    return this.files.write(path, new TextEncoder().encode(JSON.stringify(entries)));
  }

  async #readEntries(): Promise<{ entries: DocumentIndexEntry[]; complete: boolean }> {
    const read = () => this.files.read(this.#current);
    try {
      const stored: unknown = JSON.parse(new TextDecoder().decode(await read().catch(read)));
      const entries = (stored as unknown[]).map(documentEntryFromJson);
      const readable = entries.filter((entry) => entry !== undefined);
      return { entries: readable, complete: readable.length === entries.length };
    } catch {
      return { entries: [], complete: false };
    }
  }

  /** Keeps the old text aside, and keeps it in place while the new one cannot be written. */
  async #replace(entries: readonly DocumentIndexEntry[]): Promise<void> {
    const exists = (await this.files.size(this.#current)) !== undefined;
    if (!exists && entries.length === 0) return;
    await this.writeDocumentIndex(entries, this.#next);
    if (exists) await this.files.move(this.#current, this.#unreadable);
    await this.files.move(this.#next, this.#current);
  }
}

function documentEntryFromJson(value: unknown): DocumentIndexEntry | undefined {
  const { fichier, type, cree_le, taille, telechargements } = (value ?? {}) as Record<string, unknown>;
  const created = new Date(String(cree_le));
  if (typeof fichier !== 'string' || typeof type !== 'string') return;
  if (!Number.isInteger(taille) || Number.isNaN(created.getTime())) return;
  return {
    fichier,
    type,
    cree_le: created.toISOString(),
    taille: taille as number,
    ...(typeof telechargements === 'string' && { telechargements }),
  };
}

const entryOfFile = ({ name, size, modified }: FileEntry): DocumentIndexEntry => ({
  fichier: name,
  type: documentCategoryTitle(name, ''),
  cree_le: modified.toISOString(),
  taille: size,
});
