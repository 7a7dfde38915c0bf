export { classListRows } from './classListDocument';
