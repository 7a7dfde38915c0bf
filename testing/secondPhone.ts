import { SessionClient } from '../src/api/sessionClient';
import type { App } from '../src/app';
import { loadSchools } from '../src/data/client/schoolData';
import { startServices } from './startServices';

/** Another phone of the same account, which knows its classes; only the one that took the account last is answered. */
export async function secondPhone(backend: Parameters<typeof startServices>[0], first: App): Promise<App> {
  const { app } = startServices(backend);
  await joinAccount(app, first);
  await takeAccount(app);
  await loadSchools(app.api);
  return app;
}

/** Its account becomes that of the first phone, by a link code. */
export async function joinAccount(app: App, first: App): Promise<void> {
  const { code } = await first.requests.ask('POST', '/compte/liaison/creer');
  await app.requests.ask('POST', '/compte/liaison/utiliser', { code });
}

export const takeAccount = (app: App): Promise<unknown> => new SessionClient(app.requests).takeSession();
