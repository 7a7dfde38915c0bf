import type { App } from '../../../app';
import type { DocumentMark } from '../documents/printedSheet';

/** Who made a document, for its foot. The makers' own phones leave it empty: their sheets are for every school. */
export const printedMark = (app: App, mark: DocumentMark): DocumentMark =>
  app.service(administratorDevice)() ? ['', '', ''] : mark;

const storedKey = 'appareil_est_administrateur_v1';

/** Whether this is a phone of the makers, as far as is known: no document waits for the backend, which is asked once. */
export const administratorDevice = ({ requests, platform: { preferences } }: App) => {
  let asked = false;
  const ask = async () => {
    const { status, admin } = await requests.getJson('/appareil/statut');
    await preferences.setFlag(storedKey, status === 'SUCCESS' && admin === true);
  };
  return (): boolean => {
    if (!asked) {
      asked = true;
      void ask().catch(() => (asked = false));
    }
    return preferences.getFlag(storedKey) ?? false;
  };
};
