import type { App } from '../../app';
import { siteAddress } from '../../core/siteAddress';

const message = `Je viens de découvrir *Le Marelune*, une application qui génère des fiches pédagogiques conformes aux programmes officiels ivoiriens.

À découvrir ici : ${siteAddress}`;

/** Offers the application to a colleague; the menu that asks for it closes first. */
export async function shareApplication({ platform, navigator }: App): Promise<void> {
  const opened = await platform.outside.openLink(`https://wa.me/?text=${encodeURIComponent(message)}`);
  if (!opened) navigator.showTimedMessage("Impossible d'ouvrir WhatsApp. Est-il installé ?");
}
