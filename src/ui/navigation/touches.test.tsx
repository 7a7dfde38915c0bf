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
  { what: 'a slow phone tells of the first touch late', after: 20, late: true, told: ['down', 'down', 'tap'] },
  { what: 'a digit trembles on a slow phone', quick: true, after: 20, late: true, told: ['down', 'tap'] },
])('$what', async ({ after, away = 0, scrolled, quick, late, told }) => {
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
  const tell = (type: string, pointerId: number, timeStamp: number, clientY: number) => {
    const event = new PointerEvent(type, {
      bubbles: true,
      cancelable: true,
      clientX: 50,
      clientY,
      pointerId,
      detail: 1,
    });
    Object.defineProperty(event, 'timeStamp', { value: timeStamp });
    fireEvent(screen.getByText('ici'), event);
  };
  await screen.findByText('ici');
  tell('pointerdown', 2, 10_000, 100);
  tell(scrolled ? 'pointercancel' : 'pointerup', 2, 10_010, 100);
  const click = () => !scrolled && tell('click', 2, 10_010, 100);
  if (!late) click();
  tell('pointerdown', 3, 10_000 + after, 100 + away);
  if (late) click();
  tell('pointerup', 3, 10_010 + after, 100 + away);
  tell('click', 3, 10_010 + after, 100 + away);
  expect(heard).toEqual(told);
});
