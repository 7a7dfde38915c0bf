export { chooseExportFormat, chooseOrder } from './exports/choosers';
export { exportClassDocument, printClassReportCards, sendMadeToDirection, tellNote } from './exports/classDocuments';
export { exportResults, type ExportedResults } from './exports/exportResults';
export { exportClassStatistics } from './exports/exportClassStatistics';
export type { ResultsFormat, WantedResults } from './exports/wantedResults';
export * from './resultTexts';
