export * from './programme';
export { receivedDocuments } from './receivedDocuments';
export { referenceDocuments, type ReferenceDocument, type ReferenceKey } from './referenceDocuments';
