import { useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { networkErrorMessage } from '../../../core/failureMessages';
import { saveComment } from '../../../data/client/markEdits';
import { askToLeave } from '../../../ui/askToLeave';
import { useLeaveGuard } from '../../../ui/navigator';

export interface AppreciationEntry {
  /** Not saved yet; nothing where the field shows the stored text. */
  readonly typed: string | undefined;
  readonly type: (text: string | undefined) => void;
  /** Tells how it went, and answers whether the text is kept. */
  readonly save: (text: string) => Promise<boolean>;
  /** A document says what stands in the field: nothing is made of an older text. */
  readonly saveTyped: () => Promise<boolean>;
}

/** What the teacher writes of the pupil's year, while the transcript is open. */
export function useAppreciation(
  { schoolId, classId, schoolYear }: ActiveClass,
  pupilId: string,
  onSaved: () => Promise<void>,
): AppreciationEntry {
  const { api, navigator } = useApp();
  const [typed, type] = useState<string>();
  useLeaveGuard(typed !== undefined, () => askToLeave(navigator));
  const save = async (texte: string) => {
    try {
      await saveComment(api, {
        school_id: schoolId,
        classroom_id: classId,
        student_id: pupilId,
        annee_scolaire: schoolYear,
        texte,
      });
    } catch (failure) {
      navigator.showTimedMessage(`Échec. ${networkErrorMessage(failure)}`);
      return false;
    }
    await onSaved();
    type((now) => (now === texte ? undefined : now)); // typing may have gone on
    navigator.showTimedMessage('Appréciation enregistrée.');
    return true;
  };
  return { typed, type, save, saveTyped: async () => typed === undefined || save(typed) };
}
