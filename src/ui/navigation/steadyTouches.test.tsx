/*
 * Sends touches with set times to buttons drawn through `appView` and records which presses and
 * taps reach their handlers. The buttons do no filtering of their own, so what is missing from
 * `heard` was held back on the way to them. The times belong to the touches, not to the moment
 * they are sent, which lets a click come late.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../testing/library';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { touch } from '../../../testing/touch';
import { appView } from '../../app';

// The same gap can count differently: 150 ms is a tremble on a plain button, while 120 ms is
// already a second digit under `data-quick`.
test.each([
  { what: 'a finger that trembles is one touch', after: 150, told: ['down', 'tap'] },
  { what: 'a second touch is one of its own', after: 320, told: ['down', 'tap', 'down', 'tap'] },
  { what: 'a touch that scrolled has done nothing yet', after: 100, scrolled: true, told: ['down', 'down', 'tap'] },
  { what: 'a digit is typed twice', quick: true, after: 120, told: ['down', 'tap', 'down', 'tap'] },
  { what: 'a slow phone tells of the first touch late', after: 20, late: true, told: ['down', 'tap'] },
  { what: 'a digit trembles on a slow phone', quick: true, after: 20, late: true, told: ['down', 'tap'] },
])('$what', async ({ after, scrolled, quick, late, told }) => {
  const heard: string[] = [];
  const { app } = startServices(testBackend());
  // Where `quick` is undefined React leaves the attribute out altogether.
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
  // A touch that became a scroll ends in `pointercancel`, and no click follows it.
  const click = () => !scrolled && touch(button, first, { events: ['click'] });
  if (!late) click();
  touch(button, second, { events: ['pointerdown'], clientY: 100 });
  if (late) click();
  touch(button, second, { events: ['pointerup', 'click'], clientY: 100 });
  expect(heard).toEqual(told);
});

test('two thumbs that overlap leave a number in its order', async () => {
  const heard: string[] = [];
  const { app } = startServices(testBackend());
  const Keys = () => (
    <div data-quick>
      {['5', '0'].map((key) => (
        <button key={key} type="button" onClick={() => heard.push(key)}>
          {key}
        </button>
      ))}
    </div>
  );
  render(appView(app, Keys));
  const [five, zero] = [await screen.findByText('5'), screen.getByText('0')];
  touch(five, 10_000, { events: ['pointerdown'] });
  // No click has been sent so far and `0` never gets one. `5` has to count before `0` does, though
  // its finger is still down: waiting for its release would give 0, 5.
  touch(zero, 10_080, { events: ['pointerdown', 'pointerup'], clientY: 300 });
  touch(five, 10_000, { events: ['pointerup', 'click'] }); // were a browser to tell of it after all
  expect(heard).toEqual(['5', '0']);
});
