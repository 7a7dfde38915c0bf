/*
 * Asks for a corrected name and civility in a dialog and leaves the storing to the caller's
 * `save`. The form starts from the former values, an unknown one being left empty, and holds its
 * own state until it is sent. The promise gives true only after `save` has succeeded; a failure is
 * told and the dialog stays open with what was typed.
 */
import { useState } from 'react';
import { directorErrorText } from '../../api/directorApi';
import { normalizeCivility } from '../../core/civility';
import { Dialog } from '../../ui/Dialog';
import { DialogButtons } from '../../ui/DialogButtons';
import { useRoute, type Navigator } from '../../ui/navigator';
import css from './direction.module.css';
import { NameFields } from './NameFields';

interface NameQuestion {
  readonly title: string;
  /** Where the name stands. */
  readonly text: string;
  readonly name: string | null | undefined;
  readonly civility: string | null | undefined;
  readonly save: (name: string, civility: string) => Promise<unknown>;
}

/** By which name and civility someone stands on the school's documents; true once they are corrected. */
export const correctName = (navigator: Navigator, question: NameQuestion): Promise<boolean | undefined> =>
  navigator.show<boolean>(<NameDialog {...question} />);

function NameDialog({ title, text, save, ...former }: NameQuestion) {
  const { close, showFailure } = useRoute();
  const [name, setName] = useState(former.name ?? '');
  const [civility, setCivility] = useState<string>(normalizeCivility(former.civility ?? ''));
  const correct = async () => {
    try {
      // Trimmed as in the button's own test, so " Awa " is saved as "Awa" and spaces alone count
      // as no name. Closing waits for this call.
      await save(name.trim(), civility);
      close(true);
    } catch (failure) {
      showFailure(directorErrorText(failure));
    }
  };
  return (
    <Dialog
      {...{ title, text }}
      actions={
        <DialogButtons label="Enregistrer" unavailable={!name.trim() && 'Indiquez votre nom.'} onTap={correct} />
      }
    >
      <div className={css.name}>
        <NameFields label="Nom et prénoms" {...{ name, civility }} onName={setName} onCivility={setCivility} />
      </div>
    </Dialog>
  );
}
