/*
 * Follows several screens sharing one `HelpBubbles` and records what each is told, in order.
 */
import { expect, test } from 'vitest';
import { mirroredPreferences } from '../../platform/mirroredPreferences';
import { HelpBubbles } from './HelpBubbles';

test('one screen at a time shows the bubble, and none once it was closed', () => {
  const preferences = mirroredPreferences([], () => Promise.resolve());
  const bubbles = new HelpBubbles(preferences);
  const shown: string[] = [];
  const attend = (screen: string) => bubbles.attend((visible) => shown.push(`${screen} ${visible}`));
  const leaveFirst = attend('first');
  attend('second');
  expect(shown).toEqual(['first true']);
  // Frees the place without telling the second screen; the next one to attend takes it.
  leaveFirst();
  attend('third');
  expect(shown).toEqual(['first true', 'third true']);
  bubbles.close();
  expect(shown.at(-1)).toBe('third false');
  // A new instance knows nothing yet and reads the stored flag, so its callback stays silent.
  new HelpBubbles(preferences).attend(() => shown.push('after a restart'));
  expect(shown).toHaveLength(3);
});
