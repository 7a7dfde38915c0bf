// For the class journal.
export { addRemediationSessions } from './weeks/sessionsInJournal';
// For the day of the class.
export { oneInEachSlot } from './records/sessions';
export { openPlannedSession } from './sessions/openPlannedSession';
