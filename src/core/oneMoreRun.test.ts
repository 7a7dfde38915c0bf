/*
 * Checks that a call made during a run is not lost.
 */
import { expect, test } from 'vitest';
import { oneMoreRun } from './oneMoreRun';

test('whoever calls while it runs gets one more run, at whatever moment that is', async () => {
  for (let passed = 0; passed < 10; passed++) {
    let runs = 0;
    const call = oneMoreRun(async () => {
      runs++;
    });
    const first = call();
    for (let moment = 0; moment < passed; moment++) await Promise.resolve();
    await Promise.all([first, call()]);
    // Late calls find the first run over and start their own, so the total stays 2.
    expect([passed, runs]).toEqual([passed, 2]);
  }
});
