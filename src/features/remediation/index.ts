// For the class journal.
export { addRemediationSessions } from './weeks/weekPlan';
// For the day of the class.
export { oneInEachSlot } from './records/sessions';
export { openPlannedSession } from './sessions/openPlannedSession';
