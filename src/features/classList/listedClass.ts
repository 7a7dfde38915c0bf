import type { PupilRecord } from '../../data/records';
import { isFeminineCivility } from '../../core/civility';
import { counted } from '../../core/numbers';
import { joinedFileName } from '../../documents/fileNames';
import { signatoryTitle, type Signatory, type SigningPeople } from '../../documents/signatories';
import type { ClassListDocument, ClassListHeader, SignatureSpace } from './classListDocument';
import { printColumns } from './printColumns';

/** The class whose list is printed, as the class detail knows it. */
export interface ListedClass {
  readonly classId: string;
  readonly className: string;
  readonly schoolYear: string;
  readonly schoolName: string;
  readonly pupils: readonly PupilRecord[];
}
/** What the teacher's profile gives to the head of the list. */
export interface ListingTeacher extends SigningPeople {
  readonly drena: string;
  readonly iepp: string;
  readonly school: string;
  readonly schoolYear: string;
}

export const listHeader = (
  { className, schoolYear, schoolName }: ListedClass,
  teacher: ListingTeacher,
  signatories?: readonly Signatory[],
): ClassListHeader => ({
  drena: teacher.drena,
  iepp: teacher.iepp,
  school: schoolName.trim() ? schoolName : teacher.school,
  className,
  schoolYear: schoolYear.trim() ? schoolYear : teacher.schoolYear,
  signatories: signatoryLines(teacher, signatories),
});

/** With the group in which « Groupes d'EPS » has a pupil; what the pupil's own record says is older, or from an imported list. */
export const withGroups = (pupils: readonly PupilRecord[], groups: ReadonlyMap<string, string>): PupilRecord[] =>
  pupils.map((pupil) => ({ ...pupil, groupe_eps: groups.get(pupil.student_id) ?? pupil.groupe_eps ?? null }));

/** Without a choice, the teacher and the director. */
export function signatoryLines(teacher: ListingTeacher, chosen?: readonly Signatory[]): readonly SignatureSpace[] {
  const keeper = isFeminineCivility(teacher.civility) ? 'La tenante du cours' : 'Le tenant du cours';
  if (!chosen)
    return [
      { title: keeper, name: teacher.fullName },
      { title: capitalised(signatoryTitle('directeur', teacher, 'Le Directeur')), name: teacher.directorName },
    ];
  return chosen.map(({ role, title, name }) => ({
    title: role === 'maitre' ? keeper : capitalised(signatoryTitle(role, teacher, title)),
    name,
  }));
}

/** `Le Directeur`, `L'Inspecteur` */
const capitalised = (title: string): string =>
  title.replace(/^(L'|\S+ )(.)/, (_, article: string, initial: string) => article + initial.toUpperCase());

export const listFileName = ({ className, schoolYear }: ClassListHeader, extension: 'pdf' | 'docx'): string =>
  joinedFileName(['Liste_eleves', className, schoolYear], extension);

/** The profile's gaps that the list prints as dots. */
export function emptyProfileFields(teacher: ListingTeacher): string[] {
  const fields = [
    [teacher.drena, 'DRENAET'],
    [teacher.iepp, 'IEPP'],
    [teacher.fullName, "nom de l'enseignant"],
    [teacher.directorName, 'nom du directeur'],
  ] as const;
  return fields.filter(([value]) => !value.trim()).map(([, name]) => name);
}

/** `2 élèves sans matricule : case vide`, one line for each column. */
export const missingValues = ({ columns, rows }: ClassListDocument): string[] =>
  columns.flatMap((column) => {
    const count = rows.filter(({ texts }) => !texts[column]).length;
    return count ? [`${counted(count, 'élève')} ${printColumns[column].missing} : case vide`] : [];
  });
