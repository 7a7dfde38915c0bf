import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import { readRegister } from '../../calendar';
import type { ClassEntry } from '../../schools';

/** Whom the register of a class has as absent on a day, by pupil: « Absent », « Absente le matin ». */
export async function absencesOn(
  app: App,
  { record, schoolYear }: Pick<ClassEntry, 'record' | 'schoolYear'>,
  day: Day,
): Promise<ReadonlyMap<string, string>> {
  const register = await readRegister(app, { classId: record.classroom_id, schoolYear });
  const ofDay = [...(register?.absences.values() ?? [])].filter((absence) => absence.day === day);
  return new Map(
    ofDay.map(({ pupilId, period }) => {
      const absent = register?.pupils.get(pupilId)?.sex === 'F' ? 'Absente' : 'Absent';
      return [pupilId, period ? `${absent} ${period === 'M' ? 'le matin' : "l'après-midi"}` : absent];
    }),
  );
}
