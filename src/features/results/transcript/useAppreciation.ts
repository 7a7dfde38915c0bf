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
  /** What was typed; nothing where the field shows the stored text. */
  readonly typed: string | undefined;
  readonly isUnsaved: boolean;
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
  /** What it replaces: itself, once it is saved and until the transcript shows it. */
  readonly avant?: string | undefined;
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
    return texte === undefined ? undefined : { texte, avant };
  });
  /** How many savings the transcript does not show yet. */
  const [awaited, setAwaited] = useState(0);
  const isUnsaved = typed !== undefined && typed.texte !== (typed.avant ?? '');
  useBegunWork(begun, isUnsaved && typed);
  useLeaveGuard(isUnsaved, () => askToLeave(navigator, begun));
  const saveTyped = async () => {
    if (!isUnsaved) return true;
    const { texte, avant: seenText } = typed;
    const place = { school_id: schoolId, classroom_id: classId, student_id: pupilId, annee_scolaire: schoolYear };
    try {
      await saveComment(api, { ...place, texte, seenText });
    } catch (failure) {
      navigator.showTimedMessage(`Échec. ${networkErrorMessage(failure)}`);
      return false;
    }
    navigator.showTimedMessage('Appréciation enregistrée.');
    setTyped((now) => now && { ...now, avant: texte }); // typing may have gone on
    setAwaited((count) => count + 1);
    void onSaved().then(() => {
      setAwaited((count) => count - 1);
      setTyped((now) => (now?.texte === texte ? undefined : now));
    });
    return true;
  };
  return {
    typed: typed?.texte,
    isUnsaved,
    type: (texte, stored) =>
      setTyped((before) => {
        const avant = before ? before.avant : stored;
        return texte === (avant ?? '') && awaited === 0 ? undefined : { texte, avant };
      }),
    saveTyped,
  };
}
