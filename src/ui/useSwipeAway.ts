import { useRef, useState, type PointerEvent } from 'react';
import { moment, unexpected } from './navigation/touches';
import { useRoute } from './navigation/useRoute';

/** How far the finger must go, and how far it goes before it is more than a tap that trembles. */
const enough = 80;
const slack = 8;

const directions = {
  left: {
    place: ({ clientX }: PointerEvent) => -clientX,
    scrolled: 'scrollLeft',
    translate: (way: number) => `${-way}px`,
  },
  down: {
    place: ({ clientY }: PointerEvent) => clientY,
    scrolled: 'scrollTop',
    translate: (way: number) => `0 ${way}px`,
  },
} as const;

/** For an overlay's `Popup`: it follows a finger out of the screen, and closes where it was moved far enough. */
export function useSwipeAway(direction: keyof typeof directions) {
  const { back } = useRoute();
  const { place, scrolled, translate } = directions[direction];
  /** Until it has been seen, a finger scrolls what lay there before. */
  const [opened] = useState(moment);
  /** Of one finger: where another one lies says nothing of its way. */
  const start = useRef<{ readonly id: number; readonly at: number }>(undefined);
  const way = (event: PointerEvent) => (start.current?.id === event.pointerId ? place(event) - start.current.at : 0);

  /** What can be scrolled back keeps the finger, and what is drawn on or moved by it. */
  const isFree = ({ target, currentTarget }: PointerEvent<HTMLElement>) => {
    for (let part = target as Element | null; part && part !== currentTarget; part = part.parentElement)
      if (part[scrolled] > 0 || part.hasAttribute('data-draggable') || getComputedStyle(part).touchAction === 'none')
        return false;
    return true;
  };
  const moveTo = ({ currentTarget }: PointerEvent<HTMLElement>, moved: number) => {
    currentTarget.style.translate = moved > 0 ? translate(moved) : '';
    currentTarget.toggleAttribute('data-swiping', moved > 0);
  };
  const stop = (event: PointerEvent<HTMLElement>) => {
    start.current = undefined;
    moveTo(event, 0);
  };
  return {
    onPointerDown: (event: PointerEvent<HTMLElement>) => {
      const isMeant = event.pointerType === 'touch' && event.timeStamp - opened > unexpected;
      start.current = isMeant && isFree(event) ? { id: event.pointerId, at: place(event) } : undefined;
    },
    onPointerMove: (event: PointerEvent<HTMLElement>) => {
      if (way(event) > slack) moveTo(event, way(event));
    },
    onPointerUp: (event: PointerEvent<HTMLElement>) => {
      const isEnough = way(event) > enough;
      stop(event);
      if (isEnough) back();
    },
    onPointerCancel: stop, // the finger scrolls instead
  };
}
