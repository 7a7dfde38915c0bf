import type { App } from '../../../app';
import { readJsonMap, type JsonMap } from '../../../data/json';

export interface SheetCapabilities {
  /** The backend takes another order of the lines. */
  readonly reorder: boolean;
  /** It takes lines that were added, duplicated and deleted. */
  readonly restructure: boolean;
}

const storedKey = 'capacites_fiches';

/**
 * What the backend can do with corrected sheets. What it said last holds at once, for no sheet waits for a silent network;
 * it is asked anew once in each run of the application, and again only where it has not said.
 */
export const sheetCapabilities = ({ requests, platform: { preferences } }: App) => {
  let asked: Promise<JsonMap> | undefined;
  const ask = async (): Promise<JsonMap> => {
    const answer = await requests.getJson('/capacites/fiches').catch((): JsonMap => ({}));
    if ('ordre_deroulement' in answer) await preferences.setText(storedKey, JSON.stringify(answer));
    else asked = undefined;
    return answer;
  };
  return async (): Promise<SheetCapabilities> => {
    asked ??= ask();
    const answer = readJsonMap(preferences.getText(storedKey)) ?? (await asked);
    return { reorder: answer['ordre_deroulement'] === 1, restructure: answer['lignes_structure'] === 1 };
  };
};
