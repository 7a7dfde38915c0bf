/*
 * Checks that `zipParts` squeezes repeated text strongly and gives equal bytes when the clock
 * stands at another time.
 */
import { expect, test, vi } from 'vitest';
import { zipParts } from './officePackage';

test('a long document is small to send, and the same whenever it is made', () => {
  const make = () => zipParts({ 'word/document.xml': '<w:p><w:r><w:t>KONAN Aya</w:t></w:r></w:p>'.repeat(1000) });
  const first = make();
  expect(first.length).toBeLessThan(1000);
  vi.useFakeTimers({ now: new Date('2027-03-04T10:00:00') });
  expect(make()).toEqual(first);
  vi.useRealTimers();
});
