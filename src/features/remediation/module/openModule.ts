import type { App } from '../../../app';
import { AppError } from '../../../core/errors';
import { classLevelOf, isPrimaryLevel } from '../../../core/levels';
import { Notifier } from '../../../core/notifier';
import { remediationRecords } from '../../../data/moduleRecords/moduleRecords';
import { sortPupilsByName } from '../../../data/pupilOrder';
import { pupilFullName } from '../../pupils';
import { classHub, type ClassEntry } from '../../schools';
import { remediationGuide } from '../guides/loadPnapasGuide';
import type { ModuleContext } from './moduleContext';
import { remediationPathOfLevel } from './paths';

/** `app.service(moduleChanges)`: one for all classes, so that a synchronisation reaches every open screen. */
export const moduleChanges = (app: App): Notifier<number> => {
  const changes = new Notifier(0);
  app.service(remediationRecords).exchanges.subscribe(() => changes.value++);
  return changes;
};

/** For a class of the teacher, by its identifier. */
export async function openClassModule(app: App, classId: string): Promise<ModuleContext> {
  const { entries } = await app.service(classHub).classes();
  const entry = entries.find(({ record }) => record.classroom_id === classId);
  if (!entry) throw new AppError("Cette classe n'est plus sur ce téléphone.");
  return openModule(app, entry);
}

async function openModule(app: App, { schoolId, schoolName, schoolYear, record }: ClassEntry) {
  const level = classLevelOf(record);
  const path = remediationPathOfLevel(level);
  if (!path || !isPrimaryLevel(level)) throw new AppError(unsupportedLevel);
  const [guide, store] = await Promise.all([app.service(remediationGuide)(), app.service(remediationRecords).open()]);
  const context: ModuleContext = {
    ...{ guide, store, records: store, changes: app.service(moduleChanges), level, path, schoolName, schoolYear },
    place: { school_id: schoolId, classroom_id: record.classroom_id },
    className: record.nom || level,
    pupils: sortPupilsByName(record.eleves).map((pupil) => ({
      ...{ id: pupil.student_id, name: pupilFullName(pupil), record: pupil },
    })),
  };
  return context;
}

const unsupportedLevel = 'Niveau de classe non pris en charge par le module PNAPAS.';
