import type { App } from '../../../app';
import { fetchSheet } from '../../../data/client/sheets';
import { isJsonMap, type JsonMap } from '../../../data/json';
import type { GenerationAnswer, SheetSource } from '../model/generation';

/** For the screen of a sheet: one that the backend keeps. */
export const storedSheet = ({ requests, identity }: App, sheetId: string): SheetSource => ({
  load: async () => answerOf(await fetchSheet(requests, await identity.getDeviceId(), sheetId), sheetId),
});

function answerOf({ contenu, origine, date_generation, reglages_images }: JsonMap, fiche_id: string): GenerationAnswer {
  if (!isJsonMap(contenu)) return { status: 'ERROR', message: 'Contenu de la fiche introuvable.' };
  return { status: 'SUCCESS', data: { fiche: contenu, origine, fiche_id, date_generation, reglages_images } };
}
