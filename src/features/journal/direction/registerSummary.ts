import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { Day } from '../../../core/clock';
import type { WeeklyRegister } from '../../../core/directorAnswers';
import { readRegister } from '../../calendar';
import { directionOfClass, directorStatus, type ClassDirection } from '../../direction';
import { classDaysOfWeek, weekSummary, type AttendanceRegister } from '../../register';

type RegisterClass = Pick<ActiveClass, 'classId' | 'schoolYear'>;

/**
 * Nothing where this phone has no register of the class that can be read, the week is not counted, or was not called here:
 * another phone may have done so.
 */
export async function weeklyRegister(
  app: App,
  schoolClass: RegisterClass,
  { sharesNames }: Pick<ClassDirection, 'sharesNames'>,
  monday: Day,
): Promise<WeeklyRegister | undefined> {
  try {
    const register = await readRegister(app, schoolClass);
    const summary = register?.pupils.size ? weeklyRegisterSummary(register, monday) : undefined;
    return summary?.jours_renseignes
      ? { ...summary, a_surveiller: sharesNames ? summary.a_surveiller : [] }
      : undefined;
  } catch (failure) {
    console.warn(failure);
    return undefined;
  }
}

/** The same to be sent: the agreement to share names may have been taken back since the journal was opened. */
export async function registerToSend(
  app: App,
  schoolClass: RegisterClass,
  monday: Day,
): Promise<WeeklyRegister | undefined> {
  const state = await app.service(directorStatus).fetchState();
  const sharesNames = directionOfClass(state?.data, schoolClass.classId)?.sharesNames === true;
  return weeklyRegister(app, schoolClass, { sharesNames }, monday);
}

export function weeklyRegisterSummary(register: AttendanceRegister, monday: Day): WeeklyRegister | undefined {
  const summary = weekSummary(register, monday);
  if (summary.exclu) return undefined;
  const { jours_ouvrables, taux, a_surveiller } = summary;
  return {
    jours_ouvres: classDaysOfWeek(monday).filter((day) => !register.closedDays.has(day)).length,
    jours_renseignes: jours_ouvrables,
    ...{ taux_classe: taux.classe, taux_garcons: taux.garcons, taux_filles: taux.filles },
    seuil: register.threshold,
    a_surveiller: a_surveiller.map(({ nom_prenoms, assiduite }) => ({ nom: nom_prenoms, assiduite: assiduite! })),
  };
}
