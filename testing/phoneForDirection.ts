import { waitFor } from '@testing-library/react';
import { routes } from '../src/routes';
import { startApplication } from './startApplication';
import type { testBackend } from './testBackend';

/** A phone with its account, and what a test does on it. `openSpace` comes once the account has what it needs. */
export async function phoneForDirection(backend: ReturnType<typeof testBackend>) {
  const application = await startApplication(backend);
  const { app } = application;
  const device = await app.identity.loadDeviceIdentity();
  const account = await waitFor(() => backend.data.devices.get(device!.identity)!.account);
  return {
    ...application,
    account,
    async openSpace(...later: readonly { load(): Promise<unknown> }[]): Promise<void> {
      await Promise.all([routes.directorSpace, ...later].map((to) => to.load()));
      void app.navigator.open(routes.directorSpace);
    },
  };
}
