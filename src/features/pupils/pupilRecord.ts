import { ageInSchoolYear, parseBirthDate } from '../../core/birthDates';
import type { Day } from '../../core/clock';
import type { PupilFields } from '../../data/records';

/** `KOFFI AYA MARIE`, as lists and documents name a pupil. */
export const pupilDisplayName = ({ nom, prenoms }: PupilFields): string =>
  `${nom ?? ''} ${prenoms ?? ''}`.trim().toUpperCase();

/** A field as text: older records hold numbers as texts, and texts with blanks around them. */
export const fieldText = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';

/** `Koné Awa`, as it was typed: where a sentence speaks of one pupil. */
export const pupilFullName = ({ nom, prenoms }: PupilFields): string =>
  [nom, prenoms].map(fieldText).filter(Boolean).join(' ');

/** The stored code where it is one of those known, whatever its case. */
const codeOf = <Code extends string>(value: unknown, ...codes: readonly Code[]): Code | undefined =>
  codes.find((code) => code === fieldText(value).toUpperCase());

export const sexOf = ({ sexe }: PupilFields) => codeOf(sexe, 'F', 'M');
/** `IV`: Ivorian, `ET`: foreign. */
export const nationalityOf = ({ nationalite }: PupilFields) => codeOf(nationalite, 'IV', 'ET');
/** `OUI`: the pupil has no birth certificate. */
export const withoutCertificateOf = ({ sans_extrait }: PupilFields) => codeOf(sans_extrait, 'OUI', 'NON');

export const sexWords = { F: 'Féminin', M: 'Masculin' } as const;

/** `7 ans` */
export function ageLabel(born: string | null | undefined, schoolYear: string, today: Day): string | undefined {
  const age = ageInSchoolYear(parseBirthDate(born ?? '', today), schoolYear);
  return age === undefined ? undefined : `${age} ${age > 1 ? 'ans' : 'an'}`;
}

/** Where a document's entries about each pupil are kept while the teacher fills them in. */
export const classDocumentDraftKey = (kind: 'kits' | 'manuels', classId: string, schoolYear: string): string =>
  `saisie_document_classe_${kind}_${classId}_${schoolYear}`;
