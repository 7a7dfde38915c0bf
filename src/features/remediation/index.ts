// The class journal and the slots of the day.
export { loadSlotsModel } from './weeks/loadSlotsModel';
export { addRemediationSessions } from './weeks/weekPlan';
