/*
 * Carries out the action that a notice names, with the data that its builder put in. After an
 * update or a visit to a class the notices are built anew, so one whose cause is gone disappears.
 * The action `aucune` matches no branch and does nothing.
 */
import type { App } from '../../app';
import { textOf } from '../../data/json';
import { routes } from '../../routes';
import type { RouteInside } from '../../ui/navigation/useRoute';
import { isProductSiteLink } from '../about';
import { classHub, openClassDetail } from '../schools';
import type { HomeNotice } from './announcements';
import { homeNotices } from './homeNotices';

/** What the button of a notification does. */
export async function runNotificationAction(
  app: App,
  screen: Pick<RouteInside, 'showTimedMessage'>,
  { action, actionData }: HomeNotice,
): Promise<void> {
  const { navigator, platform } = app;
  if (action === 'telechargerMiseAJour') {
    await navigator.open(routes.updates, { startNow: true });
    await app.service(homeNotices).buildHomeNotices();
  }
  if (action === 'ouvrirClasse') {
    const classId = textOf(actionData['classroom_id']);
    const { entries } = await app.service(classHub).classes();
    const entry = entries.find(({ record }) => record.classroom_id === classId);
    // The notice may be older than the list of classes, so its class can be gone by the time of
    // the tap.
    if (!entry) return screen.showTimedMessage("Cette classe n'est plus sur ce téléphone.");
    await openClassDetail(app, entry, { contacts: true });
    await app.service(homeNotices).buildHomeNotices();
  }
  if (action === 'ouvrirLien') {
    const link = textOf(actionData['lien'])?.trim() ?? '';
    // The link is checked again before it leaves the application; one outside the product's site
    // is passed over without a message.
    if (isProductSiteLink(link) && !(await platform.outside.openLink(link)))
      screen.showTimedMessage("Impossible d'ouvrir le lien.");
  }
}
