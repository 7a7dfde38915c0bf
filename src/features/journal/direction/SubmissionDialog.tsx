import { useState } from 'react';
import { withDe } from '../../../core/frenchWords';
import { counted } from '../../../core/numbers';
import { CheckRow } from '../../../ui/choices/CheckRow';
import { Dialog } from '../../../ui/Dialog';
import { DialogButtons } from '../../../ui/DialogButtons';
import type { Navigator } from '../../../ui/navigator';
import css from './DirectionCard.module.css';

interface SubmissionQuestion {
  readonly className: string;
  readonly establishment: string;
  readonly week: number;
  /** The days of the week that were called on this phone: their attendance may go with it. */
  readonly calledDays: number;
  /** Those of the attendance that the direction has of this week. */
  readonly sentDays: number;
  /** Another phone may have sent that: it stays unless the teacher chooses. */
  readonly hasOtherPhones: boolean;
  /** Of a text or a date that has changed since. */
  readonly endsVisa: boolean;
  /** Before its Monday a week has no register yet, and nothing is said of one. */
  readonly hasBegun: boolean;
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
  calledDays,
  sentDays,
  hasOtherPhones,
  endsVisa,
  hasBegun,
}: SubmissionQuestion) {
  const replaces = hasOtherPhones && sentDays > 0;
  const [withRegister, setWithRegister] = useState(calledDays > (replaces ? sentDays : 0));
  return (
    <Dialog
      title="Soumettre à la direction"
      text={`${className}, semaine ${week} : la direction ${withDe(establishment)} recevra une copie de ce texte et pourra le viser ou demander une correction.${endsVisa ? ' Le visa déjà donné à cette semaine ne vaudra plus.' : ''}`}
      actions={<DialogButtons label="Envoyer" answer={{ withRegister }} danger={endsVisa} testId="envoyer_journal" />}
    >
      <div className={css.register}>
        {calledDays > 0 ? (
          <CheckRow
            checked={withRegister}
            onChange={setWithRegister}
            label="Joindre les références du registre d'appel de la semaine"
            subtitle={
              replaces
                ? `La direction a déjà celles de ${counted(sentDays, 'jour')} d'appel : elles restent si vous ne cochez pas. Ce téléphone a ${counted(calledDays, 'jour')} d'appel.`
                : "Taux de présence et élèves sous le seuil d'assiduité, si vous avez donné votre accord de partage."
            }
          />
        ) : hasBegun ? (
          <p className="body-text">
            Aucun registre d'appel lisible pour cette semaine sur cet appareil&nbsp;:{' '}
            {sentDays > 0 ? 'celui qui a déjà été envoyé reste.' : 'le journal partira seul.'}
          </p>
        ) : null}
      </div>
    </Dialog>
  );
}
