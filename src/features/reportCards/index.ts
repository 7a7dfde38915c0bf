export { chooseFormat, chooseOrder } from './exports/choosers';
export { exportClassDocument, printReportCards, sendMadeToDirection, tellNote } from './exports/classDocuments';
export { exportReportCards } from './exports/exportReportCards';
export { exportResults, type ExportedResults } from './exports/exportResults';
export { exportStatistics } from './exports/exportStatistics';
export type { ResultsFormat, WantedResults } from './exports/wantedResults';
export * from './resultTexts';
