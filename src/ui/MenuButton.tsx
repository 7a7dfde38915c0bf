/*
 * Draws an icon button that opens a popup menu beside itself, waits for the choice and hands the
 * chosen value to `onChoose`. Without `onTap`, as when `disabled` is set, the button can't be
 * tapped.
 */
import { EllipsisVertical } from 'lucide';
import { useRef } from 'react';
import { IconButton } from './IconButton';
import { useRoute } from './navigator';
import { showMenu, type MenuItem } from './PopupMenu';
import type { Icon } from './icons/AppIcon';

interface MenuButtonProps<T> {
  items: readonly MenuItem<T>[];
  onChoose: (value: T) => unknown;
  label?: string;
  about?: string | undefined;
  icon?: Icon;
  disabled?: boolean;
  testId?: string;
}

export function MenuButton<T>({ items, onChoose, label = "Plus d'options", disabled, ...look }: MenuButtonProps<T>) {
  const { navigator } = useRoute();
  const button = useRef<HTMLButtonElement>(null);
  const open = async () => {
    const value = await showMenu(navigator, button.current!, items);
    // Compared with undefined and not by truth, so that 0, '' or false still count as a choice; a
    // menu closed without one calls nothing.
    if (value !== undefined) await onChoose(value);
  };
  return (
    <IconButton ref={button} icon={EllipsisVertical} label={label} onTap={disabled ? undefined : open} {...look} />
  );
}
