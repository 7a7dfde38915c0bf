import type { App } from '../../app';
import { RuleError } from '../../core/errors';
import { nameWithLevel } from '../../core/levels';
import { preparedSchoolYear } from '../../core/schoolYears';
import { fetchSchool, fetchSchools } from '../../data/client/schoolData';
import { hasPendingCreation } from '../../data/mainStore/queue';
import { classHub, listClassEntries, thisYearFirst, type ClassEntry } from '../schools';

export interface AttachableClass {
  readonly schoolId: string;
  readonly classId: string;
  readonly label: string;
}

/** The teacher's classes that the backend knows: no direction could read the others. Where it has none, those of the phone. */
export async function loadAttachableClasses(app: App): Promise<AttachableClass[]> {
  await app.sync.hasNoUnsyncedChanges(); // one that only waits to be sent would be made a second time
  const schools = await fetchSchools(app.api);
  const trees = await Promise.all(schools.map(({ school_id }) => fetchSchool(app.api, school_id)));
  const present = trees.map((tree) => ({ ...tree, classes: tree.classes.filter(({ active }) => active !== false) }));
  const known = labelled(app, listClassEntries(present));
  return known.length > 0 ? known : knownClasses(app);
}

/** A class that was made a moment ago is sent first; one that can't be sent now is not asked for. */
export async function sendNewClass({ api, sync }: App, place: AttachableClass): Promise<void> {
  const store = await api.getMainStore();
  const isNew = async () => store !== undefined && (await hasPendingCreation(store, place));
  if (!(await isNew())) return;
  api.around.probe.forgetBackendProbe(); // the network may have come back since
  await sync.hasNoUnsyncedChanges();
  if (await isNew()) throw new RuleError(notSentText);
}
const notSentText =
  "Cette classe n'est pas encore sur le serveur. Connectez-vous et laissez la synchronisation se terminer, puis réessayez.";

/** Those of the phone, to choose from until the backend has answered. */
export const knownClasses = async (app: App): Promise<AttachableClass[]> =>
  labelled(app, (await app.service(classHub).classes()).entries);

function labelled({ platform: { clock } }: App, classes: readonly ClassEntry[]): AttachableClass[] {
  const entries = thisYearFirst(classes, preparedSchoolYear(clock.today()));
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
