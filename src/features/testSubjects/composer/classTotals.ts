import type { App } from '../../../app';
import type { ActiveClass } from '../../../core/activeClass';
import { monthlyPrefix, type SchoolMonth, type SubjectTotals } from '../../../core/evaluations';
import { readEvaluationTotals } from '../../../data/mainStore/evaluationTotals';

/** What the class marks its subjects out of in a month: a test is corrected on the marks that are then asked for. */
export async function classTotals(
  app: App,
  { classId, schoolYear }: ActiveClass,
  month: SchoolMonth,
): Promise<SubjectTotals | undefined> {
  const store = await app.api.getMainStore();
  const known = store && (await readEvaluationTotals(store.db, classId, schoolYear, monthlyPrefix + month));
  // a subject that had no marks in a month that is over is one of the class all the same
  return known && { ...known.totals, ...known.apart };
}
