import { plainWords } from '../../core/labels';
import type { SchoolRecord } from '../../data/records';

/** Names are the same where they differ only in case, accents, blanks or punctuation. */
export const schoolsMatchingName = (schools: readonly SchoolRecord[], name: string): SchoolRecord[] => {
  const wanted = plainWords(name);
  return schools.filter(({ nom }) => plainWords(nom ?? '') === wanted);
};
