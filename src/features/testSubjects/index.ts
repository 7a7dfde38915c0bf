export * from './document/points';
export * from './document/printedParts';
export { readTests } from './document/subjectJson';
export { letterAt } from './document/subjectTree';
export type { SubjectElement, SubjectPart, SubjectQuestion, SubjectTest } from './document/subjectTree';
export { tokenizeUnderlines } from './document/underlines';
