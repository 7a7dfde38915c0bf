import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import type { WeeklyRegister } from '../../../core/directorAnswers';
import { schoolYearOfDay } from '../../../core/schoolYears';
import { readRegister } from '../../calendar';
import { classDaysOfWeek, weekSummary, type AttendanceRegister } from '../../register';
import { listDirectionAttachments, type ClassOfLevel, type DirectionAttachment } from './attachments';

/** Nothing where this phone has no register of the class that can be read, or the week is not counted. */
export async function weeklyRegister(
  app: App,
  { classId, sharesNames }: DirectionAttachment,
  monday: Day,
): Promise<WeeklyRegister | undefined> {
  try {
    const register = await readRegister(app, { classId, schoolYear: schoolYearOfDay(monday) });
    const summary = register?.pupils.size ? weeklyRegisterSummary(register, monday) : undefined;
    return summary && { ...summary, a_surveiller: sharesNames ? summary.a_surveiller : [] };
  } catch (failure) {
    console.warn(failure);
    return undefined;
  }
}

/** The same to be sent: the agreement to share names may have been taken back since the journal was opened. */
export async function registerToSend(
  app: App,
  attached: DirectionAttachment,
  of: ClassOfLevel,
  monday: Day,
): Promise<WeeklyRegister | undefined> {
  const current = (await listDirectionAttachments(app, of)).find(({ id }) => id === attached.id);
  return weeklyRegister(app, { ...attached, sharesNames: current?.sharesNames === true }, monday);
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
