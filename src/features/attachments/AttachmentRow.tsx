/*
 * Shows one class attached to a school and, while the attachment is open, lets the teacher leave,
 * correct the shown name, and give, withdraw or complete the sharing agreement. The decisions go
 * to the backend first and then to onChanged, which reads the state again. The row keeps no state:
 * what it draws comes from its props and from the phone's class list.
 */
import { isOpenAttachment } from '../../core/directorAnswers';
import { directorErrorText } from '../../api/directorApi';
import { useApp } from '../../app';
import { isYearOver } from '../../core/schoolYears';
import { hasOtherPhones } from '../../data/otherPhones';
import { confirm } from '../../ui/ConfirmDialog';
import { useNotifier, useRoute } from '../../ui/navigator';
import { TextButton } from '../../ui/TextButton';
import { correctName, directorStatus, needsAnswer, type SharingConditions, type OwnAttachment } from '../direction';
import { classHub } from '../schools';
import css from './attachments.module.css';
import { attachmentDetail, attachmentTitle, leavingText } from './attachmentTexts';

interface AttachmentRowProps {
  attachment: OwnAttachment;
  conditions: SharingConditions;
  /** Nothing is decided on a copy. */
  offline: boolean;
  /** Reads again; `changes` are in force already. */
  onChanged: (changes?: Partial<OwnAttachment>) => Promise<void>;
}

/** One class in a school, with what its teacher may decide. */
export function AttachmentRow({ attachment, conditions, offline, onChanged }: AttachmentRowProps) {
  const app = useApp();
  const { api } = app.service(directorStatus);
  const { navigator, showFailure, showTimedMessage } = useRoute();
  const { id, statut, etablissement_id, consentement_valide: shared = false } = attachment;
  const { classes } = useNotifier(app.service(classHub).state);
  // The year comes from the phone's own classes, matched by id. It is undefined while they are not
  // loaded or when this phone lacks the class, and then no year reaches the title or the leaving
  // text.
  const year = classes?.entries.find(({ record }) => record.classroom_id === attachment.classroom_id)?.schoolYear;
  const ofPastYear = isYearOver(year, app.platform.clock.today());
  const asked = statut === 'DEMANDE';
  // Waits for a request that the caller has already started. On success it hands the changed
  // fields to the parent and answers true; on failure it shows the reason and answers false
  // instead of throwing, so a caller can decide what follows. The reload is not awaited, since the
  // answer doesn't depend on it.
  const change = async (request: Promise<unknown>, changes: Partial<OwnAttachment>) => {
    try {
      await request;
      void onChanged(changes);
      return true;
    } catch (failure) {
      showFailure(directorErrorText(failure));
      void onChanged(); // the answer alone may have been lost
      return false;
    }
  };
  const leave = async () => {
    const question = {
      title: asked ? 'Annuler la demande ?' : "Quitter l'établissement ?",
      text: leavingText(attachment, ofPastYear && year, hasOtherPhones(app.platform.preferences)),
      no: 'Non',
      danger: true,
    };
    // The same call ends both cases, and the status set meanwhile tells them apart: a request
    // still at DEMANDE becomes ANNULE, any other attachment TERMINE.
    if (await confirm(navigator, question))
      await change(api.leaveAttachment(String(id)), { statut: asked ? 'ANNULE' : 'TERMINE' });
  };
  // Addressed by the id of the school, unlike leaving, which takes that of the attachment. The
  // version tells which conditions the answer is about.
  const answerConsent = (agreed: boolean) =>
    change(api.answerConsent(String(etablissement_id ?? ''), agreed, String(conditions.version ?? '')), {
      consentement_valide: agreed,
    });
  const changeConsent = async () => {
    // One button does both, by sending the opposite of the current agreement. `shared` keeps the
    // value it had at the tap, even after the await: if it was true and the request succeeded, the
    // withdrawal goes on to offer an undo; if it was false, the agreement was just given back and
    // nothing more is said.
    if (!(await answerConsent(!shared)) || !shared) return;
    showTimedMessage('Accord de partage retiré.', {
      label: 'Annuler',
      // Goes through change again, so a failed undo is shown and the row is read again like after
      // any other decision.
      run: () => answerConsent(true),
      undone: 'Accord de partage redonné.',
    });
  };
  const correctOwnName = async () => {
    const { nom_enseignant: name, civilite: civility } = attachment;
    const question = {
      title: 'Nom montré à la direction',
      text: "Il figure sur les documents de l'école, à côté de votre classe.",
      ...{ name, civility },
      // Handed over to correctName instead of being sent here, so this request doesn't pass
      // through change and its error handling.
      save: (nom: string, civilite: string) => api.correctTeacher(String(id), nom, civilite),
    };
    // No changed fields are passed: the new name is known to save alone, and the row gets it from
    // the reload.
    if (await correctName(navigator, question)) void onChanged();
  };
  const complete = async () => {
    const question = {
      title: 'Compléter votre accord ?',
      text: `La direction de « ${attachment.etablissement ?? ''} » pourra aussi consulter ce que vous notez en observant chaque enfant. Sans votre accord, elle n'en lit que le nombre.`,
      yes: "J'accepte",
    };
    // Sends the same agreement as answerConsent(true) but clears another flag. With
    // consentement_a_completer false, the button that led here goes away without waiting for the
    // reload.
    if (await confirm(navigator, question))
      await change(api.answerConsent(String(etablissement_id ?? ''), true, String(conditions.version ?? '')), {
        consentement_a_completer: false,
      });
  };
  // False on a fresh answer, otherwise the reason that blocks all four buttons together, because a
  // saved copy may no longer match what the backend holds.
  const unavailable = offline && needsAnswer;
  return (
    <div className={css.attachment}>
      <p className="emphasis">{attachmentTitle(attachment, ofPastYear && year)}</p>
      <p className="body-text">{attachmentDetail(attachment)}</p>
      {isOpenAttachment(attachment) && (
        <div className={css.buttons}>
          {attachment.consentement_a_completer && (
            <TextButton
              look="filled"
              label="Partager aussi mes observations"
              about={attachment.classe ?? undefined}
              unavailable={unavailable}
              onTap={complete}
            />
          )}
          <TextButton
            label="Corriger mon nom"
            about={attachment.classe ?? undefined}
            unavailable={unavailable}
            onTap={correctOwnName}
          />
          <TextButton
            look="outlined"
            label={asked ? 'Annuler' : 'Quitter (départ, mutation)'}
            about={attachment.classe ?? undefined}
            unavailable={unavailable}
            onTap={leave}
          />
          <TextButton
            label={shared ? 'Retirer mon accord de partage' : 'Redonner mon accord'}
            about={attachment.classe ?? undefined}
            unavailable={unavailable}
            onTap={changeConsent}
          />
        </div>
      )}
    </div>
  );
}
