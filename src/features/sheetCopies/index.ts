export type { KeptList, OfflineIndex, OfflineIndexEntry } from './offlineSheetStore';
export { isOutdated, sheetCopies, type CopyDownload, type GeneratedSheet } from './sheetCopies';
export * from './storedSheets';
