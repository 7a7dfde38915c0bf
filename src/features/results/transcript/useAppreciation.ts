import { useState } from 'react';
import { useApp } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { networkErrorMessage } from '../../../core/failureMessages';
import { keyInYear } from '../../../core/schoolYears';
import { BegunWork } from '../../../data/begunWork';
import { saveComment } from '../../../data/client/markEdits';
import { askToLeave } from '../../../ui/askToLeave';
import { useLeaveGuard } from '../../../ui/navigator';
import { useBegunWork } from '../../../ui/useBegunWork';

export interface AppreciationEntry {
  /** Not saved yet; nothing where the field shows the stored text. */
  readonly typed: string | undefined;
  /** `stored`: what stood in the field before; nothing where the phone does not know it. */
  readonly type: (text: string, stored: string | undefined) => void;
  /**
   * A document says what stands in the field: nothing is made of an older text. Tells how it went, and answers whether the
   * text is kept.
   */
  readonly saveTyped: () => Promise<boolean>;
}
interface Typed {
  readonly texte: string;
  /** What it replaces. */
  readonly avant?: string;
}

/** What the teacher writes of the pupil's year, while the transcript is open. */
export function useAppreciation(
  { schoolId, classId, schoolYear }: ActiveClass,
  pupilId: string,
  onSaved: () => Promise<void>,
): AppreciationEntry {
  const { api, navigator, platform } = useApp();
  const [begun] = useState(() => new BegunWork(platform, keyInYear(`appreciation_commencee_${pupilId}`, schoolYear)));
  const [typed, setTyped] = useState<Typed | undefined>(() => {
    const { texte, avant } = begun.readTexts() ?? {};
    return texte === undefined ? undefined : { texte, ...(avant !== undefined && { avant }) };
  });
  useBegunWork(begun, typed);
  useLeaveGuard(typed !== undefined, () => askToLeave(navigator, begun));
  const saveTyped = async () => {
    if (!typed) return true;
    const { texte, avant: seenText } = typed;
    const place = { school_id: schoolId, classroom_id: classId, student_id: pupilId, annee_scolaire: schoolYear };
    try {
      await saveComment(api, { ...place, texte, seenText });
    } catch (failure) {
      navigator.showTimedMessage(`Échec. ${networkErrorMessage(failure)}`);
      return false;
    }
    await onSaved();
    setTyped((now) => (now?.texte === texte ? undefined : now)); // typing may have gone on
    navigator.showTimedMessage('Appréciation enregistrée.');
    return true;
  };
  return {
    typed: typed?.texte,
    type: (texte, stored) =>
      setTyped((before) => {
        const avant = before ? before.avant : stored;
        return texte === (avant ?? '') ? undefined : { texte, ...(avant !== undefined && { avant }) };
      }),
    saveTyped,
  };
}
