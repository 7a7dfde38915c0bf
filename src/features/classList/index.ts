export { classListRows, type ListedPupil } from './classListDocument';
export type { ListedClass } from './listedClass';
