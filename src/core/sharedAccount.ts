import { sharesName } from './labels';

/** With whom a teacher shares her account, by the names that its phones have told: somebody who stands in for her, or she for her. */
export const otherTeacher = (own: string, names: readonly string[]): string | undefined =>
  names.find((name) => own && name && !sharesName(own, name));
