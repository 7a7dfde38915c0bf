/*
 * Pins down the 48 hours during which an update may be put off, the days announced meanwhile, and
 * the moments when a postponed proposal returns. Every case starts from one known state and moves
 * the clock by a number of hours.
 */
import { expect, test } from 'vitest';
import { daysLeft, mayPostpone, shouldShowProposal } from './postponement';
import { initialState, type UpdateState } from './updateState';

/**
 * Written without a zone, so it is local time; the results depend only on the differences from it.
 */
const detectedAt = new Date('2026-10-05T08:00:00');
const after = (hours: number) => new Date(detectedAt.getTime() + hours * 3_600_000);
const known: UpdateState = {
  ...initialState,
  installation: { versionCode: 1, versionName: '1.0.0' },
  manifest: { versionCode: 2, version: '1.1.0', news: [] },
  checkStatus: 'reussie',
  detectedAt,
};

// Days count whole hours left, rounded up: at 18 hours 30 remain, so 2 days; at 23.5 the 24.5 left
// become 24, so 1 day; at 47.5 none is whole, yet 1 day is kept. From 48 on, only the state
// decides.
test.for<[hours: number, change: Partial<UpdateState>, may: boolean, days: number]>([
  [0, { detectedAt: undefined }, true, 2],
  [18, {}, true, 2],
  [23.5, {}, true, 1],
  [28, {}, true, 1],
  [47.5, {}, true, 1],
  [48, {}, false, 0],
  [48, { checkStatus: 'horsLigne' }, true, 0],
  [48, { checkStatus: 'horsLigne', packageReady: true }, false, 0],
  [48, { phase: 'echec' }, true, 0],
  [48, { phase: 'refusee' }, true, 0],
  [48, { phase: 'echec', packageReady: true }, true, 0],
])('%s hours after a version was seen, with %j, it may be put off: %s', ([hours, change, may, days]) => {
  const state = { ...known, ...change };
  expect([mayPostpone(state, after(hours)), daysLeft(state, after(hours))]).toEqual([may, days]);
});

test('what was put off comes back after six hours, at the deadline, and with another version', () => {
  // Put off one hour after detection, so hour 6.9 is 5.9 hours later and hour 7 exactly six.
  const postponed = { versionCode: 2, at: after(1) };
  const shown = (state: UpdateState, hours: number) => shouldShowProposal(state, postponed, after(hours));
  expect([shown(known, 6.9), shown(known, 7)]).toEqual([false, true]);
  // Only one hour has passed since this postponement, but the deadline overrides the wait.
  expect(shouldShowProposal(known, { versionCode: 2, at: after(47) }, after(48))).toBe(true);
  expect(shown({ ...known, manifest: { ...known.manifest!, versionCode: 3 } }, 2)).toBe(true);
  expect(shown({ ...known, installation: { versionCode: 2, versionName: '' } }, 9)).toBe(false);
});
