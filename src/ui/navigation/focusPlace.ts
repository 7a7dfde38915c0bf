/**
 * Where an element stands, told from what is around it: once it has gone, `follow` gives the focus to what took its place,
 * the next line of a list or the content that came.
 */
export interface FocusPlace {
  readonly element: HTMLElement;
  /** False where nothing near can take it. */
  readonly follow: () => boolean;
}

export function focusPlace(element: HTMLElement, within: HTMLElement): FocusPlace {
  const path: { readonly child: Element; readonly parent: Element; readonly before: Element | null }[] = [];
  for (let child: Element = element; child !== within && child.parentElement; child = child.parentElement)
    path.push({ child, parent: child.parentElement, before: child.previousElementSibling });
  const follow = () =>
    path.some(({ child, parent, before }) => {
      if (child.isConnected || !parent.isConnected) return false;
      // Rows that are only drawn while in sight have a number: one that was scrolled away is followed by none.
      const row = child.getAttribute('data-index');
      if (row !== null) return focusFirst(parent.querySelector(`:scope > [data-index="${row}"]`));
      const after = before?.isConnected ? before.nextElementSibling : parent.firstElementChild;
      return focusFirst(after) || focusFirst(before);
    });
  return { element, follow };
}

/** Says where one has come: the heading of a page, or the dialog with its title. */
export const focusHeading = (layer: HTMLElement | null): boolean => focusOn(layer?.querySelector('h1, [role=dialog]'));

/** Never a field: it would open the phone's keyboard. */
const goals = 'h1, h2, h3, button:not([disabled]), a[href]';

function focusFirst(place: Element | null): boolean {
  if (!place?.isConnected) return false;
  return focusOn(place.matches(goals) ? place : place.querySelector(goals));
}

export function focusOn(goal: Element | null | undefined): boolean {
  if (!(goal instanceof HTMLElement)) return false;
  if (/^H\d$/.test(goal.tagName)) goal.tabIndex = -1;
  goal.focus({ preventScroll: true });
  return document.activeElement === goal;
}
