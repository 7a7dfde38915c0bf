import { fireEvent } from '@testing-library/react';

/** What a browser tells of a finger that comes down at `moment`, long after the start: a whole tap, or some of its events. */
export function touch(
  element: Element,
  moment: number,
  { events = ['pointerdown', 'pointerup', 'click'], clientY = 100, detail = 1 } = {},
): void {
  for (const type of events) {
    const at = {
      bubbles: true,
      cancelable: true,
      clientX: 50,
      clientY,
      pointerId: moment,
      pointerType: 'touch',
      detail,
    };
    const event = new PointerEvent(type, at);
    Object.defineProperty(event, 'timeStamp', { value: 1e9 + moment });
    fireEvent(element, event);
  }
}
