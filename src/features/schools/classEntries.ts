import type { ActiveClass } from '../../core/activeClass';
import { classLevelOf } from '../../core/levels';
import type { ClassTree, SchoolTree } from '../../data/records';

/** One class as lists of the teacher's classes show it. */
export interface ClassEntry {
  readonly schoolId: string;
  /** Empty where the school has none. */
  readonly schoolName: string;
  /** The class's own; the school's where it has none. */
  readonly schoolYear: string;
  /** With its pupils. */
  readonly record: ClassTree;
}

/** Every class of the given schools, school by school. */
export const listClassEntries = (schools: readonly SchoolTree[]): ClassEntry[] =>
  schools.flatMap((school) =>
    school.classes.map((record) => ({
      schoolId: school.school_id,
      schoolName: school.nom ?? '',
      schoolYear: record.annee_scolaire || school.annee_scolaire || '',
      record,
    })),
  );

/** The entry of this class; the first one where it is not listed, so that there is always a class to work with. */
export const findClassEntryById = (entries: readonly ClassEntry[], classId: string | undefined) =>
  entries.find(({ record }) => record.classroom_id === classId) ?? entries[0];

export const classDisplayName = ({ record }: ClassEntry): string => record.nom ?? '';
export const pupilCountOf = ({ record }: ClassEntry): number => record.eleves.length;

/** `0 élève`, `2 élèves` */
export const pupilCountText = (count: number): string => `${count} élève${count < 2 ? '' : 's'}`;

/** `2 classes  •  61 élèves` */
export const hubCountsLine = (entries: readonly ClassEntry[]): string => {
  const pupils = entries.reduce((sum, entry) => sum + pupilCountOf(entry), 0);
  return `${entries.length} classe${entries.length < 2 ? '' : 's'}  •  ${pupilCountText(pupils)}`;
};

export const activeClassOf = (entry: ClassEntry): ActiveClass => {
  const level = classLevelOf(entry.record);
  return {
    schoolId: entry.schoolId,
    classId: entry.record.classroom_id,
    name: classDisplayName(entry),
    ...(level && { level }),
    schoolName: entry.schoolName,
    schoolYear: entry.schoolYear,
  };
};
