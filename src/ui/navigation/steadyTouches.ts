import { isNear, type Touches } from './touches';

/**
 * Lets the touches through that `touches` takes for meant, to whatever they fall on: nothing is written for it elsewhere. A
 * finger always scrolls.
 */
export function keepTouchesSteady(touches: Touches): () => void {
  /** Of each finger where it came down, and whether its click was told already, or is none. */
  const fingers = new Map<number, { readonly at: PointerEvent; isDone: boolean }>();
  let isOwnClick = false;
  /** Whose `mousedown` would follow. */
  let last: number | undefined;

  const click = (ids: readonly number[]) => {
    for (const id of ids) {
      const finger = fingers.get(id)!;
      finger.isDone = true;
      isOwnClick = true;
      finger.at.target!.dispatchEvent(new PointerEvent('click', { ...touched, pointerId: id }));
      isOwnClick = false;
    }
  };
  const begin = (event: PointerEvent) => {
    const { pointerId: id, clientX: x, clientY: y, timeStamp: down, pointerType } = event;
    const target = event.target instanceof Element ? event.target : undefined;
    const quick = Boolean(target?.closest('[data-quick]'));
    const counts = touches.down({ id, x, y, down, quick, isExact: pointerType !== 'touch' });
    for (const [other, { at }] of fingers) if (down - at.timeStamp > 10_000) fingers.delete(other);
    fingers.set(id, { at: event, isDone: !counts });
    last = id;
    if (counts && quick) click(touches.before(id, down));
    // Keys answer as the finger comes down. What is drawn or moved has it even so.
    if (!counts && target?.closest('button')) event.stopPropagation();
  };
  const end = (event: PointerEvent) => {
    const { pointerId: id, clientX: x, clientY: y, timeStamp } = event;
    last = id;
    const { at } = fingers.get(id) ?? {};
    if (at && isNear({ x, y }, { x: at.clientX, y: at.clientY })) click(touches.up(id, timeStamp));
    else touches.cancel(id);
  };
  const cancel = ({ pointerId }: PointerEvent) => touches.cancel(pointerId);
  const refuse = (event: Event) => {
    event.preventDefault();
    event.stopPropagation();
  };
  const finish = (event: MouseEvent) => {
    if (!isOwnClick && fingers.get((event as PointerEvent).pointerId)?.isDone) refuse(event);
  };
  /** Would give the focus to a field, and bring up the phone's keyboard. */
  const press = (event: MouseEvent) => {
    if (last !== undefined && fingers.get(last)?.isDone) refuse(event);
    last = undefined;
  };
  const heard = { pointerdown: begin, pointerup: end, pointercancel: cancel, mousedown: press, click: finish };
  for (const [type, hear] of Object.entries(heard)) document.addEventListener(type, hear as EventListener, true);
  return () => {
    for (const [type, hear] of Object.entries(heard)) document.removeEventListener(type, hear as EventListener, true);
  };
}

const touched = { bubbles: true, cancelable: true, composed: true, detail: 1, pointerType: 'touch' };
