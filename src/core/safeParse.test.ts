/*
 * Checks which texts count as a moment, and which instant they give.
 */
import { expect, test } from 'vitest';
import { safeParse } from './safeParse';

// Expected values without a zone are built from local parts, so they hold wherever the tests run.
test.for([
  ['2026-03-07T10:20:30Z', '2026-03-07T10:20:30.000Z'],
  ['2026-03-07 10:20:30.123456+02:00', '2026-03-07T08:20:30.123Z'],
  ['2026-03-07T10:20-0130', '2026-03-07T11:50:00.000Z'],
  ['2026-03-07', new Date(2026, 2, 7).toISOString()],
  ['2026-03-07T23:30:00', new Date(2026, 2, 7, 23, 30).toISOString()],
  ['2026-13-01', undefined],
  ['2026-02-30', undefined],
  ['2026-03-07T25:00', undefined],
  ['7 mars 2026', undefined],
  ['', undefined],
])('%s', ([text, moment]) => expect(safeParse(text!)?.toISOString()).toBe(moment));
