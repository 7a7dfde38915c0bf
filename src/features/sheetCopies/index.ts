export { offlineCopyStatusText } from './availability';
export { listSheets } from './listSheets';
export type { OfflineIndex } from './offlineSheetStore';
export { sheetCopies, type CopyDownload } from './sheetCopies';
export * from './storedSheets';
export { findOfflineCopy, keepAsCopy, newestFile } from './sheetFiles';
