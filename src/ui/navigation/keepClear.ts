/** From the foot of the screen to a message: tabs and the main button stay free. The style sheet adds the phone's own edge. */
const usual = 84;
const gap = 8;

/**
 * As long as a message is seen it covers nothing that is typed on: neither the keys of a page (`data-keys`) nor the field
 * that has the phone's keyboard, and stands left of the column in which lines are touched (`data-column`): an « Annuler »
 * there would be tapped by mistake. All of them move meanwhile, with their page, the keyboard, or a phone that is turned.
 */
export function keepClear(place: HTMLElement): () => void {
  let frame = 0;
  const follow = () => {
    const { bottom, right } = freeOf(place.offsetHeight);
    place.style.bottom = bottom === undefined ? '' : `${bottom}px`;
    place.style.right = right === undefined ? '' : `${right}px`;
    place.toggleAttribute('data-narrow', right !== undefined);
    frame = requestAnimationFrame(follow);
  };
  follow();
  return () => {
    cancelAnimationFrame(frame);
    place.removeAttribute('style');
    place.removeAttribute('data-narrow');
  };
}

/** Where a message of this height has to stand, counted from the edges of the screen; nothing for its usual place. */
function freeOf(height: number): { bottom?: number; right?: number } {
  const placeOf = (part: string) => document.querySelector(`[${part}]:not([data-covered] *)`)?.getBoundingClientRect();
  const [keys, column] = [placeOf('data-keys'), placeOf('data-column')];
  const before = (part: DOMRect | undefined) => part && { right: innerWidth - part.left + gap };
  if (keys && keys.left > innerWidth / 3) return { bottom: gap, ...before(column ?? keys) };
  const above = (top: number) => ({ bottom: innerHeight - top + gap });
  if (keys) return { ...before(column), ...(keys.top > height + gap && above(keys.top)) };
  const field = document.activeElement;
  if (!field?.matches('input:not([type]), textarea')) return {};
  const { top, bottom } = field.getBoundingClientRect();
  const isCovered = top < innerHeight - usual && bottom > innerHeight - usual - height;
  return isCovered && top > 2 * height ? above(top) : {}; // the header has about this height
}
