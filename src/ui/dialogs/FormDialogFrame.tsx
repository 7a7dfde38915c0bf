/*
 * Frames a form with a heading, a way to leave and a button that confirms. The fields come as
 * `children` and their state stays with the caller, who passes in what is missing and what to
 * answer. Leaving goes through `cancel` of the route and confirming through `close`, unless
 * `confirm` brings its own handler.
 */
import { Dialog as Base } from '@base-ui/react/dialog';
import { Plus, X } from 'lucide';
import type { ReactNode } from 'react';
import { BigButton } from '../BigButton';
import { AppIcon, type Icon } from '../icons/AppIcon';
import { usePortal, useRoute } from '../navigator';
import { useFirstFocus, useOverlay } from '../navigation/useOverlay';
import { TextButton } from '../TextButton';
import { useTypedTexts } from '../useTypedTexts';
import css from './FormDialogFrame.module.css';

export interface FormDialogFrameProps {
  icon: Icon;
  title: string;
  subtitle: string;
  /**
   * Handed to the button after `confirm` is spread, so it applies to a replaced button as well.
   */
  children: ReactNode;
  /** What is missing for « Ajouter », said when it is tapped. */
  unavailable?: string | false | undefined;
  /** What « Ajouter » answers. */
  answer?: unknown;
  /** In place of « Ajouter »: it closes the dialog by itself, once what was typed holds. */
  confirm?: { icon: Icon; label: string; onTap: () => unknown };
  /** As for a `Dialog`. */
  unsaved?: boolean;
  centred?: boolean;
  testId?: string;
}

/** The dialog of a thing to add, shown by `navigator.show`; « Fermer » and « Annuler » answer `false`. */
export function FormDialogFrame(given: FormDialogFrameProps) {
  const { close, cancel } = useRoute();
  // Shared by « Fermer » and « Annuler », so both take the same way out.
  const leave = () => cancel(false);
  // Several hooks are called within this markup, so none of those places may become conditional:
  // React needs the same hooks in the same order on each render.
  return (
    <Base.Root {...useOverlay()}>
      <Base.Portal container={usePortal()}>
        <Base.Backdrop className={css.backdrop!} />
        <Base.Popup
          className={css.dialog!}
          data-testid={given.testId}
          {...useFirstFocus()}
          {...useTypedTexts(given.unsaved)}
        >
          <div className={css.close}>
            <TextButton icon={X} label="Fermer" onTap={leave} />
          </div>
          <header className={css.header} data-centred={given.centred || undefined}>
            <span className={css.icon}>
              <AppIcon icon={given.icon} size={30} />
            </span>
            <div>
              <Base.Title className={css.title!}>{given.title}</Base.Title>
              <Base.Description className={css.subtitle!}>{given.subtitle}</Base.Description>
            </div>
          </header>
          <div className={css.content}>{given.children}</div>
          <div className={css.buttons}>
            <button type="button" className={css.cancel} onClick={leave}>
              Annuler
            </button>
            <BigButton
              icon={Plus}
              label="Ajouter"
              onTap={() => close(given.answer ?? true)}
              {...given.confirm}
              unavailable={given.unavailable}
            />
          </div>
        </Base.Popup>
      </Base.Portal>
    </Base.Root>
  );
}
