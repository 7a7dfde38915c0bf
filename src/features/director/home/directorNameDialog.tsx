/*
 * Asks for the director's name and civility in a dialog and saves them through the API. The
 * caller's promise gives true only after the backend has accepted the correction, so it can tell a
 * change from a dialog that was merely closed.
 */
import { useState } from 'react';
import { directorErrorText } from '../../../api/directorApi';
import { useApp, type App } from '../../../app';
import { normalizeCivility } from '../../../core/civility';
import { Dialog } from '../../../ui/Dialog';
import { DialogButtons } from '../../../ui/DialogButtons';
import { useRoute } from '../../../ui/navigator';
import { directorStatus, NameFields, type Direction } from '../../direction';
import css from './home.module.css';

/** By which name and civility the director stands on the school's documents; true once they are corrected. */
export const correctDirectorName = ({ navigator }: App, { role = {} }: Direction): Promise<boolean | undefined> =>
  navigator.show<boolean>(
    <DirectorNameDialog name={role.nom ?? ''} civility={normalizeCivility(role.civilite ?? '')} />,
  );

/**
 * The former values only seed the fields; what is typed stays in the dialog until it is saved.
 */
function DirectorNameDialog({ name: former, civility: formerCivility }: { name: string; civility: string }) {
  const { api } = useApp().service(directorStatus);
  const { close, showFailure } = useRoute();
  const [name, setName] = useState(former);
  const [civility, setCivility] = useState(formerCivility);
  // Closes only after success. On a failure the dialog stays open with the typed text, so the
  // director can try again.
  const save = async () => {
    try {
      // The name goes out trimmed. One made only of spaces does not get this far, as the button is
      // then unavailable and gives the reason.
      await api.correctRole(name.trim(), civility);
      close(true);
    } catch (failure) {
      showFailure(directorErrorText(failure));
    }
  };
  return (
    <Dialog
      title="Mon nom de direction"
      text="Il figure sur les documents de l'école et sur vos visas à venir."
      actions={<DialogButtons label="Enregistrer" unavailable={!name.trim() && 'Indiquez votre nom.'} onTap={save} />}
    >
      <div className={css.name}>
        <NameFields label="Nom et prénoms" {...{ name, civility }} onName={setName} onCivility={setCivility} />
      </div>
    </Dialog>
  );
}
