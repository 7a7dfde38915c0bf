/*
 * Builds the text that names a class among others, adding its school or its year to its own label
 * where a class of the same name could be mistaken for it.
 */
import { activeClassLabel, type ActiveClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { isYearOver } from '../../core/schoolYears';
import { classDisplayName, type ClassEntry } from './classEntries';

/** A class among the others: with its year or school where the name alone might be taken for another one. */
export function classLabel(schoolClass: ActiveClass, entries: readonly ClassEntry[], today: Day): string {
  const namesakes = namesakesOf(schoolClass, entries);
  const { schoolYear } = schoolClass;
  return [
    activeClassLabel(schoolClass),
    schoolToTell(schoolClass, namesakes),
    (isYearOver(schoolYear, today) || namesakes.some((other) => other.schoolYear !== schoolYear)) && schoolYear,
  ]
    .filter(Boolean)
    .join(' · ');
}

/**
 * Only namesakes of the same year count here: where the years differ, the year in the label tells
 * them apart.
 */
export const schoolToTell = ({ schoolName, schoolYear }: ActiveClass, namesakes: readonly ClassEntry[]) =>
  namesakes.some((other) => other.schoolYear === schoolYear && other.schoolName !== schoolName)
    ? schoolName
    : undefined;

/**
 * The class itself is left out by id, or it would be its own namesake.
 */
export const namesakesOf = ({ classId, name }: ActiveClass, entries: readonly ClassEntry[]) =>
  entries.filter((entry) => entry.record.classroom_id !== classId && classDisplayName(entry) === name);
