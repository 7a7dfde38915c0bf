export { sendPendingReports } from './sendPendingReports';
