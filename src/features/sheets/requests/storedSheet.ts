import type { App } from '../../../app';
import { fetchSheet } from '../../../data/client/sheets';
import { isJsonMap, type JsonMap } from '../../../data/json';
import type { GenerationAnswer, SheetSource } from '../model/generation';

/** For the screen of a sheet: one that the backend keeps. */
export const storedSheet = ({ requests, identity }: App, sheetId: string): SheetSource => ({
  load: async () => answerOf(await fetchSheet(requests, await identity.getDeviceId(), sheetId), sheetId),
});

function answerOf({ contenu, ...fiche }: JsonMap, fiche_id: string): GenerationAnswer {
  const { origine, modifications, date_generation, reglages_images } = fiche;
  if (!isJsonMap(contenu)) return { status: 'ERROR', message: 'Contenu de la fiche introuvable.' };
  return {
    status: 'SUCCESS',
    data: { fiche: contenu, origine, modifications, fiche_id, date_generation, reglages_images },
  };
}
