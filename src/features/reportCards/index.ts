export { chooseExportFormat, chooseOrder } from './exports/choosers';
export { exportClassDocument, printClassReportCards, sendMadeToDirection, tellNote } from './exports/classDocuments';
export { exportResults } from './exports/exportResults';
export { exportClassStatistics } from './exports/exportClassStatistics';
export type { ExportedResults, ResultsFormat, WantedResults } from './exports/wantedResults';
export * from './resultTexts';
export { incompleteText } from './transcriptData';
