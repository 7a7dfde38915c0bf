import { useCallback, useEffect, useRef } from 'react';
import { counted } from '../../../core/numbers';
import { useRoute } from '../../../ui/navigator';
import { choose, type ChangeChoices, type LessonToEvaluate } from './composition';

/** Takes lessons out of the test; they can be put back as long as the screen is open. */
export function useTakeOut(onChange: ChangeChoices): (lessons: readonly LessonToEvaluate[]) => void {
  const { navigator, showTimedMessage } = useRoute();
  const takenOut = useRef<(readonly LessonToEvaluate[])[]>([]);
  const putBack = useCallback(() => choose(onChange, takenOut.current.pop() ?? [], true), [onChange]);
  useEffect(() => () => navigator.messages.withdraw(putBack), [navigator, putBack]);
  return (lessons) => {
    takenOut.current.push(lessons);
    choose(onChange, lessons, false);
    showTimedMessage(`${counted(lessons.length, 'leçon retirée')}.`, { label: 'Annuler', run: putBack });
  };
}
