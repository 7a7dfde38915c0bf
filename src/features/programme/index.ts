export { disciplineIcon } from './disciplineIcon';
export { KindergartenProgramme } from './KindergartenProgramme';
export * from './lessons';
export * from './programme';
export { programmeSheets } from './programmeSheets';
export { receivedDocuments } from './receivedDocuments';
export { referenceDocuments, type ReferenceDocument, type ReferenceKey } from './referenceDocuments';
export { useProgramme } from './useProgramme';
export * from './weeks';
