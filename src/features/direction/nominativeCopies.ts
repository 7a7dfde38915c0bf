import type { JsonObject } from '../../api/exchange';
import { mapsIn } from '../../data/json';

/** Entries that speak of several classes. */
export const listsWithNames = ['journaux', 'classes', 'rattachements'] as const;

interface KeptCopies {
  readonly entries: readonly string[];
  /** The attachments whose teachers share names. */
  readonly shared: ReadonlySet<string>;
  readonly lists: ReadonlyMap<string, JsonObject | undefined>;
}

/** The kept entries that hold names of an attachment whose teacher no longer shares them. */
export const nominativeCopies = ({ entries, shared, lists }: KeptCopies): string[] =>
  entries.filter((entry) => {
    const [kind, attachment] = entry.split('|');
    if (kind === 'resultats' || kind === 'journal') return !shared.has(attachment!);
    const isOutdated = (item: JsonObject) => !shared.has(String(item['rattachement_id'] ?? item['id']));
    if (entry === 'journaux')
      return mapsIn(lists.get(entry)?.['semaines'])
        .flatMap((week) => mapsIn(week['classes']))
        .some((item) => typeof item['enseignant'] === 'string' && isOutdated(item));
    if (entry === 'classes' || entry === 'rattachements')
      return mapsIn(lists.get(entry)?.[entry]).some(
        (item) =>
          (item['nominatif_autorise'] === true || item['consentement_valide'] === true) &&
          (item['statut'] ?? 'ACTIF') === 'ACTIF' &&
          isOutdated(item),
      );
    return false;
  });
