import type { App } from '../../app';
import { nameWithLevel } from '../../core/levels';
import { schoolYearLabel } from '../../core/schoolYears';
import { fetchSchool, fetchSchools } from '../../data/client/schoolData';
import { listClassEntries, thisYearFirst, type ClassEntry } from '../schools';

export interface AttachableClass {
  readonly schoolId: string;
  readonly classId: string;
  readonly label: string;
}

/** The teacher's classes that the backend knows: no direction could read the others. */
export async function loadAttachableClasses({ api, platform: { clock } }: App): Promise<AttachableClass[]> {
  const schools = await fetchSchools(api);
  const trees = await Promise.all(schools.map(({ school_id }) => fetchSchool(api, school_id)));
  const present = trees.map((tree) => ({ ...tree, classes: tree.classes.filter(({ active }) => active !== false) }));
  const entries = thisYearFirst(listClassEntries(present), schoolYearLabel(clock.today()));
  const nameOf = ({ record, schoolName }: ClassEntry) => `${nameWithLevel(record.nom, record.niveau)} (${schoolName})`;
  return entries.map((entry) => {
    const isAlone = entries.filter((other) => nameOf(other) === nameOf(entry)).length === 1;
    const label = nameOf(entry);
    return {
      schoolId: entry.schoolId,
      classId: entry.record.classroom_id,
      label: isAlone ? label : `${label} · ${entry.schoolYear}`,
    };
  });
}
