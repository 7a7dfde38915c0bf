export { offlineCopyStatusText } from './availability';
export type { OfflineIndex } from './offlineSheetStore';
export { sheetCopies, type CopyDownload } from './sheetCopies';
export * from './storedSheets';
export { findOfflineCopy, keepAsCopy, newestFile } from './sheetFiles';
