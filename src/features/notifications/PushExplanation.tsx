/*
 * Shows a dialog that says what notifications bring before the phone puts its own permission
 * question. The caller awaits the promise that the navigator gives back. The filled button asks
 * for the permission and then closes, while the other one never reaches `push.ask`.
 */
import type { Push } from '../../platform/platform';
import { AnswerButton } from '../../ui/AnswerButton';
import { Dialog } from '../../ui/Dialog';
import { useRoute, type Navigator } from '../../ui/navigator';
import { TextButton } from '../../ui/TextButton';

/** Explains, then lets the phone ask. Ends when both are answered. */
export const showPushExplanation = (navigator: Navigator, push: Push): Promise<unknown> =>
  navigator.show(<PushExplanation push={push} />);

function PushExplanation({ push }: { push: Push }) {
  const { close } = useRoute();
  const allow = async () => {
    await push.ask(); // within the tap: a phone asks at no other time
    // Closing waits for the phone's answer, so `startPush`, which awaits the dialog, reads a
    // settled permission right afterwards.
    close();
  };
  return (
    <Dialog
      title="Messages du concepteur"
      text={
        "Autorisez les notifications pour recevoir les informations importantes du concepteur (nouveautés et conseils), même quand l'application est fermée.\n\nVous pourrez changer ce choix dans les réglages d'Android. Les messages restent toujours disponibles dans la cloche de l'accueil."
      }
      actions={
        <>
          <AnswerButton label="Plus tard" />
          <TextButton look="filled" label="Autoriser" onTap={allow} />
        </>
      }
    />
  );
}
