import type { App } from '../../app';
import { fetchSchool, fetchSchools } from '../../data/client/schoolData';

export interface AttachableClass {
  readonly schoolId: string;
  readonly classId: string;
  readonly label: string;
}

/** The teacher's classes that the backend knows: no direction could read the others. */
export async function loadAttachableClasses({ api }: App): Promise<AttachableClass[]> {
  const schools = await fetchSchools(api);
  const trees = await Promise.all(schools.map(({ school_id }) => fetchSchool(api, school_id)));
  return trees.flatMap(({ school_id, nom: school, classes }) =>
    (classes ?? [])
      .filter(({ active }) => active !== false)
      .map(({ classroom_id, niveau, nom }) => ({
        schoolId: school_id,
        classId: classroom_id,
        label: `${niveau} — ${nom} (${school})`,
      })),
  );
}
