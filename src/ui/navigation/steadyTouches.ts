import { isNear, moment, type Touch, type Touches } from './touches';

/**
 * Lets the touches through that `touches` takes for meant, to whatever they fall on: nothing is written for it elsewhere. A
 * finger always scrolls.
 */
export function keepTouchesSteady(touches: Touches): () => void {
  /** The last one of each pointer. */
  const known = new Map<number, Touch>();
  let isOwnClick = false;
  /** Whose `mousedown` would follow. */
  let last: Touch | undefined;

  const click = (ended: readonly Touch[]) => {
    for (const touch of ended) {
      touch.isTold = isOwnClick = true;
      touch.target!.dispatchEvent(new PointerEvent('click', { ...touched, pointerId: touch.id }));
      isOwnClick = false;
    }
  };
  const refuse = (event: Event) => {
    event.preventDefault();
    event.stopPropagation();
  };
  const heard = {
    pointerdown(event: PointerEvent) {
      const { pointerId: id, clientX: x, clientY: y, timeStamp: down, pointerType } = event;
      const target = event.target instanceof Element ? event.target : undefined;
      const quick = Boolean(target?.closest('[data-quick]'));
      const before = known.get(id);
      if (before) touches.cancel(before); // it left outside of the page
      last = touches.down({ id, target: event.target, x, y, down, quick, isExact: pointerType !== 'touch' });
      for (const [other, touch] of known) if (down - touch.down > 10_000) known.delete(other);
      known.set(id, last);
      if (last.counts && quick) click(touches.before(last, down));
      // Keys answer as the finger comes down. What is drawn or moved has it even so.
      if (!last.counts && target?.closest('button')) event.stopPropagation();
    },
    pointermove({ pointerId, clientX: x, clientY: y }: PointerEvent) {
      const touch = known.get(pointerId);
      if (touch && !isNear({ x, y }, touch)) touches.cancel(touch);
    },
    pointerup(event: PointerEvent) {
      heard.pointermove(event);
      last = known.get(event.pointerId);
      if (last) click(touches.up(last, event.timeStamp));
    },
    pointercancel({ pointerId }: PointerEvent) {
      const touch = known.get(pointerId);
      if (touch) touches.cancel(touch);
    },
    /** Would give the focus to a field, and bring up the phone's keyboard. A mouse chooses a word by its second click. */
    mousedown(event: MouseEvent) {
      if (last && !last.isExact && (last.isTold || !last.counts)) refuse(event);
      last = undefined;
    },
    click(event: MouseEvent) {
      const touch = known.get((event as PointerEvent).pointerId);
      if (!touch) return;
      // of a mouse the browser knows which click is the second of two
      const counts = touch.counts || (touch.isExact && event.detail === 1);
      const isMeant = counts && touches.answers(touch, moment());
      if (!isMeant || (touch.isTold && !isOwnClick)) refuse(event);
    },
  };
  for (const [type, hear] of Object.entries(heard)) document.addEventListener(type, hear as EventListener, true);
  return () => {
    for (const [type, hear] of Object.entries(heard)) document.removeEventListener(type, hear as EventListener, true);
  };
}

const touched = { bubbles: true, cancelable: true, composed: true, detail: 1, pointerType: 'touch' };
