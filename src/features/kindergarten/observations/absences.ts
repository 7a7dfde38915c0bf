import type { App } from '../../../app';
import type { Day } from '../../../core/clock';
import { readRegister } from '../../calendar';
import type { ClassEntry } from '../../schools';

/** Who was not there on a day by the register of the class: « Absent », « Absente le matin », « A quitté la classe ». */
export async function absencesOn(
  app: App,
  { record, schoolYear }: Pick<ClassEntry, 'record' | 'schoolYear'>,
  day: Day,
): Promise<ReadonlyMap<string, string>> {
  const register = await readRegister(app, { classId: record.classroom_id, schoolYear });
  const ofDay = [...(register?.absences.values() ?? [])].filter((absence) => absence.day === day);
  // Not whoever had yet to come by it: a child is often there before the name is typed.
  const gone = [...(register?.pupils.values() ?? [])].filter(({ exit }) => exit && exit <= day);
  return new Map([
    ...ofDay.map(({ pupilId, period }) => {
      const absent = register?.pupils.get(pupilId)?.sex === 'F' ? 'Absente' : 'Absent';
      return [pupilId, period ? `${absent} ${period === 'M' ? 'le matin' : "l'après-midi"}` : absent] as const;
    }),
    ...gone.map(({ id }) => [id, 'A quitté la classe'] as const),
  ]);
}
