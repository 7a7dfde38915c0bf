export { applyCorrections } from './model/applyCorrections';
export { mergeCorrections, type SheetCorrections } from './model/corrections';
export { disputedCells, disputedCode } from './model/disputes';
export {
  isAccepted,
  sheetOf,
  type GenerationAnswer,
  type GenerationChoices,
  type SheetSource,
} from './model/generation';
export type { LessonSheet } from './model/sheet';
export { phoneSheet, readPhoneSheet } from './requests/phoneSheets';
export { documentMark } from './requests/documentMark';
export { correctionsWaitText, keptCorrections, saveKeptCorrections } from './requests/keptCorrections';
export { storedSheet } from './requests/storedSheet';
export { sendAndNameSheets, sheetName, waitingSheets } from './requests/waitingSheets';
export { sheetFileName } from './screen/fileName';
