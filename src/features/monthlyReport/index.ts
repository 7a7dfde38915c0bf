export { sendAndNameReports, sendPendingReports } from './sendPendingReports';
