import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import type { Day } from '../../../core/clock';
import type { WeeklyRegister } from '../../../core/directorAnswers';
import { readRegister } from '../../calendar';
import { directionOfClass, directorStatus } from '../../direction';
import { classDaysOfWeek, weekSummary, type AttendanceRegister } from '../../register';

/**
 * Nothing where this phone has no register of the class that can be read, the week is not counted, or was not called here:
 * another phone may have done so.
 */
export async function weeklyRegister(
  app: App,
  schoolClass: Pick<ActiveClass, 'classId' | 'schoolYear'>,
  monday: Day,
): Promise<WeeklyRegister | undefined> {
  try {
    const register = await readRegister(app, schoolClass);
    const summary = register?.pupils.size ? weeklyRegisterSummary(register, monday) : undefined;
    return summary?.jours_renseignes ? summary : undefined;
  } catch (failure) {
    console.warn(failure);
    return undefined;
  }
}

/** As it is sent: the agreement to share names may have been taken back since the journal was opened. */
export async function withSharedNames(
  app: App,
  { classId }: Pick<ActiveClass, 'classId'>,
  register: WeeklyRegister,
): Promise<WeeklyRegister> {
  const state = await app.service(directorStatus).fetchState();
  return directionOfClass(state?.data, classId)?.sharesNames ? register : { ...register, a_surveiller: [] };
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
