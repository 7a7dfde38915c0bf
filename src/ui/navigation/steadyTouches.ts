import { isNear, moment, type Touch, type Touches } from './touches';

/**
 * Lets the touches through that `touches` takes for meant, to whatever they fall on: nothing is written for it elsewhere. A
 * finger always scrolls.
 */
export function keepTouchesSteady(touches: Touches): () => void {
  /** The last one of each pointer. */
  const known = new Map<number, Touch>();
  let isOwnClick = false;

  const click = (ended: readonly Touch[]) => {
    for (const touch of ended) {
      isOwnClick = true;
      if (!touch.target?.closest(':disabled'))
        touch.target?.dispatchEvent(new PointerEvent('click', { ...touched, pointerId: touch.id }));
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
      heard.pointercancel(event); // one that left outside of the page
      const touch = touches.down({ id, target, x, y, down, quick, isExact: pointerType !== 'touch' });
      for (const [other, { up = down }] of known) if (down - up > 10_000) known.delete(other);
      known.set(id, touch);
      if (touch.counts && quick) click(touches.before(touch, down));
      if (touch.counts) return;
      // Gives no field the focus, which would bring up the phone's keyboard. A mouse chooses a word by its second click.
      if (!touch.isExact) event.preventDefault();
      // Keys answer as the finger comes down. What is drawn or moved has it even so.
      if (target?.closest('button')) event.stopPropagation();
    },
    pointermove({ pointerId, clientX: x, clientY: y }: PointerEvent) {
      const touch = known.get(pointerId);
      if (touch && !isNear({ x, y }, touch)) touches.cancel(touch);
    },
    pointerup(event: PointerEvent) {
      heard.pointermove(event);
      const touch = known.get(event.pointerId);
      if (touch) click(touches.up(touch, event.timeStamp));
    },
    pointercancel({ pointerId, timeStamp }: PointerEvent) {
      const touch = known.get(pointerId);
      if (!touch) return;
      touches.cancel(touch);
      touches.up(touch, timeStamp);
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
