export { applyCorrections } from './model/applyCorrections';
export { mergeCorrections, type SheetCorrections } from './model/corrections';
export {
  isAccepted,
  sheetOf,
  type GenerationAnswer,
  type GenerationChoices,
  type SheetSource,
} from './model/generation';
export type { LessonSheet } from './model/sheet';
export type { DocumentMark } from './documents/printedSheet';
export { phoneSheet, readPhoneSheet } from './requests/phoneSheets';
export { printedMark } from './requests/printedMark';
export { storedSheet } from './requests/storedSheet';
export { sheetFileName } from './screen/fileName';
