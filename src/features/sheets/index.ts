export { applyCorrections } from './model/applyCorrections';
export { mergeCorrections, type SheetCorrections } from './model/corrections';
export {
  isAccepted,
  sheetOf,
  type GenerationAnswer,
  type GenerationChoices,
  type ImageSettings,
  type SheetFormat,
  type SheetSource,
} from './model/generation';
export type { ImageSize, LessonSheet, ProcedureRow } from './model/sheet';
export type { DocumentMark } from './documents/printedSheet';
export { phoneSheet, readPhoneSheet } from './requests/phoneSheets';
export { exportSheet, fetchSheet, saveSheetCorrections, storedSheet, type ExportOrder } from './requests/sheetRequests';
