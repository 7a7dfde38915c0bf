import { plainWords } from '../core/labels';

/** The name of a class as it is compared: « CM1 A », « CM1-A » and « cm1a » are one. */
export const classNameOf = (name: string): string => plainWords(name).replaceAll(' ', '');
