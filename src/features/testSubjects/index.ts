export * from './document/points';
export { readTests } from './document/subjectJson';
export type { SubjectElement, SubjectPart, SubjectQuestion, SubjectTest } from './document/subjectTree';
export { tokenizeUnderlines } from './document/underlines';
