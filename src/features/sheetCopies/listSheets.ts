import type { App } from '../../app';
import { apiPath } from '../../api/apiPath';
import { UnreadableAnswerError } from '../../core/errors';
import { failureText } from '../../data/client/apiClient';
import { isJsonMap } from '../../data/json';
import { sheetCopies } from './sheetCopies';
import type { SheetEntry } from './storedSheets';

/** The sheets as the backend lists them. Whoever asks, the phone keeps the list for when there is no network. */
export async function listSheets(app: App): Promise<readonly SheetEntry[]> {
  const { api, identity } = app;
  const path = apiPath`/fiches?device_id=${await identity.getDeviceId()}`;
  const { fiches } = await api.get(path, failureText('Le chargement des fiches'));
  if (!Array.isArray(fiches)) throw new UnreadableAnswerError('fiches is missing');
  const entries = fiches.filter(isJsonMap);
  // a missing copy only needs the network later
  void app
    .service(sheetCopies)
    .syncOfflineCopies(entries)
    .catch(() => undefined);
  return entries;
}
