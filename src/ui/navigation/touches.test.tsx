/*
 * Draws a button inside the application's own view and sends it pointer and click events with
 * chosen times, to see which of them reach its handlers. The handlers write `down` and `tap` into
 * `heard` in the order in which they run, and that list is compared with the expected one.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../testing/library';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { touch } from '../../../testing/touch';
import { appView } from '../../app';

// `after` and `third` are both counted in ms from the first touch, `away` is in px. With 200 and
// 400 the second touch is refused as trembling; the third gets its tap because a refused touch
// does not replace the one that later ones are compared with.
test.each([
  { what: 'a finger that trembles is one touch', after: 150, told: ['down', 'tap', 'down'] },
  { what: 'a second touch is one of its own', after: 320, told: ['down', 'tap', 'down', 'tap'] },
  { what: 'another row is another touch', after: 100, away: 44, told: ['down', 'tap', 'down', 'tap'] },
  { what: 'a touch that scrolled has done nothing yet', after: 100, scrolled: true, told: ['down', 'down', 'tap'] },
  { what: 'a digit is typed twice', quick: true, after: 120, told: ['down', 'tap', 'down', 'tap'] },
  { what: 'a digit trembles', quick: true, after: 60, told: ['down', 'tap'] },
  { what: 'a finger in a hurry gets on', after: 200, third: 400, told: ['down', 'tap', 'down', 'down', 'tap'] },
  { what: 'a slow phone tells of the first touch late', after: 20, late: true, told: ['down', 'down', 'tap'] },
  { what: 'a digit trembles on a slow phone', quick: true, after: 20, late: true, told: ['down', 'tap'] },
])('$what', async ({ after, away = 0, scrolled, quick, late, third, told }) => {
  const heard: string[] = [];
  const { app } = startServices(testBackend());
  // React leaves the attribute out where `quick` is undefined, so the other rows of the table are
  // not taken for digits.
  const Place = () => (
    <div data-quick={quick}>
      <button type="button" onPointerDown={() => heard.push('down')} onClick={() => heard.push('tap')}>
        ici
      </button>
    </div>
  );
  render(appView(app, Place));
  const button = await screen.findByText('ici');
  const [first, second] = [10_000, 10_000 + after];
  touch(button, first, { events: ['pointerdown', scrolled ? 'pointercancel' : 'pointerup'] });
  // A touch that scrolled ends in `pointercancel`, and no click follows it.
  const click = () => !scrolled && touch(button, first, { events: ['click'] });
  if (!late) click();
  touch(button, second, { events: ['pointerdown'], clientY: 100 + away });
  // The click of the first touch arrives while the second is already down; of the two clicks sent,
  // a single tap is expected.
  if (late) click();
  touch(button, second, { events: ['pointerup', 'click'], clientY: 100 + away });
  if (third) touch(button, first + third);
  expect(heard).toEqual(told);
});
