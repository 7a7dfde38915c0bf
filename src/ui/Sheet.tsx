import { Dialog } from '@base-ui/react/dialog';
import type { ReactNode, UIEvent } from 'react';
import { useFirstFocus, useOverlay } from './navigation/useOverlay';
import { usePortal } from './navigation/useRoute';
import css from './Sheet.module.css';
import { useSwipeAway } from './useSwipeAway';
import { useTypedTexts } from './useTypedTexts';

interface SheetProps {
  title?: ReactNode;
  /** What a screen reader calls it, where its content has the title. */
  label?: string;
  /** Choices that were made inside and are kept nowhere yet: leaving asks. What is typed is noticed without it. */
  unsaved?: boolean | undefined;
  children: ReactNode;
}

/**
 * A bottom sheet as high as its content, shown by `navigator.show`. A swipe down closes it. It is made of a dialog, as the
 * side menu is: Base UI's own drawer measures the whole page twice before it is seen.
 */
export const Sheet = ({ title, label, unsaved, children }: SheetProps) => (
  <Dialog.Root {...useOverlay()}>
    <Dialog.Portal container={usePortal()}>
      <Dialog.Backdrop className={css.backdrop!} />
      <Dialog.Popup
        aria-label={label}
        className={css.sheet!}
        {...useFirstFocus()}
        {...useSwipeAway('down')}
        {...useTypedTexts(unsaved)}
      >
        <div className={css.handle} />
        {title && <Dialog.Title className={css.title!}>{title}</Dialog.Title>}
        <div className={css.content} onScroll={noteScrolled}>
          {children}
        </div>
      </Dialog.Popup>
    </Dialog.Portal>
  </Dialog.Root>
);

/** The finger's way down is the sheet's only where there is nothing left to scroll back to. */
const noteScrolled = ({ currentTarget }: UIEvent) =>
  currentTarget.toggleAttribute('data-scrolled', currentTarget.scrollTop > 0);
