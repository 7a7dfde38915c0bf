export { classListRows } from './classListDocument';
export { printColumns } from './printColumns';
