import { objectOf, type JsonObject } from '../../api/exchange';
import { fetchBannerImage } from '../../api/homeRequests';
import type { App } from '../../app';
import { toBase64 } from '../../core/base64';
import { dayOf, type Day } from '../../core/clock';
import { Notifier } from '../../core/notifier';
import { safeParse } from '../../core/safeParse';
import { readJsonMap } from '../../data/json';

/** One picture that the maker publishes for the welcome screen. */
export interface HomeBanner {
  readonly id: string;
  /** The picture's bytes in Base64, as it is kept and drawn. */
  readonly image: string;
  readonly width: number;
  readonly height: number;
  /** The last day on which it is shown. */
  readonly endDate: Day;
  readonly description: string;
  /** Opened by a tap. */
  readonly link: string | undefined;
}

const storedKey = 'bandeau_accueil_v1';

/** The banner of the moment, kept on the phone for offline use: `app.service(homeBanner)`. Its failures are silent. */
export const homeBanner = (app: App) => {
  const { clock, preferences } = app.platform;
  const stored = readBanner(readJsonMap(preferences.getText(storedKey)) ?? {});
  const banner = new Notifier(stored && isShownOn(stored, dayOf(clock.now())) ? stored : undefined);
  let running: Promise<void> | undefined;

  const load = async (): Promise<void> => {
    const published = objectOf((await app.requests.ask('GET', '/bandeau-accueil'))['bandeau']);
    banner.value = published && (await withImage(published));
    await (banner.value
      ? preferences.setText(storedKey, JSON.stringify(storedForm(banner.value)))
      : preferences.remove(storedKey));
  };
  /** A picture that is here already is not fetched again. */
  const withImage = async (published: JsonObject): Promise<HomeBanner | undefined> => {
    const { id } = published;
    if (typeof id !== 'string') return undefined;
    if (banner.value?.id === id) return readBanner({ ...published, image: banner.value.image });
    const bytes = await fetchBannerImage(app.requests, id);
    return bytes && readBanner({ ...published, image: toBase64(bytes) });
  };
  return {
    banner,
    /** Asks the backend; what is shown stays where it gives no answer. */
    refresh: (): Promise<void> =>
      (running ??= load()
        .catch(() => {})
        .finally(() => (running = undefined))),
  };
};

export const isShownOn = ({ endDate }: HomeBanner, today: Day): boolean => today <= endDate;

function readBanner(from: JsonObject): HomeBanner | undefined {
  const { id, image, largeur, hauteur, fin, description, lien } = from;
  if (typeof id !== 'string' || typeof image !== 'string' || !image) return undefined;
  if (typeof largeur !== 'number' || typeof hauteur !== 'number') return undefined;
  if (typeof fin !== 'string' || !safeParse(fin)) return undefined;
  return {
    id,
    image,
    width: Math.trunc(largeur),
    height: Math.trunc(hauteur),
    endDate: fin.trim().slice(0, 10),
    description: typeof description === 'string' ? description : '',
    link: typeof lien === 'string' && lien.startsWith('https://') ? lien : undefined,
  };
}

const storedForm = ({ id, image, width, height, endDate, description, link }: HomeBanner) => ({
  id,
  image,
  largeur: width,
  hauteur: height,
  fin: endDate,
  description,
  lien: link ?? null,
});
