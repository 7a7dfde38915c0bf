import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { isImpossibleDay } from '../../core/clock';
import { isYearOver, preparedSchoolYear, type SchoolYear } from '../../core/schoolYears';
import { useNotifier } from '../../ui/navigator';
import type { ClassEntry } from './classEntries';
import { classHub } from './classHub';

export interface FollowingYear {
  readonly year: SchoolYear;
  /** The teacher's classes of it: none where the first is still to be added, nothing while they are not known. */
  readonly classes: readonly ClassEntry[] | undefined;
}

/** The school year that has begun while this class is of one before; nothing while that of the class goes on. */
export function useFollowingYear({ schoolYear }: Pick<ActiveClass, 'schoolYear'>): FollowingYear | undefined {
  const app = useApp();
  const today = app.platform.clock.today();
  const { classes } = useNotifier(app.service(classHub).state);
  if (isImpossibleDay(today) || !isYearOver(schoolYear, today)) return undefined;
  const year = preparedSchoolYear(today);
  return { year, classes: classes?.entries.filter((entry) => entry.schoolYear >= year) };
}
