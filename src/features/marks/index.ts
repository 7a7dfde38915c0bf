export { eraseAndTell, saveAndTell } from './entry/changeMark';
export { openMarkSheet } from './entry/openMarkSheet';
export { evaluationToMark, keepTypedEvaluation } from './evaluationToMark';
export { classDataForDocument, needsSynchronising, refreshedFromServer } from './results/documentData';
export { classAverages } from './results/averages';
export { loadResults, resultsOnPhone } from './results/loadResults';
export type { ClassYear } from './results/requests';
export type * from '../../core/classResults';
export { classCalculator } from './results/calculator';
