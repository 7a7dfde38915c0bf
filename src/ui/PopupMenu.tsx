import { Dialog } from '@base-ui/react/dialog';
import { Check } from 'lucide';
import { useEffect, useState, type CSSProperties, type KeyboardEvent } from 'react';
import { valueAt } from '../core/valueAt';
import type { Navigator } from './navigation/Navigator';
import { useOverlay } from './navigation/useOverlay';
import { usePortal, useRoute } from './navigation/useRoute';
import css from './PopupMenu.module.css';
import { AppIcon, type Icon } from './icons/AppIcon';

export interface MenuItem<T> {
  readonly value: T;
  readonly label: string;
  /** A smaller line below the label. */
  readonly detail?: string;
  readonly icon?: Icon;
  /** A choice that is on or off, and that its tap turns. */
  readonly checked?: boolean;
  /** A line parts it from the items above. */
  readonly apart?: boolean;
  readonly disabled?: boolean;
  /** What it does can't be undone. */
  readonly danger?: boolean;
  readonly testId?: string;
}

/**
 * A small menu beside the button that opens it; ends with the chosen value, or with nothing. It is made of a dialog: Base
 * UI's own menu takes a slow phone twice as long to open.
 */
export const showMenu = <T,>(
  navigator: Navigator,
  anchor: Element,
  items: readonly MenuItem<T>[],
): Promise<T | undefined> => navigator.show<T>(<PopupMenu anchor={anchor} items={items} />);

function PopupMenu({ anchor, items }: { anchor: Element; items: readonly MenuItem<unknown>[] }) {
  const { close } = useRoute();
  const [place, setPlace] = useState(() => placeBeside(anchor));
  useEffect(() => {
    const moved = () => setPlace(placeBeside(anchor));
    addEventListener('resize', moved);
    return () => removeEventListener('resize', moved);
  }, [anchor]);
  return (
    <Dialog.Root {...useOverlay()}>
      <Dialog.Portal container={usePortal()}>
        <Dialog.Backdrop className={css.backdrop!} />
        <Dialog.Popup
          role="menu"
          aria-label={anchor.getAttribute('aria-label') ?? 'Menu'}
          className={css.menu!}
          style={place}
          onKeyDown={moveByArrows}
        >
          {items.map((item) => (
            <button
              key={item.label}
              type="button"
              role={item.checked === undefined ? 'menuitem' : 'menuitemcheckbox'}
              aria-checked={item.checked}
              data-apart={item.apart || undefined}
              className={`ink ${css.item}`}
              disabled={item.disabled}
              data-danger={item.danger || undefined}
              data-testid={item.testId}
              onClick={() => close(item.value)}
            >
              {item.icon && <AppIcon icon={item.icon} size={20} />}
              <span className={css.texts}>
                {item.label}
                {item.detail && <small className="body-text">{item.detail}</small>}
              </span>
              {item.checked && <AppIcon icon={Check} size={20} />}
            </button>
          ))}
        </Dialog.Popup>
      </Dialog.Portal>
    </Dialog.Root>
  );
}

const edge = 8;

/** Below the button or, where there is more room, above it; towards the middle of the screen. */
function placeBeside(anchor: Element): CSSProperties {
  const { top, bottom, left, right } = anchor.getBoundingClientRect();
  const below = innerHeight - bottom >= top || innerHeight - bottom > 320;
  const atRight = left + right > innerWidth;
  return {
    ...(below ? { top: bottom + 4 } : { bottom: innerHeight - top + 4 }),
    ...(atRight ? fromRight(Math.max(edge, innerWidth - right)) : fromLeft(Math.max(edge, left))),
    maxHeight: (below ? innerHeight - bottom : top) - 4 - edge,
    transformOrigin: `${below ? 'top' : 'bottom'} ${atRight ? 'right' : 'left'}`,
  };
}

// Moved back where a wide menu would leave the screen: percentages count its own width.
const fromLeft = (left: number) => ({ left, translate: `min(0px, ${innerWidth - left - edge}px - 100%)` });
const fromRight = (right: number) => ({ right, translate: `max(0px, 100% - ${innerWidth - right - edge}px)` });

const steps = {
  ArrowDown: (at, count) => (at + 1) % count,
  ArrowUp: (at, count) => (Math.max(at, 0) - 1 + count) % count,
  Home: () => 0,
  End: (_, count) => count - 1,
} satisfies Readonly<Record<string, (at: number, count: number) => number>>;

function moveByArrows(event: KeyboardEvent<HTMLElement>): void {
  const step = valueAt(steps, event.key);
  if (!step) return;
  event.preventDefault();
  const items = [...event.currentTarget.querySelectorAll<HTMLElement>('button:enabled')];
  items[step(items.indexOf(document.activeElement as HTMLElement), items.length)]?.focus();
}
