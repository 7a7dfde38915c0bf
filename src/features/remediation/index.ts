// For the class journal.
export { addRemediationSessions } from './weeks/weekPlan';
// For the day of the class.
export { openPlannedSession } from './sessions/openPlannedSession';
