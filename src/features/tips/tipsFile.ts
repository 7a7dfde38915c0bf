import { mapIn, mapsIn, type JsonMap } from '../../data/json';

export interface TipEntry {
  readonly id: string;
  readonly category: string;
  readonly subCategory: string;
  /** One that was withdrawn is never proposed again, and stays among those read. */
  readonly active: boolean;
  readonly title: string;
  readonly hook: string;
  readonly text: string;
  /** The short name of the page that it speaks of. */
  readonly destination?: string;
  /** Blocks of content, as `ContentBlocks` shows them. */
  readonly sections: readonly JsonMap[];
}

export interface TipCategory {
  readonly id: string;
  readonly title: string;
}

/** What can't be read is left out; of two entries with one id the first counts. */
export function readTipsFile(file: unknown): { entries: readonly TipEntry[]; categories: readonly TipCategory[] } {
  const { entrees, categories } = mapIn(file);
  const entries = new Map<string, TipEntry>();
  for (const item of mapsIn(entrees)) {
    const entry = readEntry(item);
    if (entry && !entries.has(entry.id)) entries.set(entry.id, entry);
  }
  return {
    entries: [...entries.values()],
    categories: mapsIn(categories).flatMap(({ id, titre }) =>
      typeof id === 'string' ? { id, title: typeof titre === 'string' ? titre : id } : [],
    ),
  };
}

function readEntry(item: JsonMap): TipEntry | undefined {
  const { id } = item;
  if (typeof id !== 'string' || !id.trim()) return undefined;
  const text = (key: string) => (typeof item[key] === 'string' ? item[key] : '');
  const destination = text('destination').trim();
  return {
    id,
    category: text('categorie'),
    subCategory: text('sous_categorie'),
    active: item['actif'] !== false,
    title: text('titre'),
    hook: text('accroche'),
    text: text('texte'),
    ...(destination && { destination }),
    sections: mapsIn(item['sections']),
  };
}
