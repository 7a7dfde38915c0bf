/*
 * Checks which digits in free text count as telephone numbers, and in what form they come out.
 */
import { expect, test } from 'vitest';
import { extractPhoneNumbers } from './phoneNumbers';

const same = '2250701020304';
// Ten digits gain 225, so national and international spellings merge into one; after another
// prefix the digits stay as written, even the bracketed 0.
test.each([
  [undefined, []],
  ['  ', []],
  ['07 01 02 03 04', [same]],
  ['+225 07 01 02 03 04', [same]],
  ['00225 07 01 02 03 04', [same]],
  ['225 07.01.02.03.04', [same]],
  ['Papa 0701020304, ou +225 07 01 02 03 04', [same]],
  ['+33 (0)1-23-45-67-89', ['330123456789']],
  ['07 01 02 03 04 / 05 06 07 08 09', [same, '2250506070809']],
  ['07 01 02 03 04 05 06 07 08 09', []], // nothing but blanks between two numbers: they cannot be told apart
  ['01 23 45 67', []],
  ['012345678', []],
  ['1234567', []],
  ['+1234567', []],
])('%s', (text, numbers) => expect(extractPhoneNumbers(text)).toEqual(numbers));
