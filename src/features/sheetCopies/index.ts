export { availabilityText } from './availability';
export type { KeptList, OfflineIndex, OfflineIndexEntry } from './offlineSheetStore';
export { sheetCopies, type CopyDownload, type GeneratedSheet } from './sheetCopies';
export * from './storedSheets';
export { copyOnPhone, keepAsCopy, newestFile } from './sheetFiles';
