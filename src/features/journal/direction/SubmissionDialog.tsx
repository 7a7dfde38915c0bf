import { useState } from 'react';
import { withDe } from '../../../core/frenchWords';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { Dialog } from '../../../ui/Dialog';
import { DialogButtons } from '../../../ui/DialogButtons';
import type { Navigator } from '../../../ui/navigator';
import css from './DirectionCard.module.css';

interface SubmissionQuestion {
  readonly className: string;
  readonly establishment: string;
  readonly week: number;
  /** The attendance of the week may go with it. */
  readonly hasRegister: boolean;
  /** Without one, the direction keeps that which another phone has sent. */
  readonly keepsRegister: boolean;
  readonly isVisaed: boolean;
}
interface SubmissionAnswer {
  readonly withRegister: boolean;
}

/** Says who will read the week; nothing where the teacher keeps it. */
export const askSubmission = (navigator: Navigator, question: SubmissionQuestion) =>
  navigator.show<SubmissionAnswer>(<SubmissionDialog {...question} />);

function SubmissionDialog({
  className,
  establishment,
  week,
  hasRegister,
  keepsRegister,
  isVisaed,
}: SubmissionQuestion) {
  const [withRegister, setWithRegister] = useState(hasRegister);
  return (
    <Dialog
      title="Soumettre à la direction"
      text={`${className}, semaine ${week} : la direction ${withDe(establishment)} recevra une copie de ce texte et pourra le viser ou demander une correction.${isVisaed ? ' Le visa déjà donné à cette semaine ne vaudra plus.' : ''}`}
      actions={<DialogButtons label="Envoyer" answer={{ withRegister }} testId="envoyer_journal" />}
    >
      <div className={css.register}>
        {hasRegister ? (
          <CheckRow
            checked={withRegister}
            onChange={setWithRegister}
            label="Joindre les références du registre d'appel de la semaine"
            subtitle="Taux de présence et élèves sous le seuil d'assiduité, si vous avez donné votre accord de partage."
          />
        ) : (
          <p className="body-text">
            Aucun registre d'appel lisible pour cette semaine sur cet appareil&nbsp;:{' '}
            {keepsRegister ? 'celui qui a déjà été envoyé reste.' : 'le journal partira seul.'}
          </p>
        )}
      </div>
    </Dialog>
  );
}
