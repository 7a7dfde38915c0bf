import { Drawer } from '@base-ui/react/drawer';
import type { CSSProperties, ReactNode } from 'react';
import css from './DraggableSheet.module.css';
import './drawerProperties';
import { useFirstFocus, useOverlay } from './navigation/useOverlay';
import { usePortal } from './navigation/useRoute';
import { useTypedTexts } from './useTypedTexts';

interface DraggableSheetProps {
  title?: ReactNode;
  children: ReactNode;
  /** Parts of the screen's height that it rests at, from the smallest. */
  restsAt: readonly number[];
  opensAt?: number;
  /** As for a `Sheet`. */
  unsaved?: boolean;
}

/** A bottom sheet that the finger draws up and down, shown by `navigator.show`. */
export const DraggableSheet = ({ title, children, restsAt, opensAt, unsaved }: DraggableSheetProps) => (
  <Drawer.Root {...useOverlay()} snapPoints={[...restsAt]} defaultSnapPoint={opensAt ?? restsAt[0]}>
    <Drawer.Portal container={usePortal()}>
      <Drawer.Backdrop className={css.backdrop!} />
      <Drawer.Viewport className={css.viewport!}>
        <Drawer.Popup
          {...useFirstFocus()}
          {...useTypedTexts(unsaved)}
          className={css.sheet!}
          style={{ '--sheet-height': Math.max(...restsAt) } as CSSProperties}
        >
          <div className={css.handle} />
          {title && <Drawer.Title className={css.title!}>{title}</Drawer.Title>}
          <Drawer.Content className={css.content!}>{children}</Drawer.Content>
        </Drawer.Popup>
      </Drawer.Viewport>
    </Drawer.Portal>
  </Drawer.Root>
);
