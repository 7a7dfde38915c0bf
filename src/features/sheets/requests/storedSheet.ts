import type { App } from '../../../app';
import { fetchSheet } from '../../../data/client/sheets';
import { isJsonMap, type JsonMap } from '../../../data/json';
import { kindergartenRecords } from '../../../data/moduleRecords/moduleRecords';
import type { GenerationAnswer, SheetSource } from '../model/generation';

/** For the screen of a sheet: one that the backend keeps. */
export const storedSheet = (app: App, sheetId: string): SheetSource => ({
  sheetId,
  load: async () => answerOf(await fetchStoredSheet(app, sheetId), sheetId),
});

/** A sheet of the kindergarten is a record of its class too: what was corrected there without network leaves first. */
export async function fetchStoredSheet(app: App, sheetId: string): Promise<JsonMap> {
  const records = app.service(kindergartenRecords);
  const record = await (await records.openIfUsed())?.getRecord(sheetId);
  if (record && record.etat_local !== 'synchronise') await records.synchronise([]);
  return fetchSheet(app.requests, await app.identity.getDeviceId(), sheetId);
}

function answerOf({ contenu, ...fiche }: JsonMap, fiche_id: string): GenerationAnswer {
  const { origine, modifications, date_generation, reglages_images } = fiche;
  if (!isJsonMap(contenu)) return { status: 'ERROR', message: 'Contenu de la fiche introuvable.' };
  return {
    status: 'SUCCESS',
    data: { fiche: contenu, origine, modifications, fiche_id, date_generation, reglages_images },
  };
}
