export { offlineCopyStatusText } from './availability';
export { listedSheet, phoneSheetEntry, remediationTitle, type ListedSheet } from './listedSheet';
export { listSheets } from './listSheets';
export type { OfflineIndex } from './offlineSheetStore';
export { sheetCopies, type CopyDownload } from './sheetCopies';
export { sheetList } from './sheetList';
export { dayOfSheet, sessionOfSheet, sheetsOfLesson } from './sheetsOfLesson';
export * from './storedSheets';
export { findOfflineCopy, keepAsCopy, newestFile } from './sheetFiles';
