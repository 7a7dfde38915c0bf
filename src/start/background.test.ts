/*
 * Starts three services with one of them failing, by a throw or a rejection, at each place in
 * turn, and checks that the other two still begin in order.
 */
import { expect, test, vi } from 'vitest';
import { startServices } from '../../testing/startServices';
import { startBackground, type Start } from './background';

test('whichever service fails, at once or later, the others have begun in their order', async () => {
  const { app } = startServices({ fetch: () => Response.error() });
  const told = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const failures: Start[] = [
    () => {
      throw new Error('no storage');
    },
    () => Promise.reject(new Error('its code has not come')),
  ];
  for (const failing of [0, 1, 2])
    for (const fail of failures) {
      const begun: number[] = [];
      const services = [0, 1, 2].map((place) => (place === failing ? fail : () => begun.push(place)));
      await startBackground(app, services, () => Promise.resolve());
      expect(begun).toEqual([0, 1, 2].filter((place) => place !== failing));
    }
  // Three places times two failures. The warnings come from promises nobody awaits, hence the
  // polling.
  await expect.poll(() => told.mock.calls).toHaveLength(6);
  told.mockRestore();
});
