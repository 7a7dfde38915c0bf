import { useEffect, useState } from 'react';
import { useApp } from '../../../app';
import { AppError } from '../../../core/errors';
import { isConnectionFailure, networkErrorMessage } from '../../../core/failureMessages';
import { loadLessonsForLevel } from '../requests/subjectRequests';
import { readLessonChoice, type LessonChoice } from './composition';

/** The lessons that the backend has exercises for. */
export function useLessonChoice(level: string) {
  const app = useApp();
  const [state, setState] = useState<{ value?: LessonChoice; error?: string }>({});
  const [attempt, setAttempt] = useState(0);
  useEffect(() => {
    let shown = true;
    loadLessonsForLevel(app, level).then(
      (data) => shown && setState({ value: readLessonChoice(data) }),
      (failure: unknown) => {
        const known = failure instanceof AppError || isConnectionFailure(failure);
        const error = known ? networkErrorMessage(failure) : 'Impossible de lire la liste des leçons.';
        if (shown) setState({ error });
      },
    );
    return () => void (shown = false);
  }, [app, level, attempt]);
  const retry = () => {
    setState({});
    setAttempt(attempt + 1);
  };
  return { ...state, retry };
}
