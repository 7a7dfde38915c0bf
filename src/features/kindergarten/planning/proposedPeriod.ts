import type { Day } from '../../../core/clock';
import { addDays, weekday } from '../../../core/days';
import { firstYear } from '../report/observationReport';
import type { ProposalPeriod } from './editPlanning';

/** From the first Monday of October to the end of May. */
export function proposedPeriod(schoolYear: string, today: Day): ProposalPeriod {
  const year = firstYear(schoolYear, today);
  const october = `${year}-10-01`;
  return { start: addDays(october, (8 - weekday(october)) % 7), end: `${year + 1}-05-29` };
}
