import { Drawer } from '@base-ui/react/drawer';
import type { ReactNode } from 'react';
import { useOverlay } from './navigation/useOverlay';
import { usePortal } from './navigation/useRoute';
import css from './SideMenu.module.css';

/** A panel from the left edge, shown by `navigator.show`. A swipe to the left closes it. */
export const SideMenu = ({ label, children }: { label: string; children: ReactNode }) => (
  <Drawer.Root {...useOverlay()} swipeDirection="left">
    <Drawer.Portal container={usePortal()}>
      <Drawer.Backdrop className={css.backdrop!} />
      <Drawer.Viewport className={css.viewport!}>
        <Drawer.Popup className={css.menu!} aria-label={label}>
          <Drawer.Content className={css.content!}>{children}</Drawer.Content>
        </Drawer.Popup>
      </Drawer.Viewport>
    </Drawer.Portal>
  </Drawer.Root>
);
