export { sendDocumentToDirection } from './direction';
export {
  handOverMade,
  keepLateDocument,
  shareMadeDocument,
  showFileCreatedSheet,
  type FileCreatedOptions,
} from './FileCreatedSheet';
export { openDocument, printDocument, saveDocument, shareDocument } from './handOver';
export { makeOfferedDocument, makeSignedDocument } from './makeSignedDocument';
export { PupilSheetButton } from './PupilSheetButton';
export { askDocumentSignatures } from './SignatoriesSheet';
export type { SignatureKind } from './signatureChoice';
