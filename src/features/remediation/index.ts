// For the class journal.
export { addRemediationSessions } from './weeks/weekPlan';
