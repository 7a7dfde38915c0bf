/*
 * Computes the zoom at which a sheet is drawn and changes it by pinch, by a set value or back to
 * page width. The zoom in use is derived at each render from what was wanted and a floor that
 * follows the window's width. Touch listeners turn two fingers into a wanted zoom and remember the
 * page point between them; after the render a layout effect scrolls so that this point is under
 * the fingers again. A zoom can be kept in the preferences as the one to start from.
 */
import { scrollerOf } from '../../../ui/lists/scrollerOf';
import { useEffect, useLayoutEffect, useRef, useState, type RefObject } from 'react';
import type { Preferences } from '../../../platform/platform';

const storedKey = 'fiche_zoom_depart';
const widestPage = 720;

/** The zoom is the width of one centimetre on the screen, in pixels; 33.5 is life-size. */
export const zoomPercentage = (zoom: number): string => `${Math.round((zoom / 33.5) * 100)} %`;

/** At which the whole width of the page is seen. */
const fitZoom = (width: number): number => Math.max(8, (Math.min(width, widestPage) - 16) / 21);

/**
 * The floor wins over a smaller wish. At a width of 360 it is (360 - 16) / 21 ≈ 16.4, so a wanted
 * 10 gives 16.4 and a wanted 90 gives 70.
 */
const boundedZoom = (wanted: number, floor: number): number => Math.min(Math.max(wanted, floor), Math.max(70, floor));

export interface SheetZoom {
  readonly zoom: number;
  /** With which sheets are opened. */
  readonly isStartZoom: boolean;
  readonly set: (zoom: number) => void;
  readonly showWholePage: () => void;
  /** Whether it was kept for the next sheets. */
  readonly keep: () => Promise<boolean>;
}

/** `room` scrolls the page sideways; two fingers on it enlarge what lies between them. */
export function useSheetZoom(preferences: Preferences, room: RefObject<HTMLElement | null>): SheetZoom {
  // 0 stands for nothing kept: the floor then applies, and `isStartZoom` stays false.
  const [start, setStart] = useState(() => preferences.getNumber(storedKey) ?? 0);
  const [wanted, setWanted] = useState(start);
  const [floor, setFloor] = useState(() => fitZoom(innerWidth));
  const zoom = boundedZoom(wanted, floor);
  const held = useRef<HeldPoint>(undefined);

  useEffect(() => {
    const measure = () => setFloor(fitZoom(innerWidth));
    addEventListener('resize', measure);
    return () => removeEventListener('resize', measure);
  }, []);

  const set = (next: number) => {
    const bounded = boundedZoom(next, floor);
    // Steps under 0.2 are dropped, which spares a render for each tremble of the fingers.
    if (Math.abs(bounded - zoom) >= 0.2) setWanted(bounded);
  };
  // The listeners are attached once per `room` and would otherwise go on using the zoom and floor
  // of the first render.
  const latest = useRef({ zoom, set });
  useLayoutEffect(() => {
    latest.current = { zoom, set };
    // What lay between the fingers stays there
    const { current: point } = held;
    if (point) keepInPlace(room.current!, point, zoom);
  });

  useEffect(() => {
    const element = room.current!;
    let pinch: { distance: number; zoom: number } | undefined;
    const begin = ({ touches }: TouchEvent) => {
      // Also run when a finger is lifted: with one left, both the pinch and the held point end.
      pinch = touches.length === 2 ? { distance: distanceOf(touches), zoom: latest.current.zoom } : undefined;
      held.current = pinch && pointBetween(element, touches, latest.current.zoom);
    };
    const move = (event: TouchEvent) => {
      if (!pinch || event.touches.length !== 2 || pinch.distance === 0) return;
      event.preventDefault(); // else the browser scrolls or enlarges the whole application
      // Measured from the start of the pinch, so steps do not add up: zoom 20 with fingers going
      // from 100 to 150 pixels apart gives 30.
      latest.current.set((pinch.zoom * distanceOf(event.touches)) / pinch.distance);
    };
    element.addEventListener('touchstart', begin, { passive: true });
    element.addEventListener('touchmove', move, { passive: false });
    element.addEventListener('touchend', begin, { passive: true });
    element.addEventListener('touchcancel', begin, { passive: true });
    return () => {
      element.removeEventListener('touchstart', begin);
      element.removeEventListener('touchmove', move);
      element.removeEventListener('touchend', begin);
      element.removeEventListener('touchcancel', begin);
    };
  }, [room]);

  return {
    zoom,
    isStartZoom: start > 0 && Math.abs(start - zoom) < 0.2,
    set,
    showWholePage: () => set(floor),
    keep: async () => {
      const kept = await preferences.setNumber(storedKey, zoom);
      if (kept) setStart(zoom);
      return kept;
    },
  };
}

/** A point of the page in centimetres, and where it lies on the screen. */
interface HeldPoint {
  readonly page: readonly [x: number, y: number];
  readonly screen: readonly [x: number, y: number];
}

const distanceOf = ([one, other]: Iterable<Touch>): number =>
  Math.hypot(one!.clientX - other!.clientX, one!.clientY - other!.clientY);

function pointBetween(room: HTMLElement, [one, other]: Iterable<Touch>, zoom: number): HeldPoint {
  const { left, top } = room.firstElementChild!.getBoundingClientRect();
  const [x, y] = [(one!.clientX + other!.clientX) / 2, (one!.clientY + other!.clientY) / 2];
  return { page: [(x - left) / zoom, (y - top) / zoom], screen: [x, y] };
}

function keepInPlace(room: HTMLElement, { page, screen }: HeldPoint, zoom: number): void {
  const { left, top } = room.firstElementChild!.getBoundingClientRect();
  // With left at -100, a point at 10 cm and zoom 30 lies at 200; if the fingers are at 150, the
  // room scrolls 50 further.
  room.scrollLeft += left + page[0] * zoom - screen[0];
  scrollerOf(room).scrollTop += top + page[1] * zoom - screen[1];
}
