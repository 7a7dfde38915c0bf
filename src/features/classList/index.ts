export { classListRows, type ListedPupil } from './classListDocument';
