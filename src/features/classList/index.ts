export type { ListedClass } from './listedClass';
