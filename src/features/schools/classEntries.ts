import type { ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { classLevelOf } from '../../core/levels';
import { counted } from '../../core/numbers';
import { preparedSchoolYear } from '../../core/schoolYears';
import type { PupilPlace } from '../../data/client/pupilEdits';
import type { ClassEntry, SchoolTree } from '../../data/records';

export type { ClassEntry };

/** Where its rows lie. */
export const placeOfClass = ({ schoolId, record }: ClassEntry): PupilPlace => ({
  schoolId,
  classId: record.classroom_id,
});

/** `2 classes, 47 élèves`: what tells a school from another one of its name. */
export const schoolContents = ({ classes }: SchoolTree): string =>
  classes.length === 0
    ? 'vide'
    : `${counted(classes.length, 'classe')}, ${counted(
        classes.reduce((sum, { eleves }) => sum + eleves.length, 0),
        'élève',
      )}`;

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

/**
 * The entry of this class. Where it is not listed another one, so that there is always a class to work with: one of this
 * school year if possible, or marks would be entered in last year's.
 */
export const findClassEntryById = (entries: readonly ClassEntry[], classId: string | undefined, thisYear: string) =>
  entries.find(({ record }) => record.classroom_id === classId) ?? thisYearFirst(entries, thisYear)[0];

/** The others follow, those of the newest year before the older ones. */
export const thisYearFirst = (entries: readonly ClassEntry[], thisYear: string): readonly ClassEntry[] => {
  const rank = ({ schoolYear }: ClassEntry) => (schoolYear === thisYear ? 9999 : Number.parseInt(schoolYear) || 0);
  return entries.toSorted((one, other) => rank(other) - rank(one));
};

/** What a chooser of classes offers. Last year's class often bears the name of this year's: the years tell them apart. */
export function classChoices(entries: readonly ClassEntry[], withSchool: boolean): { value: string; label: string }[] {
  const names = entries.map((entry) =>
    [classDisplayName(entry), withSchool && entry.schoolName].filter(Boolean).join(' · '),
  );
  return entries.map(({ record, schoolYear, contents }, index) => {
    const name = names[index]!;
    const isAlone = names.indexOf(name) === names.lastIndexOf(name);
    return { value: record.classroom_id, label: isAlone ? name : `${name} · ${contents ?? schoolYear}` };
  });
}

export const classDisplayName = ({ record }: ClassEntry): string => record.nom ?? '';
export const pupilCountOf = ({ record }: ClassEntry): number => record.eleves.length;

/** Without those of earlier years; until one is added for this year, last year's are the ones in use. */
export function classesInUse(entries: readonly ClassEntry[], today: Day): readonly ClassEntry[] {
  const newest =
    entries
      .map(({ schoolYear }) => schoolYear)
      .toSorted()
      .at(-1) ?? '';
  const [recent] = [preparedSchoolYear(today), newest].toSorted() as [string, string];
  return entries.filter(({ schoolYear }) => schoolYear >= recent);
}

/** `2 classes  •  61 élèves` */
export const hubCountsLine = (entries: readonly ClassEntry[]): string => {
  const pupils = entries.reduce((sum, entry) => sum + pupilCountOf(entry), 0);
  return `${counted(entries.length, 'classe')}  •  ${counted(pupils, 'élève')}`;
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
