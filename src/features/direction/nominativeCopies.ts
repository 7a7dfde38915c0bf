import type { JsonObject } from '../../api/exchange';
import { mapIn, mapsIn } from '../../data/json';

/** Entries that speak of several classes. */
const lists = ['journaux', 'classes', 'rattachements'];

/** Whether a kept entry may hold names that a teacher no longer shares; `shared` has the attachments that do. */
export function mayHoldNames(entry: string, shared: ReadonlySet<string>): boolean {
  const [kind, attachment] = entry.split('|');
  return kind === 'resultats' || kind === 'journal' ? !shared.has(attachment!) : lists.includes(entry);
}

/** Whether it does. What names nobody stays, to be read offline. */
export function holdsNames(entry: string, data: JsonObject, shared: ReadonlySet<string>): boolean {
  const [kind] = entry.split('|');
  if (kind === 'resultats') return data['nominatif'] !== false;
  if (kind === 'journal')
    return typeof data['enseignant'] === 'string' || mapsIn(mapIn(data['registre'])['a_surveiller']).length > 0;
  const isOutdated = (item: JsonObject) => !shared.has(String(item['rattachement_id'] ?? item['id']));
  if (kind === 'journaux')
    return mapsIn(data['semaines'])
      .flatMap((week) => mapsIn(week['classes']))
      .some((item) => typeof item['enseignant'] === 'string' && isOutdated(item));
  return mapsIn(data[kind!]).some(
    (item) =>
      (item['nominatif_autorise'] === true || item['consentement_valide'] === true) &&
      (item['statut'] ?? 'ACTIF') === 'ACTIF' &&
      isOutdated(item),
  );
}
