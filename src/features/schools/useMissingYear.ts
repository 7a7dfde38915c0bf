import { useApp } from '../../app';
import type { ActiveClass } from '../../core/activeClass';
import { isImpossibleDay } from '../../core/clock';
import { isYearOver, preparedSchoolYear, type SchoolYear } from '../../core/schoolYears';
import { useNotifier } from '../../ui/navigator';
import { classHub } from './classHub';

/** The school year that has begun while this class is of the one before, and the teacher has added none of it yet. */
export function useMissingYear({ schoolYear }: Pick<ActiveClass, 'schoolYear'>): SchoolYear | undefined {
  const app = useApp();
  const today = app.platform.clock.today();
  const { classes } = useNotifier(app.service(classHub).state);
  const year = preparedSchoolYear(today);
  if (!classes || isImpossibleDay(today) || !isYearOver(schoolYear, today)) return undefined;
  return classes.entries.some((entry) => entry.schoolYear >= year) ? undefined : year;
}
