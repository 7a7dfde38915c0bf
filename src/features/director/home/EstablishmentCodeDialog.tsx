/*
 * Shows the school's attachment code and lets the director copy, share, renew or create it. The
 * code is looked up on the phone before the dialog opens, and the dialog then holds its own copy,
 * which a renewal replaces on screen and in the preferences. Because the phone may lack a code
 * that the backend has, the dialog tells three cases apart: a code to show, one that exists
 * elsewhere, and none yet.
 */
import { useState } from 'react';
import { directorErrorText } from '../../../api/directorApi';
import { useApp, type App } from '../../../app';
import { isConnectionFailure } from '../../../core/failureMessages';
import { AnswerButton } from '../../../ui/AnswerButton';
import { confirm } from '../../../ui/ConfirmDialog';
import { Dialog } from '../../../ui/Dialog';
import { useRoute } from '../../../ui/navigator';
import { TextButton } from '../../../ui/TextButton';
import { FittedText } from '../../../ui/texts/FittedText';
import { directorStatus, type Direction } from '../../direction';
import css from './home.module.css';

/** The code by which teachers attach their classes. The backend tells it once: only this phone can show it again. */
export async function showEstablishmentCode(app: App, direction: Direction): Promise<void> {
  const status = app.service(directorStatus);
  // Worked out here and handed to the dialog, so that a renewed code is written under this
  // school's own key.
  const key = await status.directorCacheKey(String(direction.etablissement?.id), 'code');
  const kept = await status.keptCode(direction);
  await app.navigator.show(
    <EstablishmentCodeDialog kept={kept} keptUnder={key} exists={!!direction.code_rattachement_defini} />,
  );
}

/**
 * Shown only when a code was on screen and the connection failed: the renewal may have gone
 * through without its answer arriving.
 */
const perhapsOld =
  "Pas de réponse du serveur : ce code n'est peut-être plus valable. Renouvelez-le dès que le réseau revient.";

/**
 * `exists` is what the backend's state said when the dialog opened. It matters only while there is
 * no code here: it picks the sentence shown and makes a renewal ask first.
 */
function EstablishmentCodeDialog({ kept, keptUnder, exists }: { kept?: string; keptUnder: string; exists: boolean }) {
  const app = useApp();
  const { navigator, showTimedMessage } = useRoute();
  const [code, setCode] = useState(kept);
  const { clipboard, outside, preferences } = app.platform;
  // Creates a first code without a question, but asks before replacing one, since the old code
  // stops working. A refusal returns before anything is sent.
  const renew = async () => {
    const question = {
      title: 'Renouveler le code ?',
      text: "L'ancien code ne fonctionnera plus. Les classes déjà rattachées ne sont pas touchées.",
      no: 'Non',
      danger: true,
    };
    // also where another phone has it: teachers may be about to use it
    if ((code || exists) && !(await confirm(navigator, question))) return;
    // The new code is shown before it is stored. If the preferences cannot be written, the
    // director still sees it and can copy or share it, and the catch reports the failure; in the
    // opposite order the code would be lost.
    try {
      const { code: renewed = '' } = await app.service(directorStatus).api.renewAttachmentCode();
      setCode(renewed);
      await preferences.setText(keptUnder, renewed);
    } catch (failure) {
      // The answer alone may have been lost: the backend then has another code already.
      showTimedMessage(code && isConnectionFailure(failure) ? perhapsOld : directorErrorText(failure));
    }
  };
  // `code!` holds because the buttons for copying and sharing are rendered only when there is a
  // code.
  const copy = async () => showTimedMessage((await clipboard.copy(code!)) ? 'Code copié.' : "La copie n'a pas abouti.");
  const share = async () => {
    const text = `Code de notre établissement dans Le Marelune : ${code}\nDans l'application : Espace Directeur, puis « Rattacher une classe ».`;
    // Only an unavailable share gets a message, which points to copying instead; other outcomes
    // pass in silence.
    if ((await outside.share({ text })) === 'unavailable')
      showTimedMessage("Le partage n'a pas pu s'ouvrir. Copiez le code.");
  };
  return (
    <Dialog
      title="Code pour les enseignants"
      text="Donnez ce code à vos enseignants : ils l'utilisent pour demander le rattachement de leur classe. Vous confirmez ensuite chaque demande. Renouveler le code rend l'ancien inutilisable."
      actions={
        <>
          {code && (
            <>
              <TextButton label="Copier" onTap={copy} />
              <TextButton label="Partager" onTap={share} />
            </>
          )}
          <TextButton label={code ? 'Renouveler' : 'Créer le code'} onTap={renew} />
          <AnswerButton label="Fermer" />
        </>
      }
    >
      {code ? (
        <p className={css.code}>
          <FittedText align="center">{code}</FittedText>
        </p>
      ) : (
        <p className={`emphasis ${css.noCode}`}>
          {exists
            ? "Un code existe, mais il n'est pas gardé sur cet appareil : renouvelez-le pour l'afficher."
            : 'Aucun code pour le moment.'}
        </p>
      )}
    </Dialog>
  );
}
