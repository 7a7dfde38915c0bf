export { applyCorrections } from './model/applyCorrections';
export { cellText } from './model/cellText';
export { deepMergeMaps, mergeCorrections, type SheetCorrections } from './model/corrections';
export {
  isAccepted,
  sheetOf,
  type GenerationAnswer,
  type GenerationChoices,
  type ImageSettings,
  type SheetFormat,
  type SheetSource,
} from './model/generation';
export { partOf, splitRoleFromStepLabel } from './model/phases';
export type { ImageSize, LessonSheet, ProcedureRow } from './model/sheet';
export type { DocumentMark } from './documents/printedSheet';
export { correctPhoneSheet, phoneSheet, readPhoneSheet } from './requests/phoneSheets';
export {
  exportGeneratedSheet,
  exportSheet,
  fetchSheet,
  saveSheetCorrections,
  storedSheet,
  type ExportOrder,
} from './requests/sheetRequests';
