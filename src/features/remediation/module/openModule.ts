import type { App } from '../../../app';
import { AppError } from '../../../core/errors';
import { classLevelOf, isPrimaryLevel } from '../../../core/levels';
import { Notifier } from '../../../core/notifier';
import { remediationRecords } from '../../../data/moduleRecords/moduleRecords';
import { sortPupilsByName } from '../../../data/pupilOrder';
import { pupilFullName } from '../../pupils';
import { schoolCalendar } from '../../calendar';
import { classHub } from '../../schools';
import { remediationGuide } from '../guides/loadPnapasGuide';
import type { ModuleClass, ModuleContext } from './moduleContext';
import { remediationPathOfLevel } from './paths';

/**
 * `app.service(moduleChanges)`: one for all classes, so that a synchronisation reaches every open screen. So does a new
 * school calendar, which moves sessions.
 */
export const moduleChanges = (app: App): Notifier<number> => {
  const changes = new Notifier(0);
  app.service(remediationRecords).exchanges.subscribe(() => changes.value++);
  app.service(schoolCalendar).calendarChanges.subscribe(() => changes.value++);
  return changes;
};

/** For a class of the teacher, by its identifier. */
export async function openClassModule(app: App, classId: string): Promise<ModuleContext> {
  const [guide, context] = await Promise.all([app.service(remediationGuide)(), findClassModule(app, classId)]);
  return { ...context, guide };
}

/** What its home screen shows, which doesn't wait for the guide. */
export async function findClassModule(app: App, classId: string): Promise<ModuleClass> {
  const { entries } = await app.service(classHub).classes();
  const entry = entries.find(({ record }) => record.classroom_id === classId);
  if (!entry) throw new AppError("Cette classe n'est plus sur ce téléphone.");
  const { schoolId, schoolName, schoolYear, record } = entry;
  const level = classLevelOf(record);
  const path = remediationPathOfLevel(level);
  if (!path || !isPrimaryLevel(level)) throw new AppError(unsupportedLevel);
  const store = await app.service(remediationRecords).open();
  return {
    ...{ store, records: store, changes: app.service(moduleChanges), level, path, schoolName, schoolYear },
    place: { school_id: schoolId, classroom_id: record.classroom_id },
    className: record.nom || level,
    pupils: sortPupilsByName(record.eleves).map((pupil) => ({
      ...{ id: pupil.student_id, name: pupilFullName(pupil), record: pupil },
    })),
  };
}

/** The list of a class without pupils was left: every open screen of the module has whom it holds now. */
export async function readPupils(app: App, { place, pupils, changes }: ModuleClass): Promise<void> {
  await app.service(classHub).reread();
  const now = await findClassModule(app, place.classroom_id);
  pupils.splice(0, pupils.length, ...now.pupils);
  changes.value++;
}

const unsupportedLevel = 'Niveau de classe non pris en charge par le module PNAPAS.';
