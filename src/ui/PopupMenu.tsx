import { Menu } from '@base-ui/react/menu';
import type { LucideIcon } from 'lucide-react';
import type { Navigator } from './navigation/Navigator';
import { useOverlay } from './navigation/useOverlay';
import { usePortal, useRoute } from './navigation/useRoute';
import css from './PopupMenu.module.css';

export interface MenuItem<T> {
  readonly value: T;
  readonly label: string;
  readonly icon?: LucideIcon;
  readonly disabled?: boolean;
  /** What it does can't be undone. */
  readonly danger?: boolean;
}

/** A small menu beside the button that opens it; ends with the chosen value, or with nothing. */
export const showMenu = <T,>(
  navigator: Navigator,
  anchor: Element,
  items: readonly MenuItem<T>[],
): Promise<T | undefined> => navigator.show<T>(<PopupMenu anchor={anchor} items={items} />);

function PopupMenu({ anchor, items }: { anchor: Element; items: readonly MenuItem<unknown>[] }) {
  const { close } = useRoute();
  return (
    <Menu.Root {...useOverlay()}>
      <Menu.Portal container={usePortal()}>
        <Menu.Positioner anchor={anchor} align="end" sideOffset={4} positionMethod="fixed" className={css.place!}>
          <Menu.Popup className={css.menu!}>
            {items.map((item) => (
              <Menu.Item
                key={item.label}
                className={`ink ${css.item}`}
                disabled={item.disabled}
                data-danger={item.danger || undefined}
                onClick={() => close(item.value)}
              >
                {item.icon && <item.icon size={20} aria-hidden />}
                {item.label}
              </Menu.Item>
            ))}
          </Menu.Popup>
        </Menu.Positioner>
      </Menu.Portal>
    </Menu.Root>
  );
}
