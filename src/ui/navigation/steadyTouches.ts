/** Two touches on one place within this time are one finger that trembles, or that cheap glass has felt twice. */
const trembling = 300;
/** Where digits and steps are typed (`data-quick`) a finger is back sooner than that. */
const quick = 80;
/** How far apart they are at most, in px: less than from one row of a list to the next. */
const near = 20;

/**
 * The second touch of a trembling finger does nothing, whatever came up under it: it would take the tick away again that the
 * first one set. A touch that scrolled, or that a gesture took over, has done nothing and does not count as the first.
 */
export function keepTouchesSteady(): () => void {
  let done = { clientX: 0, clientY: 0, timeStamp: -Infinity };
  let last = done;
  /** Touches that are the one before. A slow phone tells the click of that one only once they have begun. */
  const repeated = new Set<number>();
  const begin = (event: PointerEvent) => {
    const { target, clientX, clientY, timeStamp, pointerId } = event;
    const isQuick = target instanceof Element && target.closest('[data-quick]');
    const isSame = isNear(event, done) && timeStamp - done.timeStamp < (isQuick ? quick : trembling);
    last = { clientX, clientY, timeStamp };
    if (!isSame) return void repeated.delete(pointerId);
    repeated.add(pointerId);
    // Keys answer as the finger comes down.
    if (isQuick) event.stopPropagation();
  };
  const end = (event: PointerEvent) => {
    // Who taps on and on gets further: what was left out is not the touch before.
    if (isNear(event, last) && !repeated.has(event.pointerId)) done = last;
  };
  const finish = (event: MouseEvent) => {
    if (!repeated.delete((event as PointerEvent).pointerId)) return;
    event.preventDefault();
    event.stopPropagation();
  };
  document.addEventListener('pointerdown', begin, true);
  document.addEventListener('pointerup', end, true);
  document.addEventListener('click', finish, true);
  return () => {
    document.removeEventListener('pointerdown', begin, true);
    document.removeEventListener('pointerup', end, true);
    document.removeEventListener('click', finish, true);
  };
}

type Place = Pick<PointerEvent, 'clientX' | 'clientY'>;
const isNear = (one: Place, other: Place) =>
  Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) <= near;
