export { applyCorrections } from './model/applyCorrections';
export { mergeCorrections, type SheetCorrections } from './model/corrections';
export {
  isAccepted,
  sheetOf,
  type GenerationAnswer,
  type GenerationChoices,
  type SheetFormat,
  type SheetSource,
} from './model/generation';
export type { LessonSheet } from './model/sheet';
export type { DocumentMark } from './documents/printedSheet';
export { phoneSheet, readPhoneSheet } from './requests/phoneSheets';
export { printedMark } from './requests/printedMark';
export { exportSheet, fetchSheet, saveSheetCorrections, storedSheet } from './requests/sheetRequests';
