import { Dialog as BaseDialog } from '@base-ui/react/dialog';
import type { HTMLAttributes, ReactNode } from 'react';
import css from './DialogBox.module.css';
import { useFirstFocus, useOverlay } from './navigation/useOverlay';
import { usePortal } from './navigation/useRoute';
import { frenchSpaces } from './texts/frenchSpaces';

export interface DialogProps {
  title: ReactNode;
  /** The one sentence that says what it is about; read aloud as the dialog opens. */
  text?: ReactNode;
  children?: ReactNode;
  /** Buttons, the one that is proposed last. */
  actions?: ReactNode;
  /** False: only its buttons and the back button close it, not a tap beside it. */
  dismissible?: boolean;
  /** Choices that were made inside and are kept nowhere yet: leaving asks. What is typed is noticed without it. */
  unsaved?: boolean | undefined;
}

interface DialogBoxProps extends Omit<DialogProps, 'unsaved'> {
  popup?: HTMLAttributes<HTMLDivElement>;
}

/** What `Dialog` looks like. Used alone by questions, which nobody types in. */
export const DialogBox = ({ title, text, children, actions, dismissible = true, popup }: DialogBoxProps) => (
  <BaseDialog.Root {...useOverlay()} disablePointerDismissal={!dismissible}>
    <BaseDialog.Portal container={usePortal()}>
      <BaseDialog.Backdrop className={css.backdrop!} />
      <BaseDialog.Popup className={css.dialog!} {...useFirstFocus()} {...popup}>
        <BaseDialog.Title className={css.title!}>
          {typeof title === 'string' ? frenchSpaces(title) : title}
        </BaseDialog.Title>
        <div className={css.content}>
          {text && (
            <BaseDialog.Description className={css.text!}>
              {typeof text === 'string' ? frenchSpaces(text) : text}
            </BaseDialog.Description>
          )}
          {children}
        </div>
        {actions && <div className={css.actions}>{actions}</div>}
      </BaseDialog.Popup>
    </BaseDialog.Portal>
  </BaseDialog.Root>
);
