/*
 * Runs `sheetPictures` on a real request client whose transport is the test backend, and counts
 * the requests that reach it. The same file is asked for before and after the backend has it.
 */
import { expect, test } from 'vitest';
import { RequestClient } from '../../../api/requestClient';
import type { App } from '../../../app';
import { SimulatedClock } from '../../../platform/simulated/simulatedClock';
import { testBackend } from '../../../../testing/testBackend';
import { sheetPictures } from './sheetPictures';

test('a picture is fetched once, however many rows show it, and asked for again after a failure', async () => {
  const backend = testBackend();
  let asked = 0;
  const requests = new RequestClient(new SimulatedClock(), async ({ method, path }) => {
    asked += 1;
    const response = await backend.fetch(new Request(`http://backend.test${path}`, { method }));
    const bytes = new Uint8Array(await response.arrayBuffer());
    return { status: response.status, headers: response.headers, bytes };
  });
  const pictures = sheetPictures({ requests } as App);
  const file = 'maths/CE1 page é 12.png';
  // The backend does not have the file yet; the rejection takes the promise out of the map,
  // without which the next call would get the same failure.
  await expect(pictures.fetch(file)).rejects.toThrow("L'image n'a pas pu être chargée.");
  backend.content = { ...backend.content, sheetPictures: new Map([[file, new Uint8Array([1, 2, 3])]]) };
  const twice = await Promise.all([pictures.fetch(file), pictures.fetch(file)]);
  expect(twice.map((bytes) => bytes.length)).toEqual([3, 3]);
  // One request for the failure and one shared by both later calls.
  expect(asked).toBe(2);
});
