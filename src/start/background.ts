import type { App } from '../app';
import { noteStart } from '../data/surelyPast';
import { routes } from '../routes';
import { watchRoom } from './fullPhone';
import { watchPhoneDate } from './phoneDate';
import { showSessionBanner } from './sessionBanner';
import { watchStore } from './storeReplaced';
import { watchUpdates } from './updates';

export type Start = (app: App) => unknown;

/**
 * What works behind the first screen, in the order in which it begins. Each fetches its own code: by its own module,
 * because what an `index.ts` offers would all come with the first screen, which uses some of it.
 */
const services: readonly Start[] = [
  showSessionBanner,
  watchPhoneDate,
  watchStore,
  watchRoom,
  async (app) => {
    // together: the upper ones would push the others down under a finger
    const [banner, committees, sheets, tools] = await Promise.all([
      import('../features/homeBanner'),
      import('../features/committees'),
      import('../features/mySheets'),
      import('../features/tools'),
    ]);
    banner.showHomeBanner(app);
    committees.showDailyManagement(app);
    sheets.showSheetsAtHome(app);
    tools.showHomeTools(app);
  },
  async (app) => app.service((await import('../features/programme/referenceDocuments')).referenceDocuments).start(),
  async (app) => (await import('../features/tips')).showTipOfTheDay(app),
  async (app) => (await import('../features/tutorials')).showTutorialOfTheDay(app),
  async (app) => app.service((await import('../features/referral')).referralLinks).listenReferralLinks(),
  async (app) => app.service((await import('../features/schools/activeSchool')).activeSchool).start(),
  (app) => app.sync.start(),
  async (app) => (await import('../data/moduleRecords/allModules')).startSendingRecords(app, app.platform.clock),
  async (app) => (await import('../features/sheets/requests/waitingSheets')).startSendingSheets(app),
  async (app) => (await import('../features/notifications/startHomeNotices')).startHomeNotices(app),
  // the menu has all its entries when it opens
  async (app) => app.service((await import('../features/direction/directorStatus')).directorStatus).refresh(),
  async (app) => (await import('../features/notifications/push')).startPush(app),
  watchUpdates,
  (app) => app.version.start(),
  async (app) => {
    await noteStart(app.platform);
    await app.service((await import('../documents/myDocuments')).myDocuments).purgeMyDocuments();
  },
  async (app) => app.service((await import('../features/profile/sharing/profileSharing')).profileSharing).start(),
  async (app) => (await import('../features/schools/resumeAfterReinstall')).resumeAfterReinstall(app),
  // What is opened first, most often: its code is there before the tap.
  () => routes.classes.load(),
  async (app) => app.service((await import('../features/schools/classHub')).classHub).classes(),
  () => routes.mySheets.load(),
  () => import('../features/home/menu/MainMenuDrawer'),
  () => routes.settings.load(),
  () => routes.search.load(),
];

/** Ends when the phone has nothing else to do; a busy or hidden one is not waited for longer than a second. */
const idle = () => new Promise<unknown>((begin) => requestIdleCallback(begin, { timeout: 1000 }));

/**
 * Each begins in a pause of its own, so that a tap on the first screen never waits for all of them. One that fails takes
 * no other with it, nor the screen: it is tried again at its next occasion.
 */
export async function startBackground(app: App, all = services, pause: () => Promise<unknown> = idle): Promise<void> {
  for (const start of all) {
    await pause();
    void new Promise((end) => end(start(app))).catch((failure: unknown) => console.warn('[démarrage]', failure));
  }
}
