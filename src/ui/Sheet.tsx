import { Drawer } from '@base-ui/react/drawer';
import type { CSSProperties, ReactNode } from 'react';
import { useFirstFocus, useOverlay } from './navigation/useOverlay';
import { usePortal } from './navigation/useRoute';
import './drawerProperties';
import css from './Sheet.module.css';

interface SheetProps {
  title?: ReactNode;
  children: ReactNode;
  /** Parts of the screen's height that a draggable sheet rests at, from the smallest; it opens at `opensAt`. */
  restsAt?: readonly number[];
  opensAt?: number;
}

/** A bottom sheet, shown by `navigator.show`: as high as its content, or drawn up and down by the finger. */
export const Sheet = ({ title, children, restsAt, opensAt }: SheetProps) => (
  <Drawer.Root {...useOverlay()} snapPoints={restsAt && [...restsAt]} defaultSnapPoint={opensAt ?? restsAt?.[0]}>
    <Drawer.Portal container={usePortal()}>
      <Drawer.Backdrop className={css.backdrop!} data-draggable={restsAt ? true : undefined} />
      <Drawer.Viewport className={css.viewport!}>
        <Drawer.Popup
          {...useFirstFocus()}
          className={css.sheet!}
          data-draggable={restsAt ? true : undefined}
          style={restsAt && ({ '--sheet-height': Math.max(...restsAt) } as CSSProperties)}
        >
          <div className={css.handle} />
          {title && <Drawer.Title className={css.title!}>{title}</Drawer.Title>}
          <Drawer.Content className={css.content!}>{children}</Drawer.Content>
        </Drawer.Popup>
      </Drawer.Viewport>
    </Drawer.Portal>
  </Drawer.Root>
);
