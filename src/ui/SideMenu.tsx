import { Dialog } from '@base-ui/react/dialog';
import type { ReactNode } from 'react';
import { useFirstFocus, useOverlay } from './navigation/useOverlay';
import { usePortal } from './navigation/useRoute';
import css from './SideMenu.module.css';
import { useSwipeAway } from './useSwipeAway';

/** A panel from the left edge, shown by `navigator.show`. A swipe to the left closes it. */
export const SideMenu = ({ label, children }: { label: string; children: ReactNode }) => (
  <Dialog.Root {...useOverlay()}>
    <Dialog.Portal container={usePortal()}>
      <Dialog.Backdrop className={css.backdrop!} />
      <Dialog.Popup className={css.menu!} aria-label={label} {...useFirstFocus()} {...useSwipeAway('left')}>
        <div className={css.content}>{children}</div>
      </Dialog.Popup>
    </Dialog.Portal>
  </Dialog.Root>
);
