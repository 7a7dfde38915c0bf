import type { SchoolRecord } from '../../data/records';

const accented: readonly (readonly [RegExp, string])[] = [
  [/[àâä]/g, 'a'],
  [/[éèêë]/g, 'e'],
  [/[îï]/g, 'i'],
  [/[ôö]/g, 'o'],
  [/[ùûü]/g, 'u'],
  [/ç/g, 'c'],
];

/** Names are the same where they differ only in case, accents, blanks or punctuation: `ecole primaire publique 1`. */
export const normaliseSchoolName = (name: string): string =>
  accented
    .reduce((text, [letters, plain]) => text.replace(letters, plain), name.toLowerCase())
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();

export const schoolsMatchingName = (schools: readonly SchoolRecord[], name: string): SchoolRecord[] => {
  const wanted = normaliseSchoolName(name);
  return schools.filter(({ nom }) => normaliseSchoolName(nom ?? '') === wanted);
};
