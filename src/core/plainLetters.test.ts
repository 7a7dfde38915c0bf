/*
 * Checks that decorated letters become plain and that blanks are collapsed.
 */
import { expect, test } from 'vitest';
import { collapseSpaces, normaliseStyledLetters } from './plainLetters';

// Each sign is looked up by its place in a run: 𝟐 is third among the bold digits, hence 2.
test.each([
  ['𝐄𝐏𝐏 𝓟𝓵𝓪𝓽𝓮𝓪𝓾', 'EPP Plateau'],
  ['ＥＰＰ　１', 'EPP 1'],
  ['Ⓔⓟⓟ 🅴🄿🅿', 'Epp EPP'],
  ['A̲B̲', 'AB'],
  ['ᴋᴏꜰꜰɪ ʏᴢǫ', 'KOFFI YZQ'],
  ['𝟐𝟎𝟐𝟔', '2026'],
  ['𝚨𝛀𝛂𝛚 𝛼', 'ΑΩαω α'],
  ['ℋℯℓℒℴ', 'HelLo'],
  ['École Centrale N’Guessan', 'École Centrale N’Guessan'],
])('%s reads %s', (styled, plain) => expect(normaliseStyledLetters(styled)).toBe(plain));

test('spaces', () => {
  expect(collapseSpaces('  EPP\u00a0\u00a0Plateau  ')).toBe('EPP Plateau');
  expect(collapseSpaces(null)).toBe('');
});
