import { removeAccents } from '../../core/searchText';
import type { SchoolRecord } from '../../data/records';

/** Names are the same where they differ only in case, accents, blanks or punctuation: `ecole primaire publique 1`. */
export const normaliseSchoolName = (name: string): string =>
  removeAccents(name.toLowerCase())
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();

export const schoolsMatchingName = (schools: readonly SchoolRecord[], name: string): SchoolRecord[] => {
  const wanted = normaliseSchoolName(name);
  return schools.filter(({ nom }) => normaliseSchoolName(nom ?? '') === wanted);
};
