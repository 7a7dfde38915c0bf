export { announceUpdates } from './announceUpdates';
export { updates } from './updates';
export { stateSummaryText } from './updateState';
