/*
 * Writes one good copy, then puts it back whole, cut short and as zeros, and asks a new
 * `SecondCopy` each time what it can still tell.
 */
import { expect, test } from 'vitest';
import { mirroredPreferences } from '../mirroredPreferences';
import { simulatedFiles } from '../simulated/simulatedFiles';
import { SecondCopy } from './secondCopy';

test('a copy that is damaged itself keeps nobody from starting, and still tells who the phone is', async () => {
  const files = simulatedFiles(
    new Map(),
    () => false,
    () => new Date(),
  );
  const preferences = mirroredPreferences([['registre', 'Kouamé']], () => Promise.resolve());
  await new SecondCopy(files).renew(preferences, Promise.resolve('a1b2'));
  const path = 'copie/telephone.json';
  const whole = (await files.read(path))!;
  const given = async (bytes: Uint8Array<ArrayBuffer>) => {
    await files.write(path, bytes);
    const copy = new SecondCopy(files);
    return [await copy.identifier(), await copy.lost([])];
  };
  expect(await given(whole)).toEqual(['a1b2', [['registre', 'Kouamé']]]);
  // The cut falls inside the last value: the text no longer parses, but the identifier at its head
  // is still found.
  expect(await given(whole.slice(0, -9))).toEqual(['a1b2', []]);
  expect(await files.read('copie/telephone.illisible.json')).toEqual(whole.slice(0, -9));
  // Forty zero bytes have no such head either.
  expect(await given(new Uint8Array(40))).toEqual([undefined, []]);
});
