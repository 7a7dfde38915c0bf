import { useState } from 'react';
import { useApp } from '../../app';
import { activeClassLabel, type ActiveClass, type ForClass } from '../../core/activeClass';
import type { Day } from '../../core/clock';
import { isYearOver } from '../../core/schoolYears';
import { useNotifier } from '../../ui/navigator';
import { activeClass } from './activeClass';
import { classDisplayName, type ClassEntry } from './classEntries';
import { classHub } from './classHub';

/**
 * The class that a screen works for: the one that it was given, else the active one. The screen stays with it, whichever
 * becomes the active one above it or behind it.
 */
export function useSchoolClass({ schoolClass }: ForClass): ActiveClass | undefined {
  const active = useNotifier(useApp().service(activeClass).activeClassNotifier);
  const [first, setFirst] = useState(schoolClass ?? active);
  if (!first && active) setFirst(active);
  return first && active?.classId === first.classId ? active : first; // it may bear another name by now
}

/** How a screen names its class, if any. */
export function useClassLabel(schoolClass: ActiveClass | undefined): string {
  const app = useApp();
  const { classes } = useNotifier(app.service(classHub).state);
  return schoolClass ? classLabel(schoolClass, classes?.entries ?? [], app.platform.clock.today()) : '';
}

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

/** The school of a class, where another one has a class of that name and year. */
export function useSchoolToTell(schoolClass: ActiveClass): string | undefined {
  const { classes } = useNotifier(useApp().service(classHub).state);
  return schoolToTell(schoolClass, namesakesOf(schoolClass, classes?.entries ?? []));
}

const schoolToTell = ({ schoolName, schoolYear }: ActiveClass, namesakes: readonly ClassEntry[]) =>
  namesakes.some((other) => other.schoolYear === schoolYear && other.schoolName !== schoolName)
    ? schoolName
    : undefined;

const namesakesOf = ({ classId, name }: ActiveClass, entries: readonly ClassEntry[]) =>
  entries.filter((entry) => entry.record.classroom_id !== classId && classDisplayName(entry) === name);
