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
  let isSame = false;
  const begin = (event: PointerEvent) => {
    const { target, clientX, clientY, timeStamp } = event;
    const isQuick = target instanceof Element && target.closest('[data-quick]');
    const distance = Math.hypot(clientX - done.clientX, clientY - done.clientY);
    isSame = distance <= near && timeStamp - done.timeStamp < (isQuick ? quick : trembling);
    last = { clientX, clientY, timeStamp };
    // Keys answer as the finger comes down.
    if (isSame && isQuick) event.stopPropagation();
  };
  const finish = (event: MouseEvent) => {
    if (event.detail === 0) return; // from a keyboard
    done = last;
    if (!isSame) return;
    event.preventDefault();
    event.stopPropagation();
  };
  document.addEventListener('pointerdown', begin, true);
  document.addEventListener('click', finish, true);
  return () => {
    document.removeEventListener('pointerdown', begin, true);
    document.removeEventListener('click', finish, true);
  };
}
