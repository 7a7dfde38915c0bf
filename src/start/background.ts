import type { App } from '../app';
import { showSessionBanner } from './sessionBanner';

export type Start = (app: App) => unknown;

/**
 * What works behind the first screen, in the order in which it begins. Each fetches its own code: by its own module,
 * because what an `index.ts` offers would all come with the first screen, which uses some of it.
 */
const services: readonly Start[] = [
  showSessionBanner,
  async (app) => (await import('../features/tools')).showHomeTools(app),
  async (app) => app.service((await import('../features/programme/referenceDocuments')).referenceDocuments).refresh(),
  async (app) => (await import('../features/tips')).showTipOfTheDay(app),
  async (app) => (await import('../features/tutorials')).showTutorialOfTheDay(app),
  async (app) => app.service((await import('../features/referral')).referralLinks).listen(),
  async (app) => app.service((await import('../features/schools/activeSchool')).activeSchool).start(),
  (app) => app.sync.start(),
  async (app) => (await import('../features/notices')).startHomeNotices(app),
  (app) => app.version.start(),
  async (app) => app.service((await import('../documents/myDocuments')).myDocuments).purge(),
  async (app) => app.service((await import('../features/profile/sharing/profileSharing')).profileSharing).start(),
  async (app) => (await import('../features/schools/resumeAfterReinstall')).resumeAfterReinstall(app),
];

/** One that fails takes no other with it, nor the screen: it is tried again at its next occasion. */
export function startBackground(app: App, all: readonly Start[] = services): void {
  for (const start of all)
    void new Promise((end) => end(start(app))).catch((failure: unknown) => console.warn('[démarrage]', failure));
}
