/*
 * Asks for one to five stars, with an optional first name and comment, and gives the answer to
 * whoever called `askForReview`. The review itself is sent from here, and the dialog closes with
 * `envoye` only once that has succeeded. Refusing or putting off is merely answered: `ratingOffer`
 * passes it on to the backend. A failed sending leaves the dialog open with all that was entered.
 */
import { Star } from 'lucide';
import { useState } from 'react';
import { useApp } from '../../app';
import { counted } from '../../core/numbers';
import { textLengths } from '../../core/textLengths';
import { AnswerButton } from '../../ui/AnswerButton';
import { Dialog } from '../../ui/Dialog';
import { TextField } from '../../ui/fields/TextField';
import { useRoute, type Navigator } from '../../ui/navigator';
import { ProgressRing } from '../../ui/ProgressRing';
import { TextButton } from '../../ui/TextButton';
import { ErrorLine } from '../../ui/texts/ErrorLine';
import css from './RatingDialog.module.css';
import { sendReview } from './reviewRequests';
import { AppIcon } from '../../ui/icons/AppIcon';

/**
 * `ratingOffer` does not report `envoye`, as the review has already reached the backend. It
 * reports the other two, and takes a dialog closed without an answer for `plus_tard`.
 */
type Answer = 'envoye' | 'refus' | 'plus_tard';

/** Nothing where it was closed by a tap beside it. */
export const askForReview = (navigator: Navigator): Promise<Answer | undefined> =>
  navigator.show<Answer>(<RatingDialog />);

/**
 * The index is the note: 4 gives "Très bien". The empty text at 0 keeps the status line blank
 * until a star is touched, and `slice(1)` leaves it out of the stars.
 */
const labels = ['', 'Décevant', 'Moyen', 'Bien', 'Très bien', 'Excellent'];

function RatingDialog() {
  const { navigator, requests } = useApp();
  const { close } = useRoute();
  // 0 stands for no star yet and makes the send button unavailable, because a review needs a note
  // from 1 to 5.
  const [note, setNote] = useState(0);
  const [firstName, setFirstName] = useState('');
  const [comment, setComment] = useState('');
  // While it is true, a ring replaces the buttons and the fields are disabled, so no second
  // sending starts and the text stays as it was sent.
  const [sending, setSending] = useState(false);
  const [error, setError] = useState<string>();
  const send = async () => {
    setSending(true);
    // Clears the reason of the last attempt, which would otherwise stand beside the ring during
    // the new one.
    setError(undefined);
    // `sendReview` catches its failures and returns them as text, so `sending` is reset in either
    // case.
    const problem = await sendReview(requests, { note, firstName, comment });
    setSending(false);
    if (problem) return setError(problem);
    // The thanks promise a visible comment only where one remains after trimming: one of mere
    // spaces is sent as an empty text.
    close('envoye');
    navigator.showTimedMessage(
      comment.trim() ? 'Merci ! Votre commentaire sera visible après vérification.' : 'Merci pour votre note !',
    );
  };
  return (
    <Dialog
      title="Votre avis compte"
      text="Vous utilisez le Marelune depuis quelques jours. Qu'en pensez-vous ?"
      actions={
        sending ? (
          <ProgressRing size={28} stroke={3} label="Envoi en cours" />
        ) : (
          <>
            <AnswerButton label="Non merci" answer="refus" />
            <AnswerButton label="Plus tard" answer="plus_tard" />
            <TextButton
              look="filled"
              label="Envoyer"
              unavailable={note === 0 && "Touchez d'abord une étoile."}
              onTap={send}
            />
          </>
        )
      }
    >
      <div className={css.form}>
        <div className={css.stars} role="group" aria-label="Votre note">
          {labels.slice(1).map((label, index) => {
            // The first star has index 0 and value 1, the fifth index 4 and value 5.
            const value = index + 1;
            const name = counted(value, 'étoile');
            // Each star up to the note is pressed: with a note of 3, the first three are and the
            // last two are not. Touching the chosen star again keeps the note and does not go back
            // to 0.
            return (
              <button
                key={label}
                type="button"
                className={`ink ${css.star}`}
                aria-label={name}
                title={name}
                aria-pressed={value <= note}
                disabled={sending}
                onClick={() => setNote(value)}
              >
                <AppIcon icon={Star} size={32} thickness={1.6} />
              </button>
            );
          })}
        </div>
        <p className={css.label} role="status">
          {labels[note]}
        </p>
        <TextField
          label="Votre prénom (facultatif)"
          value={firstName}
          onChange={setFirstName}
          capitals="words"
          maxLength={textLengths.prenom}
          leadsOn
          disabled={sending}
        />
        <TextField
          label="Un commentaire (facultatif)"
          guidance="Visible sur la page de téléchargement après vérification."
          value={comment}
          onChange={setComment}
          capitals="sentences"
          lines={3}
          maxLength={textLengths.commentaire}
          disabled={sending}
        />
        <ErrorLine message={error} ref={intoView} />
      </div>
    </Dialog>
  );
}

/** On a small screen it would come below what is seen. */
const intoView = (element: HTMLElement | null): void => element?.scrollIntoView({ block: 'nearest' });
