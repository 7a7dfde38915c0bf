import { ageInSchoolYear, parseBirthDate } from '../../core/birthDates';
import type { Day } from '../../core/clock';
import { formatShortDate } from '../../core/days';
import { normaliseSearchText } from '../../core/searchText';
import type { PupilFields, PupilRecord } from '../../data/records';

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

type KnownPupil = PupilFields & { readonly student_id: string };
/** What tells pupils of one name apart, by their identifier: `Née le 05/03/17`. */
export function namesakeTexts(pupils: readonly KnownPupil[], today: Day): ReadonlyMap<string, string> {
  const names = pupils.map((pupil) => normaliseSearchText(pupilFullName(pupil)));
  const [once, twice] = [new Set<string>(), new Set<string>()];
  for (const name of names) (once.has(name) ? twice : once).add(name);
  return new Map(
    pupils.flatMap((pupil, index): [string, string][] => {
      if (!twice.has(names[index]!)) return [];
      const day = parseBirthDate(fieldText(pupil.date_naissance), today);
      const born = { F: 'Née', M: 'Né', none: 'Né(e)' }[sexOf(pupil) ?? 'none'];
      const text = day ? `${born} le ${formatShortDate(day)}` : fieldText(pupil.matricule);
      return text ? [[pupil.student_id, text]] : [];
    }),
  );
}

/** The same behind a name: ` (née le 05/03/17)`; nothing where no other bears it. */
export const besideName = (apart: string | undefined): string => (apart ? ` (${apart.replace(/^N/, 'n')})` : '');

/** Where a sentence speaks of one pupil of a class: `Koné Awa`, or `Koné Awa (née le 05/03/17)` beside another Koné Awa. */
export function nameInClass(pupil: PupilRecord, classPupils: readonly PupilRecord[], today: Day): string {
  return pupilFullName(pupil) + besideName(namesakeTexts(classPupils, today).get(pupil.student_id));
}

/** In a table that has names alone: the first names of two of one name say which is which. */
export function namedApart<Row extends { readonly student_id: string; readonly prenoms?: string | null | undefined }>(
  rows: readonly Row[],
  classPupils: readonly KnownPupil[],
  today: Day,
): readonly Row[] {
  const texts = namesakeTexts(classPupils, today);
  return rows.map((row) => {
    const apart = texts.get(row.student_id);
    return apart ? { ...row, prenoms: (fieldText(row.prenoms) + besideName(apart)).trim() } : row;
  });
}

/** The first letters of both names, or of the first two words of the one; `?` without a name. */
export function pupilInitials(pupil: PupilRecord): string {
  const names = [pupil.nom, pupil.prenoms].map(fieldText);
  const words = names.every(Boolean) ? names : pupilFullName(pupil).split(/\s+/).filter(Boolean).slice(0, 2);
  return words.map((word) => Array.from(word)[0]!.toUpperCase()).join('') || '?';
}

export const sexWords = { F: 'Féminin', M: 'Masculin' } as const;

/** `7 ans` */
export function ageLabel(born: string | null | undefined, schoolYear: string, today: Day): string | undefined {
  const age = ageInSchoolYear(parseBirthDate(born ?? '', today), schoolYear);
  return age === undefined ? undefined : `${age} ${age > 1 ? 'ans' : 'an'}`;
}
