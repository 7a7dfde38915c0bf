import type { ActiveClass } from '../../core/activeClass';
import { dayOf, type Day } from '../../core/clock';
import { writtenDay } from '../../core/days';
import { plainWords } from '../../core/labels';
import { schoolYearOf, schoolYearOfDay } from '../../core/schoolYears';
import { textOf } from '../../data/json';
import { isSameSubject, subjectNamed, type Subject } from '../../data/timetableLessons';
import type { ListedSheet } from './listedSheet';

/** On which it is taught; nothing where that is not told. */
export const dayOfSheet = ({ entry }: ListedSheet): Day | undefined => writtenDay(textOf(entry['date']) ?? '');

/** `2`, of « Séance 2/4 » */
export const sessionOfSheet = ({ entry }: ListedSheet): string | undefined =>
  /\d+/.exec(textOf(entry['seance']) ?? '')?.[0];

interface Wanted {
  /** A text that is read one day is dictated another, under the same title. */
  readonly subject: Subject;
  readonly lesson: string;
  /** `exercices`, `approfondissement`; nothing for those of its sessions. */
  readonly type?: string | undefined;
}

/** The sheets that were made in the school year of a class for a lesson of the programme, the newest first. */
export function sheetsOfLesson(
  sheets: readonly ListedSheet[],
  { level, schoolYear }: Pick<ActiveClass, 'level' | 'schoolYear'>,
  { subject, lesson, type }: Wanted,
): readonly ListedSheet[] {
  const key = plainWords(lesson);
  return sheets
    .filter((sheet) => {
      if (sheet.lessonKey !== key || sheet.level !== level || !sheet.id) return false;
      if ((textOf(sheet.entry['type_fiche']) || undefined) !== type) return false;
      const day = dayOfSheet(sheet) ?? (sheet.generated && dayOf(sheet.generated));
      const isOfYear = day !== undefined && schoolYearOfDay(day) === schoolYearOf(schoolYear);
      const { subSubject } = subjectNamed(textOf(sheet.entry['sous_matiere']) ?? '') ?? {};
      return isOfYear && isSameSubject({ discipline: sheet.discipline, ...(subSubject && { subSubject }) }, subject);
    })
    .toSorted((one, other) => Number(other.generated) - Number(one.generated));
}
