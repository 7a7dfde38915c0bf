// For the class journal.
export { addRemediationSessions } from './weeks/sessionsInJournal';
// For the day of the class.
export { openLessonSession } from './sessions/openLessonSession';
