/*
 * Checks that short colours double each digit, `0F3` as `00FF33`, and that without alpha digits
 * the alpha is 255.
 */
import { expect, test } from 'vitest';
import { parseHexColor } from './colours';

test.each([
  ['#0F3', [0, 255, 51, 255]],
  ['00FF33', [0, 255, 51, 255]],
  ['#00FF3380', [0, 255, 51, 128]],
])('%s', (text, channels) => {
  const { red, green, blue, alpha } = parseHexColor(text);
  expect([red, green, blue, alpha].map((channel) => channel * 255)).toEqual(channels);
});
