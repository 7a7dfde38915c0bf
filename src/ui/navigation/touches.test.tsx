import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import '../../../testing/library';
import { startServices } from '../../../testing/startServices';
import { testBackend } from '../../../testing/testBackend';
import { appView } from '../../app';

test.each([
  { what: 'a finger that trembles is one touch', after: 150, told: ['down', 'tap', 'down'] },
  { what: 'a second touch is one of its own', after: 320, told: ['down', 'tap', 'down', 'tap'] },
  { what: 'another row is another touch', after: 100, away: 44, told: ['down', 'tap', 'down', 'tap'] },
  { what: 'a touch that scrolled has done nothing yet', after: 100, scrolled: true, told: ['down', 'down', 'tap'] },
  { what: 'a digit is typed twice', quick: true, after: 120, told: ['down', 'tap', 'down', 'tap'] },
  { what: 'a digit trembles', quick: true, after: 60, told: ['down', 'tap'] },
])('$what', async ({ after, away = 0, scrolled, quick, told }) => {
  const heard: string[] = [];
  const { app } = startServices(testBackend());
  const Place = () => (
    <div data-quick={quick}>
      <button type="button" onPointerDown={() => heard.push('down')} onClick={() => heard.push('tap')}>
        ici
      </button>
    </div>
  );
  render(appView(app, Place));
  const touch = (timeStamp: number, clientY: number, ends = true) => {
    const at = { bubbles: true, cancelable: true, clientX: 50, clientY };
    const events = [new PointerEvent('pointerdown', at), ends && new MouseEvent('click', { ...at, detail: 1 })];
    for (const event of events) {
      if (!event) continue;
      Object.defineProperty(event, 'timeStamp', { value: timeStamp });
      fireEvent(screen.getByText('ici'), event);
    }
  };
  await screen.findByText('ici');
  touch(10_000, 100, !scrolled);
  touch(10_000 + after, 100 + away);
  expect(heard).toEqual(told);
});
