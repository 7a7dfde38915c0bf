/*
 * Loads the lessons of a level and reads them into the choice that the screen shows, through
 * `useLoaded`, with the level as its subject.
 */
import { useApp } from '../../../app';
import { AppError, RuleError } from '../../../core/errors';
import { isConnectionFailure } from '../../../core/failureMessages';
import { useLoaded, type Loaded } from '../../../ui/states/useLoaded';
import { loadLessonsForLevel } from '../requests/subjectRequests';
import { readLessonChoice, type LessonChoice } from './composition';

/** The lessons that the backend has exercises for. */
export function useLessonChoice(level: string): Loaded<LessonChoice> {
  const app = useApp();
  return useLoaded(
    async () => {
      try {
        return readLessonChoice(await loadLessonsForLevel(app, level));
      } catch (failure) {
        // Failures of the app or of the connection pass unchanged; another one, such as an answer
        // that cannot be read, becomes a single readable message.
        if (failure instanceof AppError || isConnectionFailure(failure)) throw failure;
        throw new RuleError('Impossible de lire la liste des leçons.');
      }
    },
    { subject: level },
  );
}
