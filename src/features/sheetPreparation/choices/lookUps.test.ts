/*
 * Counts how often the lookups reach the backend, by spying on the `ask` of a running app. Each
 * test starts its own app, so an answer remembered in one spares no question in another. The spy
 * lets calls through unless a test queues an outcome.
 */
import { expect, test, vi } from 'vitest';
import { startServices } from '../../../../testing/startServices';
import { testBackend } from '../../../../testing/testBackend';
import { ServerRefusal, TimeoutError } from '../../../core/errors';
import { fetchDisciplines, resolveModel } from './lookUps';

function openLists() {
  const { app, phone } = startServices(testBackend());
  return { app, phone, ask: vi.spyOn(app.requests, 'ask') };
}

// The refused question goes out again without `exercices`, hence two calls.
test.each([
  ['refuses what it does not know is asked without it', new ServerRefusal(400, undefined, 'Inconnu'), 2],
  ['is silent is not waited for twice', new TimeoutError(), 1],
])('a backend that %s', async (_, failure, times) => {
  const { app, ask } = openLists();
  ask.mockRejectedValueOnce(failure);
  await Promise.allSettled([fetchDisciplines(app, 'CM1', { withExercises: true })]);
  expect(ask).toHaveBeenCalledTimes(times);
});

test('what was answered is not waited for again, what failed is asked anew', async () => {
  const { app, phone, ask } = openLists();
  const both = () => Promise.allSettled([fetchDisciplines(app, 'CM1'), fetchDisciplines(app, 'CM1')]);
  ask.mockRejectedValueOnce(new TimeoutError());
  expect((await both()).map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  expect((await both()).map(({ status }) => status)).toEqual(['fulfilled', 'fulfilled']);
  expect(ask).toHaveBeenCalledTimes(2);

  const modelOf = (discipline: string) => resolveModel(app, { level: 'CM1', discipline });
  await modelOf('EPS');
  await modelOf('EPS');
  expect(await fetchDisciplines(app, 'CP1')).not.toEqual(await fetchDisciplines(app, 'CM1'));
  // Two from above, one for the model of EPS and one for CP1; the repeated EPS and CM1 are
  // answered from memory.
  expect(ask).toHaveBeenCalledTimes(4);

  // This promise never settles, so only the timer of 5000 in `answers` can drop it; otherwise the
  // next call would share it and hang.
  ask.mockReturnValueOnce(new Promise(() => {})); // lost on the way
  void fetchDisciplines(app, 'CE1');
  await phone.clock.advance(6000);
  expect(await fetchDisciplines(app, 'CE1')).toContain('Histoire');
});
